import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { KEPT_HERE } from '@/services/replay/describeRefusal';

/** Nobody else can see yet what was done without a network. In offline mode it waits for more than a signal. */
export const describeSuccess = (text: string, isUnsent = !OfflineStateUtil.isOnLine()): string => {
  if (!isUnsent) return text;
  return `${text}\n${OfflineStateUtil.isOnLine() ? KEPT_HERE : '已存本机，恢复网络模式后自动上传'}`;
};
