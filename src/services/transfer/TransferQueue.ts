import { currentAsker, isRefusal, readReason } from '@/core/http';
import { isSameId } from '@/core/isSameId';
import { Retry } from '@/core/Retry';
import { serverNow } from '@/core/serverFacts';
import { storage } from '@/core/storage';
import { DirManager } from '@/offline/DirManager';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { type NetworkState, network } from '@/platform/network';
import { platform } from '@/platform/platform';
import { removeCopy } from '../documents/docDownloadService';
import {
  type DocumentCopy,
  FileTaskItem,
  formatSize,
  TASK_ITEM_STATUS,
  TASK_ITEM_TYPE,
  type TaskRecord,
} from './FileTaskItem';
import { dropKeptUpload, keepUpload, withCurrentPath, withStoredPath } from './keptUploads';
import {
  type Cancellation,
  type FollowTransfer,
  hasReachedServer,
  startTransfer,
  type TransferScope,
} from './startTransfer';

const SAVE_PROGRESS_MS = 5000;
const ENDED_NOTICE_MS = 200;
/** Each save writes the whole list. */
const MOST_DONE_UPLOADS = 100;

export interface QuestionButton {
  text: string;
  onPress(): void;
}

/** Shows the question with its buttons one below the other. */
export type AskUser = (title: string, message: string, buttons: QuestionButton[]) => void;

/** Belongs to one task until its transfer has ended or the turn is taken away. */
interface Turn extends Cancellation {
  task: FileTaskItem;
  /** The user has not answered yet whether mobile data may be used. */
  isAsking: boolean;
}

type TaskType = TaskRecord['type'];

const isWifi = ({ type }: NetworkState) => type.toLowerCase() === 'wifi';

/** Finished downloads all stay: without a network only they lead to their files. */
const withoutOldUploads = (records: TaskRecord[]): TaskRecord[] => {
  const isDone = ({ type, taskState }: TaskRecord) =>
    type === TASK_ITEM_TYPE.upload && taskState === TASK_ITEM_STATUS.finished;
  const old = new Set(records.filter(isDone).slice(0, -MOST_DONE_UPLOADS));
  return records.filter(record => !old.has(record));
};

export const loadTasks = (taskKey: string): FileTaskItem[] => {
  try {
    const records: TaskRecord[] = JSON.parse(storage.getItem(taskKey) ?? '[]');
    return withoutOldUploads(records).map(record => new FileTaskItem(withCurrentPath(record)));
  } catch {
    return [];
  }
};

/** A file that only the browser's memory holds is gone after a restart. */
const isLasting = (task: FileTaskItem) =>
  !task.isUpload ||
  task.taskState === TASK_ITEM_STATUS.finished ||
  (platform.os !== 'web' && !!task.filePath);

const announce = (task: FileTaskItem | null, hasStopped: boolean, hasStarted = false) =>
  deviceEvents.emit('transUpdate', task?.randomKey, hasStopped, hasStarted, task ?? undefined);

/** The uploads and downloads of one user, tenant and project: one at a time, in the order of adding. */
export class TransferQueue {
  isClosed = false;
  private turn: Turn | null = null;
  private isStopped = false;
  private lastSave = 0;
  /** On which transfers last ran. */
  private lastConnection = '';
  /** Failed, but not for good: nobody has answered, or the server had an error of its own. */
  private unanswered: FileTaskItem[] = [];
  private retry = new Retry(() => this.tryUnanswered());
  private readonly userId = storage.getUserId();
  private readonly tenantId = storage.loadLastTenant();
  private readonly folders = new DirManager(new DirManager().getProjectPath());
  /** What the user has let use mobile data, until the connection changes. */
  private allowed: string[] = [];
  private stopListening = [
    network.subscribe(state => this.onNetwork(state)),
    // The signal comes back a moment before the server can be reached.
    deviceEvents.on('mainRefresh', () => this.retry.now()),
  ];

  constructor(
    private readonly taskKey: string,
    private ask: AskUser,
    public taskItems: FileTaskItem[],
  ) {
    // Cut off by the end of the last run.
    for (const task of this.taskItems.filter(item => item.isRunning))
      task.taskState = TASK_ITEM_STATUS.waiting;
    for (const task of this.taskItems) this.keep(task);
  }

