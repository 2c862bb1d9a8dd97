import type { Id } from '@/core/billTypes';
import type { InspectionForm, InspectionFormBatch } from '@/core/inspectionFormTypes';
import type { SyncTaskRecord } from '../SyncRecordTable';
import type { StoredRow } from '../TableDao';

/** Stands in place of the segment of a form that the server still has to delete. */
export const DELETED_SEGMENT = 'delete';

export interface SentBatch {
  batch: InspectionFormBatch;
  repeatKey: string;
  /** Of the form's entry in the sync list when the batch was made. */
  revision?: number;
  /** The form has the name that the server gave it. Sent along, it would undo a newer one. */
  hasServerName?: boolean;
  /** The server has answered with an error of its own: it may have the batch, but it is no longer at it. */
  isAnswered?: boolean;
}

/** A form in its row of the device's tables. */
export interface FormValue {
  item: InspectionForm;
  /** The id under which the form was made here. */
  localId?: Id;
  /** Its place was not changed here since the server told it. */
  hasServerName?: boolean;
  sending?: SentBatch;
}

export const toFormValue = (row: StoredRow): FormValue => JSON.parse(row.value);
export const isWaiting = (row: StoredRow | null): boolean => row?.submitState === 'true';
export const isDeleted = (row: StoredRow): boolean => row.segmentId === DELETED_SEGMENT;

export const toFormRow = (value: FormValue, isWaiting: boolean, segmentId: Id = value.item.segmentId) => ({
  key: String(value.item.id),
  value: JSON.stringify(value),
  segmentId,
  updateTime: value.item.updateTime,
  submitState: isWaiting ? 'true' : '',
  errorMsg: '',
});

export const toFormEntry = ({ id, building, position }: InspectionForm, segmentId: Id): SyncTaskRecord => ({
  id: String(id),
  title: `${building}_${position}`,
  type: 'inspectionForm',
  segmentId,
});

/** Whoever waits for a form that was made here knows it by its first id. */
export const toSentEntry = ({ item, localId }: FormValue): SyncTaskRecord => ({
  ...toFormEntry(item, item.segmentId),
  localId,
});
