/*
 * Turns operations on project documents into requests: versions, folders, uploads, trash,
 * favourites, shares, viewing and models. One family of addresses goes by project and version and
 * can have another beginning through baseUrl; another goes by container, which has the same value
 * as the version that holds the file. Reads go through requestJSON or requestList, changes through
 * sendJSON. Copies, moves and deletions of a single file name it in the query, while those of
 * several files send fileIds in the body.
 */
import { BASE_SHARE_URL } from '@/core/config';
import { type RequestOptions, requestJSON } from '@/core/http';
import { toQuery } from '@/core/toQuery';
import type { Id } from '@/core/types';
import { requestList } from './requestList';
import { repeatable, sendJSON } from './sendJSON';

/** What the user may do in a folder. */
export interface DocPrivileges {
  enter?: boolean;
  view?: boolean;
  download?: boolean;
  create?: boolean;
  update?: boolean;
  delete?: boolean;
  grant?: boolean;
  /**
   * Other rights can turn up under their own names; a missing one reads as undefined and not as
   * false.
   */
  [right: string]: boolean | undefined;
}

export interface DocVersion {
  versionId: Id;
  versionName: string;
  released: boolean;
  updateTime?: number;
  [field: string]: unknown;
}

/** A folder or file as the server sends it. */
export interface DocRecord {
  fileId: Id;
  name: string;
  folder: boolean;
  length: number;
  versionIndex: number;
  parentId: Id;
  creatorId: Id;
  creatorName: string;
  createTime: number;
  modifyTime?: number;
  convertStatus?: string;
  userPrivilege?: DocPrivileges | null;
  /** The version that holds the file: the same value as its container. */
  workspaceId?: Id;
  specialtyCode?: string;
  buildingId?: Id;
}

export interface DocFileRef {
  fileId: Id;
  name: string;
  folder: boolean;
  parentId: Id;
  /** Why it was refused. */
  message?: string;
}

/**
 * A batch can succeed for some files and be refused for others, so an answer that arrives does not
 * mean that all went well: failure has to be looked at, and either list may be null or missing.
 */
export interface DocBatchAnswer {
  success?: DocFileRef[] | null;
  failure?: DocFileRef[] | null;
}

export interface ChildrenQuery {
  project: Id;
  versionId: Id;
  fileId?: Id | null;
  /** The beginning of the path, by the kind of tree. */
  baseUrl?: string | null;
  orderByType?: 'time' | 'NAME_CHN' | null;
  order?: 'asc' | 'desc' | null;
  withPrivilege?: boolean;
  folder?: boolean | null;
  filePath?: string | null;
  /** Every file below the folder, at any depth. */
  recursive?: boolean;
}

/**
 * Either parentId or filePath names the folder; when both are given, filePath is used.
 */
export interface UploadPlace {
  parentId?: Id;
  fileName: string;
  size: number;
  digest?: string;
  /** The folder by its path, in place of `parentId`. */
  filePath?: string | null;
}

/**
 * An empty baseUrl counts as none: versionsPath(1001, '') gives /doc/1001/docs/versions.
 */
const versionsPath = (project: Id, baseUrl?: string | null) =>
  `${baseUrl || '/doc'}/${project}/docs/versions`;
const filesPath = (container: Id) => `/tolvex/doc/containers/${container}/files`;
const viewingPath = (container: Id) => `/tolvex/doc/viewing/containers/${container}/files`;
const modelPath = (container: Id, fileId: Id) => `/tolvex/doc/model/containers/${container}/files/${fileId}`;
const integrationsPath = (modelVersion: Id) => `/tolvex/model/modelVersions/${modelVersion}/integrations`;

/** Oldest first; the server begins with the newest. */
export const getDocsVersions = async (project: Id, baseUrl?: string) => {
  const answer = await requestList<DocVersion>(versionsPath(project, baseUrl));
  // reverse() works in place, so a copy is turned and answer.data keeps its order: [v3, v2, v1]
  // comes back as [v1, v2, v3]. A missing or empty list returns the answer as it came; otherwise
  // the result holds data alone.
  return answer.data?.length ? { data: [...answer.data].reverse() } : answer;
};

