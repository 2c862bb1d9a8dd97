import type { PickedFile } from '@/api/attachment';
import type { MeasurementItemRecord } from '@/core/measurementTypes';
import { uploadPhotos } from '@/services/photos';

/** The server may not have it as it is here. */
const isWaiting = ({ files, isUnsure }: MeasurementItemRecord) =>
  !!isUnsure || !!files?.some(({ objectId }) => !objectId);

/** Photos of items that were saved without a network go with the bill. */
export const uploadRecords = async (records: MeasurementItemRecord[]): Promise<MeasurementItemRecord[]> => {
  const uploaded: MeasurementItemRecord[] = [];
  for (const record of records) {
    const files = isWaiting(record) ? await uploadPhotos((record.files ?? []) as PickedFile[]) : record.files;
    uploaded.push({ ...record, files, isUnsure: undefined });
  }
  return uploaded;
};
