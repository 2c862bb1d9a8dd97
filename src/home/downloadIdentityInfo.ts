import { storage } from '@/core/storage';
import { getQualityInventoryCurrentDeptType } from '@/services/qualityService';

/**
 * Notes what kinds of unit the user belongs to in the project. The notes of another project must not count
 * here, so a failed request leaves the user without the rights of a construction unit.
 */
export const downloadIdentityInfo = async (projectId: string): Promise<void> => {
  const request = getQualityInventoryCurrentDeptType(projectId).then(answer => answer && (answer.data ?? []));
  const types = await request.catch(() => []);
  // No answer at all: a newer request has taken over.
  if (!types || storage.loadProject() !== projectId) return;
  const isOf = (kind: string) => types.some(({ name }: { name: string }) => name.startsWith(kind));
  storage.setIsSGDW(isOf('施工'));
  storage.setIsJLDW(isOf('监理'));
  storage.setIsJSDW(isOf('建设'));
};
