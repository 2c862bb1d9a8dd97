/*
 * Turns ids and filters into request paths for models, drawings, their versions and statistics,
 * and returns the answers of the request helpers. Three kinds of address are in use: paths under
 * /model, paths under /tolvex/model, and full addresses whose base comes from storage or from the
 * caller. Offline packages need an order of calls: ask for the build, read its state until it is
 * ready, then fetch the address with the version that the state named. Nothing is kept between
 * calls, so the caller carries ids and package versions from one step to the next.
 */
import { type Answer, requestJSON } from '@/core/http';
import { storage } from '@/core/storage';
import { toQuery } from '@/core/toQuery';
import type { Id } from '@/core/types';
import { DOCTYPE_MODEL } from '@/framework/constants';
import { requestList } from './requestList';
import { sendJSON } from './sendJSON';

/**
 * A function and not a constant, so that the base is asked of the storage at each call and not
 * fixed when the module loads.
 */
const modelBase = () => storage.docBaseUrl(DOCTYPE_MODEL);

export interface PropertyGroup {
  group: string;
  /**
   * May be null, so check it before looping over a group.
   */
  items: { key: string; value: string; valueColor?: string }[] | null;
}

interface Point {
  x: number;
  y: number;
  z: number;
}

/** The server wraps it once more: `answer.data.data`. */
export interface ModelElementProperty {
  name: string;
  properties: PropertyGroup[] | null;
  boundingBox: { min: Point; max: Point };
}

/** The server builds packages in its own time; one is ready with the status "success". */
export interface PackageState {
  message?: string;
  /**
   * Missing data means that there is no status to read yet. The databagVersion found here is what
   * the two address calls take.
   */
  data?: { status: string; databagVersion: Id };
}

export interface FloorMapping {
  buildingId: Id;
  projectFloorId: Id;
  modelFloorId: Id;
}

export interface LastIntegration {
  /**
   * The integrateId of an entry is what the token and package calls for integrations expect. The
   * list itself may be null.
   */
  modelIntegrationDetailInfoList: { sourceId: Id; integrateId: Id; status?: string }[] | null;
}

export interface ModelVersion {
  versionId: Id;
  versionName?: string;
  released: boolean;
}

/**
 * The flag alone decides the last segment: (7, 3, false) gives
 * /model/7/modelVersions/3/drawingFiles. Callers append their action, except the delete, which
 * uses the path as it is.
 */
const filesPath = (projectId: Id, versionId: Id, isModel: boolean) =>
  `/model/${projectId}/modelVersions/${versionId}/${isModel ? 'modelFiles' : 'drawingFiles'}`;

export const getModelBimFileToken = (projectId: Id, versionId: Id, fileId: Id) =>
  requestJSON(`/model/${projectId}/${versionId}/bim/view/token${toQuery({ fileId })}`, {
    syncKey: 'getModelBimFileToken',
  });

/**
 * The inner data is optional, so test it before reading properties or the box.
 */
export const getModelElementProperty = (containerId: Id, fileId: Id, elementId: Id) =>
  requestJSON<{ data?: ModelElementProperty }>(
    `/tolvex/model/data/containers/${containerId}/files/${fileId}/elements/property${toQuery({ elementId })}`,
  );

/**
 * A buildingId of 0 stands for no building and becomes null before the query is built, while 5
 * stays 5. The text "0" is truthy and would pass as an id.
 */
export const getModelBimFiles = (projectId: Id, versionId: Id, buildingId: Id = 0, specialtyCode = '') =>
  requestJSON(
    `/model/${projectId}/${versionId}/bimFiles${toQuery({ buildingId: buildingId || null, specialtyCode })}`,
    { syncKey: 'getModelBimFiles' },
  );

/** Without a folder the files at the root of the version. */
export const getDrawingDataList = (projectId: Id, versionId: Id, folderId: Id = 0) =>
  requestJSON(`${filesPath(projectId, versionId, false)}/children${toQuery({ fileId: folderId || null })}`);

/**
 * Asks the same path as getModelDocFileChildrens, but turns folder 0 into null. The other call
 * passes its fileId on unchanged, so there null has to be given for no folder.
 */
export const getModelDataList = (projectId: Id, versionId: Id, folderId: Id = 0) =>
  requestJSON(`${filesPath(projectId, versionId, true)}/children${toQuery({ fileId: folderId || null })}`);

/** Names in the answer may carry highlight marks. */
export const searchModel = (projectId: Id, versionId: Id, name: string, suffix: string, isModel = false) =>
  requestList<{ name: string }>(
    `${modelBase()}/${projectId}/docs/versions/${versionId}/files/search?name=${encodeURIComponent(name)}` +
      `&suffix=${encodeURIComponent(suffix)}&isModel=${isModel}`,
  );

/**
 * The same function under a second name. It searches drawings because isModel defaults to false;
 * passing true searches models under this name too.
 */
