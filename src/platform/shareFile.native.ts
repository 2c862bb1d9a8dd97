/*
 * Shares the copy that `copyAs` makes, with the file's name as the dialog's title.
 */
import { shareAsync } from 'expo-sharing';
import { copyAs } from './copyAs';
import { files } from './files';
import type { OpenFile } from './openFile';

export const shareFile: OpenFile = async (path, name) =>
  shareAsync(files.address(await copyAs(path, name)), { dialogTitle: name });
