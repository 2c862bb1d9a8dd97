import * as api from '@/api/documents';
import { type DocBinEntry, toBinEntries } from './binEntries';

type Id = api.Id;

/** One page of the trash; its times tell when a file was deleted. */
export const getTrashFiles = async (containerId: Id, pageIndex?: number): Promise<DocBinEntry[]> =>
  toBinEntries(
    (await api.getTrashFiles(containerId, pageIndex)).data?.items,
    record => record.modifyTime ?? record.createTime,
  );

export const deleteTrashFileBatch = api.deleteTrashFileBatch;
export const recoveryTrashFileBatch = api.recoveryTrashFileBatch;
export const clearTrashFileBatch = api.clearTrashFileBatch;
