/*
 * Turns calls about projects and what belongs to them (units, members, partners, buildings,
 * floors, segments) into HTTP requests. The nested paths grow out of `projectPath`, so a change
 * there reaches them too. Reads go through `requestJSON`, `requestList` or `requestPage`, where
 * the last two put an empty list in place of null; writes go through `sendJSON`. The tenant
 * travels as a header, and a creation may carry a repeat key beside it. No state is kept here
 * between calls.
 */
import { requestJSON } from '@/core/http';
import { toQuery } from '@/core/toQuery';
import type {
  AttachmentRef,
  Building,
  CoperationCorp,
  CoperationRole,
  DictItem,
  Floor,
  Id,
  Partner,
  ProjectInfo,
  Segment,
  TenantId,
} from '@/core/types';
import { readWhole, requestList, requestPage, toList } from './requestList';
import { creation, sendJSON } from './sendJSON';
import { tenantHeader } from './tenantHeader';

/** One id, or several to be handled in one call. */
type Ids = Id | Id[];

/** A unit in the short list of those who support a project. */
export interface Supporter {
  id: Id;
  code: string;
  name: string;
  coperationId: Id;
  /**
   * Whatever else the server sends stays readable, but as `unknown`, so it must be narrowed before
   * use.
   */
  [field: string]: unknown;
}

export interface FloorCounts {
  /** Above and below ground together. */
  totalFloorNum: number;
  /**
   * Contained in `totalFloorNum`, not added to it: a total of 12 with 2 here means 10 floors above
   * ground.
   */
  undergroundFloorNum: number;
}

/**
 * Shared by the paged and the simple project list, so that both ask for the same order.
 */
const NEWEST_FIRST = 'createTime,desc';

/**
 * Has no slash at its end, because the paths built on it bring their own.
 */
const projectPath = (projectId: Id) => `/pmbasic/projects/${projectId}`;
const buildingPath = (projectId: Id, buildingId: Id) => `${projectPath(projectId)}/buildings/${buildingId}`;
const floorsPath = (projectId: Id, buildingId: Id) => `${buildingPath(projectId, buildingId)}/floors`;
const unitsPath = (projectId: Id) => `${projectPath(projectId)}/coperationCorps`;
/**
 * Members hang below their unit, so a call for them needs the project and the unit.
 */
const membersPath = (projectId: Id, unitId: Id) => `${unitsPath(projectId)}/${unitId}/coperationRoles`;
/**
 * Wrapping and flattening treats one id and several alike: 7 gives "7", and [7, 8] gives "7,8". An
 * empty array gives an empty string and does not stop the request.
 */
const joined = (ids: Ids) => [ids].flat().join(',');

/**
 * Pages count from 0. The default tenant '0' yields no header, so the current tenant is asked. A
 * null answer becomes an empty page that is marked as the last.
 */
export const getProjectsAvailable = (page = 0, size = 16, nameKeyword = '', tenantId: TenantId = '0') =>
  requestPage<ProjectInfo>(
    `/pmbasic/projects/available${toQuery({ sort: NEWEST_FIRST, page, size, nameKeyword })}`,
    tenantHeader(tenantId),
  );

/**
 * The empty keyword only fills the place before the tenant; keep the positions in step with
 * `getProjectsAvailable`.
 */
export const getProjects = (page: number, size: number, tenantId: TenantId = '0') =>
  getProjectsAvailable(page, size, '', tenantId);

/**
 * Gives a bare list instead of a page, and takes no tenant, so it asks under the current one.
 */
export const getProjectsSimple = (projectStatusCodes?: string) =>
  requestList<ProjectInfo>(
    `/pmbasic/projects/available/simple${toQuery({ sort: NEWEST_FIRST, projectStatusCodes })}`,
  );

/**
 * Differs from `getProjectInfo` by the slash at the end of the path and by its `syncKey`, which is
 * added beside the tenant's header.
 */
