import { type FacilityAcceptanceInfo, getFacilityDetail } from '@/api/facility';
import type { Id } from '@/core/billTypes';
import { storage } from '@/core/storage';

type StepName = Exclude<keyof FacilityAcceptanceInfo, 'acceptanceInfo'>;

/**
 * How to see whether a step has been taken. A bill has one of each kind, and only the person whom it names can take
 * it: one that wasn't there before the first try is the user's own.
 */
export const lookForStep = (billId: Id, name: StepName) => ({
  isAnonymous: true,
  listNewest: async (): Promise<{ data: object[] }> => {
    const { data } = await getFacilityDetail(storage.loadProject(), billId);
    const step = data?.[name];
    return { data: step ? [{ id: name, ...step }] : [] };
  },
});
