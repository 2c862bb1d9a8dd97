import type { Id } from '@/core/types';
import { deviceEvents } from '@/platform/deviceEvents';

const FOLDERS_CHANGED = 'docFoldersChanged';
const FILES_CARRIED = 'docFilesCarried';

/**
 * Tells the lists of a version that something has come into these folders or left them; without folders, that
 * nobody knows where.
 */
export const tellFoldersChanged = (containerId: Id, folderIds?: Id[]): void =>
  deviceEvents.emit(FOLDERS_CHANGED, containerId, folderIds);

export const onFoldersChanged = (listener: (containerId: Id, folderIds?: Id[]) => void): (() => void) =>
  deviceEvents.on(FOLDERS_CHANGED, listener);

/** The files for which the user was looking for a place have found it. */
export const tellFilesCarried = (containerId: Id): void => deviceEvents.emit(FILES_CARRIED, containerId);

export const onFilesCarried = (listener: (containerId: Id) => void): (() => void) =>
  deviceEvents.on(FILES_CARRIED, listener);
