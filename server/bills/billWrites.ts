/*
 * Creates, edits, submits and deletes bills, and sends the messages that follow from a change.
 * Form fields are stripped of what the server decides, then merged with the bill's own values and,
 * on submission, with the result of `commitFields`, which refuses incomplete forms before anything
 * is stored. After storing, `announce` informs people about submitted bills. `findBill`,
 * `askToAct` and `announceStep` also serve the later steps of a bill.
 */
import { findActors } from '../colleagues';
import { omit, pick } from '../fields';
import { sendMessage } from '../messages';
import { activeIdsOf, postOf, unitsOf } from '../organisation';
import type { Fields, Stored } from '../records';
import { refuse } from '../refuse';
import { may, requireRight } from '../rights';
import { type Call, requireFields } from '../routing';
import { type Bill, type BillState, type BillType, billsOf, isOverdue, isUser } from './Bill';
import type { BillKind } from './BillKind';

/** Whatever a form or a replay sends under these names, the server knows better. */
const SERVER_FIELDS = [
  'id',
  'inspectId',
  'code',
  'qcState',
  'committed',
  'inspectionType',
  'projectId',
  'creatorId',
  'creatorName',
  'inspectionUserId',
  'inspectionUserTitle',
  'inspectionDate',
  'createTime',
  'updateTime',
  'commitTime',
  'steps',
  'assignmentUsers',
  'isCc',
  'isRectificationAssignment',
  'isManualSet',
  'manualSetUserId',
  'manualSetUserName',
  'manualSetTime',
];

/**
 * Removes the server's fields from what was sent. Without it a form could set its own state or
 * creator, so a new field that the server decides belongs in the list above.
 */
const formFieldsOf = (body: Fields): Fields => omit(body, SERVER_FIELDS);

export const findBill = ({ records, scope }: Call, kind: BillKind, id: number | string): Stored<Bill> =>
  billsOf(records, kind).get(id, scope) ?? refuse(404, '单据不存在或已被删除');

export const refusePastDeadline = (deadline: unknown): void => {
  if (isOverdue(Number(deadline))) refuse(400, '整改时限不能早于当天');
};

/**
 * Practices come first because they end as reviewed even if the form asks for rectification.
 * Otherwise that wish wins, and only then does the type matter: an acceptance is 'accepted', an
 * inspection 'reviewed'.
 */
const stateAfterCommit = (type: BillType, body: Fields): BillState => {
  if (type === 'practice') return 'reviewed';
  if (body.needRectification) return 'unrectified';
  return type === 'acceptance' ? 'accepted' : 'reviewed';
};

/** Somebody has to repair it. */
const requireMember = ({ records, scope }: Call, id: unknown) => {
  if (!activeIdsOf(records, scope).has(Number(id))) refuse(400, '所选责任人已不在项目中');
  // It is enough that somebody can act for the chosen person; he need not hold the right himself.
  if (findActors(records, scope, id).length === 0) refuse(400, '该人员没有整改权限');
};

const commitFields = (call: Call, kind: BillKind, type: BillType): Partial<Bill> => {
  const { body } = call;
  requireFields(body, kind.mainField);
  // A kind's own rule takes precedence over the general one. The person and the deadline are
  // demanded only when the resulting state is 'unrectified'.
  const qcState = kind.stateAfterCommit?.(body) ?? stateAfterCommit(type, body);
  if (qcState === 'unrectified') {
    requireFields(body, 'responsibleUserId', 'lastRectificationDate');
    refusePastDeadline(body.lastRectificationDate);
    requireMember(call, body.responsibleUserId);
  }
  return { qcState, committed: true, commitTime: Date.now() };
};

type News = [title: string, text: string];

const notify = (
  { records, scope, caller }: Call,
  kind: BillKind,
  bill: Stored<Bill>,
  [title, text]: News,
  userIds: (number | string | undefined)[],
): void =>
  sendMessage(records, scope, caller, userIds.map(Number), {
    messageType: 'NOTIFICATION',
    title,
    text: `${text}（${bill.code}）`,
    targetType: kind.name,
    targetId: bill.id,
    link: { module: bill.inspectionType },
  });

/** Whoever may only look can do the work, but not fill in its form. */
export const askToAct = (
  call: Call,
  kind: BillKind,
  bill: Stored<Bill>,
  [title, text]: News,
  userIds: number[],
): void => {
  // `findActors` may name colleagues who act in someone's place, so finding somebody is not
  // enough: the person must be among them to get the plain message.
  const mayAct = (id: number) => findActors(call.records, call.scope, id).includes(id);
  notify(call, kind, bill, [title, text], userIds.filter(mayAct));
  const onlyLook = userIds.filter(id => !mayAct(id));
  notify(call, kind, bill, [title, `${text}，须由有权限的同事提交`], onlyLook);
};

