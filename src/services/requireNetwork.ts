import { NetWorkUtil } from '@/offline/NetWorkUtil';

/** Fails at once, and in words for the user, where a request would run into its time limit. */
export const requireNetwork = async (): Promise<void> => {
  const isConnected = await new Promise<boolean>(resolve => NetWorkUtil.isNetWorkConnected(resolve));
  if (!isConnected) throw new Error('暂无网络，请稍后重试');
};
