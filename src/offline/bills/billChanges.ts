import type {
  BillBody,
  Id,
  InspectionInfo,
  ProgressInfo,
  RectificationBody,
  ReviewBody,
  StepType,
} from '@/core/billTypes';
import {
  QC_STATE_MEASUREMENT_QUALIFIED,
  QC_STATE_Q_DELETE,
  QC_STATE_Q_EDIT_SAVE,
  QC_STATE_Q_EDIT_SUBMIT,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_Q_NEW_SUBMIT,
  QC_STATE_REPAIR_DELETE,
  QC_STATE_REPAIR_EDIT_SUBMIT,
  QC_STATE_REPAIR_NEW_SUBMIT,
  QC_STATE_REVIEW_DELETE,
  QC_STATE_REVIEW_EDIT_SAVE,
  QC_STATE_REVIEW_EDIT_SUBMIT,
  QC_STATE_REVIEW_NEW_SAVE,
  QC_STATE_REVIEW_NEW_SUBMIT,
  QC_STATE_UNRECTIFIED,
  QC_STATE_UNREVIEWED,
} from '@/framework/constants';
import { type BillValue, type SubmitInfo, toListRow } from './BillValue';

/** Who writes, as bills name him. */
export interface Author {
  id: Id;
  name: string;
}

const CHANGES_OF_ONE_KIND = [
  [
    QC_STATE_Q_NEW_SAVE,
    QC_STATE_Q_NEW_SUBMIT,
    QC_STATE_Q_EDIT_SAVE,
    QC_STATE_Q_EDIT_SUBMIT,
    QC_STATE_Q_DELETE,
  ],
  [QC_STATE_REPAIR_NEW_SUBMIT, QC_STATE_REPAIR_EDIT_SUBMIT, QC_STATE_REPAIR_DELETE],
  [
    QC_STATE_REVIEW_NEW_SAVE,
    QC_STATE_REVIEW_EDIT_SAVE,
    QC_STATE_REVIEW_NEW_SUBMIT,
    QC_STATE_REVIEW_EDIT_SUBMIT,
    QC_STATE_REVIEW_DELETE,
  ],
  [QC_STATE_MEASUREMENT_QUALIFIED],
];

/**
 * Only the last change of a bill is sent. It may take the place of an earlier one that it includes: the bill
 * written again, the same step written again, or anything by the deletion of the bill.
 */
export const canReplace = (waiting: string, next: string): boolean =>
  next === QC_STATE_Q_DELETE ||
  CHANGES_OF_ONE_KIND.some(states => states.includes(waiting) && states.includes(next));

/** What the server or the first write put into a bill, and no form sends again. */
const KEPT_FIELDS = [
  'code',
  'creatorId',
  'creatorName',
  'inspectionUserTitle',
  'inspectionDate',
  'createTime',
  'assignmentUsers',
  'isCc',
  'isRectificationAssignment',
] as const;

/** What the server says of a bill, and what this device notes of it. */
const NOT_WRITTEN: string[] = [
  ...KEPT_FIELDS,
  'inspectId',
  'qcState',
  'committed',
  'inspectionUserId',
  'updateTime',
  'commitTime',
  'isSent',
  'isRefused',
];

/** What people have written into a bill, also with other programs: that goes back as it came. */
export const writtenFieldsOf = <Bill extends BillBody>(bill: Bill): Bill =>
  Object.fromEntries(Object.entries(bill).filter(([field]) => !NOT_WRITTEN.includes(field))) as Bill;

const keptFieldsOf = (info: InspectionInfo | null | undefined): Partial<InspectionInfo> =>
  Object.fromEntries(
    KEPT_FIELDS.filter(field => info?.[field] !== undefined).map(field => [field, info?.[field]]),
  );

/** In which state a bill was before its step, which the server does not have. */
const STATES_BEFORE: Record<string, string | undefined> = {
  [QC_STATE_REPAIR_NEW_SUBMIT]: QC_STATE_UNRECTIFIED,
  [QC_STATE_REPAIR_EDIT_SUBMIT]: QC_STATE_UNRECTIFIED,
  [QC_STATE_REVIEW_NEW_SAVE]: QC_STATE_UNREVIEWED,
  [QC_STATE_REVIEW_EDIT_SAVE]: QC_STATE_UNREVIEWED,
  [QC_STATE_REVIEW_NEW_SUBMIT]: QC_STATE_UNREVIEWED,
  [QC_STATE_REVIEW_EDIT_SUBMIT]: QC_STATE_UNREVIEWED,
};
export const stateBefore = (qcState = ''): string | undefined => STATES_BEFORE[qcState];

export interface BillChange {
  id: Id;
  projectId: Id;
  inspectionType: string;
  bill: BillBody;
  qcState: string;
}

export const newBillFields = (author: Author, now: number): Partial<InspectionInfo> => ({
  creatorId: author.id,
  creatorName: author.name,
  inspectionUserTitle: '',
  inspectionDate: now,
  createTime: now,
  committed: false,
});

