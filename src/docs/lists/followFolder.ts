import { isSameId } from '@/core/isSameId';
import type { Id } from '@/core/types';
import { deviceEvents } from '@/platform/deviceEvents';
import { FileTask } from '@/services/transfer/FileTask';
import { TASK_ITEM_STATUS } from '@/services/transfer/FileTaskItem';
import { onFilesCarried, onFoldersChanged } from '../folderEvents';
import type { DocFolder } from './DocFolder';

interface Follower {
  /** Files of the version have found their new place. */
  onCarried(): void;
  /** What lies in the folder is no longer what was read. */
  onChanged(): void;
}

/** Tells a folder's list of what other pages and the uploads do; ends with the call that it answers. */
export const followFolder = (folder: DocFolder, { onCarried, onChanged }: Follower): (() => void) => {
  const isHere = (containerId: Id) => isSameId(containerId, folder.containerId);
  const stopCarried = onFilesCarried(containerId => isHere(containerId) && onCarried());
  const stopChanges = onFoldersChanged((containerId, folderIds) => {
    const isMeant = !folderIds || folderIds.some(id => isSameId(id, folder.fileId));
    if (isHere(containerId) && isMeant) onChanged();
  });
  const stopTransfers = deviceEvents.on('transUpdate', (key?: string) => {
    const task = key ? FileTask.findTaskItem(key) : null;
    const hasArrived = task?.isUpload && task.taskState === TASK_ITEM_STATUS.finished;
    if (hasArrived && isSameId(task.parentId, folder.fileId)) onChanged();
  });
  return () => {
    stopCarried();
    stopChanges();
    stopTransfers();
  };
};
