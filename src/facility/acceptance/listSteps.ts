import { type FacilityAcceptanceInfo, getFacilityDetail } from '@/api/facility';
import type { Id } from '@/core/billTypes';
import { storage } from '@/core/storage';

/** What the parties have added to a bill, each step as a record of its own. */
export const listSteps = async (billId: Id): Promise<{ data: object[] }> => {
  const { data } = await getFacilityDetail(storage.loadProject(), billId);
  const { acceptanceInfo: _bill, ...steps }: Partial<FacilityAcceptanceInfo> = data ?? {};
  return { data: Object.values(steps).filter(step => !!step) };
};
