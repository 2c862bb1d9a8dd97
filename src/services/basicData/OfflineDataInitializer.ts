import { storage } from '@/core/storage';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { DownloadingRecordTable } from '@/offline/DownloadingRecordTable';
import { renewCopies } from '../billDownloads/billRecords';
import { resumeDownloads } from '../billDownloads/downloads';
import { updateLatestVersion } from '../documents/updateLatestVersion';
import { downloadThumbnails } from '../models/fileTrees';
import { ModelDownloader } from '../models/ModelDownloader';
import type { PackageBatch } from '../models/PackageProgress';
import { BasicInfoManager } from './BasicInfoManager';
import type { CacheProgress } from './CacheRun';
import { findBaseUrls } from './modelDataOfflineDownload';

/** Packages that were on their way when the app closed, or were paused. Others wait for a network of another kind. */
const restartPackages = async (): Promise<void> => {
  const batches = (await new DownloadingRecordTable().getAllRecords()).map(row => JSON.parse(row.value));
  const isPackage = ({ type, params, waitsForWifi }: PackageBatch) =>
    !!params && !waitsForWifi && ['model', 'blueprint'].includes(type);
  for (const { type, params } of (batches as PackageBatch[]).filter(isPackage))
    new ModelDownloader(type).downloadSingleItem(params.item, params.versionId);
};

const fetchThumbnails = async (projectId: string): Promise<void> => {
  const cache = new BasicDataCache();
  for (const baseUrl of Object.values(findBaseUrls())) {
    const versionId = storage.getLatestVersionId(projectId, baseUrl);
    if (!versionId) continue;
    const files = (await cache.getModelList(projectId, versionId, baseUrl)) ?? [];
    await downloadThumbnails(
      files.filter(({ folder }) => !folder),
      versionId,
    );
  }
};

export class OfflineDataInitializer {
  /**
   * Downloads the basic data of the current project. Answers what the server refused to give, and fails when
   * the older data stays in place. What makes no difference to the forms follows afterwards.
   */
  static async initOfflineData(onProgress?: (progress: CacheProgress) => void): Promise<string[]> {
    const projectId = storage.loadProject();
    const manager = new BasicInfoManager();
    await updateLatestVersion(projectId);
    const missing = await manager.downloadBasicInfo(onProgress);
    // Packages and pictures lie in the tables and folders of the project that is current.
    if (storage.loadProject() === projectId) {
      restartPackages().catch(() => undefined);
      resumeDownloads({ withPaused: true }).catch(() => undefined);
      renewCopies().catch(() => undefined);
      fetchThumbnails(projectId).catch(() => undefined);
    }
    return missing;
  }
}
