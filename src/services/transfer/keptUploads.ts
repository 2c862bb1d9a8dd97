import { files } from '@/platform/files';
import type { FileTaskItem, TaskRecord } from './FileTaskItem';

const FOLDER = 'uploads';

/** A system update can move the app's folders, so the list names a kept file by its path below them. */
const toStored = (path?: string) => path?.replace(`${files.lastingRoot}/${FOLDER}/`, `${FOLDER}/`);
const toCurrent = (path?: string) => (path?.startsWith(`${FOLDER}/`) ? `${files.lastingRoot}/${path}` : path);

export const withStoredPath = (record: TaskRecord): TaskRecord => ({
  ...record,
  filePath: toStored(record.filePath),
});
export const withCurrentPath = (record: TaskRecord): TaskRecord => ({
  ...record,
  filePath: toCurrent(record.filePath),
});

const isKept = ({ filePath }: FileTaskItem) => toStored(filePath) !== filePath;

/**
 * Copies the file of an upload to where it lasts: the camera's files and the album's can vanish before they
 * are sent. Where there is no space for a copy, the upload still has the file itself. Answers whether it copied.
 */
export const keepUpload = async (task: FileTaskItem): Promise<boolean> => {
  const { filePath } = task;
  if (!filePath || isKept(task)) return false;
  const kept = `${files.lastingRoot}/${FOLDER}/${task.randomKey}`;
  try {
    await files.copy(filePath.replace(/^file:\/\//, ''), kept);
    task.filePath = kept;
    return true;
  } catch {
    await files.unlink(kept);
    return false;
  }
};

export const dropKeptUpload = async (task: FileTaskItem): Promise<void> => {
  if (isKept(task)) await files.unlink(task.filePath ?? '');
};
