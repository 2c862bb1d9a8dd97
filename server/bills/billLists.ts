/*
 * Answers the browsing queries for bills: a filtered page, a keyword search, counts by state and
 * points on a drawing or model. They all start from `listBills`, which settles the caller's rights
 * and the order, so a new query should start there too and not read the records itself. The
 * filters are functions that read the query once and return a test for a single bill. Bills pass
 * through `describe` only after filtering and, for pages, after paging.
 */
import { pick } from '../fields';
import { periodOf } from '../period';
import type { Fields, Stored } from '../records';
import { refuse } from '../refuse';
import { may } from '../rights';
import { type Call, toPage } from '../routing';
import { BILL_TYPES, type Bill, billsOf, describe, isAssigned, isCopiedTo, isUser, stateOf } from './Bill';
import type { BillKind } from './BillKind';

/** What the caller may browse, the newest change first. */
export const listBills = (call: Call, kind: BillKind): Stored<Bill>[] => {
  // Rights are held per type of bill, so a caller with only some of them gets a shorter list, and
  // the refusal comes only when none is left. For measurements the three types share one target,
  // so a single right opens them all.
  const types = BILL_TYPES.filter(type => may(call.caller, kind.targets[type], 'browse'));
  if (types.length === 0) refuse(403, '您没有浏览权限');
  return billsOf(call.records, kind)
    .list(call.scope)
    .filter(bill => types.includes(bill.inspectionType))
    .sort((one, other) => other.updateTime - one.updateTime || other.id - one.id);
};

/** Summaries and filters have codes of their own for these two states of a practice. */
const PRACTICE_STATES: Record<string, string> = { staged: 'practiceStaged', reviewed: 'practiceReviewed' };

/**
 * Builds the state test. `qcState` may be repeated or hold several states separated by commas, and
 * empty parts are dropped, so `qcState=` restricts nothing.
 */
const isInState = ({ query }: Call) => {
  const states = query
    .getAll('qcState')
    .flatMap(text => text.split(','))
    .filter(Boolean);
  const practiceStates = query.getAll('practiceQcStates');
  return (bill: Bill) => {
    const state = stateOf(bill);
    // Practices have a filter of their own, which replaces the general one only when it is given.
    // With `qcState=unrectified&practiceQcStates=practiceStaged`, a staged practice passes
    // although it is not unrectified, and inspections are still held to `unrectified`.
    const wanted = bill.inspectionType === 'practice' && practiceStates.length > 0 ? practiceStates : states;
    if (wanted.length === 0) return true;
    // Compares the arrays themselves, not their contents: the special codes count only in the
    // practice filter. The plain state is accepted there as well by the next line.
    if (wanted === practiceStates && wanted.includes(PRACTICE_STATES[state])) return true;
    return wanted.includes(state);
  };
};

/** Bills whose rectification was handed to the user pass, whatever the sources. */
const isFromSource = ({ query, caller }: Call) => {
  // A bill that the caller both wrote and receives as a copy passes for MINE as well as for CC,
  // while OTHER takes what is neither. Without sources nothing is filtered.
  const sources = query.getAll('sources');
  return (bill: Bill) => {
    if (sources.length === 0 || isAssigned(bill, caller)) return true;
    const isMine = isUser(bill.creatorId, caller);
    const isCc = isCopiedTo(bill, caller);
    return (
      (isMine && sources.includes('MINE')) ||
      (isCc && sources.includes('CC')) ||
      (!isMine && !isCc && sources.includes('OTHER'))
    );
  };
};

/** The day of `endDate` no longer belongs to the period. */
const isInPeriod = (query: URLSearchParams) => {
  const isInside = periodOf(query, 'startDate', 'endDate');
  // A chart counts submitted bills by the day of their inspection; its list must show the same ones.
  const isFromChart = !!query.get('statsType');
  // Drafts therefore drop out of a chart's list, whereas the ordinary list goes by the last change
  // and keeps them.
  return (bill: Bill) =>
    isFromChart ? bill.committed && isInside(bill.inspectionDate) : isInside(bill.updateTime);
};

