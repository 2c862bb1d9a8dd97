import { storage } from '@/core/storage';
import { hex_md5 } from '@/framework/digest';
import { isFileExist } from '../documents/docDownloadService';
import { type DocumentCopy, type FileTaskItem, TASK_ITEM_STATUS, TASK_ITEM_TYPE } from './FileTaskItem';
import { type AskUser, loadTasks, TransferQueue } from './TransferQueue';

const DEFAULT_SUFFIX = 'klvTask';

/** By their key. What has begun in one project goes on while the user is in another. */
const queues = new Map<string, TransferQueue>();
let lastSuffix = DEFAULT_SUFFIX;

/** Without anybody to ask, mobile data is not used. */
let askUser: AskUser = (_title, _message, [, waitForWifi]) => waitForWifi.onPress();

/** A question takes the place of the one before, so the queue that has lost its own then asks again. */
const ask: AskUser = (title, message, buttons) =>
  askUser(
    title,
    message,
    buttons.map(({ text, onPress }) => ({
      text,
      onPress() {
        onPress();
        for (const queue of queues.values()) queue.run();
      },
    })),
  );

const isOpenUpload = ({ isUpload, taskState }: FileTaskItem) =>
  isUpload && taskState !== TASK_ITEM_STATUS.finished;

/** A browser's memory alone has the files of its uploads: they outlast an expired sign-in there. */
const loadAll = (taskKey: string): FileTaskItem[] => {
  const stored = loadTasks(taskKey);
  const isMissing = (task: FileTaskItem) =>
    !!task.file && isOpenUpload(task) && !stored.some(({ randomKey }) => randomKey === task.randomKey);
  return [...stored, ...(queues.get(taskKey)?.taskItems.filter(isMissing) ?? [])];
};

/** The transfers of the document store, for the current user, tenant and project. */
export const FileTask = {
  /** The dialog lives on a higher floor, which hands it down at start-up. */
  useQuestion(ask: AskUser): void {
    askUser = ask;
  },

  /** Whether a question of any project is open, or was closed without an answer. */
  isAsking: (): boolean => [...queues.values()].some(queue => queue.isAsking),

  /** Whether files that are still to be uploaded would be gone with the page. */
  wouldLoseFiles: (): boolean => [...queues.values()].some(queue => queue.wouldLoseFiles),

  taskKey(suffix = DEFAULT_SUFFIX): string {
    const scope = `${storage.getUserId()}-${storage.loadTenant()}-${storage.loadProject()}-fileTask`;
    return hex_md5(scope) + suffix;
  },

  taskInstance(suffix = lastSuffix): TransferQueue {
    const taskKey = FileTask.taskKey(suffix);
    const known = queues.get(taskKey);
    if (known && !known.isClosed) return known;
    lastSuffix = suffix;
    const queue = new TransferQueue(taskKey, ask, loadAll(taskKey));
    queues.set(taskKey, queue);
    return queue;
  },

  /** Goes on with what waits in the user's other projects, since the last run of the app or for an answer of his. */
  resumeOthers(): void {
    for (const queue of queues.values()) queue.run();
    const resumeProject = () => {
      const isKnown = queues.get(FileTask.taskKey())?.isClosed === false;
      // Each task keeps its own failure.
      if (!isKnown && loadAll(FileTask.taskKey()).some(isOpenUpload))
        FileTask.runTaskAll().catch(() => undefined);
    };
    for (const tenantInfo of storage.getTenantInfos())
      storage.inTenant(tenantInfo, () => {
        for (const { id } of storage.getProjectRecentList() ?? []) storage.inProject(id, resumeProject);
      });
  },

  clearInstance(): void {
    for (const queue of queues.values()) queue.close();
  },

  /** Without a key the list itself, which changes as the transfers go on. */
  loadTaskList: (taskKey?: string): FileTaskItem[] =>
    taskKey ? loadTasks(taskKey) : FileTask.taskInstance().taskItems,

  saveTasksList: (): void => FileTask.taskInstance().save(),

  /** Answers the task that is queued: the given one, or the one that does the same already. */
  addUploadTask: (task: FileTaskItem): FileTaskItem =>
    FileTask.taskInstance().add(task, TASK_ITEM_TYPE.upload),
  /** The same in place of earlier uploads of the user, which may be waiting, on their way or just there. */
  replaceUploads(older: FileTaskItem[], task: FileTaskItem): FileTaskItem {
    FileTask.taskInstance().replace(older, task);
    return FileTask.addUploadTask(task);
  },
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
