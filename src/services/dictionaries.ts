import * as api from '@/api/dictionaries';
import type { Answer } from '@/core/http';
import type { DictItem, TenantId } from '@/core/types';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';

/** The specialties of the models; offline null before the first download. */
export const getPmbasicSpecialty = (tenantId?: TenantId): Promise<Answer<DictItem[]> | null> =>
  OfflineStateUtil.isOnLine() ? api.getPmbasicSpecialty(tenantId) : new BasicDataCache().getSpecialList();
