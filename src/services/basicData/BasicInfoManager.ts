import { DateUtil } from '@/core/DateUtil';
import { serverNow } from '@/core/serverFacts';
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
import { setBasicDataFlag } from './basicDataFlag';
import { billData } from './billData';
import { type CacheProgress, CacheRun } from './CacheRun';
import { BUILDINGS, keepModelFloors, modelDataOfflineDownload } from './modelDataOfflineDownload';
import { keepElementProperties } from './placedRecords';
import { keepStandards, STANDARDS } from './qualityOfflineDownload';
import { SEGMENTS, segmentsOfflineDownload } from './segmentsOfflineDownload';
import { unitsOfflineDownload } from './unitsOfflineDownload';

/** They hardly ever change. */
const STANDARDS_LAST_MS = 30 * 86_400_000;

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

  /** Whether the last download is to be repeated: a form may lack its lists. */
  async hasGaps(): Promise<boolean> {
    return (await this.queryRow(keys.hasGaps))?.value === 'true';
  }

  /** When the download began that has not brought all standards yet. */
  private async getStandardsSince(): Promise<number> {
    return Number((await this.queryRow(keys.standardsSince))?.value ?? 0);
  }

  async hasOpenStandards(): Promise<boolean> {
    return (await this.getStandardsSince()) > 0;
  }

  /** Whether some have never come, and still may. */
  private async lacksStandards(): Promise<boolean> {
    return (await this.hasOpenStandards()) && (await this.listOldStandards(0)).length > 0;
  }

  /** What the forms miss most of what has never come, in words for the user. */
  async findMissing(): Promise<string | undefined> {
    if (!(await this.getMaxmumSegments())) return SEGMENTS;
    if (!(await this.getSingleList())) return BUILDINGS;
    return (await this.lacksStandards()) ? STANDARDS : undefined;
  }

  /** Large sites have hundreds of buildings, and everything can be written without this. */
  private async finishFloors(run: CacheRun): Promise<void> {
    run.answers.clear();
    await keepModelFloors(run, (await this.getSingleList())?.data ?? []);
    await this.write(run, [[keys.hasGaps, String(run.hasLost)]]);
  }

  /** Without them everything can be written; a run that breaks off is gone on with by the next one. */
  private async finishStandards(run: CacheRun, since: number): Promise<void> {
    try {
      if (this.listKinds().includes(billData.quality)) await keepStandards(run, this, since);
      if (!run.hasLost) await this.delete(keys.standardsSince);
    } catch {
      run.missing.add(STANDARDS);
    }
  }

  /** Goes on with a download that has brought all but the standards, which are only renewed now and then. */
  async downloadStandards(pace: () => Promise<void>): Promise<void> {
    const run = new CacheRun(this.projectId, undefined, pace);
    await this.finishStandards(run, Date.now() - STANDARDS_LAST_MS);
    run.end();
  }

  /**
   * Answers what the server has not given, in words for the user. Without the rest of the data it fails, and what an
   * earlier download has stored is still there. At a `pace`, in the background, it leaves out the standards.
   */
  async downloadBasicInfo(
    onProgress?: (progress: CacheProgress) => void,
    pace?: () => Promise<void>,
  ): Promise<string[]> {
    const run = new CacheRun(this.projectId, onProgress, pace);
    const now = Date.now();
    try {
      const open = await this.getStandardsSince();
      // The phone's clock may have been put back since.
      const since = open > now - STANDARDS_LAST_MS && open <= now ? open : now;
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
      await this.write(run, [
        [keys.downloadedTime, DateUtil.formatDate(serverNow(), 'yyyy-M-d h:mm')],
        [keys.standardsSince, String(since)],
        [keys.hasGaps, 'true'],
      ]);
      setBasicDataFlag(this.projectId);
      await this.finishFloors(run).catch(() => undefined);
      if (!pace) await this.finishStandards(run, since);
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
