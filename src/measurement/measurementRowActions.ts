import type { Dispatch } from 'redux';
import { billKinds } from '@/bills/kinds';
import type { ListKind } from '@/bills/list/ListKind';
import { findRowActions, type RowAction } from '@/bills/list/rowActions';
import type { BillListRow, Id } from '@/core/billTypes';
import { storage } from '@/core/storage';
import { updateData } from '@/core/updateData';
import { describeFailure } from '@/forms/describeFailure';
import {
  QC_STATE_DELAYED,
  QC_STATE_REVIEW_EDIT_SAVE,
  QC_STATE_REVIEW_NEW_SAVE,
  QC_STATE_UNQUALIFIED,
  QC_STATE_UNRECTIFIED,
  QC_STATE_UNREVIEWED,
} from '@/framework/constants';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { qualifiedMeasurementInspection } from '@/services/measurementService';
import { isMeasurementSetQualified } from '@/services/rights';
import { ActionModal } from '@/ui/overlays/ActionModal';

/** A review that was begun on this device still waits to be finished. */
const BEGUN_REVIEWS = [QC_STATE_REVIEW_NEW_SAVE, QC_STATE_REVIEW_EDIT_SAVE];

const OPEN_STATES = [QC_STATE_UNRECTIFIED, QC_STATE_DELAYED, QC_STATE_UNREVIEWED, QC_STATE_UNQUALIFIED];

const toAskedState = (qcState = ''): string =>
  BEGUN_REVIEWS.includes(qcState) ? QC_STATE_UNREVIEWED : qcState;

/** A bill that has failed can be accepted as it is, by who may do that; a review that waits here has to be sent before. */
export const mayQualify = (qcState = ''): boolean =>
  OPEN_STATES.includes(OfflineStateUtil.isOnLine() ? toAskedState(qcState) : qcState) &&
  isMeasurementSetQualified();

export const findMeasurementActions = (kind: ListKind, bill: BillListRow): RowAction[] => [
  ...(mayQualify(bill.qcState) ? ['qualify' as const] : []),
  ...findRowActions(kind, { ...bill, qcState: toAskedState(bill.qcState) }),
];

export const askToQualify = (onConfirm: () => void): void =>
  ActionModal.alertConfirm(
    '是否确认设为合格？',
    '设为合格后，数据不可恢复哦！',
    { text: '取消' },
    { text: '设为合格', onPress: onConfirm },
  );

/** Accepts a bill by hand. */
export const qualifiedData =
  (id: Id) =>
  async (dispatch: Dispatch): Promise<void> => {
    Toast.loading();
    try {
      await qualifiedMeasurementInspection(storage.loadProject(), id);
      Toast.hide();
      deviceEvents.emit(billKinds.measurement.refreshEvent);
    } catch (error) {
      Toast.info(await describeFailure('设为合格失败', error), 2);
    }
    // After a refusal too: somebody else may have moved the bill on.
    dispatch(updateData());
  };
