import type { DocFileItem } from '@/services/documents/docsListService';
import type { DocFolder } from '../lists/DocFolder';
import { DocActions } from './DocActions';
import type { ActionKey } from './privileges';

/** What follows for the list: whether it has to be read again, and whether the selection has served its purpose. */
export interface Outcome {
  isChanged?: boolean;
  isDone?: boolean;
}

type Act = (items: DocFileItem[], folder: DocFolder, purge: boolean) => Promise<Outcome>;

const adding =
  (add: (folder: DocFolder, present: DocFileItem[]) => Promise<void>): Act =>
  async (present, folder) => {
    await add(folder, present);
    return {};
  };

const acts: Partial<Record<ActionKey, Act>> = {
  newfolder: async (_items, folder) => {
    await DocActions.doNewFolder(folder);
    return { isChanged: true };
  },
  takephoto: adding(DocActions.doTakePhoto),
  image: adding(DocActions.doAddImage),
  video: adding(DocActions.doAddVideo),
  all: adding(DocActions.doAddAll),
  share: async ([item], { containerId }) => {
    DocActions.doShare(item, containerId);
    return {};
  },
  download: async (items, folder) => {
    await DocActions.doDownload(items, folder);
    return { isDone: true };
  },
  favorite: async (items, { containerId }) => ({ isDone: await DocActions.doFavorite(items, containerId) }),
  rename: async ([item], folder) => {
    await DocActions.doRename(item, folder);
    return { isChanged: true };
  },
  delete: async (items, { containerId }, purge) => {
    const end = await DocActions.doDelete(items, containerId, purge);
    return { isChanged: end !== null, isDone: end === 'done' || end === 'partly' };
  },
};

/** Does what the user has chosen with files of a folder, or adds others to all that lie there. */
export const runAction = (
  key: ActionKey,
  items: DocFileItem[],
  folder: DocFolder,
  purge: boolean,
): Promise<Outcome> => acts[key]?.(items, folder, purge) ?? Promise.resolve({});
