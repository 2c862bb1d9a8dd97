/*
 * Lists the trash of a version and deletes, recovers or clears what is in it. Each change goes
 * through toBatchResult, which sorts the files into successes and failures, so a file that is
 * already gone is reported and doesn't reject the whole call.
 */
import * as api from '@/api/documents';
import type { Id } from '@/core/types';
import { toBinEntries } from './binEntries';
import { type DocBatchResult, type DocFileItem, toBatchResult } from './docsListService';

/** One page of the trash; its times tell when a file was deleted. */
export const getTrashFiles = async (containerId: Id, pageIndex?: number): Promise<DocFileItem[]> =>
  toBinEntries(
    (await api.getTrashFiles(containerId, pageIndex)).data?.items,
    record => record.modifyTime ?? record.createTime,
  );

export const deleteTrashFileBatch = async (containerId: Id, fileIds: Id[]): Promise<DocBatchResult> =>
  toBatchResult(await api.deleteTrashFileBatch(containerId, fileIds));
export const recoveryTrashFileBatch = async (containerId: Id, fileIds: Id[]): Promise<DocBatchResult> =>
  toBatchResult(await api.recoveryTrashFileBatch(containerId, fileIds));
export const clearTrashFileBatch = async (containerId: Id): Promise<DocBatchResult> =>
  toBatchResult(await api.clearTrashFileBatch(containerId));
