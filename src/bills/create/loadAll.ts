/*
 * Loads all the lists that a form needs side by side and returns either their merged fields or a
 * single text saying what failed.
 */
import type { Id } from '@/core/billTypes';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { NotCached } from '@/services/basicData/NotCached';
import type { FormList } from './CreateKind';
import type { Draft } from './Draft';

type Loaded = { data: Draft; failure?: undefined } | { data?: undefined; failure: string };

/** Asks for all lists at once. Of several failures the first in their order is told. */
export const loadAll = async (lists: FormList[], projectId: Id): Promise<Loaded> => {
  const results = await Promise.allSettled(lists.map(({ load }) => load(projectId)));
  // Results keep the order of the lists, so this index also finds the failure text that belongs to
  // the list.
  const failedIndex = results.findIndex(({ status }) => status === 'rejected');
  if (failedIndex >= 0) {
    const { reason } = results[failedIndex] as PromiseRejectedResult;
    ConsoleUtil.reportFault(reason);
    return { failure: reason instanceof NotCached ? reason.message : lists[failedIndex].failure };
  }
  // Where two lists bring a field of the same name, the later one wins.
  return {
    data: Object.assign({}, ...results.map(result => (result as PromiseFulfilledResult<Draft>).value)),
  };
};
