import type { PickedFile } from '@/api/attachment';
import type {
  BillFile,
  Id,
  InspectionDetail,
  ProgressInfo,
  RectificationBody,
  ReviewBody,
} from '@/core/billTypes';
import { isSameId } from '@/core/isSameId';
import { CREATE_TYPE_REVIEW, STATUS_CLOSED, STATUS_NOT_ACCEPTED } from '@/framework/constants';
import { checkDeadline, type RectificationData } from '../create/checks';
import type { CreateType } from '../nextStep';
import type { FollowedKind } from './DetailKind';

/** A rectification or a review as its form has it. */
export interface StepDraft {
  projectId: Id;
  billId: Id;
  /** As it is being loaded; nothing when that fails. */
  bill: Promise<InspectionDetail | null>;
  createType: CreateType;
  description: string;
  files: PickedFile[];
  /** Reviews only: the problem goes back to the contractor, who has until that date. */
  needRectification: boolean;
  date: RectificationData['date'];
  /** What the tries of one form have in common, so that the server takes the step once. */
  repeatKey: string;
  /** The words that came back with the form, as long as the user has changed nothing. */
  restored?: KeptStep;
}

/** The bill that a step is about. */
export type StepBill = Pick<StepDraft, 'projectId' | 'billId'>;
/** What the user puts into a step. */
export type StepInput = Pick<StepDraft, 'description' | 'files' | 'needRectification' | 'date'>;

/** What comes back when the form is opened again. */
export interface KeptStep {
  step: StepInput;
  repeatKey: string;
  /** The step before it: null for the first, and nothing while the bill was not known. */
  answers?: Id | null;
}

/** Whether the step has arrived and was answered: it stands between the one that it answers and another. */
export const isAnswered = (steps: ProgressInfo[], { step, answers }: KeptStep): boolean => {
  const before = steps.findIndex(({ id }) => isSameId(id, answers));
  if (answers === undefined || (answers !== null && before < 0)) return false;
  return steps.slice(before + 1, -1).some(({ description }) => (description ?? '') === step.description);
};

export const isReview = ({ createType }: Pick<StepDraft, 'createType'>): boolean =>
  createType === CREATE_TYPE_REVIEW;

/** What keeps the step from being sent, for the user. */
export const checkStep = (
  { headerForm }: Pick<FollowedKind, 'headerForm'>,
  step: StepDraft,
): string | null => {
  if (!isReview(step)) return null;
  const fault = headerForm?.checkReview(step.description);
  if (fault || !step.needRectification) return fault ?? null;
  return step.date ? checkDeadline(step.date) : '您还未选择整改期限!';
};

/** A step that this device could not send is no part of the bill yet. */
export const lastStepId = ({ progressInfos }: InspectionDetail) =>
  progressInfos?.findLast(({ id }) => id !== 0)?.id;

/**
 * A form can come back when its step has long been answered: what it sends then is another step. The one that it
 * answers stays the same until then, also when the server has the step and only its answer got lost.
 */
export const toRoundKey = (step: StepDraft, { progressInfos }: InspectionDetail): string => {
  const asking = isReview(step) ? '整改' : '复查';
  const asked = progressInfos?.findLast(({ id, billType }) => id !== 0 && billType === asking);
  return asked ? `${step.repeatKey}-${asked.id}` : step.repeatKey;
};

/** What the user had put into the step that could not be sent, to go on from there. */
export const readUnsent = (detail: InspectionDetail | null): Partial<StepInput> => {
  const step = detail?.progressInfos?.find(({ id }) => id === 0);
  if (!step) return {};
  const { description, files, status, lastRectificationDate } = step;
  return {
    description: description ?? '',
    files: (files ?? []) as PickedFile[],
    needRectification: status === STATUS_NOT_ACCEPTED,
    date: Number(lastRectificationDate) || null,
  };
};

export const toRectificationBody = (
  { billId, description }: StepDraft,
  files: BillFile[],
  detail: InspectionDetail,
): RectificationBody => ({
  description,
  inspectionId: billId,
  flawId: lastStepId(detail) || billId,
  files,
});

export const toReviewBody = (
  { noDeadline }: Pick<FollowedKind, 'noDeadline'>,
  { billId, description, needRectification, date }: StepDraft,
  files: BillFile[],
  detail: InspectionDetail,
): ReviewBody => ({
  description,
  inspectionId: billId,
  status: needRectification ? STATUS_NOT_ACCEPTED : STATUS_CLOSED,
  lastRectificationDate: date || noDeadline,
  rectificationId: lastStepId(detail) || '',
  files,
});
