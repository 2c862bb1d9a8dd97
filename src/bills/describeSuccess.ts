import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { KEPT_HERE } from '@/services/replay/describeRefusal';

/** Nobody else can see yet what was done without a network. */
export const describeSuccess = (text: string): string =>
  OfflineStateUtil.isOnLine() ? text : `${text}\n${KEPT_HERE}`;
