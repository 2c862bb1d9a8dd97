import type { Dispatch } from 'redux';
import { lastStepId } from '@/bills/detail/steps';
import type { Id, InspectionDetail } from '@/core/billTypes';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { Latest } from '@/core/Latest';
import type {
  MeasurementInfo,
  MeasurementItemRecord,
  MeasurementProgressInfo,
} from '@/core/measurementTypes';
import { storage } from '@/core/storage';
import { newRepeatKey } from '@/forms/newRepeatKey';
import { PENDING, STATUS_NOT_ACCEPTED } from '@/framework/constants';
import { MeasurementOfflineStore } from '@/offline/bills/MeasurementOfflineStore';
import { measurementDrafts } from '@/offline/bills/measurementDrafts';
import { newestItems } from '@/offline/bills/measurementMerges';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { fromToday } from '@/services/measurementDeadline';
import {
  getMeasurementInventoryDetail,
  getMeasurementReviewInfo,
  measurementBills,
} from '@/services/measurementService';
import { isItemOk } from '../detail/MeasurementItemCard';
import { toRecords } from '../edit/measurementRecords';
import {
  findWork,
  type MeasurementState,
  openWork,
  type ReviewState,
  type Work,
  workKey,
} from '../measurementSlices';

/** Answers what could not be loaded, for the user; nothing when it is there. */
type Load = (dispatch: Dispatch, getState: () => MeasurementState) => Promise<string | null>;

const NO_DETAIL = '获取单据详情失败';

const loads: Record<string, Latest | undefined> = {};

/** Of overlapping loads of the same work only the newest counts. */
const beginLoad = (key: string) => {
  loads[key] ??= new Latest();
  return loads[key].begin();
};

/** The server's own state of what a page shows; of a bill whose last words are on this device it says nothing. */
export const readState = ({ qcState }: MeasurementInfo, time: unknown): number | undefined =>
  OfflineStateUtil.isOnLine() && !qcState?.startsWith(PENDING) ? Number(time) || 0 : undefined;

/** A bill that was made here has another id since the server has it. */
export const adoptDrafts = async (id: Id): Promise<void> => {
  const record = await new MeasurementOfflineStore().getSyncRecord(id).catch(() => null);
  if (record?.localId) measurementDrafts.move(record.localId as Id, id);
};

/** Loads a bill to be measured. */
export const fetchInspectionDetail =
  (id: Id): Load =>
  async (dispatch, getState) => {
    const key = workKey(id);
    const isWanted = beginLoad(key);
    const projectId = findWork(getState(), key)?.projectId ?? storage.loadProject();
    // A bill that could not be sent is read from this device, and must stay there as it is.
    const isFailed = storage.getFailState();
    const detail = await getMeasurementInventoryDetail(projectId, id).catch(ConsoleUtil.reportFault);
    if (!isWanted()) return null;
    const info = detail?.inspectionInfo as MeasurementInfo | null | undefined;
    if (!detail || !info) return NO_DETAIL;
    // The signal may go while the user is measuring.
    if (!isFailed) measurementBills.keepCopy(detail);
    await adoptDrafts(info.id ?? id);
    const basedOn = readState(info, info.updateTime);
    const author = storage.loadTenant();
    dispatch(openWork(key, { id, projectId, author, info, records: toRecords(info), basedOn }));
    return null;
  };

/** What has to be measured again, and what has been already. */
const toReviewRecords = (
  detail: InspectionDetail,
  staged?: MeasurementProgressInfo | null,
): MeasurementItemRecord[] => {
  const info: MeasurementInfo = detail.inspectionInfo ?? {};
  const inspectionId = info.id;
  if (staged) {
    const { id, items, rectificationId } = staged;
    return toRecords({ id: inspectionId, items }).map(record => ({
      ...record,
      isOk: isItemOk(record),
      type: 'review',
      rectificationId,
      // Without one the review is only on this device.
      reviewId: id ?? 0,
    }));
  }
  const rectificationId = lastStepId(detail) ?? 0;
  return toRecords({ id: inspectionId, items: newestItems(detail) })
    .filter(({ isOk }) => isOk !== true)
    .map(record => ({ ...record, type: 'review', rectificationId }));
};

type Begun = MeasurementProgressInfo | null | undefined;
type Decision = Pick<ReviewState, 'description' | 'rectification'>;

/**
 * What the user has decided so far: on this page before he left it, or in a review that was finished on this device
 * and not taken. Otherwise a bill that fails again is rectified again.
 */
const toDecision = (info: MeasurementInfo, begun: Begun, earlier?: Decision): Decision => {
  const description = earlier?.description || begun?.description || '';
  const isFinished = begun?.status === STATUS_NOT_ACCEPTED;
  const needRectification = isFinished ? !!begun.needRectification : true;
  const date = (isFinished && begun.lastRectificationDate) || info.lastRectificationDate;
  const decided = earlier?.rectification ?? { needRectification, date };
  // The day may have passed since.
  return { description, rectification: { ...decided, date: fromToday(decided.date) } };
};

/** What was decided holds for one rectification, and for the user who has decided it. */
const isSameRound = (one: Work | undefined, { author, records }: Pick<Work, 'author' | 'records'>): boolean =>
  one?.author === author && String(one.records[0]?.rectificationId) === String(records[0]?.rectificationId);

/** Loads the failed items of a bill. */
export const filterUnqualifiedRecords =
  (id: Id): Load =>
  async (dispatch, getState) => {
    const key = workKey(id, true);
    const isWanted = beginLoad(key);
    const projectId = findWork(getState(), key)?.projectId ?? storage.loadProject();
    const isFailed = storage.getFailState();
    const [staged, detail] = await Promise.all([
      getMeasurementReviewInfo(projectId, id).catch(ConsoleUtil.reportFault),
      getMeasurementInventoryDetail(projectId, id).catch(ConsoleUtil.reportFault),
    ]);
    if (!isWanted()) return null;
    if (staged === undefined) return '获取复查单信息失败';
    if (!detail?.inspectionInfo) return NO_DETAIL;
    // The signal may go while the user is measuring.
    if (!isFailed) measurementBills.keepCopy(detail);
    const begun = staged?.data as Begun;
    const info: MeasurementInfo = detail.inspectionInfo;
    const records = toReviewRecords(detail, begun);
    const work = { id, projectId, author: storage.loadTenant(), info, records };
    const earlier = findWork(getState(), key);
    const review = {
      detail,
      ...toDecision(info, begun, isSameRound(earlier, work) ? earlier?.review : undefined),
      repeatKey: newRepeatKey(),
      isBegun: false,
    };
    dispatch(openWork(key, { ...work, basedOn: readState(info, begun?.commitTime), review }));
    return null;
  };
