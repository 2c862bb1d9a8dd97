import { type Caller, rightsOf } from '../auth';
import type { Records, Stored } from '../records';
import { refuse } from '../refuse';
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

/** What the caller may do in the folders of a version; "own" rights reach only what the caller made. */
export const privilegesOf = (caller: Caller, version: DocVersion): PrivilegeSet => {
  const rights = rightsOf(caller, TARGETS[version.kind]);
  const hasOne = (...codes: string[]) => codes.some(code => rights.includes(code));
  const mayBrowse = hasOne('BrowseAll') || (version.released && hasOne('BrowsePublish'));
  return {
    enter: mayBrowse,
    view: mayBrowse,
    download: mayBrowse,
    create: hasOne('ModifyAll', 'ModifySelf'),
    update: hasOne('ModifyAll', 'ModifySelf'),
    delete: hasOne('DeleteAll', 'DeleteSelf'),
    grant: hasOne('ModifyGrant'),
  };
};

export const mayChange = (
  caller: Caller,
  version: DocVersion,
  entry: DocEntry,
  privilege: 'update' | 'delete',
): boolean => {
  const verb = privilege === 'update' ? 'Modify' : 'Delete';
  const rights = rightsOf(caller, TARGETS[version.kind]);
  return rights.includes(`${verb}All`) || (rights.includes(`${verb}Self`) && entry.creatorId === caller.id);
};

export const requireChange = (
  caller: Caller,
  version: DocVersion,
  entry: DocEntry,
  privilege: 'update' | 'delete',
): void => {
  if (!mayChange(caller, version, entry, privilege)) refuse(403, '您只能处理自己创建的文件');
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
