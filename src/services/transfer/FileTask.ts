import { storage } from '@/core/storage';
import { hex_md5 } from '@/framework/digest';
import { isFileExist } from '../documents/docDownloadService';
import { type DocumentCopy, type FileTaskItem, TASK_ITEM_STATUS, TASK_ITEM_TYPE } from './FileTaskItem';
import { type AskUser, loadTasks, TransferQueue } from './TransferQueue';

const DEFAULT_SUFFIX = 'klvTask';

let queue: TransferQueue | null = null;
let lastSuffix = DEFAULT_SUFFIX;

/** Without anybody to ask, mobile data is not used. */
let askUser: AskUser = (_title, _message, [, waitForWifi]) => waitForWifi.onPress();

/** The transfers of the document store, for the current user, tenant and project. */
export const FileTask = {
  /** The dialog lives on a higher floor, which hands it down at start-up. */
  useQuestion(ask: AskUser): void {
    askUser = ask;
  },

  taskKey(suffix = DEFAULT_SUFFIX): string {
    const scope = `${storage.getUserId()}-${storage.loadTenant()}-${storage.loadProject()}-fileTask`;
    return hex_md5(scope) + suffix;
  },

  taskInstance(suffix = lastSuffix): TransferQueue {
    const taskKey = FileTask.taskKey(suffix);
    if (queue && !queue.isClosed && queue.taskKey === taskKey) return queue;
    queue?.close();
    lastSuffix = suffix;
    queue = new TransferQueue(taskKey, (...question) => askUser(...question));
    return queue;
  },

  clearInstance(): void {
    queue?.close();
    queue = null;
  },

  /** Without a key the list itself, which changes as the transfers go on. */
  loadTaskList: (taskKey?: string): FileTaskItem[] =>
    taskKey ? loadTasks(taskKey) : FileTask.taskInstance().taskItems,

  saveTasksList: (): void => FileTask.taskInstance().save(),

  /** Answers the task that is queued: the given one, or the one that does the same already. */
  addUploadTask: (task: FileTaskItem): FileTaskItem =>
    FileTask.taskInstance().add(task, TASK_ITEM_TYPE.upload),
  addDownloadTask: (task: FileTaskItem): FileTaskItem =>
    FileTask.taskInstance().add(task, TASK_ITEM_TYPE.download),

  async runTask(task?: FileTaskItem): Promise<void> {
    const known = task && FileTask.findTaskItem(task.randomKey);
    if (known) FileTask.taskInstance().queue(known);
    await FileTask.taskInstance().run();
  },

  isTaskRunning: (task: FileTaskItem): boolean => !!FileTask.findTaskItem(task.randomKey)?.isRunning,
  isRunning: (): boolean => FileTask.taskInstance().isRun,
  runTaskAll: (onWifi?: boolean): Promise<void> => FileTask.taskInstance().restart(onWifi),
  stopTask: (): void => FileTask.taskInstance().stop(),

  /** These three answer what remains. */
  clearAll: (state?: number): FileTaskItem[] =>
    FileTask.taskInstance().remove(task => state === undefined || task.taskState === state),
  clearAllRunning(): FileTaskItem[] {
    FileTask.stopTask();
    return FileTask.taskInstance().remove(task => task.taskState !== TASK_ITEM_STATUS.finished);
  },
  deleteTask: (task?: FileTaskItem): FileTaskItem[] =>
    FileTask.taskInstance().remove(item => !task || item.randomKey === task.randomKey),

  /** The download of this revision. */
  findTaskByFileId: (file: DocumentCopy): FileTaskItem | null => FileTask.taskInstance().findDownload(file),
  findTaskItem: (randomKey: string): FileTaskItem | null => FileTask.taskInstance().find(randomKey),

  /** Where this revision of the document lies on the phone, if it does. */
  isDownload: (file: DocumentCopy): Promise<string | null> => isFileExist(file.fileId, file.name, file),

  /** The download that brought the file to the phone, in whichever revision. */
  findDownloaded: (file: DocumentCopy): FileTaskItem | undefined =>
    FileTask.taskInstance()
      .findDownloads(file)
      .find(({ taskState }) => taskState === TASK_ITEM_STATUS.finished),

  /** How much is still to do: bytes and tasks. */
  runningTaskInfo(): { total: number; length: number } {
    const queued = FileTask.loadTaskList().filter(
      task => task.isRunning || task.taskState === TASK_ITEM_STATUS.waiting,
    );
    return { total: queued.reduce((sum, { size }) => sum + (Number(size) || 0), 0), length: queued.length };
  },

  /** The user's tap on a task; with `keep` it only stops it. */
  changeState(tapped: FileTaskItem, keep = false): void {
    const task = FileTask.findTaskItem(tapped.randomKey);
    if (!task) return;
    task.wifiOnly = tapped.wifiOnly;
    FileTask.taskInstance().toggle(task, keep);
    tapped.taskState = task.taskState;
  },
};
