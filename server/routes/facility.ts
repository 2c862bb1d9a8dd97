/*
 * Handles the acceptance bills of material, from the application through confirmation by
 * supervisor and owner to tests and retests. apply() stores a new bill and tells the supervisor;
 * each later endpoint checks its own fields and then calls step(), where takeStep works out the
 * changes for the bill. The stored bill carries all the state between calls. Reads pass through
 * nameStandIn with the caller, and toDetail separates the application from what the steps added.
 */
import { dictionary } from '../dictionaries';
import {
  type FacilityAcceptance,
  isTurnOf,
  nameStandIn,
  type StepName,
  takeStep,
} from '../facilityAcceptances';
import { omit } from '../fields';
import { sendMessage } from '../messages';
import { activeIdsOf, segmentsOf } from '../organisation';
import { DAY_MS, toMoment, toTime } from '../period';
import type { Fields, Stored } from '../records';
import { refuse } from '../refuse';
import { requireRight } from '../rights';
import { type Call, type Router, requireFields, toPage } from '../routing';

const BILLS = '/quality/:project/facilityAcceptances';
const RIGHTS = 'Domvale_Integration_Quality_Facility';

type Bill = Stored<FacilityAcceptance>;

const billsOf = ({ records, scope, caller }: Call): Bill[] => {
  requireRight(caller, RIGHTS, 'browse');
  // The latest approach date comes first; bills of the same date are ordered by creation, newest
  // first.
  return records
    .of<FacilityAcceptance>('facilityAcceptances')
    .list(scope)
    .map(bill => nameStandIn(bill, caller))
    .sort((one, other) => other.approachDate - one.approachDate || other.createTime - one.createTime);
};

const findBill = ({ records, scope, params, caller }: Call): Bill => {
  const bill = records.of<FacilityAcceptance>('facilityAcceptances').get(params.bill, scope);
  return bill ? nameStandIn(bill, caller) : refuse(404, '材设验收单不存在');
};

const SOURCES: Record<string, (bill: Bill, userId: number) => boolean> = {
  MINE: ({ creatorId }, userId) => creatorId === userId,
  CC: ({ notificationUsers = [] }, userId) => notificationUsers.some(user => Number(user.userId) === userId),
  TODO: isTurnOf,
};

/**
 * Values of one parameter are alternatives, while different parameters must all hold: two segments
 * and one state give the bills of either segment in that state. An absent parameter restricts
 * nothing.
 */
const matches = ({ query, caller }: Call) => {
  const segments = query.getAll('segments').map(Number);
  const states = query.getAll('qcState');
  // An unknown source is refused here, while the filter is built, and not once for each bill.
  const sources = query.getAll('source').map(source => SOURCES[source] ?? refuse(400, '来源不正确'));
  const from = toTime(query.get('startDate')) ?? 0;
  // The added day makes the end date count in full: an endDate that reads as T admits approach
  // dates below T + DAY_MS. Without an end date the bound stays infinite.
  const to = (toTime(query.get('endDate')) ?? Number.POSITIVE_INFINITY) + DAY_MS;
  return (bill: Bill) =>
    (segments.length === 0 || segments.includes(Number(bill.segmentId))) &&
    (states.length === 0 || states.includes(bill.qcState)) &&
    (sources.length === 0 || sources.some(isOf => isOf(bill, caller.id))) &&
    bill.approachDate >= from &&
    bill.approachDate < to;
};

/** What the form names by id only. */
const describe = ({ records, scope }: Call, { facilityId, segmentId }: Fields): Fields => {
  const facility = dictionary(records, scope, 'MaterialsFacilityDict').find(
    ({ id }) => id === Number(facilityId),
  );
  const segment =
    segmentsOf(records, scope).find(({ id }) => id === Number(segmentId)) ?? refuse(400, '所选标段已不存在');
  // These values are copied into the bill, so it keeps the names it was made with even if the
  // dictionary entry changes later.
  const { name, specification, modelNum, unit } = facility?.props ?? refuse(400, '材设名称不存在');
  return { name, facilityName: name, specification, modelNum, unit, segmentName: segment.name };
};

const PARTIES = {
  acceptanceUserId: '接收人',
  supervisorUserId: '监理',
  ownerUserId: '建设方验收人',
  sendUserId: '送检人',
};

/** Nobody else could take the steps of who has left the project. */
const requireMembers = ({ records, scope, body }: Call) => {
  // A party left empty passes; whether it must be filled in is decided by requireFields. The
  // supervisor's confirmation runs the same check, as its body can name a sendUserId.
  const activeIds = activeIdsOf(records, scope);
  for (const [field, name] of Object.entries(PARTIES))
    if (body[field] && !activeIds.has(Number(body[field]))) refuse(400, `所选${name}已不在项目中`);
};

/**
 * Each check comes before the insertion, and the message after it, so a refused application leaves
 * no bill and notifies nobody.
 */
