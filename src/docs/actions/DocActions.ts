/*
 * Carries out what the user does with files and folders, and reports the outcome in toasts and
 * dialogs. Deleting, moving and copying go through runBatch with their own texts, while renaming
 * and making a folder share one loop that asks for a name, sends it and asks again after a
 * failure. Only the counter for proposed folder names outlives a call; what is remembered about
 * earlier tries belongs to one rename or one new folder.
 */
import type { RequestError } from '@/core/http';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { Attempt } from '@/forms/Attempt';
import { OwnChanges } from '@/forms/OwnChanges';
import { Toast } from '@/framework/Toast';
import {
  copyDocFileBatch,
  createDocDir,
  type DocFileItem,
  deleteDocFileBatch,
  getDocsFilesMeta,
  moveDocFileBatch,
  renameDocFile,
} from '@/services/documents/docsListService';
import { favoritesDocFileBatch } from '@/services/documents/favoritesService';
import { ActionInputModal } from '@/ui/overlays/ActionInputModal';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { tellFoldersChanged } from '../folderEvents';
import type { DocFolder } from '../lists/DocFolder';
import { readFolder } from '../lists/readFolder';
import { ShareManager } from '../share/ShareManager';
import { type BatchEnd, type BatchTexts, describeActionFailure, runBatch } from './runBatch';
import { doAddAll, doAddImage, doAddVideo, doDownload, doTakePhoto } from './uploads';

/** Each app run counts its new folders anew. */
let newFolderCounter = 1;

/**
 * Needed only where a request is sent directly; runBatch hands the ids to its callbacks itself.
 */
const idsOf = (items: DocFileItem[]): Id[] => items.map(({ fileId }) => fileId);

/**
 * Turns the two buttons into an answer. The promise settles through these callbacks alone, so the
 * caller waits as long as neither is called.
 */
const confirm = (title: string, message: string, text: string): Promise<boolean> =>
  new Promise(resolve =>
    ActionModal.alertConfirm(
      title,
      message,
      { onPress: () => resolve(false) },
      { text, onPress: () => resolve(true) },
    ),
  );

/**
 * Serves both ways of deleting; only the question beforehand tells them apart.
 */
const DELETE_TEXTS: BatchTexts = {
  busy: '正在删除...',
  done: '删除成功',
  refused: '以下数据删除失败',
  failed: '删除失败！',
};

const MOVE_TEXTS: BatchTexts = {
  busy: '正在移动...',
  done: '移动完成',
  refused: '以下数据移动失败',
  failed: '移动失败！',
};

const COPY_TEXTS: BatchTexts = {
  busy: '正在复制...',
  done: '复制完成',
  refused: '以下数据复制失败',
  failed: '复制失败！',
};

/**
 * One round of asking and sending. Later rounds reuse the same object with only the name replaced,
 * so whatever send remembers in its closure lasts until the name is taken.
 */
interface Naming {
  title: string;
  name: string;
  /** Where the name will stand. */
  place: Pick<DocFolder, 'containerId' | 'fileId'>;
  done: string;
  failed: string;
  /**
   * Has to reject when the name was not taken, and has to bear being called again, with the same
   * name or another.
   */
  send(name: string): Promise<unknown>;
}

/**
 * Cancel gets no handler, so a question that is given up leaves this promise pending and nothing
 * after it runs.
 */
const askForName = ({ title, name }: Naming, problem: string): Promise<string> =>
  new Promise(resolve => ActionInputModal.showConfirm(title, '', {}, { onPress: resolve }, name, problem));

/**
 * Asks again, with the reason, until the server takes the name or has lost what is to be named. It never ends
 * when the user gives up.
 */
const nameUntilTaken = async (naming: Naming, problem = ''): Promise<void> => {
  const name = await askForName(naming, problem);
  Toast.loading();
  try {
    await naming.send(name);
  } catch (error) {
    const { response, needLogin } = error as RequestError;
    const reason = await describeActionFailure(error, naming.failed);
    // Another name would not help here: the user has to log in first, or the thing is gone. The
    // promise still resolves, so callers cannot take its end for success.
    if (needLogin || response?.status === 404) return Toast.fail(reason, 2);
    // No other toast replaces the loading one on this path, so it has to go before the dialog
    // returns.
    Toast.hide();
    // Behind the question the user sees what has become of the folder.
    tellFoldersChanged(naming.place.containerId, [naming.place.fileId]);
    // Keeps what was typed: if '晨会' is refused, the next dialog opens with '晨会' and the reason,
    // not with the first proposal.
    return nameUntilTaken({ ...naming, name }, reason);
  }
  // A failed round returns the result of the next one, so this is reached once, by the round that
  // succeeded.
  Toast.success(naming.done, 1);
};

