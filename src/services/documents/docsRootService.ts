/*
 * Tells a project's document versions, the root folder of one version, and the addresses of single
 * files. Versions, roots and thumbnails have two sources, picked anew at each call by
 * OfflineStateUtil.isOnLine(): the server, or what is kept on the device. The view code and the
 * signed address go to the server in either mode.
 */
import * as api from '@/api/documents';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { formatUnixtimestamp } from '@/framework/formatTime';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { DirManager } from '@/offline/DirManager';
import { ImageDownloader } from '@/offline/ImageDownloader';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { files } from '@/platform/files';
import { requireCached } from '../basicData/NotCached';

/** The root folder of one version: where the browser of its files begins. */
export interface DocRoot {
  fileId: Id;
  /** The version. */
  containerId: Id;
  name: string;
  createTime: number;
  createTimeShow: string;
  userPrivilege: api.DocPrivileges;
}

/** Oldest first. */
export const getDocsVersions = async (project: Id, baseUrl: string): Promise<api.DocVersion[]> => {
  const versions = OfflineStateUtil.isOnLine()
    ? (await api.getDocsVersions(project, baseUrl)).data
    : requireCached(await new BasicDataCache().getModelVersions(project, baseUrl));
  // An answer that is no array, null included, becomes an empty list, so callers can map over it
  // unchecked.
  return Array.isArray(versions) ? versions : [];
};

/**
 * Offline this is the id noted in storage for the loaded project, where updateLatestVersion puts
 * it.
 */
export const getDocsVersionLastReleased = async (project: Id, baseUrl: string): Promise<Id | undefined> =>
  OfflineStateUtil.isOnLine()
    ? (await api.getDocsVersionLastReleased(project, baseUrl)).data?.versionId
    : storage.getLatestVersionId(storage.loadProject(), baseUrl);

/** An empty record for a version that was never downloaded. */
export const getDocsRoot = async (
  project: Id,
  versionId: Id,
  baseUrl: string,
): Promise<DocRoot | Partial<DocRoot>> => {
  if (!OfflineStateUtil.isOnLine()) {
    return (await new BasicDataCache().getModelDocRootDir(project, versionId, baseUrl)) ?? {};
  }
  const { fileId, name, createTime, userPrivilege } = (await api.getDocsRoot(project, versionId, baseUrl))
    .data;
  // Missing rights become an empty record, so asking for a single right gives undefined and
  // doesn't throw.
  return {
    fileId,
    containerId: versionId,
    name,
    createTime,
    createTimeShow: formatUnixtimestamp(createTime),
    userPrivilege: userPrivilege ?? {},
  };
};

export const getViewCode = async (containerId: Id, fileId: Id): Promise<string | null> =>
  (await api.getViewCode(containerId, fileId)).data?.data ?? null;

export const getSignedURL = async (containerId: Id, fileId: Id): Promise<string | null> =>
  (await api.getSignedURL(containerId, fileId)).data?.signedURL ?? null;

/** The address of a picture of the file, which is also kept for work without a network; or an empty text. */
export const getThumbnailUrl = async (
  containerId: Id,
  fileId: Id,
  thumbnailSize?: string,
  versionIndex?: Id,
): Promise<string> => {
  if (OfflineStateUtil.isOnLine()) {
    const answer = await api.getThumbnailUrl(containerId, fileId, thumbnailSize, versionIndex);
    const url = (answer.data?.data ?? '').replace(/"/g, '');
    // Not awaited: the caller gets the address at once, and the kept copy turns up some time
    // later.
    if (url) new ImageDownloader().downloadDocModelImg(url, containerId, fileId, thumbnailSize, versionIndex);
    return url;
  }
  // The path is made from size and revision too, so a picture kept in one size isn't found under
  // another.
  const path = new DirManager().getDocModelThumbnailUrl(containerId, fileId, thumbnailSize, versionIndex);
  return (await files.exists(path)) ? files.address(path) : '';
};
