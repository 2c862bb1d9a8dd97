import { isRefusal } from './http';

/** For what a page shows without a word when it is missing: one answer gets lost easily. */
export const askTwice = <Result>(ask: () => Promise<Result>): Promise<Result> =>
  ask().catch(error => {
    if (isRefusal(error)) throw error;
    return ask();
  });

/** A list that the page can do without: one that fails is empty. */
export const orNone = async <Item>(ask: () => Promise<{ data: Item[] | null } | null>): Promise<Item[]> =>
  (await askTwice(ask).catch(() => null))?.data ?? [];
