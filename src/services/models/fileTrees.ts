import type { DocVersion } from '@/api/documents';
import {
  CONVERT_STATUS_SUCCESS,
  DOCTYPE_DRAWING,
  DOCTYPE_MODEL,
  docTypeToBaseUrl,
} from '@/framework/constants';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { ImageDownloader, type ModelPictureSource } from '@/offline/ImageDownloader';
import { BlueprintOfflineNameTable, ModelOfflineNameTable } from '@/offline/ModelOfflineNameTable';
import type { ModelFile } from '@/offline/models/ModelFile';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import { getDocsFilesChildrens } from '../documents/docsListService';
import * as documents from '../documents/docsRootService';
import { updateModelOfflineStatus } from './packageApi';

type Id = string | number;

/** Models or drawings of one project, under the address of their document tree. */
export interface FileStore {
  projectId: Id;
  docType?: number;
  baseUrl?: string;
}

const complete = ({ projectId, docType = DOCTYPE_MODEL, baseUrl }: FileStore) => ({
  projectId,
  docType,
  baseUrl: baseUrl || docTypeToBaseUrl(docType),
});

/**
 * Every folder and file of a version. Entries at the root have the parent "0" and their real one in `pId`.
 * Fails when one folder cannot be read: a tree with holes would make its files look deleted.
 */
export const downloadModelAndBlueprint = async (store: FileStore, versionId: Id): Promise<ModelFile[]> => {
  const { projectId: project, docType, baseUrl } = complete(store);
  const list = async (fileId: Id): Promise<ModelFile[]> => {
    const children: ModelFile[] = await getDocsFilesChildrens({
      project,
      versionId,
      fileId,
      docType,
      baseUrl,
    });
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

const downloadThumbnails = async (list: ModelFile[], versionId: Id): Promise<void> => {
  const find = async ({ fileId, versionIndex }: ModelFile): Promise<ModelPictureSource | null> => {
    const url = await documents.getThumbnailUrl(versionId, fileId).catch(() => '');
    return url ? { url, fileId, versionIndex, projectVersionId: versionId } : null;
  };
  await new ImageDownloader().downloadModelImages(await Promise.all(list.map(find)));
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
