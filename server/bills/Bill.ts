import type { Caller } from '../auth';
import { standsInFor } from '../colleagues';
import { startOfDay } from '../period';
import type { Fields, Records, Stored } from '../records';
import type { Call } from '../routing';

export const BILL_TYPES = ['inspection', 'acceptance', 'practice'] as const;
export type BillType = (typeof BILL_TYPES)[number];

/** Past its deadline an unrectified bill is answered as "delayed". */
export type BillState =
  'staged' | 'unrectified' | 'unreviewed' | 'reviewed' | 'accepted' | 'qualified' | 'unqualified';

export type StepType = '整改' | '复查';

export interface Step {
  id: number;
  billType: StepType;
  /** Kept for later by its author; no other user sees it. */
  isStaged?: boolean;
  description?: string;
  files?: Fields[];
  handleDate: number;
  commitTime: number;
  handlerId: number;
  handlerName: string;
  handlerTitle: string;
  status?: string;
  needRectification?: boolean;
  lastRectificationDate?: number | null;
  /** What a measurement's review has measured again. */
  items?: Fields[];
  isOk?: boolean | null;
}

/** What the form sent, and what the server knows beside it. */
export interface Bill {
  inspectionType: BillType;
  code: string;
  qcState: BillState;
  committed: boolean;
  description?: string;
  creatorId: number;
  creatorName: string;
  inspectionUserId: number;
  inspectionUserTitle: string;
  inspectionDate: number;
  createTime: number;
  updateTime: number;
  commitTime?: number;
  steps?: Step[];
  assignmentUsers?: { userIdTo: number | string; userNameTo: string }[];
  notificationUsers?: { userId: number | string; userName?: string; [field: string]: unknown }[];
  notifyAllConstructionDept?: boolean;
  responsibleUserId?: number | string;
  needRectification?: boolean;
  lastRectificationDate?: number | null;
  constructionCompanyId?: number | string;
  constructionCompanyName?: string;
  qualityCheckpointId?: number | string;
  qualityCheckpointName?: string;
  flawLevel?: string | null;
  lurkingPerilItems?: { id: number | string; name: string }[];
  lurkingPerilTypeCode?: string;
  // biome-ignore lint/suspicious/noExplicitAny: the form's other fields are only kept and answered.
  [field: string]: any;
}

export const billsOf = (records: Records, kind: { name: string }) => records.of<Bill>(`${kind.name}Bills`);

export const isUser = (userId: number | string | undefined, { id }: Pick<Caller, 'id'>): boolean =>
  Number(userId) === id;

/** While a bill waits for somebody who can't go on with it, his colleagues are asked. */
export const isAssigned = (bill: Bill, caller: Caller): boolean =>
  (bill.assignmentUsers ?? []).some(({ userIdTo }) => isUser(userIdTo, caller)) ||
  (bill.qcState === 'unrectified' && standsInFor(caller, bill.responsibleUserId));

/** A practice can be made known to every construction unit of the project. */
export const isCopiedTo = (bill: Bill, caller: Caller): boolean =>
  (bill.notificationUsers ?? []).some(({ userId }) => isUser(userId, caller)) ||
  (!!bill.notifyAllConstructionDept && caller.unitType === 'SGDW') ||
  (bill.qcState === 'unreviewed' && standsInFor(caller, bill.creatorId));

export const isOverdue = (deadline: number | null | undefined): boolean =>
  !!deadline && deadline < startOfDay(Date.now());

export const stateOf = (bill: Bill): BillState | 'delayed' =>
  bill.qcState === 'unrectified' && isOverdue(bill.lastRectificationDate) ? 'delayed' : bill.qcState;

/** The bill as the asking user sees it, without its steps. */
export const describe = ({ caller, scope }: Call, { steps, ...bill }: Stored<Bill>): Fields => ({
  ...bill,
  projectId: scope.projectId,
  qcState: stateOf(bill as Bill),
  isCc: isCopiedTo(bill as Bill, caller),
  isRectificationAssignment: isAssigned(bill as Bill, caller),
});
