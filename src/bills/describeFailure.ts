import type { RequestError } from '@/core/http';

/** The server has answered and not done the work, so that it may be asked for anew. */
export const isRefused = (error: unknown): boolean => {
  const status = (error as RequestError).response?.status ?? 0;
  return status >= 400 && status < 500;
};

/** The reason, where the server gave one that the user can do something about. */
export const describeFailure = async (text: string, error: unknown): Promise<string> => {
  if (!isRefused(error)) return text;
  try {
    const { message } = await (error as RequestError).response?.json();
    return message ? `${text}：${message}` : text;
  } catch {
    return text;
  }
};
