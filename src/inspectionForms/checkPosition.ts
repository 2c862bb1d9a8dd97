import type { InspectionFormBody } from '@/core/inspectionFormTypes';

export type CheckPosition = Pick<InspectionFormBody, 'building' | 'position'>;

/** What has to be filled in before the position can be saved; nothing when it is complete. */
export const findMissing = ({ building, position }: CheckPosition): string => {
  const missing = [...(building ? [] : ['单体信息']), ...(position ? [] : ['部位信息'])];
  return missing.length > 0 ? `请先填写${missing.join('及')}` : '';
};
