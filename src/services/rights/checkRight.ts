import { type AuthorityList, storage } from '@/core/storage';

export type RightTest = (rights: AuthorityList) => boolean;

/** A question to the stored rights on one target, in the current scope unless one is named. */
export const checkRight = (target: string, test: RightTest, scope?: string) => (): boolean =>
  test(storage.loadAuthority(target, [], scope));

export const anyOf =
  (...checks: (() => boolean)[]) =>
  (): boolean =>
    checks.some(check => check());
