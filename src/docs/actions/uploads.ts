import type { PickedFile } from '@/api/attachment';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import { withinLimit } from '@/core/withinLimit';
import { Toast } from '@/framework/Toast';
import type { DocFileItem } from '@/services/documents/docsListService';
import { FileTask } from '@/services/transfer/FileTask';
import { FileTaskItem, TASK_ITEM_STATUS, TASK_ITEM_TYPE } from '@/services/transfer/FileTaskItem';
import { chooseFiles, type FileKind } from '@/ui/pictures/chooseFiles';
import type { DocFolder } from '../lists/DocFolder';
import { readFolder } from '../lists/readFolder';
import { nameByTime, settleNames } from './uploadNames';

const MOST_FILES = 9;
/** In a basement nobody waits for a list that doesn't come. */
const LONGEST_LOOK_MS = 10_000;

type Place = Pick<
  DocFolder,
  'title' | 'containerId' | 'fileId' | 'docType' | 'baseUrl' | 'moduleCode' | 'userPrivilege'
>;

let lastBatch = 0;

/** For all files that are chosen together. */
const taskBase = ({ containerId, docType, baseUrl, moduleCode }: Place) => {
  lastBatch += 1;
  return {
    containerId,
    versionId: containerId,
    projectId: storage.loadProject(),
    docType,
    baseUrl,
    moduleCode,
    batch: String(lastBatch),
    taskState: TASK_ITEM_STATUS.waiting,
  };
};

const start = () => {
  FileTask.saveTasksList();
  // Each task keeps its own failure and shows it in the list of transfers.
  FileTask.runTask().catch(() => undefined);
};

/** `waiting`: the user's own uploads into the folder; those of a name that was chosen again give way. */
const addUploadTask = (
  files: PickedFile[],
  place: Place,
  { present, waiting }: { present: DocFileItem[]; waiting: FileTaskItem[] },
): void => {
  if (files.length === 0) return;
  const base = { ...taskBase(place), parentId: place.fileId, folderName: place.title || '项目文档' };
  for (const { name, length: size, file, path: filePath } of files) {
    const { fileId, versionIndex } = present.find(one => one.name === name) ?? {};
    const replaces = fileId ? { fileId, versionIndex } : undefined;
    FileTask.replaceUploads(
      waiting.filter(task => task.name === name),
      new FileTaskItem({ ...base, name, size, file, filePath, replaces, type: TASK_ITEM_TYPE.upload }),
    );
  }
  start();
  Toast.success('已添加到上传队列', 1);
};

const listWaiting = ({ containerId, fileId }: Place): FileTaskItem[] =>
  FileTask.loadTaskList()
    .filter(({ isUpload, taskState }) => isUpload && taskState !== TASK_ITEM_STATUS.finished)
    .filter(task => isSameId(task.containerId, containerId) && isSameId(task.parentId, fileId));

/** Without an answer the files still get their place in the queue, by what the list shows. */
const readAnew = async (place: Place, present: DocFileItem[]): Promise<DocFileItem[]> => {
  Toast.loading();
  const newest = await withinLimit(readFolder(place, { slient: true }), LONGEST_LOOK_MS).catch(() => present);
  Toast.hide();
  return newest;
};

const isEmpty = ({ length }: PickedFile) => length === 0;

const addFrom =
  (kind: FileKind, limit = MOST_FILES) =>
  async (place: Place, present: DocFileItem[]): Promise<void> => {
    const [tenantInfo, project] = [storage.loadTenantInfo(), storage.loadProject()];
    // A message can have led to another project or tenant by the time at which the user has chosen and answered.
    const inPlace = <Result>(work: () => Result) =>
      storage.inTenant(tenantInfo, () => storage.inProject(project, work));
    const chosen = await chooseFiles(kind, limit);
    const isPhoto = kind === 'camera' || kind === 'image';
    const files = chosen
      .filter(file => !isEmpty(file))
      .map(file => (isPhoto ? nameByTime(file, kind === 'camera') : file));
    if (files.length > 0) {
      // In this order, or one that arrives meanwhile would be in neither.
      const waiting = inPlace(() => listWaiting(place));
      const content = { waiting, present: await inPlace(() => readAnew(place, present)) };
      const settled = await settleNames(files, { ...content, rights: place.userPrivilege });
      inPlace(() => addUploadTask(settled, place, content));
    }
    const empty = chosen.filter(isEmpty).map(({ name }) => name);
    if (empty.length > 0) Toast.info(`空文件无法上传：${empty.join('、')}`, 3);
  };

export const doTakePhoto = addFrom('camera', 1);
export const doAddImage = addFrom('image');
export const doAddVideo = addFrom('video');
export const doAddAll = addFrom('all');

/** Answers whether the file has to be fetched. */
const addDownloadTask = async (task: FileTaskItem): Promise<boolean> => {
  const known = FileTask.addDownloadTask(task);
  const isDone = known.taskState === TASK_ITEM_STATUS.finished;
  // The system may have cleared the copy away.
  if (isDone && (await FileTask.isDownload(known))) return false;
  if (isDone || known.isRestartable) {
    const { name, size, batch, updateTime, taskState } = task;
    Object.assign(known, { name, size, batch, updateTime, taskState });
  }
  return true;
};

export const doDownload = async (items: DocFileItem[], place: Place): Promise<void> => {
  const files = items.filter(({ folder }) => !folder);
  if (files.length === 0) return;
  const base = { ...taskBase(place), type: TASK_ITEM_TYPE.download };
  const tasks = files.map(
    ({ name, length: size, fileId, versionIndex }) =>
      new FileTaskItem({ ...base, name, size, fileId, versionIndex }),
  );
  const isMissing = await Promise.all(tasks.map(addDownloadTask));
  start();
  Toast.success(isMissing.includes(true) ? '已添加到下载队列' : '已下载', 1);
};
