import { type DocRecord, getDocsFilesChildrens } from '@/api/documents';
import { isSameId } from '@/core/isSameId';
import { docTypeToBaseUrl } from '@/framework/constants';
import { cancelDownload, docDownloadFile } from '../documents/docDownloadService';
import { cancelUpload, docUpLoadFile } from '../documents/docUploadService';
import { withFreeNames } from '../documents/freeNames';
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

const listPlace = async ({ projectId = 0, versionId = 0, parentId, baseUrl, docType }: FileTaskItem) => {
  const base = baseUrl || docTypeToBaseUrl(docType);
  const place = { project: projectId, versionId, fileId: parentId, baseUrl: base };
  return (await getDocsFilesChildrens({ ...place, slient: true })).data ?? [];
};

/** A file of its name that lay there before, and was to be replaced, is not the one. */
const hasArrived = (task: FileTaskItem, present: DocRecord[]): boolean => {
  const { name, size, sentSince } = task;
  const file = present.find(one => !one.folder && one.name === name);
  if (!sentSince || !file || Number(file.length) !== Number(size) || file.createTime < sentSince)
    return false;
  Object.assign(task, { fileId: file.fileId, updateTime: file.createTime });
  return true;
};

/** An upload can wait for days. What a colleague has put there since under its name stays beside it. */
const keepOthers = (task: FileTaskItem, present: DocRecord[]): void => {
  const { name, replaces } = task;
  const isWanted = ({ fileId, versionIndex }: DocRecord) =>
    isSameId(fileId, replaces?.fileId) && isSameId(versionIndex, replaces?.versionIndex);
  if (present.some(one => one.name === name && !isWanted(one)))
    task.name = withFreeNames(
      [{ name }],
      present.map(one => one.name),
    )[0].name;
};

const upload = async (task: FileTaskItem, item: Cancellation, follow: FollowTransfer): Promise<void> => {
  const present = await listPlace(task);
  if (hasArrived(task, present)) return;
  keepOthers(task, present);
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

/** Whether an upload has arrived although its answer did not. */
export const hasReachedServer = async (task: FileTaskItem): Promise<boolean> =>
  !!task.sentSince &&
  listPlace(task).then(
    present => hasArrived(task, present),
    () => false,
  );
