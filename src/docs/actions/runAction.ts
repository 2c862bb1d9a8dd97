import type { DocFileItem } from '@/services/documents/docsListService';
import type { DocFolder } from '../lists/DocFolder';
import { DocActions } from './DocActions';
import type { ActionKey } from './privileges';

/** Whether the list goes on as it is, leaves the selection, or has to be read again as well. */
export type Outcome = 'same' | 'done' | 'changed';

type Act = (items: DocFileItem[], folder: DocFolder, purge: boolean) => Promise<Outcome>;

const ending =
  (outcome: Outcome, act: (items: DocFileItem[], folder: DocFolder) => unknown): Act =>
  async (items, folder) => {
    await act(items, folder);
    return outcome;
  };

const acts: Partial<Record<ActionKey, Act>> = {
  newfolder: ending('changed', (_items, { containerId, fileId }) =>
    DocActions.doNewFolder(containerId, fileId),
  ),
  takephoto: ending('same', (_items, folder) => DocActions.doTakePhoto(folder)),
  image: ending('same', (_items, folder) => DocActions.doAddImage(folder)),
  video: ending('same', (_items, folder) => DocActions.doAddVideo(folder)),
  all: ending('same', (_items, folder) => DocActions.doAddAll(folder)),
  share: ending('same', ([item], { containerId }) => DocActions.doShare(item, containerId)),
  download: ending('done', (items, folder) => DocActions.doDownload(items, folder)),
  favorite: ending('done', (items, { containerId }) => DocActions.doFavorite(items, containerId)),
  rename: ending('changed', ([item], { containerId }) => DocActions.doRename(item, containerId)),
  delete: async (items, { containerId }, purge) =>
    (await DocActions.doDelete(items, containerId, purge)) ? 'changed' : 'same',
};

/** Does with files of a folder, or with the folder itself, what the user has chosen. */
export const runAction = (
  key: ActionKey,
  items: DocFileItem[],
  folder: DocFolder,
  purge: boolean,
): Promise<Outcome> => acts[key]?.(items, folder, purge) ?? Promise.resolve('same');
