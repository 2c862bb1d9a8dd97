import type { Id } from '@/core/types';
import { deviceEvents } from '@/platform/deviceEvents';
import { changeTwoDecimalF, sum } from './downloadedFiles';
import type { ModelFile } from './ModelFile';
import type { ModelDownloadState } from './PackageTable';

export interface FolderProgress {
  progress: number;
  total: number;
  size: number;
  /** Every file of the folder is on the device. */
  done: boolean;
}

/** What the files of a folder come to together; null stands for one that was never fetched. */
export const addUp = (states: (ModelDownloadState | null)[]): FolderProgress => {
  const sumOf = (field: 'progress' | 'total' | 'size') =>
    sum(states.map(state => Number(state?.[field]) || 0));
  const [progress, total, size] = [sumOf('progress'), sumOf('total'), sumOf('size')];
  return { progress, total, size, done: states.every(Boolean) && total > 0 && progress === total };
};

/** By an event "<the folder's fileId>_<versionId>", once all its files have begun to arrive. */
export const tellFolder = (folder: ModelFile, versionId: Id, states: (ModelDownloadState | null)[]): void => {
  const { progress, total, size, done } = addUp(states);
  if (!states.every(Boolean) || progress === 0 || total === 0) return;
  const key = `${folder.fileId}_${versionId}`;
  deviceEvents.emit(key, {
    key,
    projectVersionId: String(versionId),
    fileId: String(folder.fileId),
    parentId: String(folder.parentId),
    progress: String(progress),
    total: String(total),
    done: String(done),
    size: changeTwoDecimalF(size),
    item: folder,
  });
};
