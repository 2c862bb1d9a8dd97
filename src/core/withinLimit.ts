import type { RequestError } from './http';

const LONGEST_MS = 60_000;

/** A connection can die without a word; work that others wait for must not wait for it for ever. */
export const withinLimit = async <Result>(
  answer: Promise<Result>,
  longestMs = LONGEST_MS,
  giveUp?: () => void,
): Promise<Result> => {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<never>((_, reject) => {
    const late: RequestError = Object.assign(new Error('No answer in time'), { OffNetWork: true });
    timer = setTimeout(() => {
      giveUp?.();
      reject(late);
    }, longestMs);
  });
  try {
    return await Promise.race([answer, limit]);
  } finally {
    clearTimeout(timer);
  }
};
