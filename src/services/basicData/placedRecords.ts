/*
 * Fetches the bills that lie on a model or drawing, and the properties of the elements they belong
 * to. The keepers for positions and measurements answer element ids, and keepElementProperties
 * takes such ids to fetch what is known of them. Measurements take a longer way: from the partials
 * to the measured elements of each, and from there to the elements' records.
 */
import type { BillPosition } from '@/api/billCalls';
import { getElementIdsByModelId, getListByElementIds } from '@/api/measurement';
import { getModelElementProperty } from '@/api/models';
import type { Answer } from '@/core/http';
import type { Id } from '@/core/types';
import { basicDataKeys as keys } from '@/offline/basicDataKeys';
import type { CacheRun } from './CacheRun';
import { keepPartials } from './measurementOfflineDownload';

type GetPositions = (projectId: Id, fileId: Id) => Promise<Answer<BillPosition[] | null>>;

/** Their ids travel in the address of the request. */
const ELEMENTS_AT_ONCE = 20;

/** Keeps the bills that lie on a file, and answers the elements at which they lie. */
export const keepPositions =
  (keyOf: (projectId: Id, fileId: Id) => string, getPositions: GetPositions) =>
  async (run: CacheRun, fileId: Id): Promise<Id[]> => {
    const request = () => getPositions(run.projectId, fileId);
    const answer = await run.keep(keyOf(run.projectId, fileId), '', request);
    // Positions without an element are dropped: 5, null, 7 becomes 5, 7. Two bills at one element
    // give its id twice.
    return (answer?.data ?? []).flatMap(({ elementId }) => elementId || []);
  };

const keepMeasuredElements = async (run: CacheRun, fileId: Id, partialId: Id): Promise<Id[]> => {
  const { projectId } = run;
  const key = keys.measuredElements(projectId, fileId, partialId);
  const answer = await run.keep(key, '', () => getElementIdsByModelId(projectId, fileId, partialId));
  const ids = answer?.data ?? [];
  // Batches go one after another: 45 ids make requests of 20, 20 and 5.
  for (let start = 0; start < ids.length; start += ELEMENTS_AT_ONCE) {
    const batch = ids.slice(start, start + ELEMENTS_AT_ONCE);
    const request = () => getListByElementIds(projectId, fileId, partialId, batch);
    const elements = await run.attempt('', () => run.ask(request));
    // A batch without an answer files nothing, and the next one is still asked. Elements are filed
    // singly, so one can be looked up without its batch.
    for (const element of elements?.data ?? [])
      run.answers.set(keys.measuredElement(projectId, fileId, partialId, element.elementId), element);
  }
  // Includes the ids whose records didn't come, so their properties can still be fetched.
  return ids;
};

/**
 * An element measured for two partials appears twice in the result.
 */
export const keepMeasurements = async (run: CacheRun, fileId: Id): Promise<Id[]> => {
  const partials = (await keepPartials(run))?.data ?? [];
  return (await Promise.all(partials.map(({ id }) => keepMeasuredElements(run, fileId, id)))).flat();
};

/**
 * Takes ids with repeats, as the keepers above answer them, and asks once for each different id.
 */
export const keepElementProperties = (run: CacheRun, versionId: Id, fileId: Id, elementIds: Id[]) =>
  Promise.all(
    [...new Set(elementIds)].map(id =>
      run.keep(keys.elementProperty(run.projectId, versionId, fileId, id), '', () =>
        getModelElementProperty(versionId, fileId, id),
      ),
    ),
  );
