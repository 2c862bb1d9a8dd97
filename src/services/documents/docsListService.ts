/*
 * Turns document records, from the server or from the downloads on the device, into entries of one
 * form, then groups and filters them for lists. Records go through `parseItemData`, then
 * `foldersFirst`, and through `isShown` where only viewable entries are wanted. Folder reads look
 * at the network mode on each call; offline, this code does the sorting itself. Changes such as
 * creating, moving or deleting go to the server in either mode.
 */
import * as api from '@/api/documents';
import * as modelApi from '@/api/models';
import type { Answer, RequestOptions } from '@/core/http';
import { PinYinUtil } from '@/core/PinYinUtil';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import {
  CONVERT_STATUS_CONVERTING,
  CONVERT_STATUS_FAILED,
  CONVERT_STATUS_SUCCESS,
  DOCTYPE_DRAWING,
  DOCTYPE_MODEL,
} from '@/framework/constants';
import { formatUnixtimestamp } from '@/framework/formatTime';
import { Toast } from '@/framework/Toast';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { ModelManagerBase } from '@/offline/models/ModelManagerBase';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';

type Order = api.ChildrenQuery['order'];

/** A file or folder as every document list holds it. */
export interface DocFileItem extends api.DocRecord {
  convertStatus: string;
  createTimeShow: string;
  userPrivilege: api.DocPrivileges | null;
  /** By which the phone sorts names. */
  pinyin?: string;
}

export interface DocBatchResult {
  success: api.DocFileRef[];
  failure: api.DocFileRef[];
}

/**
 * The defaults stand after the spread and so replace raw values: a length of '120' becomes 120, a
 * missing one 0. A record without a status counts as converted, and `isShown` lets it through.
 */
export const parseItemData = <Record extends api.DocRecord>(record: Record): Record & DocFileItem => ({
  ...record,
  length: Number(record.length ?? 0),
  convertStatus: record.convertStatus || CONVERT_STATUS_SUCCESS,
  createTimeShow: formatUnixtimestamp(record.createTime),
  userPrivilege: record.userPrivilege ?? null,
});

/**
 * Two passes keep the order inside each group, so an earlier sort survives: b.txt, folder X, a.txt
 * becomes folder X, b.txt, a.txt.
 */
export const foldersFirst = <Entry extends { folder?: boolean }>(entries: Entry[]): Entry[] => [
  ...entries.filter(({ folder }) => folder),
  ...entries.filter(({ folder }) => !folder),
];

/**
 * Anything but an array gives an empty list.
 */
const parseAll = (records: unknown): DocFileItem[] =>
  Array.isArray(records) ? foldersFirst(records.map(parseItemData)) : [];

export const isConverting = ({ folder, convertStatus }: DocFileItem): boolean =>
  !folder && convertStatus === CONVERT_STATUS_CONVERTING;

/**
 * A folder is shown whatever its status says; a file only when it is neither converting nor
 * failed.
 */
export const isShown = (item: DocFileItem): boolean =>
  item.folder || !(isConverting(item) || item.convertStatus === CONVERT_STATUS_FAILED);

/** Folders first, then the files that can be shown. */
export const parseListData = (records: unknown): DocFileItem[] => parseAll(records).filter(isShown);

/**
 * Sorts a copy and leaves the caller's array alone. Any order but 'desc' ascends, a missing one
 * too, and entries of equal time keep their places.
 */
export const timeOrder = <Entry extends { createTime: number }>(order: Order, entries: Entry[]): Entry[] => {
  const direction = order === 'desc' ? -1 : 1;
  return [...entries].sort((one, other) => direction * (one.createTime - other.createTime));
};

/**
 * Compares by code units, without the rules of a locale: 'Z' comes before 'a'.
 */
const compareText = (one: string, other: string) => (one < other ? -1 : one > other ? 1 : 0);

export const nameOrder = <Entry extends { name: string }>(
  order: Order,
  entries: Entry[],
): (Entry & { pinyin: string })[] => {
  const direction = order === 'desc' ? -1 : 1;
  // Fetched once for the whole list and handed to the conversion of each name.
  const syllables = PinYinUtil.getPinYinArr();
  return entries
    .map(entry => ({ ...entry, pinyin: PinYinUtil.getPinYin(entry.name, syllables) }))
    .sort((one, other) => direction * compareText(one.pinyin, other.pinyin));
};

export const getDocsFilesMeta = async (
  project: Id,
  versionId: Id,
  fileId: Id,
  baseUrl: string,
): Promise<DocFileItem> =>
  parseItemData((await api.getDocsFilesMeta(project, versionId, fileId, baseUrl)).data);

export interface FolderQuery extends api.ChildrenQuery {
  fileId: Id;
  baseUrl: string;
  docType?: number;
}

/**
 * The address can outweigh the type: a drawing type with a base ending in 'model' still gets the
 * model manager. Where neither fits there is null, and the folder reads as empty offline.
 */
const findManager = (docType: number, baseUrl: string): ModelManagerBase | null => {
  if (docType === DOCTYPE_MODEL || baseUrl.endsWith('model')) return new ModelManagerBase({ baseUrl });
  return docType === DOCTYPE_DRAWING ? new ModelManagerBase({ docType, baseUrl }) : null;
};

const getDownloadedChildren = async (query: FolderQuery): Promise<DocFileItem[]> => {
  const { docType = DOCTYPE_MODEL, baseUrl, fileId, versionId, orderByType, order } = query;
  const manager = findManager(docType, baseUrl);
  if (!manager) return [];
  const { data } = await manager.getDownloadedModelListByVersionAndFileId(fileId, versionId);
  const entries = data as unknown as api.DocRecord[];
  // Sorting comes first, since the grouping in `parseListData` keeps the order within folders and
  // files. An `orderByType` other than 'time' and 'NAME_CHN' leaves the entries as the manager
  // gave them.
  if (orderByType === 'time') return parseListData(timeOrder(order, entries));
  return parseListData(orderByType === 'NAME_CHN' ? nameOrder(order, entries) : entries);
};