  get isRun(): boolean {
    return this.turn !== null;
  }

  get isAsking(): boolean {
    return !!this.turn?.isAsking;
  }

  get wouldLoseFiles(): boolean {
    return !this.taskItems.every(isLasting);
  }

  private get scope(): TransferScope {
    return { asker: { ...currentAsker(), tenantId: this.tenantId }, folders: this.folders };
  }

  save(): void {
    if (this.isClosed) return;
    const records = this.taskItems.filter(isLasting).map(task => withStoredPath(task.toRecord()));
    storage.setItem(this.taskKey, JSON.stringify(records));
    this.lastSave = performance.now();
  }

  /** Each save writes all that the app keeps, which is too much for every few percent. */
  private saveProgress(): void {
    if (performance.now() - this.lastSave >= SAVE_PROGRESS_MS) this.save();
  }

  find(randomKey: string): FileTaskItem | null {
    return this.taskItems.find(task => task.randomKey === randomKey) ?? null;
  }

  /** The downloads of a file, whichever revisions they bring. */
  findDownloads({ containerId, fileId }: DocumentCopy): FileTaskItem[] {
    return this.taskItems.filter(
      task => !task.isUpload && isSameId(task.fileId, fileId) && isSameId(task.containerId, containerId),
    );
  }

  findDownload(copy: DocumentCopy): FileTaskItem | null {
    return this.findDownloads(copy).find(task => isSameId(task.versionIndex, copy.versionIndex)) ?? null;
  }

  /** Answers the task that is queued: the given one, or the one that does the same already. */
  add(task: FileTaskItem, type: TaskType): FileTaskItem {
    const same = type === TASK_ITEM_TYPE.download ? this.findDownload(task) : null;
    const known = same ?? this.find(task.randomKey);
    if (known) return known;
    task.type = type;
    this.taskItems.push(task);
    // A new one doesn't wait as long as one that fails for a reason of its own, such as a full phone.
    this.retry.renew();
    this.keep(task);
    if (this.isRun) task.taskState = TASK_ITEM_STATUS.waiting;
    announce(task, false);
    return task;
  }

  /** Sees to it that the file of an upload is still there after a restart, and no longer than needed. */
  private async keep(task: FileTaskItem): Promise<void> {
    if (!task.isUpload || platform.os === 'web') return;
    const isNeeded = () => this.taskItems.includes(task) && task.taskState !== TASK_ITEM_STATUS.finished;
    if (isNeeded() && (await keepUpload(task))) this.save();
    if (!isNeeded()) await dropKeptUpload(task);
  }

  async run(): Promise<void> {
    // His sign-in has expired, and somebody else goes on here.
    if (storage.getUserId() !== this.userId) return;
    if (this.turn?.isAsking) return this.askFor(this.turn);
    if (this.turn || this.isClosed) return;
    if (!OfflineStateUtil.isOnLine()) return this.close();
    this.isStopped = false;
    const state = await network.fetch();
    // Without any network the tasks wait for the next one, and there is nothing to ask the user.
    if (!state.isConnected || this.isStopped || this.turn || this.isClosed) return;
    const task = this.taskItems.find(
      item => item.taskState === TASK_ITEM_STATUS.waiting && (isWifi(state) || !item.wifiOnly),
    );
    if (!task) return;
    this.lastConnection = state.type;
    this.turn = { task, isAsking: false, isCancel: false };
    if (isWifi(state) || this.allowed.includes(task.batch ?? task.randomKey)) this.start(this.turn);
    else this.askFor(this.turn);
  }

