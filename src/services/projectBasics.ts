/*
 * Reads and changes the basic data of projects, such as buildings, floors, units and people. The
 * list lookups ask the server when online and the device's stores otherwise, where the answer can
 * be null. Reading a single project and the writing calls go to the API without looking at the
 * mode. Project records pass through one conversion, so a project that was read, created or edited
 * reaches the caller in the same flat shape.
 */
import { type PickedFile, toAttachmentRef, upLoadFiles } from '@/api/attachment';
import { getProjectRegionItems, getProjectStateItems, getProjectTypeItems } from '@/api/dictionaries';
import * as api from '@/api/projectBasics';
import { orNone } from '@/core/askTwice';
import type { Answer } from '@/core/http';
import { storage } from '@/core/storage';
import type {
  AttachmentRef,
  Building,
  CoperationCorp,
  CoperationRole,
  DictItem,
  Floor,
  Id,
  ProjectInfo,
  TenantId,
} from '@/core/types';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { type ProjectPage, UserProjectStore } from './UserProjectStore';

/** Offline null where nothing was downloaded. */
type ModeAnswer<Data> = Promise<Answer<Data> | null>;

/**
 * Asked anew at each call, since the mode can change while the app runs.
 */
const isOnline = () => OfflineStateUtil.isOnLine();

/**
 * The project id counts only online; the cache is asked for its building list without one.
 */
export const getPmbasicBuildings = (projectId: Id): ModeAnswer<Building[]> =>
  isOnline() ? api.getPmbasicBuildings(projectId) : new BasicDataCache().getSingleList();

/**
 * Offline the list is chosen by deptType alone.
 */
export const getCompaniesList = (projectId: Id, deptType: string): ModeAnswer<api.Supporter[]> =>
  isOnline() ? api.getCompaniesList(projectId, deptType) : new BasicDataCache().getSupporters(deptType);

/**
 * Without types the server call gets null and the cache an empty list. The tenant is used only
 * online. Offline, the types and withMember are part of what is looked up, so a list stored with
 * members does not answer a call without them.
 */
export const getCoperationCorpsList = (
  projectId: Id,
  types: string[] | null = null,
  withMember = false,
  tenantId: TenantId = '0',
): ModeAnswer<CoperationCorp[]> =>
  isOnline()
    ? api.getCoperationCorpsList(projectId, types, withMember, tenantId)
    : new BasicDataCache().getCoperationCorpsList(projectId, types ?? [], withMember);

/**
 * Offline the people are found by the unit alone.
 */
export const getPersonList = (projectId: Id, unitId: Id): ModeAnswer<CoperationRole[]> =>
  isOnline() ? api.getPersonList(projectId, unitId) : new BasicDataCache().fetchPersons(unitId);

/** Of a building of the current project. */
export const getFloorsByBuilding = (buildingId: Id): ModeAnswer<Floor[]> => {
  // Read once before the choice, so that both branches mean the same project, the one that is
  // current at the time of the call.
  const projectId = storage.loadProject();
  return isOnline()
    ? api.getFloorsByBuilding(projectId, buildingId)
    : new BasicDataCache().getFloorsByBuilding(projectId, buildingId);
};

/** Offline the stored page of that number, whatever the size and the keyword. */
export const getProjectsAvailable = (
  page = 0,
  size = 16,
  nameKeyword = '',
  tenantId: TenantId = '0',
): Promise<ProjectPage | null> =>
  isOnline()
    ? api.getProjectsAvailable(page, size, nameKeyword, tenantId)
    : new UserProjectStore().getProjectList(tenantId, page);

export interface ProjectDicts {
  regionItems: DictItem[];
  typeItems: DictItem[];
  stateItems: DictItem[];
}

/**
 * The id is repeated as projectId, and two fields of the picture are lifted to the top as plain
 * strings, so users of it need not look into attachmentInfo.
 */
export type ProjectDetail = ProjectInfo & { projectId: Id; url: string; objectId: string };

/**
 * Gives null for a missing project. A project with id 5 and no attachmentInfo becomes one with
 * projectId 5 and empty strings for url and objectId, never undefined.
 */
