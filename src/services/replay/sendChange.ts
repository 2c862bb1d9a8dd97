import type { BillCalls } from '@/api/billCalls';
import { qualifiedMeasurementInspection } from '@/api/measurement';
import type { BillBody, BillWrites, Id, RectificationBody, ReviewBody, WrittenBill } from '@/core/billTypes';
import type { Answer } from '@/core/http';
import {
  QC_STATE_MEASUREMENT_QUALIFIED,
  QC_STATE_Q_DELETE,
  QC_STATE_Q_EDIT_SAVE,
  QC_STATE_Q_EDIT_SUBMIT,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_Q_NEW_SUBMIT,
  QC_STATE_REPAIR_DELETE,
  QC_STATE_REPAIR_EDIT_SUBMIT,
  QC_STATE_REPAIR_NEW_SUBMIT,
  QC_STATE_REVIEW_DELETE,
  QC_STATE_REVIEW_EDIT_SAVE,
  QC_STATE_REVIEW_EDIT_SUBMIT,
  QC_STATE_REVIEW_NEW_SAVE,
  QC_STATE_REVIEW_NEW_SUBMIT,
} from '@/framework/constants';

export type WriteCalls = BillWrites &
  Pick<BillCalls, 'createSaveRepair' | 'createSaveReview' | 'editSaveReview'>;

/** What the server has to be told of a bill. */
export interface Change {
  qcState: string;
  projectId: Id;
  /** Of the bill, where the call needs it. */
  type: string;
  /** The bill or the step that the call names. */
  id: Id;
  billId: Id;
  body: BillBody & RectificationBody & ReviewBody;
  /** Stays the same over all tries of a create, whatever is changed in between. */
  createKey: string;
  /** That of this very change. */
  changeKey: string;
}

type Send = (calls: WriteCalls, change: Change) => Promise<Answer<WrittenBill>>;

/** The one call for each change, by the state in which it left the bill. */
const SENDS: Record<string, Send | undefined> = {
  [QC_STATE_Q_NEW_SAVE]: (calls, { projectId, type, body, createKey }) =>
    calls.createSaveInspection(projectId, type, body, createKey),
  [QC_STATE_Q_NEW_SUBMIT]: (calls, { projectId, type, body, createKey }) =>
    calls.createSubmitInspection(projectId, type, body, createKey),
  [QC_STATE_Q_EDIT_SAVE]: (calls, { projectId, id, type, body, changeKey }) =>
    calls.editSaveInspection(projectId, id, type, body, changeKey),
  [QC_STATE_Q_EDIT_SUBMIT]: (calls, { projectId, id, type, body, changeKey }) =>
    calls.editSubmitInspection(projectId, id, type, body, changeKey),
  [QC_STATE_Q_DELETE]: (calls, { projectId, type, id, changeKey }) =>
    calls.createDeleteInspection(projectId, type, id, changeKey),
  [QC_STATE_REPAIR_NEW_SUBMIT]: (calls, { projectId, body, createKey }) =>
    calls.createSubmitRepair(projectId, body, createKey),
  [QC_STATE_REPAIR_EDIT_SUBMIT]: (calls, { projectId, id, body, changeKey }) =>
    calls.editSubmitRepair(projectId, id, body, changeKey),
  [QC_STATE_REPAIR_DELETE]: (calls, { billId, projectId, id, changeKey }) =>
    calls.deleteRepair(billId, projectId, id, changeKey),
  [QC_STATE_REVIEW_NEW_SAVE]: (calls, { projectId, body, createKey }) =>
    calls.createSaveReview(projectId, body, createKey),
  [QC_STATE_REVIEW_EDIT_SAVE]: (calls, { projectId, id, body, changeKey }) =>
    calls.editSaveReview(projectId, id, body, changeKey),
  [QC_STATE_REVIEW_NEW_SUBMIT]: (calls, { projectId, body, createKey }) =>
    calls.createSubmitReview(projectId, body, createKey),
  [QC_STATE_REVIEW_EDIT_SUBMIT]: (calls, { projectId, id, body, changeKey }) =>
    calls.editSubmitReview(projectId, id, body, changeKey),
  [QC_STATE_REVIEW_DELETE]: (calls, { billId, projectId, id, changeKey }) =>
    calls.deleteReview(billId, projectId, id, changeKey),
  [QC_STATE_MEASUREMENT_QUALIFIED]: (_calls, { projectId, id, changeKey }) =>
    qualifiedMeasurementInspection(projectId, id, changeKey),
};

const keepRepair: Send = (calls, { projectId, body, createKey }) =>
  calls.createSaveRepair(projectId, body, createKey);

/** Steps as they go to the server when it may have an older form of them: kept for later first, then changed. */
const CHANGED_STEPS: Record<string, { keep: Send; qcState: string } | undefined> = {
  [QC_STATE_REPAIR_NEW_SUBMIT]: { keep: keepRepair, qcState: QC_STATE_REPAIR_EDIT_SUBMIT },
  [QC_STATE_REVIEW_NEW_SAVE]: {
    keep: SENDS[QC_STATE_REVIEW_NEW_SAVE] as Send,
    qcState: QC_STATE_REVIEW_EDIT_SAVE,
  },
  [QC_STATE_REVIEW_NEW_SUBMIT]: {
    keep: SENDS[QC_STATE_REVIEW_NEW_SAVE] as Send,
    qcState: QC_STATE_REVIEW_EDIT_SUBMIT,
  },
};

export const isNewBill = (qcState?: string): boolean =>
  qcState === QC_STATE_Q_NEW_SAVE || qcState === QC_STATE_Q_NEW_SUBMIT;

/** Sends one request in the name of whoever did the work. */
export type Ask = <Result>(request: () => Promise<Result>) => Promise<Result>;

export const sendChange = (calls: WriteCalls, change: Change, ask: Ask): Promise<Answer<WrittenBill>> => {
  const send = SENDS[change.qcState];
  if (!send) throw new Error(`No call for ${change.qcState}`);
  return ask(() => send(calls, change));
};

/**
 * The answer to an earlier try got lost, and the work was changed since. Under the same key the server makes
 * a draft, or names what it made then; the change follows as an edit. That of a new bill is left to the caller,
 * who knows the bill by its new id from then on.
 */
export const sendChangedCreate = async (
  calls: WriteCalls,
  change: Change,
  ask: Ask,
): Promise<Answer<WrittenBill>> => {
  if (isNewBill(change.qcState)) return sendChange(calls, { ...change, qcState: QC_STATE_Q_NEW_SAVE }, ask);
  const step = CHANGED_STEPS[change.qcState];
  if (!step) return sendChange(calls, change, ask);
  const { data } = await ask(() => step.keep(calls, change));
  return sendChange(calls, { ...change, qcState: step.qcState, id: data.id }, ask);
};
