/*
 * Computes the figures of the charts on the board. `countedBills` checks the period and the right
 * and selects the submitted bills, and each chart then groups or counts that selection. `CHARTS`
 * ties the functions to the names under which they are called. Quality and safety share the same
 * functions and differ only in those names and in how `BillKind` finds a defect.
 */
import { dictionary } from '../dictionaries';
import { groupBy } from '../groupBy';
import { DAY_MS, startOfDay, toDay, toTime } from '../period';
import type { Fields } from '../records';
import { refuse } from '../refuse';
import { requireRight } from '../rights';
import type { Call } from '../routing';
import { type Bill, billsOf, isOverdue } from './Bill';
import type { BillKind } from './BillKind';

/**
 * Keeps the trend small, as it answers with an entry for each day. The limit applies to the
 * distance between first and last day, so 1001 entries are the most.
 */
const LONGEST_PERIOD = 1000 * DAY_MS;

const STATES = { unrectified: '待整改', unreviewed: '待复查', reviewed: '已关闭', accepted: '已验收' };
const FLAW_LEVELS = { GENERAL: '一般', LARGER: '较大', MAJOR: '重大' };

/**
 * Turns the two dates into a half-open range: `to` is the start of the day after `endDate`. With
 * the same date twice the range is one day long, so that day's bills are counted.
 */
const daysOf = ({ query }: Call) => {
  const from = toTime(query.get('startDate')) ?? refuse(400, '缺少参数：startDate');
  const last = toTime(query.get('endDate')) ?? refuse(400, '缺少参数：endDate');
  if (last - from > LONGEST_PERIOD) refuse(400, '统计时间过长');
  return { from, to: last + DAY_MS };
};

/** The submitted bills of a chart's period; practices have no defects to be counted. */
const countedBills = (call: Call, kind: BillKind): Bill[] => {
  // The period is read first, so a missing or overlong one is refused before the rights are looked
  // at.
  const { from, to } = daysOf(call);
  const type = call.query.get('inspectionType');
  const company = call.query.get('constructionCompanyId');
  // Whoever may see the board sees all its figures, also those of bills that he may not open.
  requireRight(call.caller, 'Domvale_Integration_Dashboard', 'browse');
  return billsOf(call.records, kind)
    .list(call.scope)
    .filter(
      bill =>
        bill.committed &&
        bill.inspectionType !== 'practice' &&
        (!type || bill.inspectionType === type) &&
        (!company || String(bill.constructionCompanyId) === company) &&
        bill.inspectionDate >= from &&
        bill.inspectionDate < to,
    );
};

/**
 * An acceptance that needed no rectification ends as 'accepted' and is no defect.
 */
const defectsOnly = (bills: Bill[]) => bills.filter(({ qcState }) => qcState !== 'accepted');

/**
 * Gives one entry for each name, also where the count is 0, so a chart keeps its categories. Bills
 * whose code is not among the names are left out, so the counts may add up to less than the number
 * of bills.
 */
const countBy = (bills: Bill[], names: Record<string, string>, codeOf: (bill: Bill) => unknown) =>
  Object.entries(names).map(([code, name]) => ({
    code,
    name,
    count: bills.filter(bill => codeOf(bill) === code).length,
  }));

const trend = (call: Call, kind: BillKind) => {
  const { from, to } = daysOf(call);
  const days = defectsOnly(countedBills(call, kind)).map(bill => toDay(bill.inspectionDate));
  // Days without defects appear with 0. From the 1st to the 3rd, `to` is the start of the 4th and
  // the length is 3. An end before the start gives an empty list, as the length is held at 0.
  return Array.from({ length: Math.max((to - from) / DAY_MS, 0) }, (_, index) => {
    const date = toDay(from + index * DAY_MS);
    return { date, count: days.filter(day => day === date).length };
  });
};

const statusDistribution = (call: Call, kind: BillKind) =>
  countBy(countedBills(call, kind), STATES, ({ qcState }) => qcState);

/**
 * Quality has a fixed set of levels, while the other names come from the dictionary of the
 * project, so a type missing there is not shown.
 */
const defectDistribution = (call: Call, kind: BillKind) => {
  const types = dictionary(call.records, call.scope, 'SafetyLurkingPerilTypeDict');
  const names =
    kind.name === 'quality'
      ? FLAW_LEVELS
      : Object.fromEntries(types.map(({ props }) => [props.code, props.name]));
  return countBy(countedBills(call, kind), names, kind.defects.of);
};

/**
 * Groups by the id as text and takes the name from the first bill of the group. Companies without
 * a bill in the period don't appear.
 */
const byCompany = (bills: Bill[], describe: (bills: Bill[]) => Fields) =>
  groupBy(bills, bill => String(bill.constructionCompanyId)).map(([constructionCompanyId, own]) => ({
    constructionCompanyId,
    constructionCompanyName: own[0].constructionCompanyName,
    total: own.length,
    ...describe(own),
  }));

const companyDistribution = (call: Call, kind: BillKind) =>
  byCompany(defectsOnly(countedBills(call, kind)), bills => ({
    unrectified: bills.filter(({ qcState }) => qcState === 'unrectified').length,
  }));

const isTimely = ({ steps = [], lastRectificationDate, qcState }: Bill) => {
  // A review has refused the last repair, if there was any.
  if (qcState === 'unrectified') return false;
  // Steps are kept in the order of submission, so the last one is the repair that counts. Drafts
  // are skipped because nothing has been handed in yet.
  const repair = steps.filter(({ billType, isStaged }) => billType === '整改' && !isStaged).at(-1);
  if (!repair) return false;
  // The repair is moved back to the start of its day before comparing: with a deadline stored as
  // the start of a day, one submitted at 18:00 on that day is still in time. Without a deadline
  // any repair is.
  return !lastRectificationDate || startOfDay(repair.commitTime) <= lastRectificationDate;
};

/** Bills that still have time are neither timely nor late. */
const timelyCompletionRate = (call: Call, kind: BillKind) => {
  // An unrectified bill is decided only once its deadline has passed, and then counts as late.
  const isDecided = (bill: Bill) => bill.qcState !== 'unrectified' || isOverdue(bill.lastRectificationDate);
  return byCompany(defectsOnly(countedBills(call, kind)), bills => {
    const decided = bills.filter(isDecided);
    const timely = decided.filter(isTimely).length;
    // With 2 timely out of 3 decided bills the rate is 67. It is null, not 0, when nothing is
    // decided, so a company with time left doesn't look late.
    return { timely, rate: decided.length > 0 ? Math.round((timely / decided.length) * 100) : null };
  });
};

/** By the last word of their paths. */
export const CHARTS: Record<BillKind['name'], Record<string, (call: Call, kind: BillKind) => unknown>> = {
  quality: {
    flawTrend: trend,
    flawStatusDistribution: statusDistribution,
    flawLevelDistribution: defectDistribution,
    constructionCompanyDistribution: companyDistribution,
    timelyCompletionRateDistribution: timelyCompletionRate,
  },
  safety: {
    lurkingPerilTrend: trend,
    lurkingPerilStatusDistribution: statusDistribution,
    lurkingPerilTypeDistribution: defectDistribution,
    constructionCompanyDistribution: companyDistribution,
    timelyCompletionRateDistribution: timelyCompletionRate,
  },
  measurement: {},
};