export const searchBlueprint = searchModel;

export const getBluePrintThumbnail = (projectId: Id, versionId: Id, fileId: Id, thumbnailSize?: string) =>
  requestJSON(
    `/model/${projectId}/${versionId}/viewing/files/${fileId}/thumbnailUrl${toQuery({ thumbnailSize })}`,
  );

/**
 * Shared by the PUT that orders a build and the GET that reads its state, so both must keep
 * addressing the same package. The container comes first here but last in the exported calls, and
 * the compiler can't tell two ids apart.
 */
const packagePath = (containerId: Id, fileId: Id) =>
  `/tolvex/model/offline/data/${containerId}/files/${fileId}`;

/** Asks the server to build the offline package of a file. */
export const createModelOfflineZip = (fileId: Id, containerId: Id) =>
  sendJSON<PackageState>('PUT', packagePath(containerId, fileId));

/**
 * Only reads the state and starts nothing, so it can be repeated while the build runs.
 */
export const getModelOfflineZipStatus = (fileId: Id, containerId: Id) =>
  requestJSON<PackageState>(packagePath(containerId, fileId));

/**
 * Here the file moves from the path into the query, next to the version of the package. Take
 * databagVersion from the state that reported success.
 */
export const getModelOfflineZipAddress = (fileId: Id, databagVersion: Id, containerId: Id) =>
  requestJSON<{ data?: string }>(
    `/tolvex/model/offline/data/${containerId}/files${toQuery({ fileId, databagVersion })}`,
  );

export const getModelDocRootDir = (projectId: Id, versionId: Id, isModel = true) =>
  requestJSON(`${filesPath(projectId, versionId, isModel)}/rootDir`);

/**
 * isModel chooses the path and has to be taken out before the rest goes into the query.
 */
interface FileFilter {
  isModel?: boolean;
  filePath?: string;
}

/**
 * fileId may be null where filePath names the file. Nothing here checks that one of them is given.
 */
export const getModelDocFileMeta = (
  projectId: Id,
  versionId: Id,
  fileId: Id | null,
  { isModel = true, filePath }: FileFilter = {},
) =>
  requestJSON(`${filesPath(projectId, versionId, isModel)}/meta${toQuery({ fileId, filePath })}`, {
    syncKey: 'getModelDocFileMeta',
  });

export const getModelDocFileChildrens = (
  projectId: Id,
  versionId: Id,
  fileId: Id | null,
  {
    isModel = true,
    filePath,
    orderByType,
    order,
  }: FileFilter & { orderByType?: string; order?: string } = {},
) =>
  requestJSON(
    `${filesPath(projectId, versionId, isModel)}/children${toQuery({ fileId, filePath, orderByType, order })}`,
    { syncKey: 'getModelDocFileChildrens' },
  );

/**
 * The size and the target folder are announced in the body before the upload; isModel only chooses
 * the path.
 */
export const getModelFileUploadOperateCode = (
  projectId: Id,
  versionId: Id,
  folderPath: string,
  size: number,
  { isModel = true, digest = 'project' } = {},
) =>
  sendJSON(
    'POST',
    `${filesPath(projectId, versionId, isModel)}/files/upload/operateCode`,
    { folderPath, size, digest },
    { syncKey: 'getModelFileUploadOperateCode' },
  );

export interface FileSearch {
  name?: string;
  suffix?: string;
  path?: string;
  /**
   * Both bounds go out unconverted, in the form in which the caller holds them.
   */
  createTimeFrom?: Id;
  createTimeTo?: Id;
  creatorId?: Id;
  creatorName?: string;
}

/**
 * The fields are picked one by one, so other properties of the object passed in don't reach the
 * query.
 */
export const getModelDocFileSearch = (
  projectId: Id,
  versionId: Id,
  isModel = true,
  { name, suffix, path, createTimeFrom, createTimeTo, creatorId, creatorName }: FileSearch = {},
) =>
  requestJSON(
    `${filesPath(projectId, versionId, isModel)}/files/search${toQuery({
      name,
      suffix,
      path,
      createTimeFrom,
      createTimeTo,
      creatorId,
      creatorName,
    })}`,
    { syncKey: 'getModelDocFileSearch' },
  );

/**
 * One flag and one version cover the sources and the target alike, so a single call can't copy
 * from drawings to models or into another version.
 */
export const copyModelDocFileBatch = (
  projectId: Id,
  versionId: Id,
  isModel: boolean,
  fileIds: Id[],
  targetParentId: Id,
) => sendJSON('POST', `${filesPath(projectId, versionId, isModel)}/copy/batch`, { fileIds, targetParentId });

export const moveModelDocFileBatch = (
  projectId: Id,
  versionId: Id,
  isModel: boolean,
  fileIds: Id[],
  targetParentId: Id,
) => sendJSON('POST', `${filesPath(projectId, versionId, isModel)}/move/batch`, { fileIds, targetParentId });