export const toProjectInfo = (project: ProjectInfo | null | undefined): ProjectDetail | null => {
  if (!project) return null;
  const picture = project.attachmentInfo as { url?: string; objectId?: string } | null | undefined;
  // The spread comes first so that the derived fields win over fields of the same name in the
  // record.
  return {
    ...project,
    projectId: project.id,
    url: picture?.url ?? '',
    objectId: picture?.objectId ?? '',
  };
};

/**
 * Without an id, which includes 0 and an empty string, the answer is null and no request is made.
 */
export const getProjectInfo = async (projectId?: Id, tenantId?: TenantId): Promise<ProjectDetail | null> =>
  projectId ? toProjectInfo((await api.getProjectInfo(projectId, tenantId)).data) : null;

/** A project, or nothing for a new one, with what its form offers to choose from. */
export const getProjectInfoWithDicts = async (
  projectId?: Id,
  tenantId?: TenantId,
): Promise<(Partial<ProjectDetail> & ProjectDicts) | null> => {
  const project = await getProjectInfo(projectId, tenantId);
  // Tells a project that was asked for but came back empty from a new one. For a new one project
  // is null too, but spreading null below adds nothing, and the result holds just the three lists.
  if (projectId && !project) return null;
  const lists = [getProjectRegionItems, getProjectTypeItems, getProjectStateItems];
  // The lists are asked for at the same time. Promise.all keeps the order of the array, so the
  // names on the left must stay in the order region, type, state.
  const [regionItems, typeItems, stateItems] = await Promise.all(
    lists.map(list => orNone(() => list(tenantId))),
  );
  return { ...project, regionItems, typeItems, stateItems };
};

export const createProject = async (
  project: object,
  tenantId?: TenantId,
  repeatKey?: string,
): Promise<ProjectDetail | null> =>
  toProjectInfo((await api.createProjects(project, tenantId, repeatKey)).data);

export const editProject = async (
  projectId: Id,
  project: object,
  tenantId?: TenantId,
): Promise<ProjectDetail | null> =>
  toProjectInfo((await api.editProjects(projectId, project, tenantId)).data);

export const deleteProject = api.deleteProjects;
export const { deleteProjectsPeffectPicture } = api;

/** Uploads the first of the files and makes it the project's picture. */
export const uploadProjectsPeffectPicture = async (
  projectId: Id,
  files: PickedFile[],
  tenantId?: TenantId,
): Promise<AttachmentRef> => {
  // A failed upload becomes an empty list, so it ends in the same error as a call without files.
  // The whole list is handed over, but only the first result is used.
  const [picture] = await upLoadFiles(files, tenantId).catch(() => []);
  if (!picture) throw new Error('设置图片失败：1');
  const reference = toAttachmentRef(picture, projectId);
  // Comes after the upload, because what is sent here is only a reference to a file that the
  // server must already have. If this call fails, the error reaches the caller.
  await api.uploadProjectsPeffectPicture(projectId, reference, tenantId);
  return reference;
};

/**
 * The project id is passed on twice, as the first argument and again inside the body.
 */
export const createCoperationCorps = (
  projectId: Id,
  coperationAuthEnum: string,
  coperationId: Id,
  tenantId?: TenantId,
  repeatKey?: string,
) =>
  api.createCoperationCorps(projectId, { coperationAuthEnum, coperationId, projectId }, tenantId, repeatKey);

/**
 * Here the body carries no projectId, unlike on creation, and coperationId may be left out.
 */
export const updateCoperationCorps = (
  projectId: Id,
  unitId: Id,
  coperationAuthEnum: string,
  coperationId?: Id,
  tenantId?: TenantId,
) => api.updateCoperationCorps(projectId, unitId, { coperationAuthEnum, coperationId }, tenantId);

const choices = (...names: string[]): DictItem[] =>
  names.map((name, index) => ({ code: ['111', '2222'][index], name }));

/** @public */
export const getBuildRetrievalFilter = async () => ({
  buildings: choices('#1', '#2'),
  depts: choices('施工单位1', '施工单位2'),
  projectTypes: choices('写字楼', '住宅'),
  deliveryStandard: choices('交付标准1', '交付标准2'),
  completionStandard: choices('竣工标准1', '竣工标准2'),
  baseTypes: choices('基础类型1', '基础类型2'),
});
