/*
 * Lists, brings back and destroys the trashed entries of a version. Every request starts from
 * openTrash, whose list holds only what the caller may delete; find searches that list alone, so
 * an entry he has no right to gets the same 404 as one that is gone. A change, single or in a
 * batch, opens the trash and does its work within one transaction.
 */
import type { Stored } from '../records';
import { refuse } from '../refuse';
import type { Call, Router } from '../routing';
import { mayDelete, openTree } from './access';
import type { DocEntry, DocumentTree, Id } from './DocumentTree';
import { describe } from './describe';
import { FILES, fileIdsOf, runBatch } from './fileRoutes';

const PAGE = 20;

/** Everybody sees in the trash what he could bring back or destroy. */
const openTrash = (call: Call) => {
  // Needs only the view privilege; the right to delete is tested for each entry, so a caller may
  // find the trash empty.
  const tree = openTree(call);
  const entries = tree.trashed().filter(entry => mayDelete(call.caller, tree, entry));
  const find = (fileId: Id | null) =>
    entries.find(entry => entry.fileId === Number(fileId)) ?? refuse(404, '文件不存在或已被删除');
  return { tree, entries, find };
};

const listTrash = (call: Call) => {
  const { tree, entries } = openTrash(call);
  const page = Number(call.query.get('pageIndex'));
  // An absent pageIndex counts as 0, so a plain call without one is refused, while other calls get
  // the first page.
  if (call.isPlain && page < 1) refuse(400, '页码无效');
  // Pages count from 1; without a page the first is meant.
  const start = (Math.max(page, 1) - 1) * PAGE;
  const newestFirst = [...entries].sort((one, other) => other.modifyTime - one.modifyTime);
  // Page 3 starts at 40 and takes the entries 40 to 59, counted from 0. The total is that of all
  // pages.
  const items = newestFirst.slice(start, start + PAGE).map(entry => describe(tree, entry, call.caller));
  return { items, totalCount: entries.length };
};

/**
 * Unlike a Step it is handed the tree, which exists only once a request has opened the trash.
 */
type Change = (tree: DocumentTree, entry: Stored<DocEntry>) => void;

const destroy: Change = (tree, entry) => tree.purge(entry);
const recover: Change = (tree, entry) => tree.recover(entry);

export const trashRoutes = ({ records, get, post, delete: remove }: Router): void => {
  const one = (change: Change) => (call: Call) =>
    records.inTransaction(() => {
      const { tree, find } = openTrash(call);
      change(tree, find(call.query.get('fileId')));
    });
  const batch = (change: Change) => (call: Call) =>
    records.inTransaction(() => {
      const { tree, find } = openTrash(call);
      return runBatch(fileIdsOf(call), find, entry => change(tree, entry));
    });
  get(`${FILES}/trash`, listTrash);
  remove(`${FILES}/trash`, one(destroy));
  remove(`${FILES}/trash/batch`, batch(destroy));
  // Empties the trash only as far as the caller's rights go; entries that he may not delete stay.
  remove(`${FILES}/trash/clear`, call =>
    records.inTransaction(() => {
      const { tree, entries } = openTrash(call);
      for (const entry of entries) tree.purge(entry);
    }),
  );
  post(`${FILES}/trash/recovery`, one(recover));
  post(`${FILES}/trash/recovery/batch`, batch(recover));
};