const apply = (call: Call) => {
  const { records, scope, caller, body } = call;
  requireRight(caller, RIGHTS, 'create');
  requireFields(body, 'segmentId', 'facilityId', 'quantity', 'acceptanceUserId', 'supervisorUserId');
  requireMembers(call);
  const now = Date.now();
  // The order of the properties matters: the body comes first and later ones override it, so a
  // qcState, creatorId or createTime sent by the phone has no effect. An approach date that can't
  // be read falls back to the present.
  const bill = records.of<FacilityAcceptance>('facilityAcceptances').insert(
    {
      // What the other parties add comes from them alone.
      ...omit(body, SECTIONS),
      ...describe(call, body),
      id: undefined,
      name: describe(call, body).name,
      approachDate: toMoment(body.approachDate) ?? now,
      qcState: 'unaccept',
      createTime: now,
      updateTime: now,
      creatorId: caller.id,
      creatorName: caller.name,
    },
    scope,
  );
  sendMessage(records, scope, caller, [Number(body.supervisorUserId)], {
    messageType: 'NOTIFICATION',
    title: '材设进场',
    text: `${bill.name}已进场，请验收。`,
    // Of a message without one the app says that it can't be opened.
    link: {},
  });
  return bill;
};

/**
 * Used both to strip the body of a new application and to split the detail. A step missing from
 * this list would let the applicant fill it in, and would appear inside acceptanceInfo.
 */
const SECTIONS: StepName[] = [
  'supervisorConfirmInfo',
  'ownerConfirmInfo',
  'testInfo',
  'testReportInfo',
  'retestInfo',
  'retestReportInfo',
];

/**
 * All six sections are present in the answer, with null for a step not yet taken, so a fresh bill
 * has six nulls beside its acceptanceInfo.
 */
const toDetail = (bill: Bill) => {
  const steps = Object.fromEntries(SECTIONS.map(name => [name, bill[name] ?? null]));
  return { acceptanceInfo: omit(bill, SECTIONS), ...steps };
};

const toRow = (bill: Bill) => toDetail(bill).acceptanceInfo;

export const facilityRoutes = ({ get, post, put }: Router): void => {
  // Shared end of every step: the endpoints below differ in the fields they check and in the
  // section they name.
  const step = (call: Call, name: StepName) => {
    // Whose turn it is, the bill itself tells.
    requireRight(call.caller, RIGHTS, 'step', { isOwn: true });
    const bill = findBill(call);
    // takeStep yields the changes before anything is written, so an error thrown there leaves the
    // stored bill as it was.
    const changes = takeStep(bill, name, call.caller, call.body);
    call.records.of<FacilityAcceptance>('facilityAcceptances').update(bill.id, changes);
    // The bill is read again so that the answer shows the new state, with nameStandIn applied to
    // it afresh.
    return toDetail(findBill(call));
  };

  get(BILLS, call => toPage(billsOf(call).filter(matches(call)).map(toRow), call.query));
  get(`${BILLS}/fuzzyMatchResults`, call => {
    const keywords = call.query.get('keywords') ?? '';
    return toPage(
      billsOf(call)
        .filter(({ name }) => name.includes(keywords))
        .map(toRow),
      call.query,
    );
  });
  get(`${BILLS}/state/summary`, call => {
    const bills = billsOf(call);
    const counts: Record<string, number> = {
      mineCount: bills.filter(bill => SOURCES.MINE(bill, call.caller.id)).length,
      todoCount: bills.filter(bill => SOURCES.TODO(bill, call.caller.id)).length,
    };
    // A state gets a key only when some bill has it: two bills in 'unaccept' and none elsewhere
    // add just unaccept: 2. The two counts above overlap with these.
    for (const { qcState } of bills) counts[qcState] = (counts[qcState] ?? 0) + 1;
    return counts;
  });
  get(`${BILLS}/:bill/detail`, call => {
    requireRight(call.caller, RIGHTS, 'browse');
    return toDetail(findBill(call));
  });
  post(`${BILLS}/commit`, apply);
  post(`${BILLS}/:bill/supervisorConfirm`, call => {
    requireFields(call.body, 'certificationFiles', 'sceneFiles', 'qualified');
    // A test needs someone to send the sample, so asking for one makes sendUserId compulsory;
    // requireMembers then checks that this user is still in the project.
    if (call.body.needTest) requireFields(call.body, 'sendUserId');
    requireMembers(call);
    return step(call, 'supervisorConfirmInfo');
  });
  post(`${BILLS}/:bill/ownerConfirm`, call => {
    requireFields(call.body, 'files', 'qualified');
    return step(call, 'ownerConfirmInfo');
  });
  post(`${BILLS}/:bill/test`, call => {
    requireFields(call.body, 'quantity', 'sendDate', 'files');
    const sendDate = toMoment(call.body.sendDate) || refuse(400, '送检时间不正确');
    // The body is copied with the converted date, so takeStep receives the moment and not the text
    // that was sent.
    const body = { ...call.body, sendDate };
    // Only the number 2 selects the retest; any other sendOrder, or none, means the first test.
    // The report endpoint chooses by the same rule, which keeps a test and its report in matching
    // sections.
    return step({ ...call, body }, call.body.sendOrder === 2 ? 'retestInfo' : 'testInfo');
  });
  put(`${BILLS}/:bill/report`, call => {
    requireFields(call.body, 'qualified', 'files');
    return step(call, call.body.sendOrder === 2 ? 'retestReportInfo' : 'testReportInfo');
  });
};
