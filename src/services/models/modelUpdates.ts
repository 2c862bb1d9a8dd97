/*
 * Compares the sizes of the packages stored on the device with the file trees of a project's
 * released versions, to tell whether newer models can be fetched. One function judges the newest
 * version as a whole, the other follows a single file from the newest version back to the oldest.
 * Both answer early on the web or when no package is stored, before any file tree is asked for.
 */
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { DOCTYPE_MODEL } from '@/framework/constants';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { NOT_DOWNLOADED, newestRevision, type UpdateState } from '@/offline/models/downloadedFiles';
import { type ModelFile, packageKey } from '@/offline/models/ModelFile';
import { ModelManagerBase } from '@/offline/models/ModelManagerBase';
import { platform } from '@/platform/platform';
import { downloadData } from './fileTrees';

/** Whether the models on the device are all older than those of the newest released version. */
export const isQualityModelUpdate = async (
  projectId: Id,
  baseUrl = storage.docBaseUrl(DOCTYPE_MODEL),
): Promise<{ isNeedUpdate: boolean; versionId?: Id }> => {
  if (platform.os === 'web') return { isNeedUpdate: false };
  const sizes = await new ModelManagerBase({ baseUrl }).getSizes();
  if (sizes.size === 0) return { isNeedUpdate: false };
  const cache = new BasicDataCache();
  const newest = (await downloadData(cache, { projectId, baseUrl })).at(-1);
  if (!newest) return { isNeedUpdate: false };
  const { versionId } = newest;
  const tree = (await cache.getModelList(projectId, versionId, baseUrl)) ?? [];
  const files = tree.filter(entry => !entry.folder);
  // An entry that names no workspace is looked up under the version's own id. One match is enough:
  // with a single file of the newest version stored, no update is reported.
  const isCurrent = ({ fileId, workspaceId, versionIndex }: ModelFile) =>
    sizes.has(packageKey(fileId, workspaceId ?? versionId, versionIndex));
  return files.length === 0 || files.some(isCurrent)
    ? { isNeedUpdate: false }
    : { isNeedUpdate: true, versionId };
};

/** Whether a file is on the device, and whether a later revision of it waits in this or a newer version. */
export const isQualityModelUpdateByFileId = async (
  projectId: Id,
  fileId: Id,
  baseUrl = storage.docBaseUrl(DOCTYPE_MODEL),
): Promise<UpdateState> => {
  if (platform.os === 'web') return NOT_DOWNLOADED;
  const sizes = await new ModelManagerBase({ baseUrl }).getSizes();
  if (sizes.size === 0) return NOT_DOWNLOADED;
  const cache = new BasicDataCache();
  const released = await downloadData(cache, { projectId, baseUrl });
  let isRevisedLater = false;
  // The list ends with the newest version, so it is turned round in place to meet that one first.
  // The loop ends at the first version of which a revision is stored.
  for (const { versionId } of released.reverse()) {
    const tree = (await cache.getModelList(projectId, versionId, baseUrl)) ?? [];
    const file = tree.find(entry => isSameId(entry.fileId, fileId));
    if (!file) continue;
    const revision = newestRevision(file, versionId, sizes);
    if (revision !== undefined) {
      return { isDownloaded: true, isNeedUpdate: revision < file.versionIndex || isRevisedLater };
    }
    // Reached only when no revision from this version is stored. A versionIndex of 1 leaves the
    // flag alone, while 2 sets it, and an older version that is stored then answers isNeedUpdate
    // true even at its own last revision.
    isRevisedLater ||= file.versionIndex > 1;
  }
  return NOT_DOWNLOADED;
};
