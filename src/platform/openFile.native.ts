import { getContentUriAsync } from 'expo-file-system/legacy';
import { startActivityAsync } from 'expo-intent-launcher';
import { copyAs } from './copyAs';
import { files } from './files';
import type { OpenFile } from './openFile';
import { platform } from './platform';
import { shareFile } from './shareFile';

const MAY_READ = 1;

/** On an iPhone the apps that can show a file stand among those that it can be sent to. */
export const openFile: OpenFile = async (path, name) => {
  if (platform.os === 'ios') return shareFile(path, name);
  const data = await getContentUriAsync(files.address(await copyAs(path, name)));
  await startActivityAsync('android.intent.action.VIEW', { data, flags: MAY_READ });
};
