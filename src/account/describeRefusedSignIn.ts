import { isUnanswered, type RequestError } from '@/core/http';

export const NO_NETWORK = '网络请求失败，请检查您的网络';

/** Where nobody has looked at the request. */
export const describeSilence = ({ OffNetWork, message }: RequestError): string =>
  OffNetWork ? NO_NETWORK : message;

interface Notice {
  text: string;
  seconds: number;
}

/** "1分1秒" for the milliseconds that the lock still lasts; nothing when they are missing or over. */
const readLockTime = (answer: string): string => {
  const seconds = Math.floor(Number(/USER_LOCKED_(\d+)/.exec(answer)?.[1] ?? 0) / 1000);
  const minutes = seconds > 60 ? Math.floor(seconds / 60) : 0;
  const rest = seconds - minutes * 60;
  return `${minutes > 0 ? `${minutes}分` : ''}${rest > 0 ? `${rest}秒` : ''}`;
};

/** Where it says nothing about name and password. */
export const describeError = (error: RequestError): string => {
  if (error.response?.status === 500) return '500 服务器错误';
  return isUnanswered(error) ? describeSilence(error) : `登录失败\n${error.message}`;
};

/** What to tell about a refused sign-in; nothing when name or password were wrong. */
export const describeRefusedSignIn = async (error: RequestError): Promise<Notice | null> => {
  const { response } = error;
  if (response?.status !== 401) return { text: describeError(error), seconds: 2 };
  const time = readLockTime(await response.text());
  return time ? { text: `账户已锁定，请${time}后重试！`, seconds: 3 } : null;
};
