/*
 * Moves a submitted bill through its rounds of rectification ('整改') and review ('复查'). The steps
 * are stored within the bill, and a submitted step changes the state that decides which kind of
 * step may come next: 'unrectified' waits for a rectification, 'unreviewed' for a review.
 * `writeStep` handles drafts and submissions alike, but only a submission changes the state and
 * informs people. The other functions find or delete a person's draft, or hand a rectification to
 * more people.
 */
import type { Caller } from '../auth';
import { standsInFor } from '../colleagues';
import { membersOf, postOf } from '../organisation';
import type { Fields, Stored } from '../records';
import { refuse } from '../refuse';
import { requireRight } from '../rights';
import { type Call, requireFields } from '../routing';
import { type Bill, billsOf, isAssigned, isCopiedTo, isUser, type Step, type StepType } from './Bill';
import type { BillKind } from './BillKind';
import { announceStep, askToAct, findBill, refusePastDeadline } from './billWrites';

/** A step's id names its bill too. */
const STEPS_OF_A_BILL = 1000;

const NAMES: Record<StepType, string> = { 整改: '整改单', 复查: '复查单' };

/**
 * Reads the bill from the step's id: 9100002 divided by 1000 and rounded down is bill 9100.
 */
export const findBillOfStep = (call: Call, kind: BillKind, id: number): Stored<Bill> =>
  findBill(call, kind, Math.floor(id / STEPS_OF_A_BILL));

/**
 * A missing bill is refused with 404, whereas a missing step of an existing bill gives undefined.
 */
export const findStep = (call: Call, kind: BillKind, id: number): Step | undefined =>
  findBillOfStep(call, kind, id).steps?.find(step => step.id === id);

/** What the asking user has kept for later. */
export const isOwnDraft =
  ({ caller }: Call, billType: StepType) =>
  (step: Step): boolean =>
    !!step.isStaged && step.billType === billType && isUser(step.handlerId, caller);

/** Or of a colleague who can't take the step. */
const isOwnStep = (userId: number | string | undefined, caller: Caller) =>
  isUser(userId, caller) || standsInFor(caller, userId);

/**
 * Open to the responsible person, to a colleague standing in for him and to those it was assigned
 * to.
 */
const requireRectifier = (call: Call, kind: BillKind, bill: Bill) => {
  const isOwn = isOwnStep(bill.responsibleUserId, call.caller) || isAssigned(bill, call.caller);
  const otherwise = '只有责任人或被分派人可以整改';
  requireRight(call.caller, kind.targets.rectification, 'step', { isOwn, otherwise });
};

/**
 * Open to the bill's creator, to a colleague standing in for him and to those who receive a copy.
 */
const requireReviewer = (call: Call, kind: BillKind, bill: Bill) => {
  const isOwn = isOwnStep(bill.creatorId, call.caller) || isCopiedTo(bill, call.caller);
  const otherwise = '只有检查人或抄送人可以复查';
  requireRight(call.caller, kind.targets.review, 'step', { isOwn, otherwise });
};

const toStep = ({ records, scope, caller, body }: Call, billType: StepType, id: number): Step => {
  const now = Date.now();
  return {
    ...body,
    id,
    billType,
    handleDate: now,
    commitTime: now,
    handlerId: caller.id,
    handlerName: caller.name,
    handlerTitle: postOf(records, scope, caller),
  };
};

/**
 * The first step of bill 9100 gets 9100001, and after 9100002 comes 9100003. Drafts count too, so
 * ids don't clash. The scheme has room for 999 steps per bill, since the next id would be read as
 * one of the following bill.
 */
const nextStepId = ({ id, steps = [] }: Stored<Bill>) =>
  Math.max(id * STEPS_OF_A_BILL, ...steps.map(step => step.id)) + 1;