export const getDocsVersionLastReleased = (project: Id, baseUrl?: string | null) =>
  requestJSON<{ versionId?: Id } | null>(`${versionsPath(project, baseUrl)}/lastReleased`);

/**
 * The type promises four fields of DocRecord, so nothing else of the root may be relied on.
 */
export const getDocsRoot = (project: Id, versionId: Id, baseUrl?: string | null) =>
  requestJSON<Pick<DocRecord, 'fileId' | 'name' | 'createTime' | 'userPrivilege'>>(
    `${versionsPath(project, baseUrl)}/${versionId}/root`,
  );

export const getDocsFilesMeta = (
  project: Id,
  versionId: Id,
  fileId?: Id | null,
  baseUrl?: string | null,
  filePath?: string | null,
  options?: RequestOptions,
) =>
  requestJSON<DocRecord>(
    `${versionsPath(project, baseUrl)}/${versionId}/files/meta${toQuery({ fileId, filePath })}`,
    options,
  );

export const getDocsFilesChildrens = (
  {
    project,
    versionId,
    baseUrl,
    fileId,
    filePath,
    orderByType,
    order,
    withPrivilege = true,
    folder,
    recursive = false,
  }: ChildrenQuery,
  options?: RequestOptions,
) => {
  // folder has three outcomes. A true folder is sent as it is. With recursive set, anything else
  // becomes false, which asks for files without the folders between them. Without recursive, false
  // turns into null, the same as giving no folder at all. A false recursive is likewise turned
  // into null.
  const query = toQuery({
    // The root is asked for by 0 or by nothing.
    fileId: fileId || null,
    filePath,
    orderByType,
    order,
    withPrivilege,
    recursive: recursive || null,
    folder: folder || (recursive ? false : null),
  });
  return requestList<DocRecord>(
    `${versionsPath(project, baseUrl)}/${versionId}/files/children${query}`,
    options,
  );
};

/**
 * Common to both upload calls, which give it different paths. digest becomes the word 'project'
 * when the caller leaves it out.
 */
const requestOperateCode = (
  path: string,
  { parentId, fileName, size, digest = 'project', filePath }: UploadPlace,
  options?: RequestOptions,
) => {
  // filePath wins over parentId, and then fileName is joined to it and not sent by itself. Nothing
  // is put between the two, so the path has to end with its separator: '/a/' and 'b.pdf' give
  // '/a/b.pdf'. An empty filePath falls back to parentId.
  const place = filePath ? { filePath: filePath + fileName } : { parentId, fileName };
  // syncKey is written after the caller's options, so it cannot be replaced from outside, and both
  // exported upload calls use the same one.
  return sendJSON<{ data?: string }>(
    'POST',
    `${path}/upload/operateCode`,
    { ...place, size, digest },
    { ...options, syncKey: 'getDocFileUploadOperateCode' },
  );
};

export const getDocsFilesUploadOperateCode = (
  versionId: Id,
  project: Id,
  baseUrl: string | null,
  place: UploadPlace,
  options?: RequestOptions,
) => requestOperateCode(`${versionsPath(project, baseUrl)}/${versionId}/files`, place, options);

export const getDocFileUploadOperateCode = (container: Id, place: UploadPlace) =>
  requestOperateCode(filesPath(container), place);

export const getDocFileMetaPath = (container: Id, fileId: Id) =>
  requestJSON<{ fileNamePath: string }>(`${filesPath(container)}/meta/path${toQuery({ fileId })}`);

/** Fails when there is no such file. */
export const getDocFileExtProperties = (container: Id, file: { fileId?: Id; filePath?: string }) =>
  requestJSON(`${filesPath(container)}/extProperties${toQuery(file)}`, {
    syncKey: 'getDocFileExtProperties',
  });

/**
 * Sends its values in the query and no body. A caller who tries again should pass the same
 * repeatKey, so that the request counts as the same creation.
 */
export const createDocDir = (container: Id, parentId: Id | null, fileName: string, repeatKey?: string) =>
  sendJSON<DocRecord | null>(
    'POST',
    filesPath(container) + toQuery({ parentId, fileName }),
    undefined,
    repeatable(repeatKey),
  );

