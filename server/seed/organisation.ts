/*
 * Writes the first projects, partners, buildings, segments and units of two tenants into the
 * records. The rows are constants, some made by small builders, and seedOrganisation goes through
 * them once, moving the tenant, and where there is one the project, into the scope of the insert.
 * Rows refer to each other by fixed ids, so an id that changes has to change in every table that
 * names it. The plan seed reads the segments back from the records and therefore has to run later.
 */
import type { Building, Floor, Member, Partner, Segment, UnitType } from '../organisation';
import type { Records } from '../records';
import { FIRST_PROJECT, PORTAL_TENANT, SECOND_PROJECT, TENANT } from './people';

const PORTAL_PROJECT = 2001;
/**
 * Midnight at UTC+8 whatever zone the server runs in: day('2024-03-01') is 2024-02-29T16:00Z.
 */
const day = (text: string) => Date.parse(`${text}T00:00:00+08:00`);

/**
 * The details are spread last, so a project can add fields and also replace the common ones, such
 * as its status.
 */
const project = (id: number, name: string, createTime: string, details: object) => ({
  id,
  name,
  createTime: day(createTime),
  projectTypeCode: 'Domvale_Business_Type_House',
  projectTypeName: '住宅',
  regionCode: 'Domvale_Region_East',
  regionName: '华东区域',
  projectStatusCode: 'Domvale_Project_State_Building',
  projectStatusName: '在建',
  ...details,
});

const projects = [
  {
    tenantId: TENANT,
    ...project(FIRST_PROJECT, '滨江一期', '2024-03-01', {
      code: 'BJ-1',
      projectName: '滨江花园',
      parentDeptId: 1,
      deptName: '测试地产',
      scale: '12万平方米',
      address: '滨江大道88号',
      responder: '业主甲',
      plannedStart: day('2024-03-15'),
      actualStart: day('2024-03-20'),
    }),
  },
  {
    tenantId: TENANT,
    ...project(SECOND_PROJECT, '滨江二期', '2024-02-01', {
      code: 'BJ-2',
      projectName: '滨江花园',
      parentDeptId: 1,
      deptName: '测试地产',
      address: '滨江大道90号',
    }),
  },
  {
    tenantId: PORTAL_TENANT,
    ...project(PORTAL_PROJECT, '示范广场', '2024-01-01', {
      code: 'SF-1',
      projectName: '示范广场',
      parentDeptId: 2,
      deptName: '示范集团',
    }),
  },
];

/**
 * The basement takes index 0, so the index of a storey above ground is also its number. floors(5,
 * 6) gives seven floors with ids 5000 to 5006, where 5003 is F3, named 3层, with orderNum 4. Ids of
 * neighbouring buildings stay apart as long as a building has no more than 1000 floors.
 */
const floors = (buildingId: number, aboveGround: number): Floor[] =>
  ['B1', ...Array.from({ length: aboveGround }, (_, index) => `F${index + 1}`)].map((code, index) => ({
    id: buildingId * 1000 + index,
    code,
    name: code === 'B1' ? '地下1层' : `${index}层`,
    orderNum: index + 1,
  }));

/**
 * The code comes from the number at the start of the name: '2#楼' gives L2, and a name without one
 * falls back to L1. Codes repeat between projects, so only the id tells buildings apart.
 */
const building = (id: number, name: string, projectId: number, aboveGround: number) => ({
  id,
  code: `L${Number.parseInt(name, 10) || 1}`,
  name,
  projectId,
  floors: floors(id, aboveGround),
});

const buildings = [
  building(5, '1#楼', FIRST_PROJECT, 6),
  building(6, '2#楼', FIRST_PROJECT, 8),
  building(7, '3#楼', FIRST_PROJECT, 5),
  building(15, '1#楼', SECOND_PROJECT, 4),
  building(25, '1#楼', PORTAL_PROJECT, 10),
];

/**
 * buildingIds is text with commas, which seedPlan splits into numbers. Each building is in exactly
 * one segment, so its plan is seeded once.
 */
const segments = [
  { id: 1, name: '一标段', simpleName: '一标', projectId: FIRST_PROJECT, buildingIds: '5' },
  { id: 2, name: '二标段', simpleName: '二标', projectId: FIRST_PROJECT, buildingIds: '6,7' },
  { id: 11, name: '一标段', simpleName: '一标', projectId: SECOND_PROJECT, buildingIds: '15' },
  { id: 21, name: '一标段', simpleName: '一标', projectId: PORTAL_PROJECT, buildingIds: '25' },
];

const PARTNER_DETAILS = {
  grade: '壹级',
  orgCode: '91310000MA1K00000X',
  regCapital: 5000,
  scope: '房屋建筑工程',
  contactor: '陈工',
  phone: '13800001000',
  address: '滨江大道1号',
  createDate: '2024-01-05',
};

