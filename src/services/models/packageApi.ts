import * as api from '@/api/models';
import type { Id } from '@/core/types';
import type { ModelOfflineNameTable } from '@/offline/ModelOfflineNameTable';
import { type ModelFile, packageKey } from '@/offline/models/ModelFile';
import { nothingOffline } from '../onlineOnly';

export const createModelOfflineZip = nothingOffline(api.createModelOfflineZip);
export const getModelOfflineZipStatus = nothingOffline(api.getModelOfflineZipStatus);
export const getModelOfflineZipAddress = nothingOffline(api.getModelOfflineZipAddress);

/**
 * Asks the server to build the package of each file; a failed call answers null in its place.
 * @public
 */
export const createOfflineZips = (entries: ModelFile[]) =>
  Promise.all(
    entries
      .filter(entry => !entry.folder)
      .map(({ fileId, workspaceId = '' }) => createModelOfflineZip(fileId, workspaceId).catch(() => null)),
  );

/** Asks for the packages of which nothing is known yet, one after the other. */
export const updateModelOfflineStatus = async (
  names: ModelOfflineNameTable,
  versionId: Id,
  entries: ModelFile[],
): Promise<void> => {
  for (const { fileId, versionIndex } of entries.filter(entry => !entry.folder)) {
    const key = packageKey(fileId, versionId, versionIndex);
    if (await names.getRecord(key)) continue;
    const { message, data } = (await createModelOfflineZip(fileId, versionId))?.data ?? {};
    if (message !== 'success' || !data) continue;
    await names.setModelFileIdOfflineName(key, {
      fileId,
      projectVersionId: versionId,
      offlineZipStatus: data.status,
      databagVersion: data.databagVersion,
      isCreateOffline: 'true',
    });
  }
};