export const renameDocFile = (container: Id, fileId: Id, targetName: string) =>
  sendJSON('POST', `${filesPath(container)}/rename${toQuery({ fileId, targetName })}`);

export const copyDocFile = (container: Id, fileId: Id, targetParentId: Id) =>
  sendJSON('POST', `${filesPath(container)}/copy${toQuery({ fileId, targetParentId })}`);

/** A folder with all that lies in it takes the server its time. */
const LONG = { longestMs: 180_000 };

/**
 * The batch gets the limit of LONG, 180,000 ms or three minutes, while copyDocFile sets none of
 * its own.
 */
export const copyDocFileBatch = (container: Id, fileIds: Id[], targetParentId: Id) =>
  sendJSON<DocBatchAnswer | null>(
    'POST',
    `${filesPath(container)}/copy/batch`,
    { fileIds, targetParentId },
    LONG,
  );

export const moveDocFile = (container: Id, fileId: Id, targetParentId: Id) =>
  sendJSON('POST', `${filesPath(container)}/move${toQuery({ fileId, targetParentId })}`);

/**
 * Shares the three minutes of LONG with the batch copy. Files that could not be moved are listed
 * under failure.
 */
export const moveDocFileBatch = (container: Id, fileIds: Id[], targetParentId: Id) =>
  sendJSON<DocBatchAnswer | null>(
    'POST',
    `${filesPath(container)}/move/batch`,
    { fileIds, targetParentId },
    LONG,
  );

/** Destroys the file at once. */
export const deleteDocFile = (container: Id, fileId: Id) =>
  sendJSON('DELETE', filesPath(container) + toQuery({ purge: true, fileId }));

/** Without `purge` the files go to the trash. */
export const deleteDocFileBatch = (container: Id, fileIds: Id[], purge = false) =>
  sendJSON<DocBatchAnswer | null>('DELETE', `${filesPath(container)}/batch`, { fileIds, purge });

/**
 * Pages count from 0. The files are under items, which may be missing, and the whole answer may be
 * null.
 */
export const getTrashFiles = (container: Id, pageIndex = 0) =>
  requestJSON<{ items?: DocRecord[] } | null>(`${filesPath(container)}/trash${toQuery({ pageIndex })}`);

/**
 * Addresses the trash itself, so it is meant for files that deleteDocFileBatch put there when
 * called without purge.
 */
export const deleteTrashFile = (container: Id, fileId: Id) =>
  sendJSON('DELETE', `${filesPath(container)}/trash${toQuery({ fileId })}`);

export const deleteTrashFileBatch = (container: Id, fileIds: Id[]) =>
  sendJSON('DELETE', `${filesPath(container)}/trash/batch`, { fileIds });

export const recoveryTrashFile = (container: Id, fileId: Id) =>
  sendJSON('POST', `${filesPath(container)}/trash/recovery${toQuery({ fileId })}`);

export const recoveryTrashFileBatch = (container: Id, fileIds: Id[]) =>
  sendJSON('POST', `${filesPath(container)}/trash/recovery/batch`, { fileIds });

/**
 * Takes no ids: the request covers the trash of the whole container, so the caller has to be sure
 * before calling.
 */
export const clearTrashFileBatch = (container: Id) =>
  sendJSON('DELETE', `${filesPath(container)}/trash/clear`);

export const favoritesDocFile = (container: Id, fileId: Id) =>
  sendJSON('POST', `${filesPath(container)}/favorites${toQuery({ fileId })}`);

export const favoritesDocFileBatch = (container: Id, fileIds: Id[]) =>
  sendJSON('POST', `${filesPath(container)}/favorites/batch`, { fileIds });

export const cancelFavoritesDocFile = (container: Id, fileId: Id) =>
  sendJSON('DELETE', `${filesPath(container)}/favorites${toQuery({ fileId })}`);

export const cancelFavoritesDocFileBatch = (container: Id, fileIds: Id[]) =>
  sendJSON('DELETE', `${filesPath(container)}/favorites/batch`, { fileIds });

export const getFavoritesDocFile = (container: Id) =>
  requestList<DocRecord>(`${filesPath(container)}/favorites`);

