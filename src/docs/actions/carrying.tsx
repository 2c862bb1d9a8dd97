import { isSameId } from '@/core/isSameId';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { describeFailure } from '@/forms/describeFailure';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import type { DocFileItem } from '@/services/documents/docsListService';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { tellFilesCarried, tellFoldersChanged } from '../folderEvents';
import type { CarriedFiles, DocFolder } from '../lists/DocFolder';
import { readFolder } from '../lists/readFolder';
import { DocActions } from './DocActions';
import { InvalidMoveItemList } from './InvalidMoveItemList';
import { type CarryKind, mayCarry, type RightsOf } from './privileges';

const VERBS: Record<CarryKind, string> = { move: '移动', copy: '复制' };
const TOAST_SECONDS = 1.5;

const ask = (show: (goOn: () => void, giveUp: () => void) => void): Promise<boolean> =>
  new Promise(resolve =>
    show(
      () => resolve(true),
      () => resolve(false),
    ),
  );

const goOnButton = (onPress: () => void) => ({
  text: '继续',
  style: { color: AppTheme.labelTextActionColor },
  onPress,
});

/** The files that the user may take along, once he knows which have to stay; or none. */
export const pickUp = async (
  kind: CarryKind,
  items: DocFileItem[],
  rightsOf: RightsOf,
): Promise<DocFileItem[]> => {
  const allowed = items.filter(item => mayCarry(kind, rightsOf(item)));
  const verb = VERBS[kind];
  if (allowed.length === items.length) return allowed;
  if (allowed.length === 0) {
    Toast.info(`您没有权限${verb}所选的文件及文件夹，请重新选择`, TOAST_SECONDS);
    return [];
  }
  const title = `您没有权限${verb}以下文件或文件夹，其他${allowed.length}个文件可以继续${verb}`;
  const refused = <InvalidMoveItemList items={items.filter(item => !allowed.includes(item))} />;
  const isWanted = await ask((goOn, giveUp) =>
    ActionModal.alertView(title, refused, [{ text: '取消', onPress: giveUp }, goOnButton(goOn)]),
  );
  return isWanted ? allowed : [];
};

/** A folder cannot be put into itself. */
export const mayEnter = ({ kind, items }: CarriedFiles, { fileId }: DocFileItem): boolean => {
  if (!items.some(item => item.folder && isSameId(item.fileId, fileId))) return true;
  Toast.info(`无法${VERBS[kind]}，源目录与目标目录相同`, TOAST_SECONDS);
  return false;
};

type NameClash = 'folder' | 'file' | null;

/** Two files of one name are two revisions; a folder shares its name with nothing. */
export const findClash = (items: DocFileItem[], present: DocFileItem[]): NameClash => {
  const pairs = items.flatMap(item =>
    present.filter(({ name }) => name === item.name).map(other => [item, other]),
  );
  if (pairs.length === 0) return null;
  return pairs.some(([item, other]) => item.folder || other.folder) ? 'folder' : 'file';
};

const refuse = (text: string): false => {
  Toast.info(text, TOAST_SECONDS);
  return false;
};

const isFree = (kind: CarryKind, clash: NameClash): boolean | Promise<boolean> => {
  const verb = VERBS[kind];
  if (clash === 'folder') return refuse(`存在同名文件夹，${verb}失败`);
  if (clash === null) return true;
  if (kind === 'move') return refuse('存在同名文件，移动失败');
  return ask((goOn, giveUp) =>
    ActionModal.alertConfirm('文件同名将直接被覆盖，继续操作吗？', '', { onPress: giveUp }, goOnButton(goOn)),
  );
};

/**
 * Without the carried ones: a copy beside its original gets a name of its own, and what has come here from another
 * folder was moved by a try whose answer got lost.
 */
const listOthers = ({ kind, items, fromId }: CarriedFiles, { fileId }: DocFolder, present: DocFileItem[]) => {
  const isCarried = (one: DocFileItem) => items.some(item => isSameId(item.fileId, one.fileId));
  const mayStay = (one: DocFileItem) => (kind === 'copy' ? !one.folder : !isSameId(fromId, fileId));
  return present.filter(one => !(mayStay(one) && isCarried(one)));
};

/** What lies there now, or nothing when the user has been told why nobody knows. */
const readPlace = async (verb: string, folder: DocFolder): Promise<DocFileItem[] | null> => {
  Toast.loading();
  try {
    const present = await readFolder(folder);
    Toast.hide();
    return present;
  } catch (error) {
    Toast.fail(await describeFailure(`${verb}失败`, error));
    return null;
  }
};

/** Answers whether the files lie there; if not, the user has been told why and can go on looking for a place. */
export const putDown = async (carried: CarriedFiles, folder: DocFolder): Promise<boolean> => {
  const { kind, items, fromId } = carried;
  const { containerId, fileId, userPrivilege } = folder;
  const verb = VERBS[kind];
  if (!userPrivilege.create) return refuse(`您没有${verb}到此目录的操作权限`);
  const present = await readPlace(verb, folder);
  if (!present || !(await isFree(kind, findClash(items, listOthers(carried, folder, present))))) return false;
  const end = await (kind === 'move' ? DocActions.doMoveto : DocActions.doCopyto)(items, containerId, fileId);
  if (end !== 'failed') tellFilesCarried(containerId);
  tellFoldersChanged(containerId, [fileId, fromId]);
  return end !== 'failed';
};

/** Back to where the files were picked up. */
export const giveUpCarrying = (navigation: Navigation, { steps }: CarriedFiles): void =>
  storage.pop(navigation, steps + 1);

/**
 * Leaves the user in the folder that he chose: the pages from the root to the old folder go, and the folders
 * that he opened on his search remain, for the way back to the root.
 */
export const stayHere = (
  navigation: Navigation,
  { steps }: CarriedFiles,
  hostKey: string | undefined,
  pageKey: string,
): void => {
  const keys = navigation.getState?.().routes.map(({ key }) => key) ?? [];
  const first = keys.indexOf(hostKey ?? '') + 1;
  const root = keys.indexOf(pageKey) - steps;
  // Both are missing when the user has left in the meantime.
  if (first > 0) storage.resetActions(navigation, {}, first, root + 1 - first);
};
