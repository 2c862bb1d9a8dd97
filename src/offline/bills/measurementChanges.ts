/*
 * Turns what the measurement forms write into the next value of a bill: its list row, its detail
 * and the `submitInfo` to be sent. The functions return that value and leave storing it to their
 * caller. MEASUREMENT_BILLS takes the row, title, write and step functions from here, and the
 * steps build on `moveTo` and `addStep` of the other bills. A written bill or review first merges
 * the body still waiting in `submitInfo` into its own, because the new `submitInfo` takes the
 * place of the old one.
 */
import type { BillListRow, InspectionInfo, ProgressInfo } from '@/core/billTypes';
import type {
  MeasurementBody,
  MeasurementInfo,
  MeasurementListRow,
  MeasurementProgressInfo,
  MeasurementReviewBody,
} from '@/core/measurementTypes';
import {
  QC_STATE_MEASUREMENT_QUALIFIED,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_Q_NEW_SUBMIT,
  QC_STATE_REVIEW_EDIT_SAVE,
  QC_STATE_REVIEW_NEW_SAVE,
  TYPE_CODE_QUALITY_INSPECTION,
} from '@/framework/constants';
import { type BillValue, toListRow } from './BillValue';
import {
  type Author,
  addStep,
  type BillChange,
  moveTo,
  newBillFields,
  type StepChange,
  toEdit,
} from './billChanges';
import { mergeBodies, mergeItems, rectificationIdOf, replaceItems } from './measurementMerges';

/** Cards show the items by name and result; the measured values stay with the bill. */
export const toMeasurementRow = (info: InspectionInfo): MeasurementListRow => {
  const { items, isOk, isManualSet, ...rest }: MeasurementInfo = info;
  const { buildingName, floorName, elementName, stageName } = rest as MeasurementListRow;
  return {
    ...toListRow(info),
    buildingName,
    floorName,
    elementName,
    stageName,
    isOk,
    isManualSet,
    items: (items ?? []).map(item => ({ itemId: item.itemId, itemName: item.itemName, isOk: item.isOk })),
  };
};

/** Such as "B1_F05 W1 ". */
export const toMeasurementTitle = (row: BillListRow): string => {
  const { buildingName, floorName, elementName, stageName } = row as MeasurementListRow;
  // Missing places leave no gap: building "B1" and element "W1" without a floor give "B1_W1 ", and
  // a row without any place gives an empty string.
  const places = [floorName, elementName, stageName].filter(Boolean).map(name => `${name} `);
  return [buildingName && `${buildingName}_`, ...places].filter(Boolean).join('');
};

/** Each part of the body changes its part of the bill at once; what was measured of the items stays. */
export const writeMeasurement = (
  known: BillValue | null,
  { id, projectId, inspectionType, bill, qcState }: BillChange,
  author: Author,
  now: number,
): BillValue => {
  const { baseInfo, stateInfo, records }: MeasurementBody = bill;
  const before: MeasurementInfo | null | undefined = known?.detail.data.inspectionInfo;
  // A body with only a result or records can't stand alone: it needs either a known bill or a
  // `baseInfo` to lie over.
  if (!before && !baseInfo) throw new Error('单据未缓存');
  const info: MeasurementInfo = { ...before, ...baseInfo };
  // The order decides who wins: the creator and dates of a known bill replace the fresh ones,
  // while the ids, state and times at the end hold against anything in the body. Items of a
  // `baseInfo` hide the earlier ones in `info`, so those are merged in separately.
  const inspectionInfo: MeasurementInfo = {
    inspectionType: TYPE_CODE_QUALITY_INSPECTION,
    ...newBillFields(author, now),
    ...info,
    ...stateInfo,
    items: mergeItems(mergeItems(info.items, before?.items), records),
    id,
    projectId,
    qcState,
    updateTime: now,
    commitTime: now,
  };
  const isNew = qcState === QC_STATE_Q_NEW_SAVE || qcState === QC_STATE_Q_NEW_SUBMIT;
  const props = mergeBodies(known?.submitInfo?.props as MeasurementBody | undefined, bill);
  // Stays at the bill as it was before the first unsent change: saved twice without sending, the
  // second save still carries the `begin` of the first.
  const begin = known?.submitInfo ? known.submitInfo.begin : before;
  return {
    item: toMeasurementRow(inspectionInfo),
    detail: { data: { inspectionInfo, progressInfos: known?.detail.data.progressInfos ?? [] } },
    repairInfo: null,
    reviewInfo: null,
    submitInfo: { projectId, inspectionType, props, ...(!isNew && { begin, fileId: id }) },
  };
};

