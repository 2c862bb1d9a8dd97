import type { Dispatch } from 'redux';
import type { BillListRow } from '@/core/billTypes';
import { sleep } from '@/core/sleep';
import { updateData } from '@/core/updateData';
import { describeFailure } from '@/forms/describeFailure';
import { rowWrite } from '@/forms/rowWrite';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deleteBill } from '../deleteBill';
import { describeSuccess } from '../describeSuccess';
import type { ListKind } from './ListKind';

/** The server's lists name a deleted bill for a moment longer. */
const DELETE_DELAY_MS = 1000;

/** Submits a draft from its row. */
export const submitData =
  (kind: ListKind, bill: BillListRow, isSure = false) =>
  (dispatch: Dispatch): Promise<void> =>
    rowWrite(bill, async () => {
      const submitAnyway = () => void submitData(kind, bill, true)(dispatch);
      const { id, inspectionType = '' } = bill;
      const isSubmitted = await kind.submitFromList(id, inspectionType, isSure ? undefined : submitAnyway);
      if (isSubmitted) Toast.info(describeSuccess('提交成功'), 1);
      // After a refusal too: the bill may have been submitted elsewhere.
      dispatch(updateData());
      return isSubmitted;
    });

/** Answers whether the bill is gone. */
export const deleteData =
  (kind: ListKind, bill: Pick<BillListRow, 'id' | 'inspectionType' | 'qcState'>, failure = '删除失败') =>
  async (dispatch: Dispatch): Promise<boolean> => {
    let isDeleted = false;
    await rowWrite(bill, async () => {
      try {
        await deleteBill(kind.bills, bill);
        if (OfflineStateUtil.isOnLine()) await sleep(DELETE_DELAY_MS);
        isDeleted = true;
        Toast.info('删除成功', 1);
      } catch (error) {
        Toast.info(await describeFailure(failure, error), 2);
      }
      // After a refusal too: somebody else may have deleted the bill, or moved it on.
      dispatch(updateData());
      return isDeleted;
    });
    return isDeleted;
  };
