/*
 * Deletes a bill once the user has agreed. Dispatching only opens the question; the deletion runs
 * later, from its second button.
 */
import type { Dispatch } from 'redux';
import { deleteData } from '@/bills/list/listActions';
import type { BillListRow } from '@/core/billTypes';
import type { MeasurementInfo } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { leaveForm } from '@/forms/LeaveGuard';
import { measurementDrafts } from '@/offline/bills/measurementDrafts';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { measurementList } from '../measurementList';

/** Asks first, then deletes a bill that is being measured, and leaves its page. */
export const deleteInspection = (navigation: Navigation, info: MeasurementInfo) => (dispatch: Dispatch) => {
  const remove = async () => {
    // `deleteData` returns a function that still needs `dispatch`, hence the second call. A falsy
    // answer stops here, so the drafts and the page stay.
    if (!(await deleteData(measurementList, info as BillListRow, '删除检查单失败')(dispatch))) return;
    measurementDrafts.dropAll(info.id ?? '');
    leaveForm(navigation);
  };
  ActionModal.alertConfirm(
    '要删除当前实测实量单据吗？',
    '删除后对应的测量细项及数据也将一并删除',
    { text: '取消' },
    { text: '删除', onPress: remove },
  );
};
