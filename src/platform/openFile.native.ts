import { shareAsync } from 'expo-sharing';
import type { OpenFile } from './openFile';

export const openFile: OpenFile = (path, name) => shareAsync(`file://${path}`, { dialogTitle: name });