/** What a committed step makes of its bill. */
const changesBy = ({ billType, status, needRectification, lastRectificationDate }: Step): Partial<Bill> => {
  if (billType === '整改') return { qcState: 'unreviewed' };
  if (status === 'closed') return { qcState: 'reviewed' };
  // Only the reviewer of a measurement can leave it at that.
  if (needRectification === false) return { qcState: 'unqualified' };
  // A refused repair starts a new round, and the deadline set by the reviewer replaces the bill's
  // old one.
  return { qcState: 'unrectified', lastRectificationDate };
};

/**
 * Must agree with `changesBy`. Closing needs nothing more, and a refusal needs a new deadline
 * unless `needRectification` is exactly false; a missing value means that repair is needed.
 */
const checkReview = ({ status, needRectification, lastRectificationDate }: Fields) => {
  if (status === 'closed') return;
  if (status !== 'notAccepted') refuse(400, '复查结果不正确');
  if (needRectification === false) return;
  requireFields({ lastRectificationDate }, 'lastRectificationDate');
  refusePastDeadline(lastRectificationDate);
};

/**
 * Goes by the state the bill has after the update, so it must be given the updated bill.
 */
const announce = (call: Call, kind: BillKind, bill: Stored<Bill>) => {
  const { qcState, creatorId, responsibleUserId, assignmentUsers = [] } = bill;
  if (qcState === 'unreviewed')
    announceStep(call, kind, bill, '问题已整改', {
      userIds: [creatorId],
      news: ['复查通知', '问题已整改，请复查'],
    });
  else if (qcState === 'unrectified')
    announceStep(call, kind, bill, '整改未通过，已退回', {
      userIds: [responsibleUserId, ...assignmentUsers.map(({ userIdTo }) => userIdTo)],
      news: ['整改通知', '整改未通过，请重新整改'],
    });
  else announceStep(call, kind, bill, qcState === 'reviewed' ? '问题已关闭' : '复查不合格');
};

/** A round may have ended and another begun since the form was opened: its answer would pass for one to the newer. */
const refuseLateAnswer = ({ body }: Call, bill: Stored<Bill>, billType: StepType) => {
  // Lists what can be answered, oldest first: the bill itself, then its submitted steps. With bill
  // 9100 and steps 9100001 and 9100002, a repair that names 9100 is at place 0 of 0 to 2 and is
  // refused, while one that names 9100002 is accepted. An absent or unknown id gives -1 and
  // passes.
  const rounds = [bill.id, ...(bill.steps ?? []).filter(step => !step.isStaged).map(({ id }) => id)];
  const answered = rounds.indexOf(Number(billType === '整改' ? body.flawId : body.rectificationId));
  if (answered >= 0 && answered < rounds.length - 1) refuse(409, '单据已有新的处理记录，请查看后重新提交');
};

export const writeStep = (call: Call, kind: BillKind, billType: StepType, isCommit: boolean) => {
  const { records, params, body } = call;
  const knownId = params.step && Number(params.step);
  // A known step leads to its bill by its id, and a new one has to name the bill in the body.
  const bill = knownId
    ? findBillOfStep(call, kind, knownId)
    : findBill(call, kind, body.inspectionId ?? refuse(400, '缺少参数：inspectionId'));
  const isRepair = billType === '整改';
  (isRepair ? requireRectifier : requireReviewer)(call, kind, bill);
  const known = bill.steps?.find(({ id }) => id === knownId);
  const isOthersDraft = known?.isStaged && !isUser(known.handlerId, call.caller);
  // Another person's draft is answered as if it didn't exist.
  if (knownId && (!known || isOthersDraft)) refuse(404, `${NAMES[billType]}不存在`);
  if (bill.isManualSet) refuse(400, '该单据已被设为合格');
  // The state admits one kind of step at a time, which also stops a second submission: the first
  // has already moved the bill on. A submitted step can't be written again.
  if (bill.qcState !== (isRepair ? 'unrectified' : 'unreviewed') || (known && !known.isStaged))
    refuse(400, `${NAMES[billType]}已存在，请勿重复提交！`);
  if (isCommit && !isRepair) checkReview(body);
  if (isCommit) refuseLateAnswer(call, bill, billType);

  // A draft keeps its id when it is saved again or submitted.
  const id = known?.id ?? nextStepId(bill);
  const step = { ...toStep(call, billType, id), inspectionId: bill.id, isStaged: !isCommit };
  // A phone that was offline submits without knowing of the draft, which must not turn up in the next round.
  const isDropped = (other: Step) => isCommit && isOwnDraft(call, billType)(other);
  const others = (bill.steps ?? []).filter(other => other.id !== step.id && !isDropped(other));
  // The step goes to the end, even if it was a draft before, which keeps submitted steps in order
  // for `refuseLateAnswer` and the charts. Saving a draft touches neither the state nor
  // `updateTime`, so the bill doesn't move up in the lists.
  const updated = billsOf(records, kind).update(bill.id, {
    steps: [...others, step],
    ...(isCommit && { ...changesBy(step), updateTime: Date.now() }),
  });
  if (isCommit) announce(call, kind, updated);
  return { id: step.id, code: bill.code };
};

