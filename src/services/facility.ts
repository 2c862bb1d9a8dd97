import * as api from '@/api/facility';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';

/** Offline there is nothing to search in. */
export const searchFacilityData = async (...query: Parameters<typeof api.searchFacilityData>) =>
  OfflineStateUtil.isOnLine() ? api.searchFacilityData(...query) : null;
