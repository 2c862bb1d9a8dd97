/*
 * Keeps the files each user has marked in a container and lists them as described entries. Every
 * handler opens the tree first, which refuses callers without the view privilege before a mark is
 * read or changed. A mark holds only ids, so listing walks the tree and picks the marked entries,
 * in the order of the tree.
 */
import type { Call, Router } from '../routing';
import { openTree } from './access';
import { describe } from './describe';
import { FILES } from './fileRoutes';

export interface Favorite {
  containerId: number;
  fileId: number;
  /** The user's id within the tenant. */
  userId: number;
}

const favoritesOf = ({ records, caller, params }: Call) =>
  records
    .of<Favorite>('docFavorites')
    .list({ tenantId: caller.tenantId })
    .filter(({ userId, containerId }) => userId === caller.id && containerId === Number(params.container));

/**
 * A fileId in the query wins over the list in the body. Numbers are made before the Set is, so "7"
 * and 7 count once.
 */
const chosenIds = ({ query, body }: Call): number[] => [
  ...new Set([query.get('fileId') ?? body.fileIds ?? []].flat().map(Number)),
];

const listFavorites = (call: Call) => {
  const tree = openTree(call);
  const known = new Set(favoritesOf(call).map(({ fileId }) => fileId));
  return [tree.root, ...tree.descendants(tree.root.fileId)]
    .filter(entry => known.has(entry.fileId))
    .map(entry => describe(tree, entry, call.caller));
};

const addFavorites = (call: Call) => {
  const { records, caller } = call;
  const tree = openTree(call);
  const known = favoritesOf(call).map(({ fileId }) => fileId);
  // All ids are looked up before the first insert, so a lookup that throws leaves nothing half
  // added.
  for (const { fileId } of chosenIds(call).map(id => tree.find(id))) {
    if (known.includes(fileId)) continue;
    const favorite = { containerId: tree.version.id, fileId, userId: caller.id };
    records.of<Favorite>('docFavorites').insert(favorite, { tenantId: caller.tenantId });
  }
};

const dropFavorites = (call: Call) => {
  // Called for its check alone. The ids are compared with the marks and not looked up in the tree,
  // so a mark can be dropped whatever became of its file.
  openTree(call);
  const chosen = chosenIds(call);
  for (const { id, fileId } of favoritesOf(call)) {
    if (chosen.includes(fileId)) call.records.of('docFavorites').remove(id);
  }
};

/** What each user marked for himself. */
export const favoriteRoutes = ({ get, post, delete: remove }: Router): void => {
  get(`${FILES}/favorites`, listFavorites);
  for (const path of [`${FILES}/favorites`, `${FILES}/favorites/batch`]) {
    post(path, addFavorites);
    remove(path, dropFavorites);
  }
};