export const deleteStep = (call: Call, kind: BillKind, billType: StepType) => {
  const id = Number(call.params.step);
  const bill = findBillOfStep(call, kind, id);
  const step = bill.steps?.find(known => known.id === id) ?? refuse(404, `${NAMES[billType]}不存在`);
  // Only the person who wrote the draft may delete it; standing in for him is not enough here.
  if (!isUser(step.handlerId, call.caller)) refuse(403, '您没有操作权限');
  if (!step.isStaged) refuse(400, `只能删除待提交的${NAMES[billType]}`);
  billsOf(call.records, kind).update(bill.id, { steps: bill.steps?.filter(known => known !== step) });
  return { id };
};

/** What the asking user has kept for later of a bill, if anything. */
export const findStagedStep = (call: Call, kind: BillKind, billType: StepType) => {
  const bill = findBill(call, kind, call.query.get('inspectionId') ?? '');
  const step = bill.steps?.find(isOwnDraft(call, billType));
  return step && { ...step, projectId: call.scope.projectId };
};

/** Hands a rectification to further people of the unit that is responsible for it. */
export const assignRectification = (call: Call, kind: BillKind) => {
  const { records, scope, body } = call;
  requireFields(body, 'inspectionId', 'assignmentUsers');
  const bill = findBill(call, kind, body.inspectionId);
  requireRectifier(call, kind, bill);
  if (bill.qcState !== 'unrectified') refuse(400, '该单据不需要整改');
  // Ids may arrive as numbers or as text, hence the conversions below. One person who is not an
  // active member of the unit makes the whole request fail.
  const users = body.assignmentUsers as NonNullable<Bill['assignmentUsers']>;
  const members = membersOf(records, scope, Number(bill.constructionCompanyId));
  if (
    !users.every(({ userIdTo }) =>
      members.some(({ userId, active }) => active && userId === Number(userIdTo)),
    )
  )
    refuse(400, '只能分派给责任单位的人员');
  // Tests earlier assignments: those named again give way to the new entry. With 5 and 7 assigned
  // before and 7 and 8 sent, the result is 5, 7, 8.
  const isNew = ({ userIdTo }: { userIdTo: number | string }) =>
    !users.some(user => Number(user.userIdTo) === Number(userIdTo));
  const updated = billsOf(records, kind).update(bill.id, {
    assignmentUsers: [...(bill.assignmentUsers ?? []).filter(isNew), ...users],
    updateTime: Date.now(),
  });
  // Tells everybody named in this request, but not those who were assigned earlier and are not
  // named again.
  askToAct(
    call,
    kind,
    updated,
    ['整改通知', '有一项整改任务分派给您'],
    users.map(({ userIdTo }) => Number(userIdTo)),
  );
  return { id: bill.id };
};
