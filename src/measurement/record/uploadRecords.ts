import type { PickedFile } from '@/api/attachment';
import { uploadPhotos } from '@/bills/detail/writeStep';
import type { MeasurementItemRecord } from '@/core/measurementTypes';

const isWaiting = ({ files }: MeasurementItemRecord) => files?.some(({ objectId }) => !objectId);

/** Photos of items that were saved without a network go with the bill. */
export const uploadRecords = async (records: MeasurementItemRecord[]): Promise<MeasurementItemRecord[]> => {
  const uploaded: MeasurementItemRecord[] = [];
  for (const record of records) {
    const files = isWaiting(record) ? await uploadPhotos(record.files as PickedFile[]) : record.files;
    if (!files) throw new Error('上传图片失败');
    uploaded.push({ ...record, files });
  }
  return uploaded;
};
