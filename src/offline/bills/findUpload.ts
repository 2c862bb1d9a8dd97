import type { BillFile } from '@/core/billTypes';
import { files } from '@/platform/files';
import { SyncRecordTable, type SyncTaskRecord } from '../SyncRecordTable';
import { toStoredPath, uploadOf } from './billPhotos';

/** A photo of a page that was opened without a network may be on the server by now, and gone from this device. */
export const findUpload = async (photo: BillFile): Promise<BillFile | undefined> => {
  const { path = '', objectId, randomKey } = photo;
  if (objectId || !path.startsWith(`${files.lastingRoot}/`)) return undefined;
  const key = String(randomKey ?? toStoredPath(path));
  const records = await new SyncRecordTable().queryJson<SyncTaskRecord>({
    where: 'instr(value, ?) > 0',
    args: [JSON.stringify(key)],
  });
  return records.flatMap(({ uploads }) => uploadOf(photo, uploads) ?? [])[0];
};