export const getProject = (projectId: Id, tenantId?: TenantId) =>
  requestJSON<ProjectInfo>(`${projectPath(projectId)}/`, {
    ...tenantHeader(tenantId),
    syncKey: 'getProject',
  });

export const getProjectInfo = (projectId: Id, tenantId?: TenantId) =>
  requestJSON<ProjectInfo>(projectPath(projectId), tenantHeader(tenantId));

/**
 * To try a creation again, pass the same `repeatKey`: the server then does the work once and
 * answers with the first result. Without a key no such header is sent.
 */
export const createProjects = (project: object, tenantId?: TenantId, repeatKey?: string) =>
  sendJSON<ProjectInfo>('POST', '/pmbasic/projects', project, creation(tenantId, repeatKey));

export const editProjects = (projectId: Id, project: object, tenantId?: TenantId) =>
  sendJSON<ProjectInfo>('PUT', projectPath(projectId), project, tenantHeader(tenantId));

/**
 * The undefined body only holds the place before the options. A 404 stays an error here, whereas
 * `sendDeletion` would take it for success.
 */
export const deleteProjects = (projectId: Id, tenantId?: TenantId) =>
  sendJSON('DELETE', projectPath(projectId), undefined, tenantHeader(tenantId));

/**
 * The body is the attachment reference as JSON, not the picture's content.
 */
export const uploadProjectsPeffectPicture = (projectId: Id, picture: AttachmentRef, tenantId?: TenantId) =>
  sendJSON('POST', `${projectPath(projectId)}/effectPicture`, picture, tenantHeader(tenantId));

export const deleteProjectsPeffectPicture = (projectId: Id, tenantId?: TenantId) =>
  sendJSON('DELETE', `${projectPath(projectId)}/effectPicture`, undefined, tenantHeader(tenantId));

/**
 * Asks the same path as `getProjectSupporters`, but for the one kind that the caller names.
 */
export const getCompaniesList = (projectId: Id, deptType: string) =>
  requestList<Supporter>(`${projectPath(projectId)}/supporters${toQuery({ deptTypeEnums: deptType })}`);

/** The units of all kinds that work on a project from outside the tenant. */
export const getProjectSupporters = (projectId: Id) =>
  requestList<Supporter>(
    `${projectPath(projectId)}/supporters${toQuery({ deptTypeEnums: ['JSDW', 'SJDW', 'JLDW', 'SGDW'] })}`,
    { syncKey: 'getProjectSupporters' },
  );

/**
 * The tenant comes last, so a caller that names one has to fill in `types` and `withMember` as
 * well.
 */
export const getCoperationCorpsList = (
  projectId: Id,
  types: string[] | null = null,
  withMember = false,
  tenantId: TenantId = '0',
) =>
  requestList<CoperationCorp>(
    `${unitsPath(projectId)}/list${toQuery({ coperationTypes: types, withMember })}`,
    tenantHeader(tenantId),
  );

/**
 * The default '0' here and the missing tenant in `createCoperationRole` have the same effect:
 * `tenantHeader` adds nothing for either.
 */
export const createCoperationCorps = (
  projectId: Id,
  unit: object,
  tenantId: TenantId = '0',
  repeatKey?: string,
) => sendJSON<CoperationCorp>('POST', unitsPath(projectId), unit, creation(tenantId, repeatKey));

export const updateCoperationCorps = (projectId: Id, unitId: Id, unit: object, tenantId: TenantId = '0') =>
  sendJSON<CoperationCorp>('PUT', `${unitsPath(projectId)}/${unitId}`, unit, tenantHeader(tenantId));

/**
 * The ids go into the query of a single DELETE, so several units take one request and no body.
 */
export const deleteCoperationCorps = (projectId: Id, ids: Ids, tenantId: TenantId = '0') =>
  sendJSON(
    'DELETE',
    `${unitsPath(projectId)}${toQuery({ ids: joined(ids) })}`,
    undefined,
    tenantHeader(tenantId),
  );

/**
 * The filter `active=true` is fixed; the calls that change members use the same path without it.
 */
