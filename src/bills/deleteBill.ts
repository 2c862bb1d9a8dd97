import type { BillListRow } from '@/core/billTypes';
import { storage } from '@/core/storage';
import { PENDING, QC_STATE_DELAYED, QC_STATE_UNRECTIFIED } from '@/framework/constants';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import type { BillService } from '@/services/bills/billService';

const MOVED_ON = '单据在别处有更新，请核对后重试';

/** As far as somebody has done something; a deadline passes by itself. Of what waits on this device there is no other. */
const toStage = (qcState?: string): string | undefined => {
  if (qcState?.startsWith(PENDING)) return undefined;
  return qcState === QC_STATE_DELAYED ? QC_STATE_UNRECTIFIED : qcState;
};

/** Deletes a bill as its user sees it, and not with what others have done with it since. */
export const deleteBill = async (
  bills: BillService,
  { id, inspectionType = '', qcState }: Pick<BillListRow, 'id' | 'inspectionType' | 'qcState'>,
): Promise<void> => {
  const projectId = storage.loadProject();
  const seen = toStage(qcState);
  if (seen && OfflineStateUtil.isOnLine()) {
    // Of a bill that is gone, or cannot be read, the deletion itself tells.
    const newest = await bills.getDetail(projectId, id, inspectionType).catch(() => null);
    const stage = toStage(newest?.inspectionInfo?.qcState);
    if (stage && stage !== seen) throw new Error(MOVED_ON);
  }
  await bills.createDeleteInspection(projectId, inspectionType, id);
};
