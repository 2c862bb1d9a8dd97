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
  takephoto: ending('same', (present, folder) => DocActions.doTakePhoto(folder, present)),
  image: ending('same', (present, folder) => DocActions.doAddImage(folder, present)),
  video: ending('same', (present, folder) => DocActions.doAddVideo(folder, present)),
  all: ending('same', (present, folder) => DocActions.doAddAll(folder, present)),
  share: ending('same', ([item], { containerId }) => DocActions.doShare(item, containerId)),
  download: ending('done', (items, folder) => DocActions.doDownload(items, folder)),
  favorite: ending('done', (items, { containerId }) => DocActions.doFavorite(items, containerId)),
  rename: ending('changed', ([item], { containerId }) => DocActions.doRename(item, containerId)),
  delete: async (items, { containerId }, purge) =>
    (await DocActions.doDelete(items, containerId, purge)) ? 'changed' : 'same',
};

/** Does what the user has chosen with files of a folder, or adds others to all that lie there. */
export const runAction = (
  key: ActionKey,
  items: DocFileItem[],
  folder: DocFolder,
  purge: boolean,
): Promise<Outcome> => acts[key]?.(items, folder, purge) ?? Promise.resolve('same');
