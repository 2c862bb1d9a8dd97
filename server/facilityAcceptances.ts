/*
 * Leads the acceptance of a material from state to state. The table STEPS holds for each step the
 * state it starts from, the field that names its actor and the state that follows; the functions
 * below all read it. Nothing is stored here: takeStep checks the state and the actor, then returns
 * the changes for its caller to apply to the bill.
 */
import type { AttachmentRef } from './attachments';
import type { Caller } from './auth';
import { standsInFor } from './colleagues';
import { refuse } from './refuse';

/**
 * No step starts from "accepted", "tested" or "exit": a bill ends there.
 */
export type FacilityState =
  'unaccept' | 'unconfirm' | 'untest' | 'testing' | 'unretest' | 'retesting' | 'accepted' | 'tested' | 'exit';

interface Step {
  files?: AttachmentRef[];
  qualified?: boolean;
  createTime: number;
}

/** The entry of a material: each party adds its step, and the state says whose turn is next. */
export interface FacilityAcceptance {
  name: string;
  qcState: FacilityState;
  createTime: number;
  updateTime: number;
  creatorId: number;
  creatorName: string;
  approachDate: number;
  segmentId?: number;
  supervisorUserId?: number;
  ownerUserId?: number;
  /** Who brings the samples; named by the supervisor. */
  sendUserId?: number;
  notificationUsers?: { userId: number; userName?: string }[];
  /**
   * The needTest noted here is read again at the owner's step, whose body need not repeat it.
   */
  supervisorConfirmInfo?: Step & { needTest: boolean; sendUserId?: number | string; sendUserName?: string };
  ownerConfirmInfo?: Step;
  testInfo?: Step;
  testReportInfo?: Step;
  retestInfo?: Step;
  retestReportInfo?: Step;
  [field: string]: unknown;
}

type Next = (result: { qualified: boolean; needTest: boolean; hasOwner: boolean }) => FacilityState;

export type StepName =
  | 'supervisorConfirmInfo'
  | 'ownerConfirmInfo'
  | 'testInfo'
  | 'testReportInfo'
  | 'retestInfo'
  | 'retestReportInfo';

/** Which step a state waits for, who takes it, and where it leads. */
const STEPS: Record<
  StepName,
  { state: FacilityState; actor: 'supervisorUserId' | 'ownerUserId' | 'sendUserId'; next: Next }
> = {
  supervisorConfirmInfo: {
    state: 'unaccept',
    actor: 'supervisorUserId',
    // An owner confirms before any test. With qualified, needTest and hasOwner all true the bill
    // goes to "unconfirm", and only the owner's step leads on to "untest".
    next: ({ qualified, needTest, hasOwner }) => {
      if (!qualified) return 'exit';
      if (hasOwner) return 'unconfirm';
      return needTest ? 'untest' : 'accepted';
    },
  },
  ownerConfirmInfo: {
    state: 'unconfirm',
    actor: 'ownerUserId',
    next: ({ qualified, needTest }) => {
      if (!qualified) return 'exit';
      return needTest ? 'untest' : 'accepted';
    },
  },
  testInfo: { state: 'untest', actor: 'sendUserId', next: () => 'testing' },
  testReportInfo: {
    state: 'testing',
    actor: 'supervisorUserId',
    // A first failed report opens a retest; a failed retest report ends the bill with "exit".
    next: ({ qualified }) => (qualified ? 'tested' : 'unretest'),
  },
  retestInfo: { state: 'unretest', actor: 'sendUserId', next: () => 'retesting' },
  retestReportInfo: {
    state: 'retesting',
    actor: 'supervisorUserId',
    next: ({ qualified }) => (qualified ? 'tested' : 'exit'),
  },
};

/** Who stands in for a colleague finds himself named: the app offers a step to nobody else. */
export const nameStandIn = <Bill extends FacilityAcceptance>(bill: Bill, caller: Caller): Bill => {
  const actors = Object.values(STEPS).filter(({ actor }) => standsInFor(caller, bill[actor]));
  return { ...bill, ...Object.fromEntries(actors.map(({ actor }) => [actor, caller.id])) };
};

/**
 * A missing actor becomes NaN, which equals no id, so it is nobody's turn.
 */
export const isTurnOf = (bill: FacilityAcceptance, userId: number): boolean =>
  Object.values(STEPS).some(({ state, actor }) => state === bill.qcState && Number(bill[actor]) === userId);

/** The changes that a step makes to its bill. */
export const takeStep = (
  bill: FacilityAcceptance,
  name: StepName,
  caller: Caller,
  body: Record<string, unknown>,
): Partial<FacilityAcceptance> => {
  const { state, actor, next } = STEPS[name];
  // Checked before the actor, so a step that comes too late is told of the changed state, whoever
  // sends it.
  if (bill.qcState !== state) refuse(400, '单据状态已变化，请刷新后重试');
  if (Number(bill[actor]) !== caller.id) refuse(403, '您没有操作权限');
  const { acceptanceId: _id, sendOrder: _order, ...fields } = body;
  // A needTest in the body goes first, even if it is false; otherwise the supervisor's earlier
  // answer holds.
  const needTest = !!(fields.needTest ?? bill.supervisorConfirmInfo?.needTest);
  // Only a literal true counts as qualified: the text "true" or a missing field takes the failing
  // path. A sendUserId is also copied to the bill as a number, because STEPS looks for the sender
  // there.
  return {
    [name]: { ...fields, createTime: Date.now() },
    qcState: next({ qualified: fields.qualified === true, needTest, hasOwner: !!bill.ownerUserId }),
    updateTime: Date.now(),
    ...(fields.sendUserId ? { sendUserId: Number(fields.sendUserId) } : {}),
  };
};
