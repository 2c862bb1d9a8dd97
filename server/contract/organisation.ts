import { type Contract, NOTHING, page, record } from './shapes';

const PROJECT_FIELDS =
  'id code name projectName projectTypeCode projectTypeName regionCode regionName parentDeptId deptName scale ' +
  'address responder projectStatusCode projectStatusName plannedDuration plannedStart plannedEnd actualDuration ' +
  'actualStart actualEnd joinTime planningPermitAcquiredTime constructionPermitAcquiredTime';

const PICTURE = { attachmentInfo: record('objectId url') };
const FLOOR = record('id code name orderNum');
const BUILDING = record('id code name projectId presaleTime openingTime', {
  extData: record('ext_buildingBusinessCode'),
});
const SEGMENT = record('id name simpleName buildingIds coperationCorpId contractorCode contractorName', {
  buildings: BUILDING,
});
const PROJECT = record(PROJECT_FIELDS, PICTURE);

const PARTNER = record(
  'id code name alias deptId deptName deptFullName createDate grade orgCode regCapital scope contactor phone address',
  { partnerCategoryInfos: record('code name') },
);
const MEMBER = record(
  'id userId memberId coperationCorpId loginName phone name title roleId authPeriod active',
);
const UNIT = record('id deptId coperationId coperationName coperationCode coperationAuthEnum', {
  coperationRoles: MEMBER,
});
/** Callers look whether there is an answer. */
const SOMETHING = record('id');

const PROJECTS = '/pmbasic/projects';
const IN_PROJECT = `${PROJECTS}/:project`;
const UNITS = `${IN_PROJECT}/coperationCorps`;
const MEMBERS = `${UNITS}/:unit/coperationRoles`;
const BUILDINGS = `${IN_PROJECT}/buildings`;
const FLOORS = `${BUILDINGS}/:building/floors`;
const SEGMENTS = `${IN_PROJECT}/segments`;

const projects: Contract = {
  [`GET ${PROJECTS}/available`]: page(PROJECT),
  [`GET ${PROJECTS}/available/simple`]: record('id name projectName'),
  [`GET ${IN_PROJECT}`]: record(PROJECT_FIELDS, { ...PICTURE, segments: SEGMENT }),
  [`POST ${PROJECTS}`]: SOMETHING,
  [`PUT ${IN_PROJECT}`]: SOMETHING,
  [`DELETE ${IN_PROJECT}`]: NOTHING,
  [`POST ${IN_PROJECT}/effectPicture`]: NOTHING,
  [`DELETE ${IN_PROJECT}/effectPicture`]: NOTHING,
};

const units: Contract = {
  'GET /pmbasic/partners': page(PARTNER),
  'GET /pmbasic/partners/:partner': PARTNER,
  'POST /pmbasic/partners': SOMETHING,
  'PUT /pmbasic/partners/:partner': PARTNER,
  [`GET ${IN_PROJECT}/supporters`]: record('id code name coperationId'),
  [`GET ${UNITS}/list`]: UNIT,
  [`POST ${UNITS}`]: SOMETHING,
  [`PUT ${UNITS}/:unit`]: SOMETHING,
  [`DELETE ${UNITS}`]: NOTHING,
  [`GET ${MEMBERS}`]: MEMBER,
  [`POST ${MEMBERS}`]: SOMETHING,
  [`PUT ${MEMBERS}/:member`]: SOMETHING,
  [`DELETE ${MEMBERS}`]: NOTHING,
};

const buildings: Contract = {
  [`GET ${BUILDINGS}`]: record('id name'),
  // The floors are there to be counted.
  [`GET ${BUILDINGS}/detail`]: record('id code name projectId presaleTime openingTime', {
    floors: record('id'),
  }),
  [`GET ${BUILDINGS}/:building`]: BUILDING,
  [`GET ${BUILDINGS}/:building/buildingStandard`]: record(
    'assembleRatio overgroundNumber undergroundNumber unit houseNumber houseType overgroundArea undergroundArea ' +
      'totalArea saleableArea basicTypeName',
  ),
  [`POST ${BUILDINGS}`]: BUILDING,
  [`PUT ${BUILDINGS}/:building`]: BUILDING,
  [`DELETE ${BUILDINGS}`]: NOTHING,
  [`GET ${FLOORS}`]: FLOOR,
  [`POST ${FLOORS}`]: NOTHING,
  [`PUT ${FLOORS}/:floor`]: NOTHING,
  [`DELETE ${FLOORS}`]: NOTHING,
  [`POST ${FLOORS}/batch`]: NOTHING,
  [`POST ${FLOORS}/batchSave`]: FLOOR,
  [`GET ${SEGMENTS}`]: SEGMENT,
  [`POST ${SEGMENTS}`]: NOTHING,
  [`PUT ${SEGMENTS}/:segment`]: SEGMENT,
  [`DELETE ${SEGMENTS}`]: NOTHING,
};

/** The projects of a tenant, what they consist of, and who works for them. */
export const organisation: Contract = { ...projects, ...units, ...buildings };
