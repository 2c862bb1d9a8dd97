import type { InventoryFilter } from '@/core/billTypes';
import { DateUtil } from '@/core/DateUtil';
import { serverNow } from '@/core/serverFacts';
import { TYPE_CODE_QUALITY_PRACTICE } from '@/framework/constants';
import type { OfflineDownloadBatch } from '@/services/billDownloads/OfflineDownloadBatch';
import { type DownloadFeature, type Option, SOURCES } from './DownloadFeature';

const DAY_MS = 86_400_000;

export const PERIODS = [
  { text: '近3天', days: 3 },
  { text: '近1周', days: 7 },
  { text: '近1月', days: 31 },
];
export type Period = (typeof PERIODS)[number];

/** What the user has chosen so far. */
export interface Conditions {
  types: string[];
  /** None while the days count that he picked himself. */
  period: Period | null;
  from?: number;
  to?: number;
  /** An empty text stands for all. */
  states: string[];
  sources: string[];
}

export const startConditions = ({ startTypes }: DownloadFeature): Conditions => ({
  types: startTypes?.() ?? [],
  period: PERIODS[0],
  states: [''],
  sources: [],
});

export const toggle = (chosen: string[], value: string): string[] =>
  chosen.includes(value) ? chosen.filter(other => other !== value) : [...chosen, value];

/** The last choice can only be changed for another one. */
export const toggleOne = (chosen: string[], value: string): string[] => {
  const next = toggle(chosen, value);
  return next.length > 0 ? next : chosen;
};

/** All of them, or some. */
export const toggleState = (chosen: string[], value: string): string[] =>
  value === ''
    ? ['']
    : toggleOne(
        chosen.filter(state => state !== ''),
        value,
      );

export const toShortDay = (time: number): string => DateUtil.formatDate(time, 'yyyy-M-d');
const toDay = (time: number): string => DateUtil.formatDate(time, 'yyyy-MM-dd');

const findRange = ({ period, from = 0, to = 0 }: Conditions, now: number) => {
  const [startTime, endTime] = period ? [now - period.days * DAY_MS, now] : [from, to].sort((a, b) => a - b);
  return {
    startTime,
    endTime,
    timeText: period?.text ?? `${toShortDay(startTime)} - ${toShortDay(endTime)}`,
    // A period ends today and has its number of days; the server leaves out the last day that it is told.
    startDate: toDay(period ? startTime + DAY_MS : startTime),
    endDate: toDay(endTime + DAY_MS),
  };
};

/** In the order in which they are offered, not in that of the taps. */
const pick = (options: Option[] = [], chosen: string[] = []): Option[] =>
  options.filter(({ value }) => chosen.includes(value));

const valuesOf = (options: Option[]) => options.map(({ value }) => value);
const textsOf = (options: Option[]) => options.map(({ text }) => text);

/** Practices have a list of states of their own. Without a type all types are meant. */
const toFilter = (types: string[], states: string[], sources: string[]): InventoryFilter => {
  const hasPractices = types.length === 0 || types.includes(TYPE_CODE_QUALITY_PRACTICE);
  const hasOthers = types.length === 0 || types.some(type => type !== TYPE_CODE_QUALITY_PRACTICE);
  return {
    inspectionTypes: types,
    qcState: hasOthers ? states : [],
    practiceQcStates: hasPractices ? states : [],
    sources: sources as InventoryFilter['sources'],
  };
};

const startBatch = ({ type, billName }: DownloadFeature, now: number) => ({
  key: now,
  time: now,
  type,
  title: billName,
  downloadTime: DateUtil.formatDate(now, 'yyyy-M-d h:mm'),
  size: 0,
  progress: 0,
  total: 0,
});

export const buildBatch = (
  feature: DownloadFeature,
  conditions: Conditions,
  now = serverNow(),
): OfflineDownloadBatch => {
  const batch = startBatch(feature, now);
  const downloadKey = String(now);
  if (!feature.states) return { ...batch, subTitle: '全部', timeText: '', params: { downloadKey } };
  const { startDate, endDate, ...range } = findRange(conditions, now);
  const states = pick(feature.states, conditions.states);
  const qcState = valuesOf(states);
  const chosen = {
    ...batch,
    ...range,
    qcState,
    subTitle: `(${textsOf(states)
      .map(text => ` ${text} `)
      .join('')})`,
  };
  const params = { startDate, endDate, downloadKey };
  if (!feature.types) return { ...chosen, params: { ...params, qcStates: qcState } };
  const types = pick(feature.types, conditions.types);
  const sources = pick(SOURCES, conditions.sources);
  return {
    ...chosen,
    typeText: textsOf(types),
    sourceText: textsOf(sources),
    params: { ...params, filter: toFilter(valuesOf(types), qcState, valuesOf(sources)) },
  };
};
