import * as api from '@/api/documents';
import type { Id } from '@/core/types';
import { toBinEntries } from './binEntries';
import type { DocFileItem } from './docsListService';

/** One page of the trash; its times tell when a file was deleted. */
export const getTrashFiles = async (containerId: Id, pageIndex?: number): Promise<DocFileItem[]> =>
  toBinEntries(
    (await api.getTrashFiles(containerId, pageIndex)).data?.items,
    record => record.modifyTime ?? record.createTime,
  );

export const deleteTrashFileBatch = api.deleteTrashFileBatch;
export const recoveryTrashFileBatch = api.recoveryTrashFileBatch;
export const clearTrashFileBatch = api.clearTrashFileBatch;