export const getPersonList = (projectId: Id, unitId: Id) =>
  requestList<CoperationRole>(`${membersPath(projectId, unitId)}?active=true`);

export const createCoperationRole = (
  projectId: Id,
  unitId: Id,
  member: object,
  tenantId?: TenantId,
  repeatKey?: string,
) => sendJSON<CoperationRole>('POST', membersPath(projectId, unitId), member, creation(tenantId, repeatKey));

export const updateCoperationRole = (
  projectId: Id,
  unitId: Id,
  memberId: Id,
  member: object,
  tenantId?: TenantId,
) =>
  sendJSON<CoperationRole>(
    'PUT',
    `${membersPath(projectId, unitId)}/${memberId}`,
    member,
    tenantHeader(tenantId),
  );

/**
 * The query names the ids `coperationRoleIds` here, but `ids` for units, buildings and floors, and
 * `segmentIds` for segments. The names are not interchangeable.
 */
export const deleteCoperationRole = (projectId: Id, unitId: Id, memberIds: Ids, tenantId?: TenantId) =>
  sendJSON(
    'DELETE',
    `${membersPath(projectId, unitId)}${toQuery({ coperationRoleIds: joined(memberIds) })}`,
    undefined,
    tenantHeader(tenantId),
  );

/** All partners of the tenant. */
export const getPartners = (tenantId: TenantId = '0') =>
  readWhole(
    (page, size) =>
      requestPage<Partner>(`/pmbasic/partners?page=${page}&size=${size}`, tenantHeader(tenantId)),
    0,
    10_000,
  );

export const getPartner = (partnerId: Id, tenantId: TenantId = '0') =>
  requestJSON<Partner>(`/pmbasic/partners/${partnerId}`, tenantHeader(tenantId));

export const createPartner = (partner: object, tenantId?: TenantId, repeatKey?: string) =>
  sendJSON<Partner>('POST', '/pmbasic/partners', partner, creation(tenantId, repeatKey));

/**
 * Takes no tenant, unlike the other partner calls, so it works under the current one.
 */
export const updatePartner = (partnerId: Id, partner: object) =>
  sendJSON<Partner>('PUT', `/pmbasic/partners/${partnerId}`, partner);

export const getPmbasicBuildings = (projectId: Id) =>
  requestList<Building>(`${projectPath(projectId)}/buildings`);

/** Each building with its floors. */
export const getBuildingList = (tenantId: TenantId, projectId: Id) =>
  requestList<Building>(`${projectPath(projectId)}/buildings/detail`, tenantHeader(tenantId));

export const getBuildInfo = (projectId: Id, buildingId: Id) =>
  requestJSON<Building>(buildingPath(projectId, buildingId));

export const getBuildStandards = (projectId: Id, buildingId: Id) =>
  requestJSON(`${buildingPath(projectId, buildingId)}/buildingStandard`);

export const createBuild = (projectId: Id, building: object, tenantId?: TenantId, repeatKey?: string) =>
  sendJSON<Building>('POST', `${projectPath(projectId)}/buildings`, building, creation(tenantId, repeatKey));

/**
 * Mind the order of arguments: the building's id comes last here, while `deleteBuild` starts with
 * the tenant and `createBuild` has no building id at all.
 */
export const updateBuild = (
  projectId: Id,
  building: object,
  tenantId: TenantId | undefined,
  buildingId: Id,
) => sendJSON<Building>('PUT', buildingPath(projectId, buildingId), building, tenantHeader(tenantId));

/**
 * Takes one building, yet names it in the query of the whole collection instead of using
 * `buildingPath`.
 */
export const deleteBuild = (tenantId: TenantId, projectId: Id, buildingId: Id) =>
  sendJSON(
    'DELETE',
    `${projectPath(projectId)}/buildings${toQuery({ ids: buildingId })}`,
    undefined,
    tenantHeader(tenantId),
  );

export const getFloorList = (tenantId: TenantId, projectId: Id, buildingId: Id) =>
  requestList<Floor>(floorsPath(projectId, buildingId), tenantHeader(tenantId));

