import { type DocVersion, getDocsFilesChildrens } from '@/api/documents';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { CONVERT_STATUS_SUCCESS, DOCTYPE_DRAWING, DOCTYPE_MODEL } from '@/framework/constants';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { ImageDownloader } from '@/offline/ImageDownloader';
import { BlueprintOfflineNameTable, ModelOfflineNameTable } from '@/offline/ModelOfflineNameTable';
import type { ModelFile } from '@/offline/models/ModelFile';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import { parseListData } from '../documents/docsListService';
import * as documents from '../documents/docsRootService';
import { updateModelOfflineStatus } from './packageApi';

/** Models or drawings of one project, under the address of their document tree. */
export interface FileStore {
  projectId: Id;
  docType?: number;
  baseUrl?: string;
}

const complete = ({ projectId, docType = DOCTYPE_MODEL, baseUrl }: FileStore) => ({
  projectId,
  docType,
  baseUrl: baseUrl || storage.docBaseUrl(docType),
});

/**
 * Every folder and file of a version. Entries at the root have the parent "0" and their real one in `pId`.
 * Fails when one folder cannot be read: a tree with holes would make its files look deleted.
 */
export const downloadModelAndBlueprint = async (
  store: FileStore,
  versionId: Id,
  ask = <Result>(request: () => Promise<Result>) => request(),
): Promise<ModelFile[]> => {
  const { projectId: project, baseUrl } = complete(store);
  const list = async (fileId: Id): Promise<ModelFile[]> => {
    const { data } = await ask(() => getDocsFilesChildrens({ project, versionId, fileId, baseUrl }));
    const children: ModelFile[] = parseListData(data);
    const folders = children.filter(entry => entry.folder);
    return [...children, ...(await Promise.all(folders.map(folder => list(folder.fileId)))).flat()];
  };
  const tree = await list(0);
  const ids = new Set(tree.map(entry => String(entry.fileId)));
  return tree.map(entry =>
    ids.has(String(entry.parentId)) ? entry : { ...entry, pId: entry.parentId, parentId: '0' },
  );
};

/** Oldest first, and kept for work without a network; null when they cannot be had. */
export const getDocsVersions = async (
  cache: BasicDataCache,
  store: FileStore,
): Promise<DocVersion[] | null> => {
  const { projectId, baseUrl } = complete(store);
  try {
    const versions = await documents.getDocsVersions(projectId, baseUrl);
    await cache.setModelVersions(projectId, versions, baseUrl);
    return versions;
  } catch {
    return null;
  }
};

/**
 * Without a network only the list of its version leads to a file. To be told of each that is taken along: it can be newer
 * than the basic data.
 */
export const keepListed = async (
  cache: BasicDataCache,
  store: FileStore,
  versionId: Id,
  file: ModelFile,
): Promise<void> => {
  const { projectId, baseUrl } = complete(store);
  if (!(await cache.getModelList(projectId, versionId, baseUrl))?.length) {
    await getDocsVersions(cache, store);
    const tree = await downloadModelAndBlueprint(store, versionId);
    await cache.setModelList(projectId, versionId, tree, baseUrl);
  }
  await cache.noteModelFile(projectId, versionId, file, baseUrl);
};

/** The released versions, with their trees read anew; an older tree stays when that fails. */
export const downloadData = async (cache: BasicDataCache, store: FileStore): Promise<DocVersion[]> => {
  const { projectId, baseUrl } = complete(store);
  const released = ((await getDocsVersions(cache, store)) ?? []).filter(version => version.released);
  // Offline the documents answer only what was downloaded, which must not replace the whole tree.
  if (!OfflineStateUtil.isOnLine()) return released;
  const refresh = async ({ versionId }: DocVersion) => {
    const tree = await downloadModelAndBlueprint(store, versionId).catch((): ModelFile[] => []);
    if (tree.length > 0) await cache.setModelList(projectId, versionId, tree, baseUrl);
  };
  await Promise.all(released.slice(1).map(refresh));
  return released;
};

/** One after the other, since a large project has thousands, and only as long as the user stays in it online. */
export const downloadThumbnails = async (list: ModelFile[], versionId: Id): Promise<void> => {
  const project = storage.loadProject();
  for (const { fileId, versionIndex } of list) {
    const url = await documents.getThumbnailUrl(versionId, fileId).catch(() => '');
    if (!OfflineStateUtil.isOnLine() || storage.loadProject() !== project) return;
    if (!url) continue;
    await new ImageDownloader().downloadModelImages([
      { url, fileId, versionIndex, projectVersionId: versionId },
    ]);
  }
};

/** Keeps trees and pictures of all versions on the device, and has the server build their packages. */
export const downloadAllModels = async (store: FileStore): Promise<DocVersion[]> => {
  if (platform.os === 'web') return [];
  const { projectId, docType, baseUrl } = complete(store);
  const cache = new BasicDataCache();
  const names = docType === DOCTYPE_DRAWING ? new BlueprintOfflineNameTable() : new ModelOfflineNameTable();
  const convertedOf = (tree: ModelFile[]) =>
    tree.filter(({ folder, convertStatus }) => !folder && convertStatus === CONVERT_STATUS_SUCCESS);
  const keepVersion = async ({ versionId, released }: DocVersion) => {
    const root = await documents.getDocsRoot(projectId, versionId, baseUrl);
    await cache.setModelDocRootDir(projectId, versionId, root, baseUrl);
    const known = (await cache.getModelList(projectId, versionId, baseUrl)) ?? [];
    // A released version doesn't change any more.
    if (known.length > 0 && released) return downloadThumbnails(convertedOf(known), versionId);
    const tree = await downloadModelAndBlueprint(store, versionId);
    if (tree.length === 0) return;
    await cache.setModelList(projectId, versionId, tree, baseUrl);
    await downloadThumbnails(convertedOf(tree), versionId);
    await updateModelOfflineStatus(names, versionId, convertedOf(tree));
  };
  const versions = (await getDocsVersions(cache, store)) ?? [];
  await Promise.all(versions.map(keepVersion));
  return versions;
};

export const downloadAllBluePrints = (projectId: Id, baseUrl?: string): Promise<DocVersion[]> =>
  downloadAllModels({ projectId, baseUrl, docType: DOCTYPE_DRAWING });