  private askFor(turn: Turn): void {
    const { task } = turn;
    const isAskedFor = (item: FileTaskItem) =>
      item === task ||
      (!!task.batch && item.batch === task.batch && item.taskState === TASK_ITEM_STATUS.waiting);
    const tasks = this.taskItems.filter(isAskedFor);
    const size = tasks.reduce((sum, item) => sum + item.size, 0);
    const kind = task.isUpload ? '上传' : '下载';
    const answer = (text: string, act: () => void): QuestionButton => ({
      text,
      onPress: () => {
        if (this.turn !== turn || !turn.isAsking) return;
        turn.isAsking = false;
        act();
      },
    });
    const leaveOut = (change: () => void) => () => {
      change();
      this.restart(false);
      announce(null, true);
    };
    const goOn = () => {
      this.allowed.push(task.batch ?? task.randomKey);
      this.start(turn);
    };
    const waitForWifi = () => {
      for (const item of tasks) item.wifiOnly = true;
      this.stop();
    };
    turn.isAsking = true;
    this.ask('流量提醒', `当前为非Wi-Fi环境，正在使用流量${kind}，大小约为${formatSize(size)}`, [
      answer(`继续${kind}`, goOn),
      answer(`暂停， wifi下自动${kind}`, leaveOut(waitForWifi)),
      answer(
        `取消${kind}`,
        leaveOut(() => this.remove(item => tasks.includes(item))),
      ),
    ]);
  }

  private async start(turn: Turn): Promise<void> {
    const { task } = turn;
    const { scope } = this;
    let isFailed = false;
    task.refusal = undefined;
    const follow: FollowTransfer = (kind, done, total) => {
      if (this.turn === turn) this.follow(task, kind, done, total);
    };
    try {
      await startTransfer(task, turn, follow, scope);
    } catch (error) {
      isFailed = this.turn === turn && !(await hasReachedServer(task, scope.asker));
      if (isFailed && isRefusal(error)) task.refusal = await readReason(error);
      else if (isFailed) this.tryLater(task);
    }
    // A transfer that was stopped has no say any more: its task may be running anew.
    if (this.turn === turn) this.end(task, isFailed);
  }

  private tryLater(task: FileTaskItem): void {
    this.unanswered.push(task);
    this.retry.later();
  }

  private tryUnanswered(): void {
    const failed = this.unanswered.splice(0).filter(({ taskState }) => taskState === TASK_ITEM_STATUS.failed);
    for (const task of failed) task.taskState = TASK_ITEM_STATUS.waiting;
    // It would ask anew, over the answer that the user may just have given.
    if (failed.length > 0 && !this.isAsking) this.run();
  }

  private follow(task: FileTaskItem, kind: 'start' | 'progress', done: number, total: number): void {
    const hasStarted = kind === 'start';
    task.progress = done;
    task.total = hasStarted ? task.size : total;
    if (hasStarted) {
      if (task.isUpload) task.sentSince ??= serverNow();
      task.taskState = task.isUpload ? TASK_ITEM_STATUS.uploading : TASK_ITEM_STATUS.downloading;
      announce(task, false, true);
      this.save();
    } else this.saveProgress();
    deviceEvents.emit('transProcessView', task.randomKey, kind, done, total, task);
  }

  private end(task: FileTaskItem, isFailed: boolean): void {
    this.turn = null;
    task.total = task.size;
    if (!isFailed) task.progress = task.size;
    task.taskState = isFailed ? TASK_ITEM_STATUS.failed : TASK_ITEM_STATUS.finished;
    this.keep(task);
    if (!isFailed && !task.isUpload) this.dropOlderCopies(task);
    this.save();
    deviceEvents.emit('transProcessView', task.randomKey, isFailed ? 'error' : 'finished', 0, 0, task);
    setTimeout(() => announce(task, isFailed), ENDED_NOTICE_MS);
    this.run();
  }

  /** The phone keeps one revision of a file: the one that was fetched last. */
  private dropOlderCopies(newest: FileTaskItem): void {
    const older = this.findDownloads(newest).filter(
      task => task !== newest && task.taskState === TASK_ITEM_STATUS.finished,
    );
    this.taskItems = this.taskItems.filter(task => !older.includes(task));
    for (const task of older) {
      if (!isSameId(task.versionIndex, newest.versionIndex)) removeCopy(task, this.folders);
    }
  }

