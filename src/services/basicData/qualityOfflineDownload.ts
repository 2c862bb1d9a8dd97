import { getQualityInventoryCurrentDeptType, qualityCalls } from '@/api/quality';
import type { Answer } from '@/core/http';
import type { Id } from '@/core/types';
import type { BasicDataCache } from '@/offline/BasicDataCache';
import { basicDataKeys as keys } from '@/offline/basicDataKeys';
import type { CacheRun } from './CacheRun';

export const STANDARDS = '质检标准';

/**
 * What the work at each check point is measured by. A large site has thousands, each with a request of its own, so
 * every answer is kept as it comes. Those that have come since then are new enough.
 */
export const keepStandards = async (run: CacheRun, cache: BasicDataCache, since: number): Promise<void> => {
  let come: [Id, Answer][] = [];
  let written = Promise.resolve();
  /** The tables are slower than the server: what has come while they wrote goes in together. */
  const write = async () => {
    const answers = come;
    come = [];
    if (answers.length > 0) await cache.setStandards(answers);
  };
  const keep = (id: Id) =>
    run.attempt(STANDARDS, async () => {
      const answer = await run.ask(() => qualityCalls.getStandardsItems(id));
      come.push([id, answer]);
      written = written.catch(() => undefined).then(write);
      await written;
    });
  await Promise.all((await cache.listOldStandards(since)).map(keep));
};

export const qualityOfflineDownload = (run: CacheRun): Promise<unknown> => {
  const { projectId } = run;
  return Promise.all([
    run.demand(keys.checkPoints(projectId), () => qualityCalls.getCheckPoints(projectId)),
    run.keep(
      keys.qualityCompanies(projectId),
      '检查单位',
      async () => (await qualityCalls.getInspectionCompanies(projectId)).data ?? [],
    ),
    run.keep(keys.qualityDeptType(projectId), '所属单位类型', () =>
      getQualityInventoryCurrentDeptType(projectId),
    ),
  ]);
};
