import { Toast } from '@/framework/Toast';
import { openFile } from '@/platform/openFile';

/** Shows a file of the phone in another program. */
export const openFileUseSystemApp = (path: string, name: string): Promise<void> =>
  openFile(path, name).catch(() => Toast.info('系统中没有可以打开此类型文件的应用', 1));
