/*
 * Registers the same set of routes for documents, models and drawings: the versions of a project,
 * the root of one version, single entries, the children of a folder and the codes for uploads. A
 * route within a version opens its tree for the caller first, then looks up the entry by id or
 * path and describes it. Listing children can also change records, as it moves files on from
 * converting.
 */
import type { Caller } from '../auth';
import type { Stored } from '../records';
import type { Call, Router } from '../routing';
import { openTree, privilegesOf } from './access';
import type { DocEntry, DocKind, DocumentTree, DocVersion } from './DocumentTree';
import { describe, sortEntries } from './describe';
import { createUploadCode } from './uploadRoutes';

const KINDS: DocKind[] = ['doc', 'model', 'drawing'];

/**
 * The id goes before the path: a path counts only when fileId is missing or empty.
 */
const findEntry = (tree: DocumentTree, query: URLSearchParams) => {
  const path = query.get('filePath');
  return !query.get('fileId') && path ? tree.findByPath(path) : tree.find(query.get('fileId'));
};

/** Where a file keeps its first time, only its revision tells that it is another one. */
const describeFor = ({ isPlain }: Call, tree: DocumentTree, entry: Stored<DocEntry>, reader?: Caller) => ({
  ...describe(tree, entry, reader),
  ...(isPlain && { createTime: entry.createTime }),
});

const listChildren = (call: Call) => {
  const { query, caller, isPlain } = call;
  const tree = openTree(call);
  const parent = findEntry(tree, query).fileId;
  const entries = query.get('recursive') === 'true' ? tree.descendants(parent) : tree.children(parent);
  const wanted = query.get('folder');
  // The flag is compared as text: "true" keeps folders, "false" keeps files, and without it both
  // are listed.
  const listed = wanted ? entries.filter(entry => String(entry.folder) === wanted) : entries;
  const reader = query.get('withPrivilege') === 'true' ? caller : undefined;
  // Built before the loop below changes any state, so a file that is found converting is still
  // reported as such this time. The loop goes over the filtered list: files that were not asked
  // for keep their state.
  const answer = sortEntries(listed, query).map(entry => describeFor(call, tree, entry, reader));
  // A fresh file is ready by the next look.
  for (const entry of isPlain ? listed : [])
    if (entry.convertStatus === 'converting') tree.setConversion(entry, 'success');
  return answer;
};

/** Newest first. */
export const versionsOf = ({ records, scope }: Call, kind: DocKind) =>
  records
    .of<DocVersion>('docVersions')
    .list(scope)
    .filter(version => version.kind === kind)
    .sort((one, other) => other.createTime - one.createTime)
    .map(({ id, ...version }) => ({ ...version, versionId: id, updateTime: version.createTime }));

const addTreeRoutes = ({ get, post }: Router, kind: DocKind) => {
  const versions = `/${kind}/:project/docs/versions`;
  const files = `${versions}/:container/files`;
  get(versions, call => versionsOf(call, kind));
  // The list is sorted newest first, so the first match is the latest released version: if the
  // newest of three is unreleased, the second is looked at next. Without any released version the
  // answer is an empty object.
  get(`${versions}/lastReleased`, call => versionsOf(call, kind).find(version => version.released) ?? {});
  get(`${versions}/:container/root`, call => {
    const tree = openTree(call);
    // These privileges are the caller's for the version as a whole.
    return { ...describe(tree, tree.root), userPrivilege: privilegesOf(call.caller, tree.version) };
  });
  get(`${files}/meta`, call => {
    const tree = openTree(call);
    return describeFor(call, tree, findEntry(tree, call.query), call.caller);
  });
  get(`${files}/children`, listChildren);
  post(`${files}/upload/operateCode`, createUploadCode);
};

/** The versions of each kind of tree, and what lies in them. */
export const versionRoutes = (router: Router): void => {
  for (const kind of KINDS) addTreeRoutes(router, kind);
};