/** An address that gives the file for a limited time. */
export const getDocFileSingedUrl = (container: Id, fileId: Id, options?: RequestOptions) =>
  requestJSON<{ signedURL?: string } | null>(
    `${filesPath(container)}/signedURL${toQuery({ fileId })}`,
    options,
  );

/**
 * A second name for the same function, so a change to one is a change to both.
 */
export const getSignedURL = getDocFileSingedUrl;

export const buildShareUrl = (token: string): string => BASE_SHARE_URL + token;

export interface ShareOptions {
  encrypt?: boolean;
  expireTime?: number | string;
  privilege?: string;
}

/**
 * encrypt is sent as true unless the caller passes false; leaving out the options, or giving
 * undefined for encrypt, keeps true. An expireTime or privilege that is not given stays out of the
 * address. The password comes back in the answer, next to the token that buildShareUrl needs.
 */
export const createDocShare = (
  container: Id,
  fileId: Id,
  { encrypt = true, expireTime, privilege }: ShareOptions = {},
) =>
  sendJSON<{ title: string; token: string; password: string; creatorName: string; expireTime: number }>(
    'POST',
    `/tolvex/doc/share/containers/${container}/files/${fileId}${toQuery({ encrypt, expireTime, privilege })}`,
  );

/**
 * Goes by the share instead of the container, so the container need not be known. Without a
 * password the parameter is left out.
 */
export const getShareSignedUrl = (share: string, fileId: Id, password?: string) =>
  requestJSON<{ signedURL: string }>(
    `/tolvex/doc/share/${share}/files/${fileId}/signedURL${toQuery({ password })}`,
  );

/**
 * A versionIndex of 0 counts as none here, in getThumbnailUrl and in getDocFileConversions: ||
 * turns it into null and the parameter falls away.
 */
export const getViewToken = (container: Id, fileId: Id, versionIndex?: Id | null) =>
  requestJSON<{ data?: string } | null>(
    `${viewingPath(container)}/viewToken${toQuery({ fileId, versionIndex: versionIndex || null })}`,
  );

export const getViewCode = (container: Id, fileId: Id) =>
  requestJSON<{ data?: string } | null>(`${viewingPath(container)}/viewCode${toQuery({ fileId })}`);

export const getThumbnailUrl = (
  container: Id,
  fileId: Id,
  thumbnailSize?: string | null,
  versionIndex?: Id | null,
) => {
  const query = toQuery({ fileId, thumbnailSize, versionIndex: versionIndex || null });
  return requestJSON<{ data?: string } | null>(`${viewingPath(container)}/thumbnailUrl${query}`);
};

export interface Conversion {
  state: string;
  thumbnail?: string;
}

export const getDocFileConversions = (
  container: Id,
  fileId: Id,
  versionIndex?: Id | null,
  suffix?: string | null,
) => {
  const query = toQuery({ versionIndex: versionIndex || null, suffix });
  return requestJSON<Conversion>(
    `/tolvex/conversions/strova/containers/${container}/files/${fileId}${query}`,
    {
      syncKey: 'getDocFileConversions',
    },
  );
};

/**
 * The model calls that take a versionIndex require it and send it as given, so 0 stays 0 and is
 * not read as none.
 */
export const getDocModelTreeFloor = (container: Id, fileId: Id, versionIndex: Id) => {
  const query = toQuery({ versionIndex, treeType: 'CUSTOMIZED', desiredHierarchyList: 'FLOOR' });
  return requestJSON(`${modelPath(container, fileId)}/tree${query}`);
};

export const getDocModelTreeBuild = (container: Id, fileId: Id, versionIndex: Id) => {
  // A list repeats its key in the order given:
  // desiredHierarchyList=CATEGORY&desiredHierarchyList=FAMILY&desiredHierarchyList=FAMILY_TYPE.
  const desiredHierarchyList = ['CATEGORY', 'FAMILY', 'FAMILY_TYPE'];
  const query = toQuery({ versionIndex, treeType: 'CUSTOMIZED', desiredHierarchyList });
  return requestJSON(`${modelPath(container, fileId)}/tree${query}`);
};

