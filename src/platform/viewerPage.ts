import { files } from './files';
import { openBundledPage } from './openBundledPage';

/** The page that shows models and drawings. */
const PAGE: number = require('../../pages/dist/bimlib/index.html');

/** Where the page can be opened. */
export const openViewerPage = (): Promise<string> => openBundledPage(PAGE);

/** Puts the page into a folder. An older one goes only when the new one is whole: the app can end at any moment. */
export const copyViewerPage = async (folder: string): Promise<void> => {
  const target = `${folder}/index.html`;
  await files.copy(await openViewerPage(), `${target}.new`);
  await files.move(`${target}.new`, target);
};
