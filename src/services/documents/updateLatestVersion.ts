import { getDocsVersionLastReleased } from '@/api/documents';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';

/** Notes the newest released version of a project's drawings and models; their pages ask for files by it. */
export const updateLatestVersion = async (projectId: Id = storage.loadProject()): Promise<void> => {
  const update = async (baseUrl: string | undefined) => {
    if (!baseUrl) return;
    // Without an answer the known version stays.
    const answer = await getDocsVersionLastReleased(projectId, baseUrl).catch(() => null);
    const versionId = answer?.data?.versionId;
    if (versionId) storage.setLatestVersionId(projectId, versionId, baseUrl);
  };
  await Promise.all([update(storage.drawingBaseUrl()), update(storage.modelBaseUrl())]);
};
