import { OfflineStateUtil } from '@/offline/OfflineStateUtil';

/** Nobody else can see yet what was done without a network. */
export const describeSuccess = (text: string): string =>
  OfflineStateUtil.isOnLine() ? text : `${text}\n已存本机，联网后自动上传`;
