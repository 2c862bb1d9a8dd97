/*
 * Creates a bill under a repeat key, which the form's state holds in openCreate together with the
 * content last sent. sendNewBill stores both before the request and drops them once an answer
 * brings an id or the request is refused. When a key is still there, the content differs and there
 * is a network, sendChanged takes over and hands the old key and the new content to
 * sendOpenCreate.
 */
import type { Dispatch } from 'redux';
import type { BillBody, WrittenBill } from '@/core/billTypes';
import type { Answer } from '@/core/http';
import { storage } from '@/core/storage';
import { isRefused } from '@/forms/describeFailure';
import { newRepeatKey } from '@/forms/newRepeatKey';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { sendOpenCreate } from '@/services/bills/sendOpenCreate';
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

/** The answer of an earlier try got lost, and the bill has been changed since. */
const sendChanged =
  (kind: CreateKind, purpose: Purpose, bill: BillBody, { repeatKey }: OpenCreate) =>
  async (dispatch: Dispatch): Promise<Answer<SentBill>> => {
    const type = bill.inspectionType ?? '';
    // Stays undefined until sendOpenCreate names the bill, so the catch can tell a failure before
    // that point from one after it.
    let known: WrittenBill | undefined;
    try {
      return await sendOpenCreate(
        kind.bills,
        CREATES[purpose],
        [storage.loadProject(), type, bill, repeatKey],
        named => {
          known = named;
          dispatch(patchCreateInfo(kind, { id: named.id, code: named.code, openCreate: null }));
        },
      );
    } catch (error) {
      // Only a refusal for a named bill that the server shows as committed becomes an answer with
      // hasOldContent. If that lookup itself fails, its error is thrown instead of the first one.
      if (!known || !isRefused(error) || !(await isSubmitted(kind, known, type))) throw error;
      return { data: { ...known, hasOldContent: true } };
    }
  };

/** Makes a bill on the server, or on this device; one bill, however often its answer gets lost. */
export const sendNewBill =
  (kind: CreateKind, purpose: Purpose, bill: BillBody) =>
  async (dispatch: Dispatch, getState: () => RootState): Promise<Answer<SentBill>> => {
    const open = getCreateInfo(kind, getState()).inspectionInfo.openCreate;
    // The purpose is part of the content, so saving a bill and then submitting it unchanged counts
    // as a change.
    const content = JSON.stringify([purpose, bill]);
    if (open && open.content !== content && OfflineStateUtil.isOnLine()) {
      return sendChanged(kind, purpose, bill, open)(dispatch);
    }
    const repeatKey = open?.repeatKey ?? newRepeatKey();
    // Stored before the request, so that a lost answer leaves the key behind for the next try.
    dispatch(patchCreateInfo(kind, { openCreate: { repeatKey, content } }));
    const forget = () => dispatch(patchCreateInfo(kind, { openCreate: null }));
    try {
      const answer = await kind.bills[CREATES[purpose]](
        storage.loadProject(),
        bill.inspectionType ?? '',
        bill,
        repeatKey,
      );
      // An answer without an id does not prove that the bill exists, so the key stays.
      if (answer.data?.id) forget();
      return answer;
    } catch (error) {
      if (isRefused(error)) forget();
      throw error;
    }
  };
