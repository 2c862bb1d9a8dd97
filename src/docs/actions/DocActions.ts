import type { RequestError } from '@/core/http';
import type { Id } from '@/core/types';
import { isRefused } from '@/forms/describeFailure';
import { Toast } from '@/framework/Toast';
import {
  copyDocFileBatch,
  createDocDir,
  type DocBatchResult,
  type DocFileItem,
  deleteDocFileBatch,
  moveDocFileBatch,
  renameDocFile,
} from '@/services/documents/docsListService';
import { favoritesDocFileBatch } from '@/services/documents/favoritesService';
import { ActionInputModal } from '@/ui/overlays/ActionInputModal';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { ShareManager } from '../share/ShareManager';
import { doAddAll, doAddImage, doAddVideo, doDownload, doTakePhoto } from './uploads';

/** Each app run counts its new folders anew. */
let newFolderCounter = 1;

const idsOf = (items: DocFileItem[]): Id[] => items.map(({ fileId }) => fileId);

const confirm = (title: string, message: string, text: string): Promise<boolean> =>
  new Promise(resolve =>
    ActionModal.alertConfirm(
      title,
      message,
      { onPress: () => resolve(false) },
      { text, onPress: () => resolve(true) },
    ),
  );

interface BatchTexts {
  busy: string;
  done: string;
  refused: string;
  failed: string;
}

/** One request for all files; the server does what it can and names the rest. */
const runBatch = async (
  items: DocFileItem[],
  { busy, done, refused, failed }: BatchTexts,
  send: (fileIds: Id[]) => Promise<DocBatchResult>,
): Promise<void> => {
  Toast.loading(busy);
  try {
    const { failure } = await send(idsOf(items));
    const left = failure.map(({ fileId }) => String(fileId));
    const names = items.filter(({ fileId }) => left.includes(String(fileId))).map(({ name }) => name);
    const reasons = new Set(failure.flatMap(({ message = '' }) => message || []));
    if (left.length > 0) Toast.info([`${refused}：${names.join(',')}`, ...reasons].join('\n'), 5);
    else Toast.success(done, 1.5);
  } catch {
    Toast.fail(failed, 3);
  }
};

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

const reasonOf = async (error: unknown, text: string): Promise<string> => {
  if (!isRefused(error)) return text;
  const answer = await (error as RequestError).response?.json().catch(() => null);
  return answer?.message || text;
};

interface Naming {
  title: string;
  name: string;
  done: string;
  failed: string;
  send(name: string): Promise<unknown>;
}

const askForName = ({ title, name }: Naming, problem: string): Promise<string> =>
  new Promise(resolve => ActionInputModal.showConfirm(title, '', {}, { onPress: resolve }, name, problem));

const isGone = (error: unknown) => (error as RequestError).response?.status === 404;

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
    const reason = await reasonOf(error, naming.failed);
    if (isGone(error)) return Toast.info(reason, 2);
    Toast.hide();
    return nameUntilTaken({ ...naming, name }, reason);
  }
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

  /** Answers false when the user thinks better of it. With `purge` nothing goes to the trash. */
  async doDelete(items: DocFileItem[], containerId: Id, purge: boolean): Promise<boolean> {
    const count = items.length;
    const isSure = purge
      ? confirm(`确定要彻底删除所选的${count}项内容吗？`, '删除后文件将无法恢复！', '彻底删除')
      : confirm(`确定要删除所选的${count}项内容吗？`, '您可以在回收站找到误删的文件', '删除');
    if (!(await isSure)) return false;
    await runBatch(items, DELETE_TEXTS, fileIds => deleteDocFileBatch(containerId, fileIds, purge));
    return true;
  },

  doMoveto: (items: DocFileItem[], containerId: Id, folderId: Id): Promise<void> =>
    runBatch(items, MOVE_TEXTS, fileIds => moveDocFileBatch(containerId, fileIds, folderId)),

  doCopyto: (items: DocFileItem[], containerId: Id, folderId: Id): Promise<void> =>
    runBatch(items, COPY_TEXTS, fileIds => copyDocFileBatch(containerId, fileIds, folderId)),

  async doFavorite(items: DocFileItem[], containerId: Id): Promise<void> {
    Toast.loading();
    try {
      await favoritesDocFileBatch(containerId, idsOf(items));
      Toast.info('收藏成功\n您可在收藏列表查看', 1);
    } catch {
      Toast.fail('收藏失败！', 1);
    }
  },

  doRename: ({ fileId, name }: DocFileItem, containerId: Id): Promise<void> =>
    nameUntilTaken({
      title: '重命名',
      name,
      done: '重命名成功',
      failed: '重命名失败!',
      send: changed => renameDocFile(containerId, fileId, changed),
    }),

  doNewFolder: (containerId: Id, parentId: Id): Promise<void> =>
    nameUntilTaken({
      title: '新建文件夹',
      name: `新建文件夹${newFolderCounter}`,
      done: '创建成功',
      failed: '创建失败!',
      async send(name) {
        await createDocDir(containerId, parentId, name);
        newFolderCounter += 1;
      },
    }),
};
