/*
 * Gives the shapes for materials arriving on site, in two flows whose paths differ by a single
 * letter. Under facilityAcceptances a bill passes from party to party: confirmations by supervisor
 * and owner, then test, report and, where needed, a retest. Under facilityAcceptance a record is
 * written, changed and committed without such steps. The dictionaries at the end supply the
 * entries both can refer to.
 */
import { type Contract, NOTHING, OPEN, page, record, type Shape } from './shapes';

const BILLS = '/quality/:project/facilityAcceptances';
const RECORDS = '/quality/:project/facilityAcceptance';

/**
 * A row of the list. It names the supervisor just as the detail does, because the app offers the
 * step to whom the bill names, and the two must agree when a colleague stands in.
 */
const BILL = record(
  'id name qcState facilityType approachDate updateTime supervisorUserId ownerUserId sendUserId',
);

const APPLICATION = record(
  'id name qcState facilityType segmentName facilityName specification modelNum quantity unit approachDate files description ' +
    'position elementName elementId strovaFileId brand manufacturer supplier acceptanceCompanyName ' +
    'acceptanceUserName supervisorUserId supervisorUserName ownerUserId ownerUserName',
  { notificationUsers: record('userName') },
);

/**
 * Test and retest share this shape and the next, so a change to one reaches both rounds.
 */
const SAMPLE = record('quantity sendDate files');
const REPORT = record('files');

/**
 * Kept as text so that the search can add qcState to it, which the list and the single record go
 * without. The space at the end of the first two pieces is needed: without it "unit" and
 * "specification" would run together into one name.
 */
const FIELDS =
  'id code acceptanceCompanyId acceptanceCompanyName batchCode approachDate facilityCode facilityName quantity unit ' +
  'specification modelNum elementId elementName strovaFileId buildingId buildingName manufacturer brand supplier ' +
  'qualified files committed projectId projectName updateTime';

const DICTIONARIES = '/basis/masterData/basicData';
/** Only articles have a unit. */
const ENTRY = record('code name unit');

/** Where a record lies on a model. */
const DOT = record('facilityId elementId committed qualified');

/** Each server has names of its own for the states. */
const countStates: Shape = answer => {
  // { all: 7, edit: 2 } becomes { total: 7, staged: 2 }; other counts are dropped, and one that is
  // missing doesn't appear in the JSON.
  const { all, edit } = answer as Record<string, number>;
  return { total: all, staged: edit };
};

/** The entry of materials with the steps of all parties, and the records that one user keeps of arrivals. */
export const facility: Contract = {
  [`GET ${BILLS}`]: page(BILL),
  [`GET ${BILLS}/fuzzyMatchResults`]: page(BILL),
  [`GET ${BILLS}/state/summary`]: record('mineCount todoCount'),
  [`GET ${BILLS}/:bill/detail`]: record('', {
    acceptanceInfo: APPLICATION,
    supervisorConfirmInfo: record('description sendUserId sendUserName certificationFiles sceneFiles'),
    ownerConfirmInfo: record('description files'),
    testInfo: SAMPLE,
    testReportInfo: REPORT,
    retestInfo: SAMPLE,
    retestReportInfo: REPORT,
  }),
  [`POST ${BILLS}/commit`]: record('id'),
  [`POST ${BILLS}/:bill/supervisorConfirm`]: NOTHING,
  [`POST ${BILLS}/:bill/ownerConfirm`]: NOTHING,
  // Whatever it says, it says something.
  [`POST ${BILLS}/:bill/test`]: () => true,
  [`PUT ${BILLS}/:bill/report`]: NOTHING,

  [`GET ${RECORDS}`]: page(record(FIELDS)),
  [`GET ${RECORDS}/fuzzyMatchResults`]: page(record(`${FIELDS} qcState`)),
  [`GET ${RECORDS}/state/summary`]: countStates,
  [`GET ${RECORDS}/acceptanceCompanys`]: record('id name'),
  [`GET ${RECORDS}/model/:file/elements`]: DOT,
  'GET /safety/:project/facilityAcceptance/model/:file/elements': DOT,
  [`GET ${RECORDS}/:record`]: record(FIELDS),
  [`POST ${RECORDS}`]: record('id code'),
  [`POST ${RECORDS}/commit`]: NOTHING,
  [`PUT ${RECORDS}/:record`]: NOTHING,
  [`PUT ${RECORDS}/:record/commit`]: NOTHING,
  [`DELETE ${RECORDS}/:record`]: NOTHING,

  [`POST ${DICTIONARIES}`]: record('id'),
  [`POST ${DICTIONARIES}/query`]: record('id', { props: OPEN }),
  [`POST ${DICTIONARIES}/flatJson/list`]: ENTRY,
  [`POST ${DICTIONARIES}/flatJson/query`]: ENTRY,
  'GET /basis/dicts/:code/items': ENTRY,
};