/** A review that is kept for later, as the server would answer it. */
const toStagedReview = (known: BillValue, body: MeasurementReviewBody): MeasurementProgressInfo => {
  const staged = known.reviewInfo?.data as Partial<MeasurementProgressInfo> | null | undefined;
  const { baseInfo, stateInfo, records = [] } = body;
  const measured = records.map(record => ({ baseInfo, ...record, type: 'review' as const }));
  // An earlier draft is spread over the ids of the body, so a begun review keeps its own; a body
  // without `stateInfo` leaves the earlier result standing.
  return {
    inspectionId: body.inspectionId,
    rectificationId: rectificationIdOf(body),
    ...staged,
    ...stateInfo,
    items: replaceItems(staged?.items, measured),
  } as MeasurementProgressInfo;
};

const withResult = (step: ProgressInfo, { stateInfo, records }: MeasurementReviewBody): ProgressInfo =>
  ({ ...step, isOk: stateInfo?.isOk, items: records }) as MeasurementProgressInfo;

export const addMeasurementStep = (
  known: BillValue,
  change: StepChange,
  author: Author,
  now: number,
): BillValue => {
  if (change.billType === '整改') return addStep(known, change, author, now);
  const { projectId } = change;
  // A page that was opened before the server has begun the review doesn't know that.
  const stepId = change.stepId ?? known.reviewInfo?.data?.id;
  // With a known id, a new save or submit becomes the edit of that review; without one the state
  // stays as the page gave it.
  const qcState = stepId === undefined ? change.qcState : toEdit(change.qcState);
  const body = change.body as MeasurementReviewBody;
  const props = mergeBodies(known.submitInfo?.props as MeasurementBody | undefined, body);
  const submitInfo = {
    projectId,
    props,
    ...(stepId !== undefined && { fileId: stepId }),
  } as BillValue['submitInfo'];
  // A submitted one, too: should the server refuse it, the user goes on from there.
  const reviewInfo = { data: toStagedReview(known, body) };
  // A draft adds no step to the bill's progress; it lives in `reviewInfo` until it is submitted.
  if (qcState === QC_STATE_REVIEW_NEW_SAVE || qcState === QC_STATE_REVIEW_EDIT_SAVE)
    return { ...moveTo(known, qcState, now, submitInfo!), reviewInfo };
  // `addStep` reads fields such as `status` and `description` from the top level of a body, so
  // those of `stateInfo` are lifted there; what the body itself has wins.
  const reviewed = addStep(
    known,
    { ...change, stepId, qcState, body: { ...body.stateInfo, ...change.body } },
    author,
    now,
  );
  const { inspectionInfo } = reviewed.detail.data;
  const progressInfos = reviewed.detail.data.progressInfos ?? [];
  // `addStep` puts the new step at the end. It gets its items from the merged `props`, so records
  // of earlier unsent saves show as well.
  const last = withResult(progressInfos.at(-1) as ProgressInfo, props);
  const data = { inspectionInfo, progressInfos: [...progressInfos.slice(0, -1), last] };
  // The merged `submitInfo` has to replace the one `addStep` made, which holds only the flattened
  // body of this change.
  return { ...reviewed, detail: { ...reviewed.detail, data }, submitInfo, reviewInfo };
};

/** Somebody with the right to it has accepted the bill as it is. */
export const setQualified = (
  known: BillValue,
  projectId: string | number,
  author: Author,
  now: number,
): BillValue => {
  // Just the ids are sent. `moveTo` changes no more than state and update time, so the result is
  // written below into both the row and the bill.
  const submitInfo = { projectId, fileId: known.item.id };
  const moved = moveTo(known, QC_STATE_MEASUREMENT_QUALIFIED, now, submitInfo);
  const result = { isOk: true, isManualSet: true };
  const inspectionInfo = {
    ...moved.detail.data.inspectionInfo,
    ...result,
    manualSetUserId: author.id,
    manualSetUserName: author.name,
    manualSetTime: now,
  };
  return {
    ...moved,
    item: { ...moved.item, ...result } as MeasurementListRow,
    detail: { ...moved.detail, data: { ...moved.detail.data, inspectionInfo } },
  };
};
