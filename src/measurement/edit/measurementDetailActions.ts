import type { Dispatch } from 'redux';
import { describeSuccess } from '@/bills/describeSuccess';
import { billKinds } from '@/bills/kinds';
import type { Id } from '@/core/billTypes';
import { Latest } from '@/core/Latest';
import type { MeasurementBody, MeasurementInfo, MeasurementStateInfo } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { DictItem } from '@/core/types';
import { updateData } from '@/core/updateData';
import { describeFailure, isRefused } from '@/forms/describeFailure';
import { leaveForm } from '@/forms/LeaveGuard';
import { oneWrite } from '@/forms/oneWrite';
import { Toast } from '@/framework/Toast';
import { MeasurementOfflineStore } from '@/offline/bills/MeasurementOfflineStore';
import { measurementDrafts } from '@/offline/bills/measurementDrafts';
import { deviceEvents } from '@/platform/deviceEvents';
import {
  editSaveMeasurementInspection,
  editSubmitMeasurementInspection,
  getMeasurementInventoryDetail,
  measurementBills,
} from '@/services/measurementService';
import {
  dispatchMeasurementDetail,
  dispatchMeasurementRecords,
  type MeasurementState,
} from '../measurementSlices';
import { uploadRecords } from '../record/uploadRecords';
import { buildPartiesRequestParams, describeMissing } from '../setup/measurementBuilders';
import { askToFail } from './askToFail';
import { resultOf, toRecords, toStateInfo } from './measurementRecords';

type GetState = () => MeasurementState;

/** A bill that was made here has another id since the server has it. */
const adoptDrafts = async (id: Id): Promise<void> => {
  const record = await new MeasurementOfflineStore().getSyncRecord(id).catch(() => null);
  if (record?.localId) measurementDrafts.move(record.localId as Id, id);
};

const latest = new Latest();

/** Loads a bill to be measured. Answers whether it is there; of overlapping loads only the newest counts. */
export const fetchInspectionDetail =
  (id: Id) =>
  async (dispatch: Dispatch): Promise<boolean> => {
    const isWanted = latest.begin();
    // A bill that could not be sent is read from this device, and must stay there as it is.
    const isFailed = storage.getFailState();
    const detail = await getMeasurementInventoryDetail(storage.loadProject(), id).catch(() => null);
    if (!isWanted()) return true;
    const info = detail?.inspectionInfo as MeasurementInfo | null | undefined;
    if (!detail || !info) return false;
    // The signal may go while the user is measuring.
    if (!isFailed) measurementBills.keepCopy(detail);
    await adoptDrafts(info.id ?? id);
    dispatch(dispatchMeasurementDetail(info, id));
    dispatch(dispatchMeasurementRecords(toRecords(info)));
    return true;
  };

/** Changes the set-up or the result of the bill that is being measured, and goes back to it. */
const saveToBill =
  (navigation: Navigation, body: MeasurementBody, changes: Partial<MeasurementInfo>) =>
  (dispatch: Dispatch, getState: GetState): Promise<void> =>
    oneWrite(async () => {
      const { inspectionInfo } = getState().measurementBasicInfo;
      try {
        await editSaveMeasurementInspection(storage.loadProject(), inspectionInfo?.id ?? '', body);
        dispatch(dispatchMeasurementDetail({ ...inspectionInfo, ...changes }));
        dispatch(updateData());
        Toast.hide();
        leaveForm(navigation);
      } catch (error) {
        Toast.info(await describeFailure('保存数据失败', error));
      }
    });

export const saveParticipants =
  (navigation: Navigation, info: MeasurementInfo, deptTypes: DictItem[]) =>
  async (dispatch: Dispatch, getState: GetState): Promise<void> => {
    if (deptTypes.length === 0) return Toast.info(describeMissing(['实测参与方']));
    const body = buildPartiesRequestParams(info, deptTypes);
    await saveToBill(navigation, body, { deptTypes })(dispatch, getState);
  };

/** Sets who has to rectify the bill until when. */
export const saveInspection = (navigation: Navigation, stateInfo: MeasurementStateInfo) => {
  const { inspectionId: _ofBill, ...result } = stateInfo;
  return saveToBill(navigation, { stateInfo }, result);
};

/** The answer of an earlier try may have got lost. */
const isSubmitted = async (id: Id): Promise<boolean> =>
  !!(await getMeasurementInventoryDetail(storage.loadProject(), id).catch(() => null))?.inspectionInfo
    ?.committed;

const submitOnce = async (id: Id, stateInfo: MeasurementStateInfo): Promise<void> => {
  try {
    await editSubmitMeasurementInspection(storage.loadProject(), id, { stateInfo });
  } catch (error) {
    if (!isRefused(error) || !(await isSubmitted(id))) throw error;
  }
};

const describeResult = (info: MeasurementInfo, records = toRecords(info)): MeasurementStateInfo => {
  const rectification = info.needRectification ? info : null;
  return { ...toStateInfo(info.id, resultOf(records), rectification), records };
};

const INCOMPLETE = '请填写完整测量信息';

/** Concludes the bill that is being measured. */
export const editSubmit =
  (navigation: Navigation) =>
  async (dispatch: Dispatch, getState: GetState): Promise<void> => {
    const { measurementBasicInfo, measurementRecord } = getState();
    const { inspectionInfo } = measurementBasicInfo;
    if (!inspectionInfo?.id) return;
    const { id } = inspectionInfo;
    const stateInfo = describeResult(inspectionInfo, measurementRecord.records);
    if (stateInfo.isOk === null) return Toast.info(INCOMPLETE);
    await oneWrite(async () => {
      try {
        await submitOnce(id, { ...stateInfo, records: await uploadRecords(measurementRecord.records) });
        measurementDrafts.dropAll(id);
        dispatch(updateData());
        leaveForm(navigation);
        Toast.info(describeSuccess('提交成功'), 1);
        deviceEvents.emit(billKinds.measurement.refreshEvent);
      } catch (error) {
        Toast.info(await describeFailure('提交测量数据失败', error));
      }
    });
  };

/** Submits a draft from its row. Tells the user itself why not, and answers whether it was. */
export const submitFromList = async (
  id: Id,
  _inspectionType?: string,
  submitAnyway?: () => void,
): Promise<boolean> => {
  const detail = await getMeasurementInventoryDetail(storage.loadProject(), id).catch(() => null);
  const info = detail?.inspectionInfo as MeasurementInfo | null | undefined;
  if (!info) {
    Toast.info('获取单据详情失败');
    return false;
  }
  const stateInfo = describeResult(info);
  if (stateInfo.isOk === null) {
    Toast.info(INCOMPLETE);
    return false;
  }
  if (submitAnyway && !stateInfo.isOk && !info.needRectification) {
    const item = { value: { id, inspectionType: info.inspectionType } };
    Toast.hide();
    askToFail(() => storage.pushNext(null, 'MeasurementEditPage', { item }), submitAnyway);
    return false;
  }
  try {
    await submitOnce(id, stateInfo);
    return true;
  } catch (error) {
    Toast.info(await describeFailure('提交测量数据失败', error));
    return false;
  }
};