/**
 * Passes '0' as the tenant, which means no header and therefore the current tenant.
 */
export const getFloorsByBuilding = (projectId: Id, buildingId: Id) =>
  getFloorList('0', projectId, buildingId);

/** Makes all floors of a building at once; the server names them. */
export const createBetchFloor = (
  tenantId: TenantId,
  projectId: Id,
  buildingId: Id,
  counts: FloorCounts,
  repeatKey?: string,
) => sendJSON('POST', `${floorsPath(projectId, buildingId)}/batch`, counts, creation(tenantId, repeatKey));

export const createFloor = (
  projectId: Id,
  floor: object,
  tenantId: TenantId | undefined,
  buildingId: Id,
  repeatKey?: string,
) => sendJSON('POST', floorsPath(projectId, buildingId), floor, creation(tenantId, repeatKey));

/**
 * As in `createFloor`, the floor's data stands before the tenant and the building's id after it.
 */
export const updateFloor = (
  projectId: Id,
  floor: object,
  tenantId: TenantId | undefined,
  buildingId: Id,
  floorId: Id,
) => sendJSON('PUT', `${floorsPath(projectId, buildingId)}/${floorId}`, floor, tenantHeader(tenantId));

export const deleteFloors = (tenantId: TenantId, projectId: Id, buildingId: Id, ids: Ids) =>
  sendJSON(
    'DELETE',
    `${floorsPath(projectId, buildingId)}${toQuery({ ids: joined(ids) })}`,
    undefined,
    tenantHeader(tenantId),
  );

/** Saves the floors in their new order. */
export const batchSaveFloor = (tenantId: TenantId, projectId: Id, buildingId: Id, floors: Floor[]) =>
  toList<Floor>(
    sendJSON('POST', `${floorsPath(projectId, buildingId)}/batchSave`, floors, tenantHeader(tenantId)),
  );

/**
 * Reads the same path as `getMaximumSegments`, but can ask under another tenant and leaves
 * `sectionName` as the server sent it.
 */
export const getSegmentList = (tenantId: TenantId, projectId: Id) =>
  requestList<Segment>(`${projectPath(projectId)}/segments`, tenantHeader(tenantId));

/** Each segment also carries its name as `sectionName`, which filters show and match. */
export const getMaximumSegments = async (projectId: Id) => {
  // The answer itself may be missing when a newer request has taken it away; an empty list, in
  // contrast, arrives as [].
  const answer = await requestList<Segment>(`${projectPath(projectId)}/segments`, {
    syncKey: 'getMaximumSegments',
  });
  // Writes into the segments of the answer, so the object returned below carries the names
  // already. With the name "A", `sectionName` becomes "A" whatever it held before.
  for (const segment of answer?.data ?? []) segment.sectionName = segment.name;
  return answer;
};

export const createSegment = (tenantId: TenantId, projectId: Id, segment: object, repeatKey?: string) =>
  sendJSON('POST', `${projectPath(projectId)}/segments`, segment, creation(tenantId, repeatKey));

export const updateSegment = (tenantId: TenantId, projectId: Id, segmentId: Id, segment: object) =>
  sendJSON<Segment>(
    'PUT',
    `${projectPath(projectId)}/segments/${segmentId}`,
    segment,
    tenantHeader(tenantId),
  );

/**
 * Joins the ids as the other deletions do: 3 and 4 become "3,4" in one request.
 */
export const deleteSegment = (tenantId: TenantId, projectId: Id, segmentIds: Ids) =>
  sendJSON(
    'DELETE',
    `${projectPath(projectId)}/segments${toQuery({ segmentIds: joined(segmentIds) })}`,
    undefined,
    tenantHeader(tenantId),
  );

/**
 * A dictionary without entries gives an empty list, as `requestList` replaces null.
 */
export const getDictsItems = (dictCode: string, tenantId?: TenantId) =>
  requestList<DictItem>(`/basis/dicts/${dictCode}/items/`, tenantHeader(tenantId));
