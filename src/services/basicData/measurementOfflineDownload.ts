/*
 * Fetches what the measurement forms offer to choose from, and is the keepChoices of measurements
 * in billData. Its parts start together, and only the items take two steps, as their ids come with
 * the list. Partials and items are filed without a project, the other dictionaries by project.
 */
import {
  getElementTypeList,
  getMeasurementDictCurrentDeptType,
  getMeasurementDictDeptTypes,
  getMeasurementItem,
  getMeasurementItems,
  getPartials,
} from '@/api/measurement';
import { basicDataKeys as keys } from '@/offline/basicDataKeys';
import type { CacheRun } from './CacheRun';

const NAME = '实测实量字典';

export const keepPartials = (run: CacheRun) => run.keep(keys.partials, NAME, getPartials);

const keepItems = async (run: CacheRun) => {
  const nodes = await run.keep(keys.measurementItems, '实测项目', getMeasurementItems);
  // Without an answer, or for a node without items, nothing more is asked.
  const items = (nodes?.data ?? []).flatMap(node => node.items ?? []);
  await Promise.all(
    items.map(({ id }) => run.keep(keys.measurementItem(id), '实测项目', () => getMeasurementItem(id))),
  );
};

export const measurementOfflineDownload = (run: CacheRun): Promise<unknown> => {
  const { projectId } = run;
  return Promise.all([
    keepItems(run),
    keepPartials(run),
    run.keep(keys.measurementDeptTypes(projectId), NAME, getMeasurementDictDeptTypes),
    run.keep(keys.measurementCurrentDeptType(projectId), NAME, () =>
      getMeasurementDictCurrentDeptType(projectId),
    ),
    run.keep(keys.elementTypes(projectId), NAME, getElementTypeList),
  ]);
};
