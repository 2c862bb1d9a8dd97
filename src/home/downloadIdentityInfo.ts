import { askTwice } from '@/core/askTwice';
import { storage } from '@/core/storage';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { getQualityInventoryCurrentDeptType } from '@/services/qualityService';

/** Notes what kinds of unit the user belongs to in the project. Until there is an answer, the last one holds. */
export const downloadIdentityInfo = async (projectId: string): Promise<boolean> => {
  // What the phone has taken along may be older.
  if (!OfflineStateUtil.isOnLine() && storage.isSGDW() !== undefined) return false;
  const userId = storage.getUserId();
  const ask = () => getQualityInventoryCurrentDeptType(projectId);
  // Without an answer a contractor would find nothing to repair in a new project.
  const answer = await askTwice(ask).catch(() => null);
  if (!answer || storage.getUserId() !== userId || storage.loadProject() !== projectId) return false;
  const types: { name: string }[] = answer.data ?? [];
  const isOf = (kind: string) => types.some(({ name }) => name.startsWith(kind));
  storage.setIsSGDW(isOf('施工'));
  storage.setIsJLDW(isOf('监理'));
  storage.setIsJSDW(isOf('建设'));
  return true;
};
