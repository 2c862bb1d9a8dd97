import { Asset } from 'expo-asset';
import { files } from './files';

/** The page that shows models and drawings; it comes with the app. */
const PAGE: number = require('../../pages/dist/bimlib/index.html');

/** Where the page can be opened. */
export const openViewerPage = async (): Promise<string> => {
  const { localUri, uri } = await Asset.fromModule(PAGE).downloadAsync();
  const address = localUri ?? uri;
  // Browsers name the page by its path on the server, which would be taken for one on the device.
  return address.startsWith('/') ? window.location.origin + address : address;
};

/** Puts the page into a folder, in place of an older one. */
export const copyViewerPage = async (folder: string): Promise<void> => {
  const target = `${folder}/index.html`;
  await files.unlink(target);
  await files.copy(await openViewerPage(), target);
};