/**
 * An empty list of wanted values lets everything pass. Values are compared as text because query
 * parameters are text, while a bill's field may be a number.
 */
const isOneOf = (values: string[], value: unknown) => values.length === 0 || values.includes(String(value));

export const pageOfBills = (call: Call, kind: BillKind) => {
  const { query } = call;
  const company = query.get('constructionCompanyId');
  const tests = [
    isInState(call),
    isFromSource(call),
    isInPeriod(query),
    (bill: Bill) => kind.isAtCheckpoint(bill, query),
    (bill: Bill) => isOneOf(query.getAll('inspectionTypes'), bill.inspectionType),
    (bill: Bill) => !company || company === '0' || String(bill.constructionCompanyId) === company,
    (bill: Bill) => isOneOf(query.getAll(kind.defects.parameter), kind.defects.of(bill)),
  ];
  // All tests must hold. They run before paging, so that the page is cut from the matching bills
  // only.
  const found = listBills(call, kind).filter(bill => tests.every(passes => passes(bill)));
  const page = toPage(found, query);
  return { ...page, content: page.content.map(bill => describe(call, bill)) };
};

/**
 * The texts are joined by line breaks, so a keyword can't match across the end of one field and
 * the start of the next. Fields that a bill lacks become empty text.
 */
const SEARCHED = [
  'code',
  'description',
  'qualityCheckpointName',
  'addressName',
  'lurkingPerilTypeName',
  'buildingName',
  'segmentName',
  'elementName',
  'floorName',
  'partialName',
];

/**
 * Finds the keywords as one piece of text, with upper and lower case distinguished. Without
 * keywords every bill that the caller may browse is found.
 */
export const searchBills = (call: Call, kind: BillKind) => {
  const keywords = call.query.get('keywords') ?? '';
  const textOf = (bill: Bill) =>
    [...SEARCHED.map(field => bill[field]), ...(bill.lurkingPerilItems ?? []).map(({ name }) => name)].join(
      '\n',
    );
  const page = toPage(
    listBills(call, kind).filter(bill => textOf(bill).includes(keywords)),
    call.query,
  );
  return { ...page, content: page.content.map(bill => describe(call, bill)) };
};

/** How many bills there are in each state; each is counted once. */
export const countStates = (call: Call, kind: BillKind, hasPracticeStates: boolean) => {
  const type = call.query.get('inspectionType');
  const counts = new Map<string, number>();
  for (const bill of listBills(call, kind)) {
    if (!kind.isAtCheckpoint(bill, call.query) || (type && bill.inspectionType !== type)) continue;
    const isPractice = hasPracticeStates && bill.inspectionType === 'practice';
    // Quality and safety practices are either staged or, once submitted, reviewed, so the two
    // entries of the table cover them. Everything else is counted under the state that `stateOf`
    // derives, the same one the list filters by.
    const state = isPractice ? PRACTICE_STATES[bill.qcState] : stateOf(bill);
    counts.set(state, (counts.get(state) ?? 0) + 1);
  }
  return [...counts].map(([qcState, count]) => ({ qcState, count }));
};

const POSITION = [
  'inspectionType',
  'qcState',
  'elementId',
  'elementName',
  'position',
  'positionCoordinate',
  'drawingPositionX',
  'drawingPositionY',
  'creatorId',
  'responsibleUserId',
  'inspectionUserId',
  'isCc',
  'isRectificationAssignment',
];

/** The bills that lie on a drawing or a model, as points for the viewer. */
export const findPositions = (
  call: Call,
  kind: BillKind,
  fileField: 'drawingStrovaFileId' | 'strovaFileId',
): Fields[] =>
  listBills(call, kind)
    .filter(bill => String(bill[fileField]) === call.params.file)
    .map(bill => ({ inspectionId: bill.id, ...pick(describe(call, bill), POSITION) }));
