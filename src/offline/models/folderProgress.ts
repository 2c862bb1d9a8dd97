import type { Id } from '@/core/types';
import { deviceEvents } from '@/platform/deviceEvents';
import { changeTwoDecimalF, sum } from './downloadedFiles';
import { filesUnder, type ModelFile, packageKey } from './ModelFile';
import type { ModelManagerBase } from './ModelManagerBase';

export interface FolderProgress {
  progress: number;
  total: number;
  size: number;
  /** Every file of the folder is downloaded at its current revision. */
  done: boolean;
}

const sumProgress = async (manager: ModelManagerBase, files: ModelFile[], versionId: Id) => {
  const keys = files.map(file => packageKey(file.fileId, versionId, file.versionIndex));
  const rows = await Promise.all(keys.map(key => manager.queryByKey(key)));
  const sumOf = (field: 'progress' | 'total' | 'size') => sum(rows.map(row => Number(row?.[field] ?? 0)));
  const [progress, total, size] = [sumOf('progress'), sumOf('total'), sumOf('size')];
  const isStarted = rows.every(Boolean) && progress > 0 && total > 0;
  return { progress, total, size, isStarted, done: isStarted && progress === total };
};

/** Of a folder in the latest version; null when it holds no file. */
export const isFolderDownloaded = async (
  manager: ModelManagerBase,
  folderId: Id,
): Promise<FolderProgress | null> => {
  const versionId = manager.getLatestVersionId();
  const files = filesUnder(folderId, await manager.getTree(versionId));
  if (versionId === undefined || files.length === 0) return null;
  const { isStarted: _isStarted, ...progress } = await sumProgress(manager, files, versionId);
  return progress;
};

const tellFolder = async (
  manager: ModelManagerBase,
  folder: ModelFile,
  files: ModelFile[],
  versionId: Id,
) => {
  const { progress, total, size, isStarted, done } = await sumProgress(manager, files, versionId);
  if (!isStarted) return;
  const key = `${folder.fileId}_${versionId}`;
  deviceEvents.emit(key, {
    key,
    projectVersionId: String(versionId),
    fileId: String(folder.fileId),
    parentId: String(folder.parentId),
    progress: String(progress),
    total: String(total),
    done: String(done),
    size: changeTwoDecimalF(size),
    item: folder,
  });
};

/** Tells how far the folders of the latest version are, each by an event "<folder's fileId>_<versionId>". */
export const sendFolderEmmiter = async (manager: ModelManagerBase): Promise<void> => {
  const versionId = manager.getLatestVersionId();
  if (versionId === undefined) return;
  const tree = await manager.getTree(versionId);
  const folders = tree.filter(entry => entry.folder);
  await Promise.all(
    folders.map(folder => tellFolder(manager, folder, filesUnder(folder.fileId, tree), versionId)),
  );
};
