import { Asset } from 'expo-asset';
import { files } from './files';

/** The page that shows models, file by file; it comes with the app. */
const PAGE: Record<string, number> = {
  'index.html': require('../../pages/bimlib/index.html'),
};

/** Puts the page into a folder, in place of an older one. */
export const copyViewerPage = async (folder: string): Promise<void> => {
  for (const [name, file] of Object.entries(PAGE)) {
    const { localUri, uri } = await Asset.fromModule(file).downloadAsync();
    const address = localUri ?? uri;
    const target = `${folder}/${name}`;
    await files.unlink(target);
    // Browsers name the page by its path on the server, which would be taken for one on the device.
    await files.copy(address.startsWith('/') ? window.location.origin + address : address, target);
  }
};