/** All that lies in a folder, also what can't be shown yet; without a network, what of it was downloaded. */
export const getFolderContent = async (
  query: FolderQuery,
  options?: RequestOptions,
): Promise<DocFileItem[]> =>
  OfflineStateUtil.isOnLine()
    ? parseAll((await api.getDocsFilesChildrens(query, options)).data)
    : getDownloadedChildren(query);

/**
 * The filter matters online only; the downloaded entries have passed it already.
 */
export const getDocsFilesChildrens = async (query: FolderQuery): Promise<DocFileItem[]> =>
  (await getFolderContent(query)).filter(isShown);

/** Every file below a folder, at any depth. */
export const getDocsFilesChildrensRecursive = async (
  baseUrl: string,
  versionId: Id,
  fileId: Id,
  withPrivilege = false,
): Promise<DocFileItem[]> => {
  // The project is the current one, whichever container is asked about.
  const query = { project: storage.loadProject(), versionId, fileId, baseUrl, withPrivilege };
  return parseListData((await api.getDocsFilesChildrens({ ...query, recursive: true, folder: false })).data);
};

/**
 * The version and folder count online only; offline the answer is each file that the manager lists
 * for the kind.
 */
export const getBimFileAll = async (versionId: Id, fileId: Id, docType: number, baseUrl: string) => {
  if (OfflineStateUtil.isOnLine()) return getDocsFilesChildrensRecursive(baseUrl, versionId, fileId);
  // Any type but drawings is read as models here, unlike in `findManager`, which can give null.
  const kind = docType === DOCTYPE_DRAWING ? DOCTYPE_DRAWING : DOCTYPE_MODEL;
  const downloaded = await new ModelManagerBase({ docType: kind, baseUrl }).getDownloadedModelList();
  return downloaded.filter(({ folder }) => !folder) as unknown as DocFileItem[];
};

export const createDocDir = async (
  containerId: Id,
  parentId: Id,
  name: string,
  repeatKey?: string,
): Promise<Answer<DocFileItem>> => {
  const answer = await api.createDocDir(containerId, parentId, name, repeatKey);
  // An answer without data still yields an entry, filled with the defaults of `parseItemData`, so
  // a caller that needs the new folder's id must check for it.
  return { ...answer, data: parseItemData(answer.data ?? ({} as api.DocRecord)) };
};

export const renameDocFile = async (containerId: Id, fileId: Id, name: string) => {
  await api.renameDocFile(containerId, fileId, name);
  // These are the caller's own values, returned once the request has gone through; the server's
  // answer isn't read.
  return { fileId, name };
};

/**
 * A batch can succeed in part, so callers have to look at `failure` even when nothing was thrown.
 * An answer without data gives two empty lists, which is no proof that anything was done.
 */
export const toBatchResult = ({ data }: { data?: api.DocBatchAnswer | null }): DocBatchResult => ({
  success: data?.success ?? [],
  failure: data?.failure ?? [],
});

/** Without `purge` the files go to the trash. */
export const deleteDocFileBatch = async (
  containerId: Id,
  fileIds: Id[],
  purge = false,
): Promise<DocBatchResult> => toBatchResult(await api.deleteDocFileBatch(containerId, fileIds, purge));

export const copyDocFileBatch = async (
  containerId: Id,
  fileIds: Id[],
  targetParentId: Id,
): Promise<DocBatchResult> => toBatchResult(await api.copyDocFileBatch(containerId, fileIds, targetParentId));

export const moveDocFileBatch = async (
  containerId: Id,
  fileIds: Id[],
  targetParentId: Id,
): Promise<DocBatchResult> => toBatchResult(await api.moveDocFileBatch(containerId, fileIds, targetParentId));

/** Nothing when a newer question has taken over. */
export const getDocFileConversions = async (
  containerId: Id,
  fileId: Id,
  versionIndex?: Id,
  suffix?: string,
): Promise<api.Conversion | undefined> =>
  (await api.getDocFileConversions(containerId, fileId, versionIndex, suffix))?.data;

/**
 * The token lies two levels deep, in the `data` of the answer's own `data`; without one the result
 * is null.
 */
export const getViewToken = async (containerId: Id, fileId: Id, versionIndex?: Id): Promise<string | null> =>
  (await api.getViewToken(containerId, fileId, versionIndex)).data?.data ?? null;

const listOf = <Item>(value: Item[] | null | undefined): Item[] => (Array.isArray(value) ? value : []);

/** Nothing when a newer question has taken over. */
export const getModelProjectVersion = async (project: Id) =>
  listOf((await modelApi.getModelProjectVersion(project))?.data?.data);

/**
 * Offline the versions come from the cache, looked up by project and by the base address for
 * models.
 */
export const getModelVersions = async (project: Id) =>
  listOf(
    OfflineStateUtil.isOnLine()
      ? (await modelApi.getModelVersions(project)).data
      : await new BasicDataCache().getModelVersions(project, storage.docBaseUrl(DOCTYPE_MODEL)),
  );

/**
 * A missing token is told to the user and not thrown, so the caller must check the result before
 * passing it on.
 */
export const buildShareUrl = (token?: string | null): string => {
  if (token) return api.buildShareUrl(token);
  Toast.fail('没有分享token，无法生成正确的数据！！！');
  return '';
};
