import type { BillFile } from '@/core/billTypes';
import { files } from '@/platform/files';
import { SyncRecordTable, type SyncTaskRecord } from '../SyncRecordTable';
import { toStoredPath } from './billPhotos';

/** A photo of a page that was opened without a network may be on the server by now, and gone from this device. */
export const findUpload = async ({ path = '', objectId }: BillFile): Promise<BillFile | undefined> => {
  if (objectId || !path.startsWith(`${files.lastingRoot}/`)) return undefined;
  const storedPath = toStoredPath(path);
  const records = await new SyncRecordTable().queryJson<SyncTaskRecord>({
    where: 'instr(value, ?) > 0',
    args: [JSON.stringify(storedPath)],
  });
  return records.flatMap(({ uploads }) => uploads?.[storedPath] ?? [])[0];
};
