import { getQualityInventoryCurrentDeptType, qualityCalls } from '@/api/quality';
import { basicDataKeys as keys } from '@/offline/basicDataKeys';
import type { CacheRun } from './CacheRun';

const keepCheckPoints = async (run: CacheRun) => {
  const checkPoints = await run.demand(keys.checkPoints(run.projectId), () =>
    qualityCalls.getCheckPoints(run.projectId),
  );
  const keepStandards = ({ id }: { id: string | number }) =>
    run.keep(keys.standards(id), '质检标准', () => qualityCalls.getStandardsItems(id));
  await Promise.all((checkPoints.data ?? []).map(keepStandards));
};

export const qualityOfflineDownload = (run: CacheRun): Promise<unknown> => {
  const { projectId } = run;
  return Promise.all([
    keepCheckPoints(run),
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
