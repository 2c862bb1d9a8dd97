import type { Dispatch } from 'redux';
import { billKinds } from '@/bills/kinds';
import { openUnsaved } from '@/bills/openUnsaved';
import { tellSubmitted } from '@/bills/tellSubmitted';
import type { Id, WrittenBill } from '@/core/billTypes';
import { type Answer, isRefusal } from '@/core/http';
import { isCommitted } from '@/core/isCommitted';
import type {
  MeasurementBody,
  MeasurementInfo,
  MeasurementItemRecord,
  MeasurementStateInfo,
} from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { DictItem } from '@/core/types';
import { updateData } from '@/core/updateData';
import { describeFailure } from '@/forms/describeFailure';
import { leaveForm } from '@/forms/LeaveGuard';
import { oneWrite } from '@/forms/oneWrite';
import { Toast } from '@/framework/Toast';
import { measurementDrafts } from '@/offline/bills/measurementDrafts';
import { mergeItems } from '@/offline/bills/measurementMerges';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { isSameContent, saysAll } from '@/services/bills/findSent';
import { renewDeadline } from '@/services/measurementDeadline';
import {
  editSaveMeasurementInspection,
  editSubmitMeasurementInspection,
  measurementBills,
  readNewest,
} from '@/services/measurementService';
import { isKeptHere, OLD_CONTENT } from '@/services/replay/describeRefusal';
import { findWork, type MeasurementState, patchWork, type Work } from '../measurementSlices';
import { isUnsaved } from '../record/measurementRecordActions';
import { uploadRecords } from '../record/uploadRecords';
import { buildPartiesRequestParams, describeMissing } from '../setup/measurementBuilders';
import { adoptDrafts, readState } from '../work/loadWork';
import { reloadWork, writeWork } from '../work/writeWork';
import { askToFail } from './askToFail';
import { type Rectification, resultOf, toRecords, toStateInfo } from './measurementRecords';

type GetState = () => MeasurementState;

/** Changes the set-up or the result of a bill that is being measured, and goes back to it. */
const saveToBill =
  (
    navigation: Navigation,
    key: string,
    body: MeasurementBody,
    changes: Partial<MeasurementInfo>,
    failure: string,
  ) =>
  (dispatch: Dispatch, getState: GetState): Promise<void> =>
    oneWrite(async () => {
      try {
        await writeWork(key, ({ projectId, info }, state) =>
          editSaveMeasurementInspection(projectId, info.id ?? '', { ...body, ...state }),
        )(dispatch, getState);
        const { info } = findWork(getState(), key) as Work;
        dispatch(patchWork(key, { info: { ...info, ...changes } }));
        dispatch(updateData());
        Toast.hide();
        leaveForm(navigation);
      } catch (error) {
        Toast.info(await describeFailure(failure, error));
      }
    });

export const saveParticipants =
  (navigation: Navigation, key: string, deptTypes: DictItem[]) =>
  async (dispatch: Dispatch, getState: GetState): Promise<void> => {
    if (deptTypes.length === 0) return Toast.info(describeMissing(['实测参与方']));
    const { info } = findWork(getState(), key) as Work;
    const body = buildPartiesRequestParams(info, deptTypes);
    await saveToBill(navigation, key, body, { deptTypes }, '保存数据失败')(dispatch, getState);
  };

/** Sets who has to rectify a bill until when; one whose items have all passed by now needs nobody. */
export const saveInspection =
  (navigation: Navigation, key: string, rectification: Rectification | null) =>
  async (dispatch: Dispatch, getState: GetState): Promise<void> => {
    const { info, records } = findWork(getState(), key) as Work;
    const isOk = resultOf(records);
    const stateInfo = toStateInfo(info.id, isOk, isOk ? null : rectification);
    const { inspectionId: _ofBill, ...result } = stateInfo;
    // `renewDeadline` tells a chosen day from one that was today when it was saved.
    const changes = { ...result, updateTime: Date.now() };
    await saveToBill(navigation, key, { stateInfo }, changes, '保存测量数据失败')(dispatch, getState);
  };

interface Submission {
  projectId: Id;
  /** As the user sees it. */
  info: MeasurementInfo;
  stateInfo: MeasurementStateInfo;
  basedOn?: number;
}

