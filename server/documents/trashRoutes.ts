import type { Call, Router } from '../routing';
import { mayDelete, openTree } from './access';
import { describe } from './describe';
import { FILES } from './fileRoutes';

const PAGE = 20;

/** Everybody sees in the trash what he could bring back or destroy. */
const openTrash = (call: Call) => {
  const tree = openTree(call);
  const entries = tree.trashed().filter(entry => mayDelete(call.caller, tree, entry));
  const chosen = [call.query.get('fileId') ?? call.body.fileIds ?? []].flat().map(Number);
  return { tree, entries, chosen: entries.filter(entry => chosen.includes(entry.fileId)) };
};

const listTrash = (call: Call) => {
  const { tree, entries } = openTrash(call);
  // Pages count from 1; without a page the first is meant.
  const start = (Math.max(Number(call.query.get('pageIndex')), 1) - 1) * PAGE;
  const newestFirst = [...entries].sort((one, other) => other.modifyTime - one.modifyTime);
  const items = newestFirst.slice(start, start + PAGE).map(entry => describe(tree, entry, call.caller));
  return { items, totalCount: entries.length };
};

export const trashRoutes = ({ records, get, post, delete: remove }: Router): void => {
  const change = (handler: (trash: ReturnType<typeof openTrash>) => void) => (call: Call) =>
    records.inTransaction(() => handler(openTrash(call)));
  const destroy = change(({ tree, chosen }) => chosen.forEach(entry => void tree.purge(entry)));
  const recover = change(({ tree, chosen }) => chosen.forEach(entry => void tree.recover(entry)));
  get(`${FILES}/trash`, listTrash);
  remove(`${FILES}/trash`, destroy);
  remove(`${FILES}/trash/batch`, destroy);
  remove(
    `${FILES}/trash/clear`,
    change(({ tree, entries }) => entries.forEach(entry => void tree.purge(entry))),
  );
  post(`${FILES}/trash/recovery`, recover);
  post(`${FILES}/trash/recovery/batch`, recover);
};
