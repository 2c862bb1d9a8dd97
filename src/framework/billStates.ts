import { AppTheme } from './AppTheme';
import {
  PENDING,
  QC_STATE_DELAYED,
  QC_STATE_FILTER,
  QC_STATE_QUALIFIED,
  QC_STATE_REVIEWED,
  QC_STATE_STAGED,
  QC_STATE_UNQUALIFIED,
  QC_STATE_UNRECTIFIED,
  QC_STATE_UNREVIEWED,
  QC_STATE_WAIT_FOR_TRACK,
} from './constants';
import { STATES, UNSENT } from './states';

const lookOf = (qcState = '') => STATES[qcState] ?? (qcState.startsWith(PENDING) ? UNSENT : undefined);

export const toQcStateShow = (qcState?: string): string => lookOf(qcState)?.text ?? '';
export const toQcStateShowColor = (qcState?: string): string =>
  lookOf(qcState)?.color ?? AppTheme.thirdTextColor;

export const BILL_TYPE_ITEM_SUBMIT = '提交';
export const BILL_TYPE_ITEM_DELETE = '删除';
export const BILL_TYPE_ITEM_QUALIFIED_MANUAL = '设为合格';

const LABEL_COLORS: Record<string, string | undefined> = {
  [BILL_TYPE_ITEM_SUBMIT]: AppTheme.primaryColor,
  [BILL_TYPE_ITEM_DELETE]: AppTheme.todoColor,
  [BILL_TYPE_ITEM_QUALIFIED_MANUAL]: AppTheme.closedColor,
};

export const toBillTypeColor = (label: string, defaultColor = AppTheme.textColor): string =>
  LABEL_COLORS[label] ?? defaultColor;

const tabOf = (state: string) => ({ name: toQcStateShow(state), state });

/** The tabs above a list of bills; the last one opens the filter. */
export const CLASSIFY_STATUS_LIST_NEW = [
  { name: '全部', state: '' },
  { name: '待跟进', state: QC_STATE_WAIT_FOR_TRACK },
  tabOf(QC_STATE_STAGED),
  { name: '筛选', state: QC_STATE_FILTER },
];

/** What the badge of the second tab adds up; a construction unit waits for no review. */
export const CLASSIFY_STATES_SUMMARY_TRACK = [QC_STATE_UNRECTIFIED, QC_STATE_DELAYED, QC_STATE_UNREVIEWED];
export const CLASSIFY_STATES_SUMMARY_TRACK_SGDW = [QC_STATE_UNRECTIFIED, QC_STATE_DELAYED];

/** For a choice that has no 已延迟 beside 待整改: a bill past its deadline still waits for its rectification. */
export const withLate = (states: string[]): string[] =>
  states.includes(QC_STATE_UNRECTIFIED) ? [...new Set([...states, QC_STATE_DELAYED])] : states;

/** The tabs above a list of measurements. */
export const MEASUREMENT_CLASSIFY_STATUS_LIST = [
  { name: '全部', state: '' },
  tabOf(QC_STATE_STAGED),
  tabOf(QC_STATE_UNRECTIFIED),
  tabOf(QC_STATE_UNREVIEWED),
  tabOf(QC_STATE_QUALIFIED),
  tabOf(QC_STATE_UNQUALIFIED),
  tabOf(QC_STATE_REVIEWED),
];

/** Of a point, an item or a bill; without a result there is not enough measured. */
export const toMeasurementQualifiedName = (isOk?: boolean | null): string => {
  if (isOk === null || isOk === undefined) return '未完成';
  return isOk ? '合格' : '不合格';
};
export const toMeasurementQualifiedColor = (isOk?: boolean | null): string => {
  if (isOk === null || isOk === undefined) return AppTheme.thirdTextColor;
  return isOk ? AppTheme.closedColor : AppTheme.todoColor;
};
