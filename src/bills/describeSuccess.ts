import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { KEPT_HERE } from '@/services/replay/describeRefusal';

/** Nobody else can see yet what was done without a network. */
export const describeSuccess = (text: string, isUnsent = !OfflineStateUtil.isOnLine()): string =>
  isUnsent ? `${text}\n${KEPT_HERE}` : text;
