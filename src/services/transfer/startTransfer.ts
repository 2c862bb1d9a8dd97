import { type DocRecord, getDocsFilesChildrens } from '@/api/documents';
import { isSameWord } from '@/core/hasContent';
import type { Asker } from '@/core/http';
import { isSameId } from '@/core/isSameId';
import { wasBefore } from '@/core/serverFacts';
import { storage } from '@/core/storage';
import type { DirManager } from '@/offline/DirManager';
import { cancelDownload, docDownloadFile } from '../documents/docDownloadService';
import { cancelUpload, docUpLoadFile } from '../documents/docUploadService';
import { withFreeNames } from '../documents/freeNames';
import type { FileTaskItem, SentFile } from './FileTaskItem';

/** Lets the owner of a transfer end it at any moment, also before there is anything to cancel. */
export interface Cancellation {
  isCancel: boolean;
  cancel?(): void;
}

/** The project for which a transfer began, whichever is open by now. */
export interface TransferScope {
  asker: Asker;
  folders: DirManager;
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

const listPlace = async (task: FileTaskItem, asker: Asker) => {
  const { projectId = 0, versionId = 0, parentId, baseUrl, docType } = task;
  const base = baseUrl || storage.docBaseUrl(docType);
  const place = { project: projectId, versionId, fileId: parentId, baseUrl: base };
  return (await getDocsFilesChildrens(place, { slient: true, asker })).data ?? [];
};

/** A file that was replaced may keep the time at which it was first made, so its revision tells. */
const isOf = ({ size, sentSince, replaces }: SentFile, file: DocRecord): boolean => {
  if (!sentSince || file.folder || Number(file.length) !== Number(size)) return false;
  return isSameId(file.fileId, replaces?.fileId)
    ? Number(file.versionIndex) === Number(replaces?.versionIndex) + 1
    : !wasBefore(file.createTime, sentSince);
};

const hasNameOf = (task: FileTaskItem) => (file: DocRecord) => isSameWord(task.name, file.name, 'name');

const hasArrived = (task: FileTaskItem, present: DocRecord[]): boolean => {
  const file = present.filter(hasNameOf(task)).find(one => isOf(task, one));
  if (!file) return false;
  Object.assign(task, { fileId: file.fileId, updateTime: file.createTime });
  return true;
};

/** An upload can wait for days. What a colleague has put there since under its name stays beside it. */
const keepOthers = (task: FileTaskItem, present: DocRecord[]): void => {
  const { name, replaces, earlier = [] } = task;
  const older = present.find(hasNameOf(task));
  if (!older) return;
  const { fileId, versionIndex } = older;
  const isChosen = isSameId(fileId, replaces?.fileId) && isSameId(versionIndex, replaces?.versionIndex);
  if (isChosen || earlier.some(sent => isOf(sent, older))) {
    task.replaces = { fileId, versionIndex };
    return;
  }
  const names = present.map(one => one.name);
  task.name = withFreeNames([{ name }], [name, ...names])[0].name;
};

const upload = async (
  task: FileTaskItem,
  item: Cancellation,
  follow: FollowTransfer,
  { asker }: TransferScope,
): Promise<void> => {
  const present = await listPlace(task, asker);
  if (hasArrived(task, present)) return;
  keepOthers(task, present);
  const { containerId: _containerId, filePath: path, ...place } = task;
  const stored = await docUpLoadFile({ ...place, path, asker, ...followWith(item, follow, cancelUpload) });
  task.fileId = stored?.objectId ?? 0;
  task.updateTime = stored?.uploadTime ?? Date.now();
};

const download = async (
  task: FileTaskItem,
  item: Cancellation,
  follow: FollowTransfer,
  scope: TransferScope,
): Promise<void> => {
  const { containerId, fileId, name, projectId, baseUrl } = task;
  const file = { containerId, fileId, name, projectId, baseUrl, ...scope };
  const copy = await docDownloadFile({ ...file, ...followWith(item, follow, cancelDownload) });
  Object.assign(task, { localPath: copy.path, size: copy.size, versionIndex: copy.versionIndex });
};

/** Ends with the transfer; fails with it too, and when it was cancelled. */
export const startTransfer = (
  task: FileTaskItem,
  item: Cancellation,
  follow: FollowTransfer,
  scope: TransferScope,
): Promise<void> => (task.isUpload ? upload : download)(task, item, follow, scope);

/** Whether an upload has arrived although its answer did not. */
export const hasReachedServer = async (task: FileTaskItem, asker: Asker): Promise<boolean> =>
  !!task.sentSince &&
  listPlace(task, asker).then(
    present => hasArrived(task, present),
    () => false,
  );