/**
 * Shared by the floors of a single file and those of an integration, so a change here alters both
 * requests.
 */
const WITH_SPACES = { includeRoom: true, includeArea: true };

export const getDocModelFloors = (container: Id, fileId: Id, versionIndex: Id) =>
  requestJSON(`${modelPath(container, fileId)}/floors${toQuery({ versionIndex, ...WITH_SPACES })}`);

export const getDocModelDrawings = (container: Id, fileId: Id, versionIndex: Id) =>
  requestJSON(`${modelPath(container, fileId)}/drawings${toQuery({ versionIndex })}`);

export const getRoomProperty = (container: Id, fileId: Id, roomId: Id) =>
  requestJSON(`${modelPath(container, fileId)}/rooms/${roomId}/properties`);

export const getAreaProperty = (container: Id, fileId: Id, areaId: Id) =>
  requestJSON(`${modelPath(container, fileId)}/areas/${areaId}/properties`);

export const getIntegrationStatus = (modelVersion: Id) =>
  requestJSON(`${integrationsPath(modelVersion)}/status`);

/**
 * The three trees below differ in their levels alone. The parameter is called desiredHierarchy
 * here, while the trees of a single file use desiredHierarchyList.
 */
const getIntegrationsTree = (modelVersion: Id, integration: Id, desiredHierarchy: string[]) => {
  const query = toQuery({ treeType: 'CUSTOMIZED', desiredHierarchy });
  return requestJSON(`${integrationsPath(modelVersion)}/${integration}/tree${query}`);
};

export const getIntegrationsTreeFloor = (modelVersion: Id, integration: Id) =>
  getIntegrationsTree(modelVersion, integration, ['FLOOR']);

export const getIntegrationsTreeSpecialty = (modelVersion: Id, integration: Id) =>
  getIntegrationsTree(modelVersion, integration, ['SPECIALTY', 'CATEGORY', 'FAMILY']);

export const getIntegrationsTreeSystem = (modelVersion: Id, integration: Id) =>
  getIntegrationsTree(modelVersion, integration, ['SPECIALTY', 'SYSTEM_TYPE']);

/**
 * Unlike getDocModelFloors it sends no versionIndex, since the path names an integration instead
 * of a file.
 */
export const getIntegrationsFloors = (modelVersion: Id, integration: Id) =>
  requestJSON(`${integrationsPath(modelVersion)}/${integration}/floors${toQuery(WITH_SPACES)}`);

export const getIntegrationsDrawings = (modelVersion: Id, integration: Id) =>
  requestJSON(`${integrationsPath(modelVersion)}/${integration}/drawings`);

export const getIntegrationsFiles = (modelVersion: Id, integration: Id) =>
  requestJSON(`${integrationsPath(modelVersion)}/${integration}/files`);

export const getIntegrationsElementProperty = (
  modelVersion: Id,
  integration: Id,
  elementId: Id,
  buildingId: Id | null,
  fileId: Id | null,
) => {
  // Servers insist on all three, also on an empty one.
  const [element, building, file] = [elementId, buildingId, fileId].map(id => encodeURIComponent(id ?? ''));
  // toQuery would drop the empty ones, so the query is put together by hand from values already
  // encoded: element 5 without building and file gives ?elementId=5&buildingId=&fileId=.
  const query = `?elementId=${element}&buildingId=${building}&fileId=${file}`;
  return requestJSON(`${integrationsPath(modelVersion)}/${integration}/elements/properties${query}`);
};

export const getIntegrationsRoomProperty = (modelVersion: Id, integration: Id, roomId: Id) =>
  requestJSON(`${integrationsPath(modelVersion)}/${integration}/rooms/${roomId}/properties`);

export const getIntegrationsAreaProperty = (modelVersion: Id, integration: Id, areaId: Id) =>
  requestJSON(`${integrationsPath(modelVersion)}/${integration}/areas/${areaId}/properties`);

/** The viewing platform counts the files of the document store anew. */
export const getBimFileIdByStrovaFileId = (container: Id, fileId: Id) =>
  requestJSON<{ data?: Id }>(`/tolvex/model/containers/${container}/integrations/files/${fileId}/bimFileId`);
