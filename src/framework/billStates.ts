import { AppTheme } from './AppTheme';
import {
  PENDING,
  QC_STATE_ACCEPTED,
  QC_STATE_DELAYED,
  QC_STATE_FILTER,
  QC_STATE_PRACTICE_REVIEWED,
  QC_STATE_REVIEWED,
  QC_STATE_STAGED,
  QC_STATE_STAGED_PRACTICE,
  QC_STATE_UNRECTIFIED,
  QC_STATE_UNREVIEWED,
  QC_STATE_WAIT_FOR_TRACK,
} from './constants';

const STATES: Record<string, { text: string; color: string } | undefined> = {
  [QC_STATE_STAGED]: { text: '待提交', color: AppTheme.draftColor },
  [QC_STATE_STAGED_PRACTICE]: { text: '待提交', color: AppTheme.draftColor },
  [QC_STATE_UNRECTIFIED]: { text: '待整改', color: AppTheme.todoColor },
  [QC_STATE_DELAYED]: { text: '已延迟', color: AppTheme.todoColor },
  [QC_STATE_UNREVIEWED]: { text: '待复查', color: AppTheme.reviewColor },
  [QC_STATE_REVIEWED]: { text: '已关闭', color: AppTheme.closedColor },
  [QC_STATE_PRACTICE_REVIEWED]: { text: '已关闭', color: AppTheme.closedColor },
  [QC_STATE_ACCEPTED]: { text: '已验收', color: AppTheme.closedColor },
};

/** Written without a network, whatever the change was. */
const UNSENT = { text: '待同步', color: AppTheme.draftColor };

const lookOf = (qcState = '') => STATES[qcState] ?? (qcState.startsWith(PENDING) ? UNSENT : undefined);

export const toQcStateShow = (qcState?: string): string => lookOf(qcState)?.text ?? '';
export const toQcStateShowColor = (qcState?: string): string =>
  lookOf(qcState)?.color ?? AppTheme.thirdTextColor;

export const BILL_TYPE_ITEM_SUBMIT = '提交';
export const BILL_TYPE_ITEM_DELETE = '删除';

const LABEL_COLORS: Record<string, string | undefined> = {
  [BILL_TYPE_ITEM_SUBMIT]: AppTheme.primaryColor,
  [BILL_TYPE_ITEM_DELETE]: AppTheme.thirdTextColor,
};

export const toBillTypeColor = (label: string, defaultColor = AppTheme.textColor): string =>
  LABEL_COLORS[label] ?? defaultColor;

/** The tabs above a list of bills; the last one opens the filter. */
export const CLASSIFY_STATUS_LIST_NEW = [
  { name: '全部', state: '' },
  { name: '待跟进', state: QC_STATE_WAIT_FOR_TRACK },
  { name: '待提交', state: QC_STATE_STAGED },
  { name: '筛选', state: QC_STATE_FILTER },
];

/** What the badge of the second tab adds up; a construction unit waits for no review. */
export const CLASSIFY_STATES_SUMMARY_TRACK = [QC_STATE_UNRECTIFIED, QC_STATE_DELAYED, QC_STATE_UNREVIEWED];
export const CLASSIFY_STATES_SUMMARY_TRACK_SGDW = [QC_STATE_UNRECTIFIED, QC_STATE_DELAYED];
