/*
 * Decides from a set of rights which actions the user is offered. The three list functions pair
 * each action key with a condition, mostly built on may, and offered keeps the keys whose
 * condition holds. mayCarry applies the same check to a single item when files are picked up for
 * moving or copying.
 */
import type { DocPrivileges } from '@/api/documents';
import type { DocFileItem } from '@/services/documents/docsListService';

/**
 * paneItems needs an entry for each key, or it no longer compiles; runAction accepts keys without
 * an act and answers them with an empty outcome.
 */
export type ActionKey =
  | 'newfolder'
  | 'takephoto'
  | 'image'
  | 'video'
  | 'all'
  | 'download'
  | 'share'
  | 'delete'
  | 'copyto'
  | 'moveto'
  | 'favorite'
  | 'favorite-cancel'
  | 'rename'
  | 'recovery'
  | 'destroy';

/** The server names these only to take them away. */
const GIVEN = ['share', 'favorite', 'copyto', 'moveto', 'rename', 'newfolder', 'addfile'];

/**
 * An explicit true or false decides; only a missing or null right falls back to GIVEN. So {}
 * allows 'share' but not 'download', and { share: false } denies 'share'. All wanted rights must
 * hold.
 */
export const may = (rights: DocPrivileges | null | undefined, ...wanted: string[]): boolean =>
  wanted.every(right => rights?.[right] ?? GIVEN.includes(right));

type Rule<Key> = [key: Key, isOffered: boolean];

/**
 * Keeps the order of the rules, which is thus the order of the returned actions.
 */
const offered = <Key>(rules: Rule<Key>[]): Key[] =>
  rules.flatMap(([key, isOffered]) => (isOffered ? key : []));

/** A file is judged by its folder's rights, but for those that the server names for the file itself. */
export const rightsOnFile = (
  folder: DocPrivileges,
  { userPrivilege }: Pick<DocFileItem, 'userPrivilege'>,
): DocPrivileges => ({ ...folder, ...userPrivilege });

export type RightsOf = (item: DocFileItem) => DocPrivileges;

/** A browser has no place for downloads of the queue. */
interface Device {
  keepsFiles: boolean;
}

/**
 * The caller passes the rights that hold for this entry. Share also needs download, so denying
 * download removes both.
 */
export const listEntryActions = (
  { folder }: Pick<DocFileItem, 'folder'>,
  rights: DocPrivileges,
  { keepsFiles }: Device,
): ActionKey[] =>
  offered<ActionKey>([
    ['download', !folder && keepsFiles && may(rights, 'download')],
    ['share', !folder && may(rights, 'download', 'share')],
    ['delete', may(rights, 'delete')],
    ['copyto', may(rights, 'create', 'copyto')],
    ['moveto', may(rights, 'delete', 'moveto')],
    ['favorite', may(rights, 'view', 'favorite')],
    ['rename', may(rights, 'update', 'rename')],
  ]);

/** What can be done with all that is selected at once. */
export const listSelectionActions = (
  items: DocFileItem[],
  rights: DocPrivileges,
  rightsOf: RightsOf,
  { keepsFiles }: Device,
): ActionKey[] => {
  // Without this, every() on an empty list would be true and delete would be offered for nothing.
  if (items.length === 0) return [];
  const hasFolder = items.some(({ folder }) => folder);
  // One item that lacks a right is enough to withdraw the action for the whole selection.
  const mayAll = (...wanted: string[]) => items.every(item => may(rightsOf(item), ...wanted));
  // Copyto and moveto are checked against the common rights only, without create or delete,
  // because pickUp tests each item with mayCarry and lets the user go on with the rest.
  return offered<ActionKey>([
    ['download', !hasFolder && keepsFiles && may(rights, 'download')],
    ['share', !hasFolder && items.length === 1 && may(rights, 'download', 'share')],
    ['delete', mayAll('delete')],
    ['copyto', may(rights, 'copyto')],
    ['moveto', may(rights, 'moveto')],
    ['favorite', may(rights, 'favorite') && mayAll('view', 'favorite')],
  ]);
};

export const listAddActions = (rights: DocPrivileges, hasFileBrowser: boolean): ActionKey[] => {
  const mayUpload = may(rights, 'create', 'addfile');
  return offered<ActionKey>([
    ['newfolder', may(rights, 'create', 'newfolder')],
    ['takephoto', mayUpload],
    ['image', mayUpload],
    ['video', mayUpload],
    ['all', mayUpload && hasFileBrowser],
  ]);
};

export type CarryKind = 'move' | 'copy';

/**
 * A move takes the item away from its old place, hence delete; these conditions match those of
 * copyto and moveto in listEntryActions.
 */
export const mayCarry = (kind: CarryKind, rights: DocPrivileges): boolean =>
  kind === 'move' ? may(rights, 'delete', 'moveto') : may(rights, 'create', 'copyto');
