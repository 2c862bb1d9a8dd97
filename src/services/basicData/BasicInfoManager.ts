import { DateUtil } from '@/core/DateUtil';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { basicDataKeys as keys } from '@/offline/basicDataKeys';
import type { ModelFile } from '@/offline/models/ModelFile';
import { TableDao } from '@/offline/TableDao';
import { fetchAccount } from '../fetchAccount';
import { ProjectInfoDownloader } from '../ProjectInfoDownloader';
import { getModuleAuthTargets } from '../rights';
import { checkRight } from '../rights/checkRight';
import { isHasBrowse } from '../rights/rightCodes';
import { listModuleCodes } from '../rights/storedMenus';
import { billData } from './billData';
import { type CacheProgress, CacheRun } from './CacheRun';
import { modelDataOfflineDownload } from './modelDataOfflineDownload';
import { keepElementProperties } from './placedRecords';
import { segmentsOfflineDownload } from './segmentsOfflineDownload';
import { unitsOfflineDownload } from './unitsOfflineDownload';

/** Without a network a module opens with the rights that are stored; most are only asked for when it opens. */
const loadRights = async (run: CacheRun) => {
  for (const code of listModuleCodes(run.projectId))
    await run.attempt('模块权限', () => run.ask(() => getModuleAuthTargets(run.projectId, code)));
};

const refreshAccount = async () => {
  const userId = storage.getUserId();
  // The known account serves as well.
  const info = await fetchAccount().catch(() => null);
  if (info?.accountInfo && userId === storage.getUserId()) storage.saveUserInfo(info);
};

/** Fills the basic data of the project that is current when it is made, whatever the user opens meanwhile. */
export class BasicInfoManager extends BasicDataCache {
  /** The kinds of bills that the user may see. */
  private listKinds() {
    const mayBrowse = (target: string) => checkRight(target, isHasBrowse, this.projectId)();
    return Object.values(billData).filter(({ targets }) => targets.some(mayBrowse));
  }

  private async write({ answers }: CacheRun, more: [key: string, text: string][] = []): Promise<void> {
    await this.db.transaction(async inner => {
      const table = new TableDao(this.tableName, inner);
      for (const [key, answer] of answers) await table.updateJson(key, answer);
      for (const [key, text] of more) await table.insert(key, text);
    });
  }

  /**
   * Answers what the server refused to give, in words for the user. Without the rest of the data it fails,
   * and what an earlier download has stored is still there.
   */
  async downloadBasicInfo(
    onProgress?: (progress: CacheProgress) => void,
    pace?: () => Promise<void>,
  ): Promise<string[]> {
    const run = new CacheRun(this.projectId, onProgress, pace);
    try {
      await loadRights(run);
      const kinds = this.listKinds();
      await Promise.all([
        run.ask(refreshAccount),
        run.ask(() => new ProjectInfoDownloader().downloadProjectInfo()),
        segmentsOfflineDownload(run),
        modelDataOfflineDownload(run),
        kinds.length > 0 && unitsOfflineDownload(run),
        ...kinds.map(kind => kind.keepChoices(run)),
      ]);
      await this.write(run, [[keys.downloadedTime, DateUtil.formatDate(Date.now(), 'yyyy-M-d h:mm')]]);
    } finally {
      run.end();
    }
    return [...run.missing];
  }

  /** The bills on a model whose package has come to the device, and what the model says of their elements. */
  async downloadModelHistoryByItem({ fileId, folder }: ModelFile, versionId: Id): Promise<void> {
    if (folder) return;
    const run = new CacheRun(this.projectId);
    const elementIds = await Promise.all(this.listKinds().map(kind => kind.keepOnModel(run, fileId)));
    await keepElementProperties(run, versionId, fileId, elementIds.flat());
    await this.write(run);
  }

  async downloadBlueprintHistoryByItem({ fileId, folder }: ModelFile): Promise<void> {
    if (folder) return;
    const run = new CacheRun(this.projectId);
    await Promise.all(this.listKinds().map(kind => kind.keepOnDrawing(run, fileId)));
    await this.write(run);
  }
}
