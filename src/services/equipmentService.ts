/*
 * Passes equipment requests on to the API and decides what happens to them offline. Creating,
 * editing, deleting and reading a single record are re-exported unchanged; lists and searches are
 * wrapped by onlineOnly. The two lookups at the end choose between server and cache themselves.
 */
import * as equipment from '@/api/equipment';
import type { Id } from '@/core/billTypes';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { onlineOnly } from './onlineOnly';

export {
  equipmentCreateSave,
  equipmentCreateSubmit,
  equipmentDelete,
  equipmentDetail,
  equipmentEditSave,
  equipmentEditSubmit,
} from '@/api/equipment';

export const equipmentList = onlineOnly(equipment.equipmentList);
export const equipmentListNum = onlineOnly(equipment.equipmentListNum);
export const searchEquipmentData = onlineOnly(equipment.searchEquipmentData);
/** No download keeps them so far: they are asked for in offline mode too, in which records are sent as well. */
export const equipmentAcceptanceCompanies = async (projectId: Id) => {
  const kept = OfflineStateUtil.isOnLine() ? null : await new BasicDataCache().equipmentAcceptanceCompanies();
  // Online, or where the cache gives null or undefined, the server is asked; an empty list from
  // the cache counts as an answer.
  return kept ?? equipment.equipmentAcceptanceCompanies(projectId);
};
export const getQualityFacilityAcceptanceElements = (projectId: Id, modelFileId: Id) =>
  OfflineStateUtil.isOnLine()
    ? equipment.getQualityFacilityAcceptanceElements(projectId, modelFileId)
    : new BasicDataCache().getEquipmentModelHistory(projectId, modelFileId);