  /** The transfer ends by itself; what it still reports is not heard. */
  private takeTurnAway(): void {
    const { turn } = this;
    this.turn = null;
    if (!turn) return;
    turn.isCancel = true;
    if (!turn.cancel) return;
    turn.cancel();
    if (turn.task.isUpload) this.settleUpload(turn.task);
  }

  private async settleUpload(task: FileTaskItem): Promise<void> {
    await Promise.resolve();
    // Whoever closes the queue may be signing out.
    if (this.isClosed) return;
    const hasArrived = await hasReachedServer(task, this.scope.asker);
    // Started again meanwhile, it ends by itself.
    if (!hasArrived || task.taskState !== TASK_ITEM_STATUS.stoped || !this.taskItems.includes(task)) return;
    task.taskState = TASK_ITEM_STATUS.finished;
    this.save();
    announce(task, true);
  }

  stop(): void {
    this.isStopped = true;
    this.unanswered = [];
    this.retry.stop();
    this.takeTurnAway();
    const running = this.taskItems.filter(task => task.isRunning);
    const waiting = this.taskItems.filter(task => task.taskState === TASK_ITEM_STATUS.waiting);
    for (const task of running) task.taskState = TASK_ITEM_STATUS.stoped;
    for (const task of waiting) task.taskState = TASK_ITEM_STATUS.pending;
    this.save();
    for (const task of running) announce(task, true);
  }

  /** Everything that stands still goes on; on mobile data without what waits for Wi-Fi. */
  async restart(onWifi?: boolean): Promise<void> {
    const takesAll = onWifi ?? isWifi(await network.fetch());
    for (const task of this.taskItems) {
      if (task.isRestartable && (takesAll || !task.wifiOnly)) task.taskState = TASK_ITEM_STATUS.waiting;
    }
    this.save();
    await this.run();
  }

  remove(isGone: (task: FileTaskItem) => boolean): FileTaskItem[] {
    if (this.turn && isGone(this.turn.task)) this.stop();
    return this.takeOut(this.taskItems.filter(isGone));
  }

  private takeOut(gone: FileTaskItem[]): FileTaskItem[] {
    this.taskItems = this.taskItems.filter(task => !gone.includes(task));
    for (const task of gone) this.keep(task);
    this.save();
    return this.taskItems;
  }

  /**
   * The user has another file for the place of these uploads. They leave the queue, which goes on, but for those that
   * have just arrived.
   */
  replace(older: FileTaskItem[], task: FileTaskItem): void {
    const open = older.filter(({ taskState }) => taskState !== TASK_ITEM_STATUS.finished);
    if (this.turn && open.includes(this.turn.task)) this.takeTurnAway();
    this.takeOut(open);
    task.earlier = older.flatMap(({ earlier = [], size, sentSince, replaces }) => [
      ...earlier,
      { size, sentSince, replaces },
    ]);
  }

  /** Also a finished one: its file may have been cleared away since. */
  queue(task: FileTaskItem): void {
    if (!task.isRunning) task.taskState = TASK_ITEM_STATUS.waiting;
    this.save();
  }

  /** A tap: stops what runs, takes out what waits, and starts again what stands still unless `keep`. */
  toggle(task: FileTaskItem, keep: boolean): void {
    const wasRunning = task.isRunning;
    if (wasRunning || task.taskState === TASK_ITEM_STATUS.waiting) {
      task.taskState = wasRunning ? TASK_ITEM_STATUS.stoped : TASK_ITEM_STATUS.pending;
      if (this.turn?.task === task) this.takeTurnAway();
    } else if (!keep && task.isRestartable) {
      task.taskState = TASK_ITEM_STATUS.waiting;
    } else return;
    if (!wasRunning) task.wifiOnly = false;
    this.save();
    announce(wasRunning ? task : null, wasRunning);
    this.run();
  }

  private onNetwork(state: NetworkState): void {
    if (state.type === this.lastConnection) return;
    this.lastConnection = state.type;
    this.allowed = [];
    // What runs on mobile data would go on unasked.
    if (!isWifi(state)) this.stop();
    this.restart(isWifi(state));
  }

  close(): void {
    for (const stop of this.stopListening) stop();
    this.stop();
    this.isClosed = true;
  }
}
