import { getDocFileExtProperties, getDocFileMetaPath } from '@/api/documents';
import { cancelDownload, docDownloadFile } from '../documents/docDownloadService';
import { cancelUpload, docUpLoadFile } from '../documents/docUploadService';
import type { FileTaskItem } from './FileTaskItem';

/** Lets the owner of a transfer end it at any moment, also before there is anything to cancel. */
export interface Cancellation {
  isCancel: boolean;
  cancel?(): void;
}

export type FollowTransfer = (kind: 'start' | 'progress', done: number, total: number) => void;

const followWith = <Handle>(
  item: Cancellation,
  follow: FollowTransfer,
  cancel: (handle: Handle) => void,
) => ({
  item,
  onStart(total: number, handle: Handle) {
    item.cancel = () => cancel(handle);
    follow('start', 0, total);
  },
  onProgress: (done: number, total: number) => follow('progress', done, total),
});

const upload = async (task: FileTaskItem, item: Cancellation, follow: FollowTransfer): Promise<void> => {
  const { containerId: _containerId, filePath, ...place } = task;
  const stored = await docUpLoadFile({ ...place, path: filePath, ...followWith(item, follow, cancelUpload) });
  task.fileId = stored?.objectId ?? 0;
  task.updateTime = stored?.uploadTime ?? Date.now();
};

const download = async (task: FileTaskItem, item: Cancellation, follow: FollowTransfer): Promise<void> => {
  const { containerId, fileId, name, projectId, baseUrl } = task;
  const file = { containerId, fileId, name, projectId, baseUrl };
  const copy = await docDownloadFile({ ...file, ...followWith(item, follow, cancelDownload) });
  Object.assign(task, { localPath: copy.path, size: copy.size, versionIndex: copy.versionIndex });
};

/** Ends with the transfer; fails with it too, and when it was cancelled. */
export const startTransfer = (
  task: FileTaskItem,
  item: Cancellation,
  follow: FollowTransfer,
): Promise<void> => (task.isUpload ? upload : download)(task, item, follow);

/** Whether the file of a cancelled upload reached its folder before the cancel did. */
export const hasReachedServer = async ({ containerId = 0, parentId = 0, name }: FileTaskItem) => {
  try {
    const { fileNamePath } = (await getDocFileMetaPath(containerId, parentId)).data;
    return !!(await getDocFileExtProperties(containerId, { filePath: `${fileNamePath}/${name}` }));
  } catch {
    return false;
  }
};
