import { type Caller, inProject } from '../auth';
import type { Records, Stored } from '../records';
import { refuse } from '../refuse';
import { type Action, may } from '../rights';
import type { Call } from '../routing';
import { type DocEntry, type DocKind, DocumentTree, type DocVersion, type Id } from './DocumentTree';

/** The modules whose rights cover each kind of tree. */
const TARGETS: Record<DocKind, string> = {
  doc: 'Domvale_Document',
  model: 'Domvale_Model_Document',
  drawing: 'Domvale_Model_Drawing',
};

export type Privilege = 'enter' | 'view' | 'download' | 'create' | 'update' | 'delete' | 'grant';
export type PrivilegeSet = Record<Privilege, boolean>;

const mayIn = ({ kind, projectId }: DocVersion, caller: Caller, action: Action, isOwn = false) =>
  may(inProject(caller, projectId), TARGETS[kind], action, isOwn);

/** What the caller may do in the folders of a version: the changes that reach at least his own files. */
export const privilegesOf = (caller: Caller, version: DocVersion): PrivilegeSet => {
  const mayBrowse =
    mayIn(version, caller, 'browse') || (version.released && mayIn(version, caller, 'browseReleased'));
  return {
    enter: mayBrowse,
    view: mayBrowse,
    download: mayBrowse,
    create: mayIn(version, caller, 'create'),
    update: mayIn(version, caller, 'edit', true),
    delete: mayIn(version, caller, 'delete', true),
    grant: mayIn(version, caller, 'grant'),
  };
};

const mayReach = (caller: Caller, { version }: DocumentTree, entry: DocEntry, action: 'edit' | 'delete') =>
  mayIn(version, caller, action, entry.creatorId === caller.id);

export const mayEdit = (caller: Caller, tree: DocumentTree, entry: DocEntry): boolean =>
  mayReach(caller, tree, entry, 'edit');

/** A folder goes with all that it holds. */
export const mayDelete = (caller: Caller, tree: DocumentTree, entry: DocEntry): boolean =>
  mayIn(tree.version, caller, 'delete') ||
  [entry, ...tree.descendants(entry.fileId)].every(one => mayReach(caller, tree, one, 'delete'));

export const requireEdit = (caller: Caller, tree: DocumentTree, entry: DocEntry): void => {
  if (!mayEdit(caller, tree, entry)) refuse(403, '您只能处理自己创建的文件');
};

export const requireDelete = (caller: Caller, tree: DocumentTree, entry: DocEntry): void => {
  if (mayDelete(caller, tree, entry)) return;
  const isOwn = mayReach(caller, tree, entry, 'delete');
  refuse(403, isOwn ? '文件夹中有他人创建的文件' : '您只能处理自己创建的文件');
};

/** What is written under the name of a file becomes its next revision, which is a change of that file. */
export const requireWrite = (caller: Caller, tree: DocumentTree, parentId: Id, name: string): void => {
  const older = tree.children(parentId).find(entry => entry.name === name && !entry.folder);
  if (older && !mayEdit(caller, tree, older)) refuse(403, `同名文件由${older.creatorName}创建，您不能覆盖`);
};

export const findVersion = (records: Records, container: Id): Stored<DocVersion> =>
  records.of<DocVersion>('docVersions').get(container) ?? refuse(404, '文档版本不存在');

/** The tree of the version that the path names, once the caller may use it so. */
export const openTree = (
  { records, caller, params }: Call,
  privilege: Privilege = 'view',
  container: Id = params.container,
): DocumentTree => {
  const version = findVersion(records, container);
  if (version.tenantId !== caller.tenantId || !caller.projectIds.includes(version.projectId)) {
    refuse(403, '您没有该项目的权限');
  }
  if (!privilegesOf(caller, version)[privilege]) refuse(403, '您没有操作权限');
  return new DocumentTree(records, version);
};
