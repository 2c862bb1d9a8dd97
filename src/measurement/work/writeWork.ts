import type { Dispatch } from 'redux';
import type { WrittenBill } from '@/core/billTypes';
import { type Answer, isRefusal, type RequestError } from '@/core/http';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { findWork, type MeasurementState, patchWork, type Work } from '../measurementSlices';
import { fetchInspectionDetail, filterUnqualifiedRecords } from './loadWork';

const OUTDATED = 409;
const RELOADED = '单据在别处有更新，已载入最新内容，请核对后重试';

/** Shows what the server has by now. The write ends here: the user decides again. */
export const reloadWork =
  ({ id, review }: Work) =>
  async (dispatch: Dispatch, getState: () => MeasurementState): Promise<never> => {
    const load = review ? filterUnqualifiedRecords : fetchInspectionDetail;
    throw new Error((await load(id)(dispatch, getState)) ?? RELOADED);
  };

/**
 * Writes to a bill or its review, and says with which state of it the page began. When the server has a newer one, it
 * is loaded, and the user decides; what he has typed stays.
 */
export const writeWork =
  (key: string, send: (work: Work, state: Pick<Work, 'basedOn'>) => Promise<Answer<WrittenBill | null>>) =>
  async (dispatch: Dispatch, getState: () => MeasurementState): Promise<Partial<WrittenBill>> => {
    const work = findWork(getState(), key) as Work;
    // What is done without a network counts whatever happens until it is sent.
    const state = OfflineStateUtil.isOnLine() ? { basedOn: work.basedOn } : {};
    try {
      const { data } = await send(work, state);
      dispatch(patchWork(key, { basedOn: data?.updateTime }));
      return data ?? {};
    } catch (error) {
      if ((error as RequestError).response?.status === OUTDATED) await reloadWork(work)(dispatch, getState);
      // The newest state may be the one that this very write has made.
      if (!isRefusal(error)) dispatch(patchWork(key, { basedOn: undefined }));
      throw error;
    }
  };