/** Asks whoever has to act, if anybody, and tells all others to whom the bill is copied. */
export const announceStep = (
  call: Call,
  kind: BillKind,
  bill: Stored<Bill>,
  text: string,
  asked?: { userIds: (number | string | undefined)[]; news: News },
): void => {
  // Widens each person to those who can act for him. The set below keeps someone who is reached
  // twice from being asked twice, and without `asked` the list is empty.
  const withActors = (id?: number | string) => [Number(id), ...findActors(call.records, call.scope, id)];
  const askedIds = [...new Set(asked?.userIds.flatMap(withActors))];
  if (asked) askToAct(call, kind, bill, asked.news, askedIds);
  // With this flag the copy also goes to the active members of the units of this type, beyond the
  // users named in the bill.
  const units = bill.notifyAllConstructionDept ? unitsOf(call.records, call.scope, ['SGDW']) : [];
  const members = units.flatMap(({ coperationRoles }) => coperationRoles).filter(({ active }) => active);
  const copied = [...(bill.notificationUsers ?? []), ...members].map(({ userId }) => Number(userId));
  // Whoever was asked to act doesn't get the copy as well.
  const others = copied.filter(id => !askedIds.includes(id));
  notify(call, kind, bill, ['抄送通知', text], others);
};

const announce = (call: Call, kind: BillKind, bill: Stored<Bill>) => {
  // Drafts are nobody else's business yet, so creating or editing one sends nothing.
  if (!bill.committed) return;
  const news: News = ['整改通知', '您有一张整改单待处理'];
  const asked = bill.qcState === 'unrectified' ? { userIds: [bill.responsibleUserId], news } : undefined;
  announceStep(call, kind, bill, `${bill.creatorName}抄送给您一张检查单`, asked);
};

const answer = ({ id, code }: Stored<Bill>) => ({ id, code });

/**
 * `now` is a default parameter so that the three times of a new bill are exactly equal.
 */
const newBill = ({ records, scope, caller }: Call, type: BillType, now = Date.now()): Bill => ({
  inspectionType: type,
  code: '',
  qcState: 'staged',
  committed: false,
  creatorId: caller.id,
  creatorName: caller.name,
  inspectionUserId: caller.id,
  inspectionUserTitle: postOf(records, scope, caller),
  inspectionDate: now,
  createTime: now,
  updateTime: now,
});

export const createBill = (call: Call, kind: BillKind, type: BillType, isCommit: boolean) => {
  const { records, scope, caller, body } = call;
  requireRight(caller, kind.targets[type], 'create');
  // Later parts win: the form fills in the new bill, and the fields of submission replace the
  // draft state. A refused submission throws here, before the insert, and leaves no bill behind.
  const fields = {
    ...newBill(call, type),
    ...formFieldsOf(body),
    ...(isCommit && commitFields(call, kind, type)),
  };
  const { id } = billsOf(records, kind).insert(fields, scope);
  // The code contains the id, which exists only after the insert: a quality bill with id 9100
  // becomes ZJ-9100. The message shows the code, so `announce` has to wait for this update.
  const bill = billsOf(records, kind).update(id, { code: `${kind.codePrefix}-${id}` });
  announce(call, kind, bill);
  return answer(bill);
};

export const editBill = (call: Call, kind: BillKind, type: BillType, isCommit: boolean) => {
  const { records, caller, body, params } = call;
  const known = findBill(call, kind, params.bill);
  const isOwn = isUser(known.creatorId, caller);
  requireRight(caller, kind.targets[known.inspectionType], 'edit', { isOwn });
  // Changing the type makes it a bill of another target, for which the right to create is needed
  // besides the right to edit the old one.
  if (type !== known.inspectionType) requireRight(caller, kind.targets[type], 'create');
  if (known.committed) refuse(400, '已提交的单据不允许编辑');
  // Starts from the server's fields of the stored bill, so its id, code and creator survive the
  // edit, and takes everything else from the form.
  const bill = {
    ...(pick(known, SERVER_FIELDS) as Stored<Bill>),
    ...formFieldsOf(body),
    inspectionType: type,
    updateTime: Date.now(),
    ...(isCommit && commitFields(call, kind, type)),
  };
  // A field that the form has cleared is missing in its body, and must not survive from the last one.
  announce(call, kind, billsOf(records, kind).replace(bill));
  return answer(bill);
};

export const deleteBill = (call: Call, kind: BillKind) => {
  const { records, scope, caller, params } = call;
  const bill = billsOf(records, kind).get(params.bill, scope) ?? refuse(400, '非法请求');
  const target = kind.targets[bill.inspectionType];
  requireRight(caller, target, 'delete', { isOwn: isUser(bill.creatorId, caller) });
  // Asks again without regard to ownership. Someone who passed the check above only as the creator
  // can delete drafts, while submitted bills need the full right.
  if (bill.committed && !may(caller, target, 'delete')) refuse(400, '只能删除待提交的单据');
  billsOf(records, kind).remove(bill.id);
  return answer(bill);
};
