import { isRefusal, type RequestError, readReason } from '@/core/http';
import { isForUser } from '@/core/isForUser';

/** Why a page has no bill to show. */
export interface LoadFailure {
  text: string;
  OffNetWork?: boolean;
  canRetry: boolean;
}

/** Of lists in offline mode. */
export const NONE_CACHED = '本机未缓存单据，可在离线管理中缓存';
export const CACHED_ONLY = '仅显示本机已缓存的单据';

export const NOT_CACHED: LoadFailure = { text: '单据未缓存', canRetry: false };

export const NO_RIGHT: LoadFailure = { text: '您没有浏览权限，请联系管理员进行授权', canRetry: false };

/** In the server's words, where it has any. */
export const describeLoadFailure = async (error: unknown): Promise<LoadFailure> => {
  const { response, message, OffNetWork } = error as RequestError;
  if (response?.status === 403) return NO_RIGHT;
  const isMissing = response?.status === 404;
  const reason = isRefusal(error) && (await readReason(error));
  const text = reason || (isForUser(message) ? message : '加载失败');
  return { text, OffNetWork, canRetry: !isMissing };
};
