import { qualifiedMeasurementInspection } from '@/api/measurement';
import type {
  BillBody,
  Id,
  InspectionDetail,
  RectificationBody,
  ReviewBody,
  WrittenBill,
} from '@/core/billTypes';
import { hasContent } from '@/core/hasContent';
import type { Answer, RequestOptions } from '@/core/http';
import { isSameId } from '@/core/isSameId';
import { MEASURED_FIELDS, type MeasurementBody, type MeasurementItemRecord } from '@/core/measurementTypes';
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
import { toEdit } from '@/offline/bills/billChanges';
import { newestItems } from '@/offline/bills/measurementMerges';
import type { ServiceCalls } from '../bills/BillSource';
import { renewDeadline } from '../measurementDeadline';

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
  /** The draft with which its user began. */
  begin?: BillBody | null;
  /** Stays the same over all tries to send this work. */
  repeatKey: string;
}

type Send = (calls: ServiceCalls, change: Change, options: RequestOptions) => Promise<Answer<WrittenBill>>;

/** The one call for each change, by the state in which it left the bill. */
const SENDS: Record<string, Send | undefined> = {
  [QC_STATE_Q_NEW_SAVE]: (calls, { projectId, type, body, repeatKey }) =>
    calls.createSaveInspection(projectId, type, body, repeatKey),
  [QC_STATE_Q_NEW_SUBMIT]: (calls, { projectId, type, body, repeatKey }) =>
    calls.createSubmitInspection(projectId, type, body, repeatKey),
  [QC_STATE_Q_EDIT_SAVE]: (calls, { projectId, id, type, body, repeatKey }) =>
    calls.editSaveInspection(projectId, id, type, body, repeatKey),
  [QC_STATE_Q_EDIT_SUBMIT]: (calls, { projectId, id, type, body, repeatKey }) =>
    calls.editSubmitInspection(projectId, id, type, body, repeatKey),
  [QC_STATE_Q_DELETE]: (calls, { projectId, type, id, repeatKey }) =>
    calls.createDeleteInspection(projectId, type, id, repeatKey),
  [QC_STATE_REPAIR_NEW_SUBMIT]: (calls, { projectId, body, repeatKey }) =>
    calls.createSubmitRepair(projectId, body, repeatKey),
  [QC_STATE_REPAIR_EDIT_SUBMIT]: (calls, { projectId, id, body, repeatKey }) =>
    calls.editSubmitRepair(projectId, id, body, repeatKey),
  [QC_STATE_REPAIR_DELETE]: (calls, { billId, projectId, id, repeatKey }) =>
    calls.deleteRepair(billId, projectId, id, repeatKey),
  [QC_STATE_REVIEW_NEW_SAVE]: (calls, { projectId, body, repeatKey }) =>
    calls.createSaveReview(projectId, body, repeatKey),
  [QC_STATE_REVIEW_EDIT_SAVE]: (calls, { projectId, id, body, repeatKey }) =>
    calls.editSaveReview(projectId, id, body, repeatKey),
  [QC_STATE_REVIEW_NEW_SUBMIT]: (calls, { projectId, body, repeatKey }) =>
    calls.createSubmitReview(projectId, body, repeatKey),
  [QC_STATE_REVIEW_EDIT_SUBMIT]: (calls, { projectId, id, body, repeatKey }) =>
    calls.editSubmitReview(projectId, id, body, repeatKey),
  [QC_STATE_REVIEW_DELETE]: (calls, { billId, projectId, id, repeatKey }) =>
    calls.deleteReview(billId, projectId, id, repeatKey),
  [QC_STATE_MEASUREMENT_QUALIFIED]: (_calls, { projectId, id, repeatKey }, options) =>
    qualifiedMeasurementInspection(projectId, id, repeatKey, options),
};

/** The same change, where it goes on from a draft of the server. */
export const withDraft = (change: Change, draftId: Id): Change => ({
  ...change,
  qcState: toEdit(change.qcState),
  id: draftId,
});

/** A measurement that waited over night can no longer be rectified on the day on which it was written. */
export const withDeadline = (change: Change, writtenAt?: number): Change => {
  const { stateInfo }: MeasurementBody = change.body;
  return stateInfo
    ? { ...change, body: { ...change.body, stateInfo: renewDeadline(stateInfo, writtenAt) } }
    : change;
};

/**
 * A review begins with all items, those that were not measured yet as they were found before it. In a draft that was
 * begun elsewhere they may have been measured.
 */
export const withoutUnmeasured = <Body extends ReviewBody>(
  body: Body,
  bill: InspectionDetail | null,
): Body => {
  const items = bill ? newestItems(bill) : [];
  const isUnmeasured = (record: MeasurementItemRecord) =>
    items.some(
      item => isSameId(item.itemId, record.itemId) && hasContent(item, record, MEASURED_FIELDS, true),
    );
  const { records } = body as { records?: MeasurementItemRecord[] };
  return { ...body, ...(records && { records: records.filter(record => !isUnmeasured(record)) }) };
};

export const sendChange: Send = (calls, change, options) => {
  const send = SENDS[change.qcState];
  if (!send) throw new Error(`No call for ${change.qcState}`);
  return send(calls, change, options);
};
