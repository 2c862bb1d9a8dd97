import { storage } from '@/core/storage';
import type { Id } from '@/core/types';

/**
 * The device's tables take a while to open, and mostly nothing waits there: then the server is asked at once. For
 * whoever finds something there after all that is too early, and he asks anew.
 */
export const askAhead = <Result>(projectId: Id, ask: () => Promise<Result>): (() => Promise<Result>) => {
  if (storage.isUnsentProject(projectId)) return ask;
  const answer = ask();
  // Perhaps nobody waits for it.
  answer.catch(() => undefined);
  return () => answer;
};
