import { isRefusal } from '@/core/http';

/** For work that can be seen on the server. Perhaps only the answer got lost: then nothing has failed. */
export const sendUnlessDone = async (
  send: () => Promise<unknown>,
  isDone: () => Promise<boolean>,
): Promise<void> => {
  try {
    await send();
  } catch (error) {
    if (isRefusal(error) || !(await isDone().catch(() => false))) throw error;
  }
};
