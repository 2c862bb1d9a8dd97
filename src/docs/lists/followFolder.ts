import { isSameId } from '@/core/isSameId';
import { deviceEvents } from '@/platform/deviceEvents';
import { FileTask } from '@/services/transfer/FileTask';
import { TASK_ITEM_STATUS } from '@/services/transfer/FileTaskItem';
import { onFilesCarried } from '../actions/carrying';
import type { DocFolder } from './DocFolder';

interface Follower {
  /** Files of the version have found their new place. */
  onCarried(): void;
  /** What lies in the folder is no longer what was read. */
  onChanged(): void;
}

/** Tells a folder's list of what other pages and the uploads do; ends with the call that it answers. */
export const followFolder = (folder: DocFolder, { onCarried, onChanged }: Follower): (() => void) => {
  const stopCarried = onFilesCarried((containerId, folderIds) => {
    if (!isSameId(containerId, folder.containerId)) return;
    onCarried();
    if (!folderIds || folderIds.some(id => isSameId(id, folder.fileId))) onChanged();
  });
  const stopTransfers = deviceEvents.on('transUpdate', (key?: string) => {
    const task = key ? FileTask.findTaskItem(key) : null;
    const hasArrived = task?.isUpload && task.taskState === TASK_ITEM_STATUS.finished;
    if (hasArrived && isSameId(task.parentId, folder.fileId)) onChanged();
  });
  return () => {
    stopCarried();
    stopTransfers();
  };
};
