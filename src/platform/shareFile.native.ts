import { shareAsync } from 'expo-sharing';
import { files } from './files';
import type { OpenFile } from './openFile';

export const shareFile: OpenFile = (path, name) => shareAsync(files.address(path), { dialogTitle: name });
