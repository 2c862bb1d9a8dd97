import type { RequestError } from '@/core/http';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';

/** The server has answered and not done the work, so that it may be asked for anew. */
export const isRefused = (error: unknown): boolean => {
  const status = (error as RequestError).response?.status ?? 0;
  return status >= 400 && status < 500;
};

/** The reason, where the server gave one that the user can do something about. */
export const describeFailure = async (text: string, error: unknown): Promise<string> => {
  const { response, message: ownReason } = error as RequestError;
  // Without a network it is this device that refuses, and it says why.
  if (!response && !OfflineStateUtil.isOnLine()) return `${text}：${ownReason}`;
  if (!response || !isRefused(error)) return text;
  try {
    const { message } = await response.json();
    return message ? `${text}：${message}` : text;
  } catch {
    return text;
  }
};
