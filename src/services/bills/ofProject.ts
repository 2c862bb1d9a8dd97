import type { Id } from '@/core/billTypes';
import { storage } from '@/core/storage';

/** A call about the project that is current when it is made. */
export const ofProject =
  <Args extends unknown[], Result>(call: (projectId: Id, ...args: Args) => Result) =>
  (...args: Args): Result =>
    call(storage.loadProject(), ...args);
