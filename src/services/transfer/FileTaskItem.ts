import type { Id } from '@/core/types';
import { DOCTYPE_DOC } from '@/framework/constants';
import type { DocRevision } from '@/offline/DirManager';

export const TASK_ITEM_STATUS = {
  /** Not queued: never started, or taken out again. */
  pending: 0,
  uploading: 1,
  waiting: 2,
  pause: 3,
  stoped: 4,
  finished: 5,
  failed: 6,
  downloading: 10,
  unknown: -1,
} as const;

export const TASK_ITEM_TYPE = { download: 'download', upload: 'upload', unknown: 'unknown' } as const;

const TASK_ITEM_STATUS_TEXT: Record<number, string> = {
  [TASK_ITEM_STATUS.pending]: '下载',
  [TASK_ITEM_STATUS.uploading]: '上传中',
  [TASK_ITEM_STATUS.waiting]: '等待中',
  [TASK_ITEM_STATUS.pause]: '已暂停',
  [TASK_ITEM_STATUS.stoped]: '已停止',
  [TASK_ITEM_STATUS.finished]: '完成',
  [TASK_ITEM_STATUS.failed]: '失败',
  [TASK_ITEM_STATUS.downloading]: '下载中',
};

export const toShowStatus = (state: number): string => TASK_ITEM_STATUS_TEXT[state] ?? '未知';

const UNITS = ['B', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB'];

/** Such as "1.50KB" for 1536 bytes. */
export const formatSize = (bytes?: number | null): string => {
  if (!bytes) return '0B';
  let value = bytes;
  let unit = 0;
  for (; value >= 1024 && unit < UNITS.length - 1; unit += 1) value /= 1024;
  return value.toFixed(2) + UNITS[unit];
};

/** A document on the phone, or one that could lie there. */
export interface DocumentCopy extends DocRevision {
  fileId: Id;
  name?: string;
}

/** By which an upload knows its file again when the answer got lost. */
export interface SentFile {
  size: number;
  /** When it was first sent, by the server's clock. */
  sentSince?: number;
  /** What the user lets it replace. */
  replaces?: Pick<DocumentCopy, 'fileId' | 'versionIndex'>;
}

/** What is kept of a task across starts. */
export interface TaskRecord extends SentFile {
  /** The version that holds the file. */
  containerId?: Id;
  /** The version that an upload goes into: the same value. */
  versionId?: Id;
  docType: number;
  baseUrl?: string;
  moduleCode?: string;
  /** The folder that an upload goes into. */
  parentId?: Id;
  /** Tells the task from every other one. */
  randomKey: string;
  name: string;
  /** Where the file of an upload lies on the phone. */
  filePath?: string;
  /** 0 until an upload has ended. */
  fileId: Id;
  /** The revision that a download brings. */
  versionIndex?: Id | null;
  type: (typeof TASK_ITEM_TYPE)[keyof typeof TASK_ITEM_TYPE];
  taskState: number;
  /** Why the server has refused it. */
  refusal?: string;
  /** The user's own uploads whose place this one takes. They may have arrived all the same. */
  earlier?: SentFile[];
  updateTime: number;
  progress: number;
  total: number;
  folderName: string;
  modelVersionId?: Id;
  projectId?: Id;
  modelOrDrawing: boolean;
}

export interface NewTask extends Partial<TaskRecord> {
  /** The file of an upload in a browser. */
  file?: Blob;
  batch?: string;
}

let lastKey = 0;

const makeKey = ({ containerId, parentId }: NewTask) => {
  const key = `FK${containerId}-${parentId || 0}-${Date.now()}-${lastKey}`;
  lastKey += 1;
  return key;
};

const isGiven = ([, value]: [string, unknown]) => value !== undefined && value !== null && value !== '';

/** One upload into the document store, or one download from it. */
export class FileTaskItem implements TaskRecord {
  containerId?: Id;
  versionId?: Id;
  docType: number = DOCTYPE_DOC;
  baseUrl?: string;
  moduleCode?: string;
  parentId?: Id;
  randomKey = '';
  name = '';
  size = 0;
  filePath?: string;
  fileId: Id = 0;
  versionIndex?: Id | null;
  type: TaskRecord['type'] = TASK_ITEM_TYPE.download;
  taskState: number = TASK_ITEM_STATUS.pending;
  refusal?: string;
  sentSince?: number;
  replaces?: TaskRecord['replaces'];
  earlier?: SentFile[];
  updateTime = Date.now();
  progress = 0;
  total = 0;
  folderName = '';
  modelVersionId?: Id;
  projectId?: Id;
  modelOrDrawing = true;

  file?: Blob;
  /** The same for files that were chosen together: the user is asked once for all of them. */
  batch?: string;
  /** The user rather waits for Wi-Fi. */
  wifiOnly = false;
  /** Where a finished download lies. */
  localPath?: string;

  constructor(record: NewTask = {}) {
    const { wifiOnly: _wifiOnly, localPath: _localPath, ...given } = record as Partial<FileTaskItem>;
    Object.assign(this, Object.fromEntries(Object.entries(given).filter(isGiven)));
    this.randomKey ||= makeKey(record);
  }

  toRecord(): TaskRecord {
    const { file: _file, batch: _batch, wifiOnly: _wifiOnly, localPath: _localPath, ...record } = this;
    return record;
  }

  get isUpload(): boolean {
    return this.type === TASK_ITEM_TYPE.upload;
  }

  get isRunning(): boolean {
    return this.taskState === TASK_ITEM_STATUS.uploading || this.taskState === TASK_ITEM_STATUS.downloading;
  }

  /** Stands still, and goes on when the queue is started again. */
  get isRestartable(): boolean {
    const { stoped, pending, pause, failed } = TASK_ITEM_STATUS;
    return ([stoped, pending, pause, failed] as number[]).includes(this.taskState);
  }
}
