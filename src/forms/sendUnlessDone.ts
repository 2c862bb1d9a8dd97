import { isRefusal, type RequestError } from '@/core/http';

/** Where a connection breaks, the system may send a deletion once more, and there is nothing left to delete. */
const isGone = (error: unknown) => (error as RequestError).response?.status === 404;

/** For work that can be seen on the server. Perhaps only the answer got lost: then nothing has failed. */
export const sendUnlessDone = async (
  send: () => Promise<unknown>,
  isDone: () => Promise<boolean>,
): Promise<void> => {
  try {
    await send();
  } catch (error) {
    const isRefused = isRefusal(error) && !isGone(error);
    if (isRefused || !(await isDone().catch(() => false))) throw error;
  }
};
