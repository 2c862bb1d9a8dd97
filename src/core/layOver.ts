import type { BillFile } from './billTypes';

/** Photos are told apart by the ids that the server has given them. */
const keyOf = (item: unknown): unknown => (item as BillFile | null)?.objectId ?? item;

const isIn =
  (list: unknown[]) =>
  (item: unknown): boolean =>
    list.some(other => keyOf(other) === keyOf(item));

export const areIds = (values: unknown[]): values is unknown[][] =>
  values.every(value => Array.isArray(value) && value.every(item => typeof keyOf(item) !== 'object'));

/** A list to which two people have added something since `before`, or removed it. */
export const layOver = <Item>(own: Item[], before: Item[], others: Item[]): Item[] => {
  const left = others.filter(item => isIn(own)(item) || !isIn(before)(item));
  return [...left, ...own.filter(item => !isIn(before)(item) && !isIn(left)(item))];
};