/** The answer of an earlier try may have got lost. What the user has changed since came too late. */
const submitOnce = async ({
  projectId,
  info,
  stateInfo,
  basedOn,
}: Submission): Promise<Answer<WrittenBill>> => {
  const id = info.id ?? '';
  try {
    const sent = renewDeadline(stateInfo, info.updateTime);
    return await editSubmitMeasurementInspection(projectId, id, { stateInfo: sent, basedOn });
  } catch (error) {
    if (!isRefusal(error)) throw error;
    const stored = await measurementBills.getNewest(projectId, id).catch(() => null);
    if (!isCommitted(stored?.inspectionInfo)) throw error;
    const shown = { stateInfo: { ...stateInfo, records: toRecords(info) } };
    return { data: { id, hasOldContent: !saysAll(stored?.inspectionInfo ?? null, shown) } };
  }
};

const describeResult = (
  info: MeasurementInfo,
  records = toRecords(info),
  rectification: Rectification | null = info.needRectification ? info : null,
): MeasurementStateInfo => {
  const isOk = resultOf(records);
  return toStateInfo(info.id, isOk, isOk ? null : rectification);
};

/** What a bill comes to: as a whole, and item by item. */
const toVerdict = (stateInfo: MeasurementStateInfo, records: MeasurementItemRecord[]): MeasurementBody => ({
  stateInfo,
  records: records.map(({ itemId, isOk }) => ({ itemId, isOk })),
});

/**
 * What is submitted is judged by all that was measured by now, here and elsewhere. When that says something else than
 * the user has seen, he sees it first. `seen` goes out without the values, unless the server may lack some of them.
 */
const judgeNewest =
  (key: string, seen: MeasurementStateInfo, rectification?: Rectification | null) =>
  async (dispatch: Dispatch, getState: GetState): Promise<MeasurementStateInfo> => {
    const work = findWork(getState(), key) as Work;
    const unsure = await uploadRecords(work.records.filter(({ isUnsure }) => isUnsure));
    if (!OfflineStateUtil.isOnLine()) return unsure.length > 0 ? { ...seen, records: unsure } : seen;
    const newest = await readNewest(work.projectId, work.info.id ?? '');
    if (!newest || isCommitted(newest)) return seen;
    const records = mergeItems(toRecords(newest), unsure);
    const verdict = toVerdict(describeResult(newest, records, rectification), records);
    if (!isSameContent(verdict, toVerdict(seen, work.records))) await reloadWork(work)(dispatch, getState);
    dispatch(patchWork(key, { basedOn: work.basedOn ?? readState(newest, newest.updateTime) }));
    // Some servers take a list for the whole one.
    return unsure.length > 0 ? { ...seen, records } : seen;
  };

const INCOMPLETE = '请填写完整测量信息';

/**
 * Concludes a bill that is being measured. What was measured of it has been saved before, item by item; who has to
 * rectify it is known, too, unless it is said now.
 */
export const editSubmit =
  (navigation: Navigation, key: string, rectification?: Rectification | null) =>
  async (dispatch: Dispatch, getState: GetState): Promise<void> => {
    const work = findWork(getState(), key);
    if (!work?.info.id) return;
    const { info, records } = work;
    const stateInfo = describeResult(info, records, rectification);
    if (stateInfo.isOk === null) return Toast.info(INCOMPLETE);
    await oneWrite(async () => {
      const leave = () => {
        measurementDrafts.dropAll(info.id ?? '');
        leaveForm(navigation);
      };
      try {
        const judged = await judgeNewest(key, stateInfo, rectification)(dispatch, getState);
        const { hasOldContent } = await writeWork(key, ({ projectId }, { basedOn }) =>
          submitOnce({ projectId, info: { ...info, items: records }, stateInfo: judged, basedOn }),
        )(dispatch, getState);
        dispatch(updateData());
        leave();
        tellSubmitted(hasOldContent);
        deviceEvents.emit(billKinds.measurement.refreshEvent);
      } catch (error) {
        dispatch(updateData());
        if (isKeptHere(error)) leave();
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
  const projectId = storage.loadProject();
  const info = await readNewest(projectId, id).catch(() => null);
  if (!info) {
    Toast.info('获取单据详情失败');
    return false;
  }
  await adoptDrafts(info.id ?? id);
  if (toRecords(info).some(isUnsaved)) {
    openUnsaved(billKinds.measurement, id, info.inspectionType);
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
    const basedOn = readState(info, info.updateTime);
    const { data } = await submitOnce({ projectId, info: { ...info, id }, stateInfo, basedOn });
    if (data?.hasOldContent) Toast.info(OLD_CONTENT, 3);
    return !data?.hasOldContent;
  } catch (error) {
    Toast.info(await describeFailure('提交测量数据失败', error));
    return false;
  }
};
