import type { PickedFile } from '@/api/attachment';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import type { DocFileItem } from '@/services/documents/docsListService';
import { FileTask } from '@/services/transfer/FileTask';
import { FileTaskItem, TASK_ITEM_STATUS, TASK_ITEM_TYPE } from '@/services/transfer/FileTaskItem';
import { chooseFiles, type FileKind } from '@/ui/pictures/chooseFiles';
import type { DocFolder } from '../lists/DocFolder';

const MOST_FILES = 9;

type Place = Pick<DocFolder, 'title' | 'containerId' | 'fileId' | 'docType' | 'baseUrl' | 'moduleCode'>;

const taskBase = ({ containerId, docType, baseUrl, moduleCode }: Place) => ({
  containerId,
  versionId: containerId,
  projectId: storage.loadProject(),
  docType,
  baseUrl,
  moduleCode,
  taskState: TASK_ITEM_STATUS.waiting,
});

const start = () => {
  FileTask.saveTasksList();
  // Each task keeps its own failure and shows it in the list of transfers.
  FileTask.runTask().catch(() => undefined);
};

const addUploadTask = (files: PickedFile[], place: Place): void => {
  if (files.length === 0) return;
  const base = { ...taskBase(place), parentId: place.fileId, folderName: place.title || '项目文档' };
  for (const { name, length: size, file, path: filePath } of files)
    FileTask.addUploadTask(
      new FileTaskItem({ ...base, name, size, file, filePath, type: TASK_ITEM_TYPE.upload }),
    );
  start();
  Toast.success('已添加到上传队列', 1);
};

const addFrom = (kind: FileKind, limit?: number) => async (place: Place) =>
  addUploadTask(await chooseFiles(kind, limit), place);

export const doTakePhoto = addFrom('camera', 1);
export const doAddImage = addFrom('image', MOST_FILES);
export const doAddVideo = addFrom('video', MOST_FILES);
export const doAddAll = addFrom('all', MOST_FILES);

/** Answers whether the file has to be fetched. */
const addDownloadTask = async (item: DocFileItem, place: Place): Promise<boolean> => {
  const { name, length: size, fileId, createTime, modifyTime = createTime } = item;
  const task = new FileTaskItem({ ...taskBase(place), name, size, fileId, type: TASK_ITEM_TYPE.download });
  const known = FileTask.addDownloadTask(task);
  const isDone = known.taskState === TASK_ITEM_STATUS.finished;
  // The system may have cleared the copy away, and a new revision keeps the file's id.
  if (isDone && known.updateTime >= modifyTime && (await FileTask.isDownload(fileId, name))) return false;
  if (isDone || known.isRestartable) {
    Object.assign(known, { name, size, updateTime: Date.now(), taskState: TASK_ITEM_STATUS.waiting });
  }
  return true;
};

export const doDownload = async (items: DocFileItem[], place: Place): Promise<void> => {
  const files = items.filter(({ folder }) => !folder);
  if (files.length === 0) return;
  const isMissing = await Promise.all(files.map(item => addDownloadTask(item, place)));
  start();
  Toast.success(isMissing.includes(true) ? '已添加到下载队列' : '已下载', 1);
};
