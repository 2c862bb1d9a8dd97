import type { Dispatch } from 'redux';
import type { BillBody, WrittenBill } from '@/core/billTypes';
import type { Answer } from '@/core/http';
import { storage } from '@/core/storage';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { isRefused } from '../describeFailure';
import { newRepeatKey } from '../newRepeatKey';
import type { CreateKind } from './CreateKind';
import { getCreateInfo, patchCreateInfo, type RootState } from './createState';
import type { OpenCreate } from './Draft';

export type Purpose = 'save' | 'submit';

const CREATES = { save: 'createSaveInspection', submit: 'createSubmitInspection' } as const;
export const EDITS = { save: 'editSaveInspection', submit: 'editSubmitInspection' } as const;

export interface SentBill extends WrittenBill {
  /** The bill was submitted by an earlier try, and what the user has changed since came too late. */
  hasOldContent?: boolean;
}

const isSubmitted = async ({ bills }: CreateKind, { id }: WrittenBill, type: string): Promise<boolean> =>
  !!(await bills.getDetail(storage.loadProject(), id, type))?.inspectionInfo?.committed;

/**
 * The answer of an earlier try got lost, and the bill has been changed since. Under the old key the server
 * makes the bill, or names the one that it made then; in both cases the change follows as an edit.
 */
const sendChanged =
  (kind: CreateKind, purpose: Purpose, bill: BillBody, open: OpenCreate) =>
  async (dispatch: Dispatch): Promise<Answer<SentBill>> => {
    const projectId = storage.loadProject();
    const { inspectionType, repeatKey } = open;
    const answer = await kind.bills.createSaveInspection(projectId, inspectionType, bill, repeatKey);
    const { id, code } = answer.data;
    dispatch(patchCreateInfo(kind, { id, code, openCreate: null }));
    const type = bill.inspectionType ?? inspectionType;
    try {
      await kind.bills[EDITS[purpose]](projectId, id, type, { ...bill, id, code });
    } catch (error) {
      if (!isRefused(error) || !(await isSubmitted(kind, answer.data, type))) throw error;
      return { data: { id, code, hasOldContent: true } };
    }
    return answer;
  };

/** Makes a bill on the server, or on this device; one bill, however often its answer gets lost. */
export const sendNewBill =
  (kind: CreateKind, purpose: Purpose, bill: BillBody) =>
  async (dispatch: Dispatch, getState: () => RootState): Promise<Answer<SentBill>> => {
    const open = getCreateInfo(kind, getState()).inspectionInfo.openCreate;
    const content = JSON.stringify([purpose, bill]);
    if (open && open.content !== content && OfflineStateUtil.isOnLine()) {
      return sendChanged(kind, purpose, bill, open)(dispatch);
    }
    const repeatKey = open?.repeatKey ?? newRepeatKey();
    const inspectionType = bill.inspectionType ?? '';
    dispatch(patchCreateInfo(kind, { openCreate: { repeatKey, inspectionType, content } }));
    const forget = () => dispatch(patchCreateInfo(kind, { openCreate: null }));
    try {
      const answer = await kind.bills[CREATES[purpose]](
        storage.loadProject(),
        inspectionType,
        bill,
        repeatKey,
      );
      if (answer.data?.id) forget();
      return answer;
    } catch (error) {
      if (isRefused(error)) forget();
      throw error;
    }
  };