/**
 * Codes repeat between the tenants but ids do not, so a search by code has to compare tenantId
 * too.
 */
const partners = [
  { id: 1, tenantId: TENANT, code: 'JL-01', name: '监理公司甲', alias: '监理甲' },
  { id: 2, tenantId: TENANT, code: 'SG-01', name: '施工公司甲', alias: '施工甲' },
  { id: 3, tenantId: TENANT, code: 'SG-02', name: '施工公司乙', alias: '施工乙' },
  { id: 4, tenantId: TENANT, code: 'NBDW', name: '建设单位甲', alias: '建设甲' },
  { id: 21, tenantId: PORTAL_TENANT, code: 'JL-01', name: '监理公司甲', alias: '监理甲' },
  { id: 22, tenantId: PORTAL_TENANT, code: 'SG-01', name: '施工公司甲', alias: '施工甲' },
  { id: 24, tenantId: PORTAL_TENANT, code: 'NBDW', name: '建设单位甲', alias: '建设甲' },
];

/**
 * userId is the id of a membership in people.ts, not of an account. accountId serves only the
 * phone, which is padded as in seedPeople: 8 gives 13800000008.
 */
const member = (
  userId: number,
  loginName: string,
  name: string,
  accountId: number,
  title: string,
): Member => ({
  id: userId,
  userId,
  name,
  loginName,
  phone: `1380000${String(accountId).padStart(4, '0')}`,
  title,
  authPeriod: -1,
  active: true,
});

const contractor = member(502, 'contractor', '施工甲', 8, '项目经理');

/**
 * The partner has to belong to the tenant of the project: 1 to 4 for the first two projects, 21,
 * 22 or 24 for the portal's. A unit may have no members, as unit 3, and one person may be in
 * several units, as 604 is in 22 and 24.
 */
const units: [id: number, projectId: number, partnerId: number, type: UnitType, members: Member[]][] = [
  [1, FIRST_PROJECT, 1, 'JLDW', [member(501, 'supervisor', '监理甲', 7, '总监理工程师')]],
  [2, FIRST_PROJECT, 2, 'SGDW', [contractor, member(503, 'viewer', '施工乙', 9, '施工员')]],
  [3, FIRST_PROJECT, 3, 'SGDW', []],
  [4, FIRST_PROJECT, 4, 'NBDW', [member(504, 'owner', '业主甲', 10, '甲方代表')]],
  [11, SECOND_PROJECT, 1, 'JLDW', [member(501, 'supervisor', '监理甲', 7, '总监理工程师')]],
  [12, SECOND_PROJECT, 2, 'SGDW', [contractor]],
  [14, SECOND_PROJECT, 4, 'NBDW', [member(504, 'owner', '业主甲', 10, '甲方代表')]],
  [21, PORTAL_PROJECT, 21, 'JLDW', [member(601, 'supervisor', '监理甲', 7, '总监理工程师')]],
  // Somebody in the portal has to report on its buildings.
  [22, PORTAL_PROJECT, 22, 'SGDW', [member(604, 'owner', '业主甲', 10, '总包代表')]],
  [24, PORTAL_PROJECT, 24, 'NBDW', [member(604, 'owner', '业主甲', 10, '甲方代表')]],
];

/**
 * Every id but the portal's one project counts as the first tenant's, so another portal project
 * would need its own case here.
 */
const tenantOf = (projectId: number) => (projectId === PORTAL_PROJECT ? PORTAL_TENANT : TENANT);

export const seedOrganisation = (records: Records): void => {
  for (const { tenantId, ...record } of projects) records.of('projects').insert(record, { tenantId });
  for (const { tenantId, ...record } of partners) {
    records.of<Partner>('partners').insert({ ...PARTNER_DETAILS, ...record }, { tenantId });
  }
  // A building keeps projectId in its record as well as in the scope, while a segment or unit has
  // it only in the scope.
  for (const record of buildings) {
    const { projectId } = record;
    records.of<Building>('buildings').insert(record, { tenantId: tenantOf(projectId), projectId });
  }
  for (const { projectId, ...record } of segments) {
    const tenantId = tenantOf(projectId);
    // Picks the SG-01 of the same tenant: partner 2 for the first one, 22 for the portal. Without
    // a match the three contractor fields would be undefined.
    const contractorOf = partners.find(one => one.tenantId === tenantId && one.code === 'SG-01');
    records.of<Segment>('segments').insert(
      {
        ...record,
        coperationCorpId: contractorOf?.id,
        contractorCode: contractorOf?.code,
        contractorName: contractorOf?.name,
      },
      { tenantId, projectId },
    );
  }
  for (const [id, projectId, coperationId, coperationAuthEnum, coperationRoles] of units) {
    records
      .of('units')
      .insert(
        { id, coperationId, coperationAuthEnum, coperationRoles },
        { tenantId: tenantOf(projectId), projectId },
      );
  }
};
