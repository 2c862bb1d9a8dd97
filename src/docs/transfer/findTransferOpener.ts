/*
 * Decides what a tap on a transfer opens. A finished download can be opened from the phone, so it
 * gets a handler that chooses between preview and copy; any other task has the preview or nothing.
 */
import type { Navigation } from '@/core/Navigation';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { network } from '@/platform/network';
import { DocEntry } from '@/services/DocEntry';
import { FileTask } from '@/services/transfer/FileTask';
import { type FileTaskItem, TASK_ITEM_STATUS } from '@/services/transfer/FileTaskItem';
import { openFileUseSystemApp } from '../openFileUseSystemApp';

const openCopy = async (task: FileTaskItem) => {
  // Gives the path of the copy, in spite of its name; an empty result means that the file is no
  // longer there.
  const path = await FileTask.isDownload(task);
  if (path) await openFileUseSystemApp(path, task.name);
  else Toast.info('文件已被清理，请重新下载', 1.5);
};

/**
 * The app's own online state is checked first, and the network is asked only if that holds.
 */
const canAskServer = async () => OfflineStateUtil.isOnLine() && (await network.fetch()).isConnected;

/** Opens the file of a task by the preview, or the copy on the phone while that has no server to ask. */
export const findTransferOpener = (navigation: Navigation, task: FileTaskItem): (() => void) | undefined => {
  const { containerId, fileId, name, size, moduleCode, baseUrl, isUpload, taskState } = task;
  const preview = () =>
    DocEntry.docFilePreview(navigation, { containerId, fileId, name, size, moduleCode, baseUrl });
  const hasCopy = !isUpload && taskState === TASK_ITEM_STATUS.finished;
  // Uploads and unfinished downloads have no copy to fall back on. Without a fileId there is
  // nothing to preview either, and undefined leaves the row without a handler.
  if (!hasCopy) return fileId ? preview : undefined;
  // The connection is checked at the tap, not when the row is drawn, as it may have changed since.
  return async () => ((await canAskServer()) ? preview() : openCopy(task));
};
