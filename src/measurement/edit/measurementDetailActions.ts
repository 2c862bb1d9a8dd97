import type { Dispatch } from 'redux';
import { describeFailure, isRefused } from '@/bills/describeFailure';
import { oneWrite } from '@/bills/oneWrite';
import type { Id } from '@/core/billTypes';
import type { MeasurementBody, MeasurementInfo, MeasurementStateInfo } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { DictItem } from '@/core/types';
import { updateData } from '@/core/updateData';
import { Toast } from '@/framework/Toast';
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
import { resultOf, toRecords, toStateInfo } from './measurementRecords';

type GetState = () => MeasurementState;

let newestLoad = 0;

/** Loads a bill to be measured. Answers whether it is there; of overlapping loads only the newest counts. */
export const fetchInspectionDetail =
  (id: Id) =>
  async (dispatch: Dispatch): Promise<boolean> => {
    newestLoad += 1;
    const load = newestLoad;
    const detail = await getMeasurementInventoryDetail(storage.loadProject(), id).catch(() => null);
    if (load !== newestLoad) return true;
    const info = detail?.inspectionInfo as MeasurementInfo | null | undefined;
    if (!detail || !info) return false;
    // The signal may go while the user is measuring.
    measurementBills.keepCopy(detail);
    dispatch(dispatchMeasurementDetail(info));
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
        if (navigation.isFocused()) storage.goBack(navigation);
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
  const isOk = resultOf(records);
  // Whatever was set before the last item passed.
  const rectification = !isOk && info.needRectification ? info : null;
  return { ...toStateInfo(info.id, isOk, rectification), records };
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
        if (navigation.isFocused()) storage.goBack(navigation);
        Toast.info('提交成功', 1);
        deviceEvents.emit('measurement_refreshElements');
      } catch (error) {
        Toast.info(await describeFailure('提交测量数据失败', error));
      }
    });
  };

/** Submits a draft from its row. Tells the user itself why not, and answers whether it was. */
export const submitFromList = async (id: Id): Promise<boolean> => {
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
  try {
    await submitOnce(id, stateInfo);
    return true;
  } catch (error) {
    Toast.info(await describeFailure('提交测量数据失败', error));
    return false;
  }
};
