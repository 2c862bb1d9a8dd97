import { getModuleAuthTargets } from '@/api/account';
import { getAuthTargetRights } from '@/api/admin';
import { askTwice } from '@/core/askTwice';
import { features } from '@/core/features';
import { isSameId } from '@/core/isSameId';
import { AuthorityList, storage } from '@/core/storage';
import type { TenantId } from '@/core/types';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import {
  Domvale_MasterData_Partner,
  Domvale_Project_List,
  isHasBrowseAll,
  isHasDeleteAll,
  isHasModifyAll,
} from './rightCodes';

/** The tenant whose projects the project pages work on; it need not be the chosen one. */
export const tempProjectTenantId = (): TenantId => storage.tempProjectTenantId || '0';
export const setTempProjectTenantId = (tenantId: TenantId = '0'): void => {
  // Those on another tenant's units say nothing here.
  if (!isSameId(tenantId, storage.tempProjectTenantId)) storage.partnerRights = null;
  storage.tempProjectTenantId = tenantId;
};

/** Nothing in offline mode. */
const fetchRights = async (target: string, tenantId?: TenantId): Promise<string[] | undefined> => {
  if (!OfflineStateUtil.isOnLine()) return undefined;
  const owner = tenantId || storage.currentTenant().tenantId;
  const { data } = await askTwice(() => getAuthTargetRights(target, owner));
  return data?.actionRights;
};

/** The rights on the tenant's project list. Answers false when they could not be loaded. */
export const loadProjectAuthority = async (tenantId: TenantId = '0'): Promise<boolean> => {
  setTempProjectTenantId(tenantId);
  storage.projectAuthority = null;
  try {
    const rights = await fetchRights(Domvale_Project_List, tenantId);
    // The user may have gone on to the projects of another tenant.
    if (tempProjectTenantId() === tenantId)
      storage.projectAuthority = new AuthorityList(rights?.length ? rights : ['BrowseAll']);
    return true;
  } catch {
    return false;
  }
};

/** The rights on the tenant's partner units; without an answer the known ones stay. */
export const loadPartnerAuthority = async (tenantId?: TenantId): Promise<void> => {
  const rights = await fetchRights(Domvale_MasterData_Partner, tenantId).catch(() => undefined);
  const isWanted = !tenantId || isSameId(tenantId, tempProjectTenantId());
  if (rights && isWanted) storage.partnerRights = new AuthorityList(rights);
};

export const hasProjectsBrowseAllRight = (): boolean => isHasBrowseAll(storage.projectAuthority);
export const hasProjectsDeleteAllRight = (): boolean =>
  features.hasProjectModule() && isHasDeleteAll(storage.projectAuthority);
export const hasProjectsModifyAllRight = (): boolean =>
  features.hasProjectModule() && OfflineStateUtil.isOnLine() && isHasModifyAll(storage.projectAuthority);
export const hasPartnerModifyAllRight = (): boolean =>
  features.hasProjectModule() && isHasModifyAll(storage.partnerRights);

/** Whether the user may add names to the dictionary of materials. */
export const isEquipmentModifyType = async (): Promise<boolean> => {
  const { data } = await getModuleAuthTargets(storage.loadProject(), 'Domvale_Materials_Facility_Dict');
  return isHasModifyAll(new AuthorityList(data?.[0]?.actionRights ?? []));
};

/** The project list never takes a tenant for a portal by itself. */
export const getPortals = (callback: (hasPortal: boolean) => void): void => callback(false);
