import { OfflineStateUtil } from '@/offline/OfflineStateUtil';

/** A call without an answer on the device: in offline mode it fails at once, without a request. */
export const onlineOnly =
  <Args extends unknown[], Result>(call: (...args: Args) => Promise<Result>) =>
  (...args: Args): Promise<Result> =>
    OfflineStateUtil.isOnLine() ? call(...args) : Promise.reject(new Error('离线模式下无法使用该功能'));

/** Offline there is nothing to ask for, which is no error. */
export const nothingOffline =
  <Args extends unknown[], Result>(call: (...args: Args) => Promise<Result>) =>
  async (...args: Args): Promise<Result | null> =>
    OfflineStateUtil.isOnLine() ? call(...args) : null;
