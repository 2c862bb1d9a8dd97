import type { Dispatch } from 'redux';
import type { BillListRow } from '@/core/billTypes';
import { storage } from '@/core/storage';
import { updateData } from '@/core/updateData';
import { describeFailure } from '@/forms/describeFailure';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import type { ListKind } from './ListKind';

/** The server's lists name a deleted bill for a moment longer. */
const DELETE_DELAY_MS = 1000;

const sleep = (ms: number) => new Promise(done => setTimeout(done, ms));

/** Submits a draft from its row. */
export const submitData =
  (kind: ListKind, { id, inspectionType = '' }: BillListRow) =>
  async (dispatch: Dispatch): Promise<void> => {
    Toast.loading();
    if (!(await kind.submitFromList(id, inspectionType))) return;
    dispatch(updateData());
    Toast.info('提交成功', 1);
  };

/** Answers whether the bill is gone. */
export const deleteData =
  (kind: ListKind, { id, inspectionType = '' }: Pick<BillListRow, 'id' | 'inspectionType'>) =>
  async (dispatch: Dispatch): Promise<boolean> => {
    Toast.loading();
    let isDeleted = false;
    try {
      await kind.bills.createDeleteInspection(storage.loadProject(), inspectionType, id);
      if (OfflineStateUtil.isOnLine()) await sleep(DELETE_DELAY_MS);
      isDeleted = true;
      Toast.info('删除成功', 1);
    } catch (error) {
      Toast.info(await describeFailure('删除失败', error), 2);
    }
    // After a refusal too: somebody else may have deleted the bill, or moved it on.
    dispatch(updateData());
    return isDeleted;
  };