/**
 * The path names the whole collection, and only the fileIds in the body narrow it. The list is
 * sent as given, even when empty.
 */
export const deleteModelDocFileBatch = (
  projectId: Id,
  versionId: Id,
  isModel: boolean,
  fileIds: Id[],
  purge = false,
) => sendJSON('DELETE', filesPath(projectId, versionId, isModel), { fileIds, purge });

/**
 * The current time makes the address differ from earlier ones, so a cached answer isn't used
 * again.
 */
export const getModelProjectVersion = (projectId: Id) =>
  requestJSON<{ data?: unknown[] }>(
    `/model/${projectId}/projectVersion${toQuery({ t: Date.now(), projectId })}`,
    { syncKey: 'getModelProjectVersion' },
  );

/** Oldest first; the server sends the newest first. */
export const getModelVersions = async (projectId: Id): Promise<Answer<ModelVersion[]>> => {
  const answer = await requestList<ModelVersion>(`/model/${projectId}/modelVersions`);
  // reverse works in place, so it gets a copy and the list in the answer keeps its order: [v3, v2,
  // v1] comes back as [v1, v2, v3]. Only data is passed on from the answer.
  return { data: [...answer.data].reverse() };
};

export const buildingIdIntegrationMapping = (projectId: Id, versionId: Id) =>
  requestJSON(`/model/${projectId}/${versionId}/buildingIdIntegrateMapping`, {
    syncKey: 'buildingIdIntegrationMapping',
  });

/**
 * The default base is worked out at each call that leaves it out; a caller can pass another one.
 */
export const floorMappingsJobsResult = (projectId: Id, versionId: Id, buildingId: Id, base = modelBase()) =>
  requestList<FloorMapping>(
    `${base}/${projectId}/models/versions/${versionId}/integrations/floorMappings${toQuery({ buildingId })}`,
  );

/**
 * withDetail is fixed because LastIntegration consists of the detail list.
 */
export const buildingIdIntegrationsLastSuccess = (projectId: Id, versionId: Id, base = modelBase()) =>
  requestJSON<LastIntegration>(
    `${base}/${projectId}/models/versions/${versionId}/integrations/lastSuccess?withDetail=true`,
    { syncKey: 'buildingIdIntegrationsLastSuccess' },
  );

export const getIntegrationToken = (integrateId: Id, versionId: Id) =>
  requestJSON<{ data?: string }>(
    `/tolvex/model/modelVersions/${versionId}/integrations/${integrateId}/viewtoken`,
  );

/**
 * An integration is found by its own id, without container or file. Build and state share this
 * path as packagePath is shared for single files.
 */
const integrationPackagePath = (integrateId: Id) => `/tolvex/model/offline/data/integrations/${integrateId}`;

export const createIntegrationOfflineData = (integrateId: Id) =>
  sendJSON<PackageState>('PUT', integrationPackagePath(integrateId));

export const getIntegrationOfflineStatus = (integrateId: Id) =>
  requestJSON<PackageState>(integrationPackagePath(integrateId));

export const getIntegrationOfflineAddress = (integrateId: Id, databagVersion: Id) =>
  requestJSON<{ data?: string }>(
    `/tolvex/model/offline/data/integrations${toQuery({ integrateId, databagVersion })}`,
  );

/**
 * Unlike the calls above, this one has no default base.
 */
export const getBimFileAll = (projectId: Id, versionId: Id, base: string) =>
  requestJSON(`${base}/${projectId}/docs/versions/${versionId}/files/children/all`);

/** The filter is JSON text already and is sent as it stands. */
const statistics = (kind: string) => (projectId: Id, filter: string) =>
  requestJSON(`/model/${projectId}/boards/statistics/${kind}`, { method: 'POST', body: filter });

/**
 * Each of these constants is a function of project and filter with its kind filled in:
 * getStatisticsFiles(7, text) posts the text to /model/7/boards/statistics/files.
 */
export const getStatisticsFiles = statistics('files');
export const getStatisticsMarkups = statistics('markups');
export const getStatisticsChanges = statistics('changes');
export const getStatisticsQuestions = statistics('questions');
/**
 * A kind may hold a slash, which simply adds a level to the path.
 */
export const getStatisticsQuestionsCustom = statistics('questions/custom');
export const getStatisticsQuestionsFinishRatios = statistics('questions/finishRatios');
export const getStatisticsQuestionsEfficiencies = statistics('questions/efficiencies');

/**
 * Codes ['A', 'B'] are joined to "A,B"; without a list the value stays undefined.
 */
export const getVersionListByDesignPhaseCode = (projectId: Id, designPhaseCodes?: string[]) =>
  requestJSON(
    `/model/${projectId}/boards/versions${toQuery({ designPhaseCodes: designPhaseCodes?.join(',') })}`,
  );

export const getSDKVersion = (path: string) => requestJSON(path);