/** The bill as its form has just written it, over what is known of it. */
export const writeBill = (
  known: BillValue | null,
  { id, projectId, inspectionType, bill: { begin: opened, ...bill }, qcState }: BillChange,
  author: Author,
  now: number,
): BillValue => {
  const isNew = qcState === QC_STATE_Q_NEW_SAVE || qcState === QC_STATE_Q_NEW_SUBMIT;
  const inspectionInfo: InspectionInfo = {
    inspectionType,
    ...newBillFields(author, now),
    ...keptFieldsOf(known?.detail.data.inspectionInfo),
    ...bill,
    id,
    projectId,
    qcState,
    updateTime: now,
    commitTime: now,
  };
  const props = { ...bill, inspectId: id };
  // The copy here may have been renewed since the form was opened.
  const begin = known?.submitInfo ? known.submitInfo.begin : (opened ?? known?.detail.data.inspectionInfo);
  return {
    item: toListRow(inspectionInfo),
    detail: { data: { inspectionInfo, progressInfos: known?.detail.data.progressInfos ?? [] } },
    repairInfo: null,
    reviewInfo: null,
    submitInfo: isNew
      ? { projectId, inspectionType, props }
      : { projectId, inspectionType, props, begin, fileId: id },
  };
};

/** The known bill in another state, with what is to be sent. */
export const moveTo = (
  known: BillValue,
  qcState: string,
  now: number,
  submitInfo: SubmitInfo,
  progressInfos = known.detail.data.progressInfos ?? [],
): BillValue => {
  const changed = { qcState, updateTime: now };
  const inspectionInfo = { ...known.detail.data.inspectionInfo, ...changed };
  return {
    ...known,
    item: { ...known.item, ...changed },
    detail: { data: { inspectionInfo, progressInfos }, qcState },
    submitInfo,
  };
};

export interface StepChange {
  projectId: Id;
  billType: StepType;
  qcState: string;
  body: RectificationBody | ReviewBody;
  /** The written step that takes the place of an earlier one. */
  stepId?: Id;
}

const toStep = ({ billType, body }: StepChange, author: Author, now: number): ProgressInfo => ({
  id: 0,
  billType,
  code: body.code,
  description: body.description,
  files: body.files,
  handleDate: now,
  commitTime: now,
  handlerId: author.id,
  handlerName: author.name,
  handlerTitle: '',
  ...('status' in body && {
    rectificationId: body.rectificationId,
    inspectionId: body.inspectionId,
    status: body.status,
    lastRectificationDate: body.lastRectificationDate,
  }),
});

export const addStep = (known: BillValue, change: StepChange, author: Author, now: number): BillValue => {
  const { projectId, body, stepId, qcState } = change;
  // An unsent step of the same type is not sent any more once this one is written.
  const earlier = (known.detail.data.progressInfos ?? []).filter(
    step => step.id !== 0 || step.billType !== change.billType,
  );
  const submitInfo = { projectId, props: body, ...(stepId !== undefined && { fileId: stepId }) };
  return moveTo(known, qcState, now, submitInfo, [...earlier, toStep(change, author, now)]);
};

export const deleteBill = (
  known: BillValue,
  projectId: Id,
  inspectionType: string,
  now: number,
): BillValue => {
  const { id } = known.item;
  const submitInfo = { projectId, inspectionId: id, inspectionType, fileId: String(id) };
  return { ...moveTo(known, QC_STATE_Q_DELETE, now, submitInfo), repairInfo: null, reviewInfo: null };
};

export const deleteStagedStep = (
  known: BillValue,
  step: 'repairInfo' | 'reviewInfo',
  projectId: Id,
  stepId: Id,
  now: number,
): BillValue => {
  const qcState = step === 'repairInfo' ? QC_STATE_REPAIR_DELETE : QC_STATE_REVIEW_DELETE;
  const submitInfo = { projectId, inspectionId: known.item.id, fileId: stepId };
  return { ...moveTo(known, qcState, now, submitInfo), [step]: null };
};

/** The same change of a bill or a review that the server has. */
const EDITS: Record<string, string | undefined> = {
  [QC_STATE_Q_NEW_SAVE]: QC_STATE_Q_EDIT_SAVE,
  [QC_STATE_Q_NEW_SUBMIT]: QC_STATE_Q_EDIT_SUBMIT,
  [QC_STATE_REVIEW_NEW_SAVE]: QC_STATE_REVIEW_EDIT_SAVE,
  [QC_STATE_REVIEW_NEW_SUBMIT]: QC_STATE_REVIEW_EDIT_SUBMIT,
};
export const toEdit = (qcState = ''): string => EDITS[qcState] ?? qcState;

const withFields = ({ item, detail }: BillValue, changed: Partial<InspectionInfo>) => ({
  item: { ...item, ...changed } as BillValue['item'],
  detail: {
    data: { ...detail.data, inspectionInfo: { ...detail.data.inspectionInfo, ...changed } },
  },
});

/** The server has begun the review that is written here: what follows is a change of that one. */
export const withBegunReview = (known: BillValue, id: Id): BillValue => {
  const { item, reviewInfo, submitInfo } = known;
  const qcState = toEdit(item.qcState);
  if (qcState === item.qcState || !submitInfo) return known;
  const { projectId } = submitInfo;
  return {
    ...known,
    ...withFields(known, { qcState }),
    ...(reviewInfo?.data && { reviewInfo: { data: { ...reviewInfo.data, id, projectId } } }),
    submitInfo: { ...submitInfo, fileId: id },
  };
};

/**
 * A bill made here that the server has meanwhile taken in an earlier form: what is left is a change of it. `begin` is what
 * was sent first.
 */
export const asServerBill = (known: BillValue, id: Id, code?: string, begin?: BillBody): BillValue => {
  const changed = { id, code, qcState: toEdit(known.item.qcState) };
  const { props, ...submitInfo } = known.submitInfo as SubmitInfo;
  const ofBill = props ? { begin, props: { ...props, id, inspectId: id } as BillBody } : { inspectionId: id };
  return {
    ...known,
    ...withFields(known, changed),
    submitInfo: { ...submitInfo, ...ofBill, fileId: id },
  };
};
