import type { InspectionDetail } from '@/core/billTypes';
import { storage } from '@/core/storage';
import { QC_STATE_DELAYED, QC_STATE_UNRECTIFIED, QC_STATE_UNREVIEWED } from '@/framework/constants';
import type { DownloadedBill } from '@/offline/bills/BillKeeper';
import type { ServiceCalls } from './BillSource';

/** What the next step of a measurement needs offline: the steps that were begun and kept for later. */
export const readStaged = async (
  { inspectionInfo }: InspectionDetail,
  calls: ServiceCalls,
): Promise<Partial<DownloadedBill>> => {
  const { id = 0, projectId = storage.loadProject(), qcState = '' } = inspectionInfo ?? {};
  if ([QC_STATE_UNRECTIFIED, QC_STATE_DELAYED].includes(qcState))
    return { repairInfo: await calls.getRepairInfo(projectId, id) };
  if (qcState === QC_STATE_UNREVIEWED) return { reviewInfo: await calls.getReviewInfo(projectId, id) };
  return {};
};
