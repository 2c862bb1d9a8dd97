/*
 * Gives a project one version of kind doc with a root folder in it; a later call with the same
 * scope finds that version and changes nothing.
 */
import type { Records } from '../records';
import { DocumentTree, type DocVersion } from './DocumentTree';

/** The folder for all documents of a project, if it has none yet. */
export const addDocuments = (records: Records, scope: { tenantId: number; projectId: number }): void => {
  const versions = records.of<DocVersion>('docVersions');
  if (versions.list(scope).some(({ kind }) => kind === 'doc')) return;
  const createTime = Date.now();
  const name = '项目文档';
  const version = versions.insert(
    { ...scope, kind: 'doc', versionName: name, released: true, createTime },
    scope,
  );
  // Built on the stored version, so that one is inserted first.
  const root = { parentId: null, name, folder: true, creatorId: 0, creatorName: '', createTime };
  new DocumentTree(records, version).add(root);
};
