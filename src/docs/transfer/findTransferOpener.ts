import type { Navigation } from '@/core/Navigation';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { FileTask } from '@/services/transfer/FileTask';
import { type FileTaskItem, TASK_ITEM_STATUS } from '@/services/transfer/FileTaskItem';
import { findOpener } from '../openDocFile';
import { openFileUseSystemApp } from '../openFileUseSystemApp';

const openCopy = async ({ fileId, name }: FileTaskItem) => {
  const path = await FileTask.isDownload(fileId, name);
  if (path) await openFileUseSystemApp(path, name);
  else Toast.info('文件已被清理，请重新下载', 1.5);
};

/** Opens the file of a task: by the preview, or the copy on the phone where that needs the server. */
export const findTransferOpener = (navigation: Navigation, task: FileTaskItem): (() => void) | undefined => {
  const { containerId, fileId, name, size, moduleCode, baseUrl, isUpload, taskState } = task;
  const open = findOpener(navigation);
  const hasCopy = !isUpload && taskState === TASK_ITEM_STATUS.finished;
  if (hasCopy && (!open || !OfflineStateUtil.isOnLine())) return () => void openCopy(task);
  return open && fileId ? () => open({ containerId, fileId, name, size, moduleCode, baseUrl }) : undefined;
};