/**
 * What the lists do with their files. Each tells the user how it ended; those that change the folder answer
 * once it has to be read again.
 */
export const DocActions = {
  doTakePhoto,
  doAddImage,
  doAddVideo,
  doAddAll,
  doDownload,

  doShare: ({ fileId, name }: DocFileItem, containerId: Id): void =>
    ShareManager.share(containerId, fileId, name),

  /** Answers nothing when the user thinks better of it. With `purge` nothing goes to the trash. */
  async doDelete(items: DocFileItem[], containerId: Id, purge: boolean): Promise<BatchEnd | null> {
    const count = items.length;
    // A single item is named on a line of its own; for several, the count in the title has to do.
    const name = count === 1 ? `${items[0].name}\n` : '';
    const isSure = purge
      ? confirm(`确定要彻底删除所选的${count}项内容吗？`, `${name}删除后文件将无法恢复！`, '彻底删除')
      : confirm(`确定要删除所选的${count}项内容吗？`, `${name}您可以在回收站找到误删的文件`, '删除');
    if (!(await isSure)) return null;
    return runBatch(items, DELETE_TEXTS, fileIds => deleteDocFileBatch(containerId, fileIds, purge));
  },

  // Only one container id is passed on, so the files and the target folder are addressed through
  // the same container.
  doMoveto: (items: DocFileItem[], containerId: Id, folderId: Id): Promise<BatchEnd> =>
    runBatch(items, MOVE_TEXTS, fileIds => moveDocFileBatch(containerId, fileIds, folderId)),

  doCopyto: (items: DocFileItem[], containerId: Id, folderId: Id): Promise<BatchEnd> =>
    runBatch(items, COPY_TEXTS, fileIds => copyDocFileBatch(containerId, fileIds, folderId)),

  /** Answers whether it was done. */
  async doFavorite(items: DocFileItem[], containerId: Id): Promise<boolean> {
    Toast.loading();
    try {
      await favoritesDocFileBatch(containerId, idsOf(items));
      Toast.info('收藏成功\n您可在收藏列表查看', 1);
      return true;
    } catch (error) {
      Toast.fail(await describeActionFailure(error, '收藏失败！'), 1);
      return false;
    }
  },

  doRename({ fileId, name }: DocFileItem, folder: DocFolder): Promise<void> {
    const { containerId, baseUrl } = folder;
    // Made before the first question, from the name that the user saw, and kept for all rounds, so
    // that a second confirmation can count as insisting.
    const own = new OwnChanges({ name });
    const readNewest = () => getDocsFilesMeta(storage.loadProject(), containerId, fileId, baseUrl);
    return nameUntilTaken({
      title: '重命名',
      name,
      place: folder,
      done: '重命名成功',
      failed: '重命名失败!',
      async send(changed) {
        // Has to come before the rename: it rejects when someone else has changed the name
        // meanwhile, and then nothing is sent.
        await own.over({ name: changed }, readNewest);
        await renameDocFile(containerId, fileId, changed);
      },
    });
  },

  doNewFolder(folder: DocFolder): Promise<void> {
    const { containerId, fileId } = folder;
    // One attempt for all rounds. A new one for each try would know nothing of a folder whose
    // answer got lost, and a second folder could appear.
    const attempt = new Attempt();
    return nameUntilTaken({
      title: '新建文件夹',
      name: `新建文件夹${newFolderCounter}`,
      place: folder,
      done: '创建成功',
      failed: '创建失败!',
      async send(text) {
        await attempt.send(
          { name: text, folder: true },
          {
            create: ({ name }, repeatKey) => createDocDir(containerId, fileId, name, repeatKey),
            // The list names its items by fileId, while the attempt gets them with an id; hence
            // the added field.
            listNewest: async () => ({
              data: (await readFolder(folder)).map(item => ({ ...item, id: item.fileId })),
            }),
            own: ['name', 'folder'],
            // If '晨会' was stored but its answer got lost and the user then types '晚会', the folder
            // already made is renamed, and only one remains.
            change: (made, { name }) => renameDocFile(containerId, made.fileId, name),
          },
        );
        // Moves on only after success, whatever name was typed: the first folder is proposed as
        // 新建文件夹1, and the next as 新建文件夹2, even inside another folder.
        newFolderCounter += 1;
      },
    });
  },
};
