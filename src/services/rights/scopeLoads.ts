import { storage } from '@/core/storage';

const loads = new Map<string, number>();

/**
 * Answers a test for late answers: whether the scope still belongs to the same user and was not loaded anew
 * since. `isNew` begins such a load.
 */
export const followScope = (scope: string, isNew = false): (() => boolean) => {
  const userId = storage.getUserId();
  const number = (loads.get(scope) ?? 0) + (isNew ? 1 : 0);
  loads.set(scope, number);
  return () => storage.getUserId() === userId && loads.get(scope) === number;
};
