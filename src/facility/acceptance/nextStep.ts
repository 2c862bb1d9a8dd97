/*
 * Finds the step that the signed-in user can take on a bill, and opens its page. The state of the
 * bill picks an entry from STEPS, which names the person in charge, the page and the way its
 * parameters are made. findNextStep returns the step only if the user has the right to modify and
 * is that person.
 */
import type { FacilityBill } from '@/api/facility';
import type { Id } from '@/core/billTypes';
import { isMe } from '@/core/isMe';
import type { Navigation, RouteParams } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { isEquipmentModify } from '@/services/rights';

/** Whose acceptance it is. */
export const ACCEPTANCE_TYPES_JLDW = 'JLDW';
const ACCEPTANCE_TYPES_JSDW = 'JSDW';

interface Step {
  text: string;
  /**
   * Names the field of the bill that holds the id of the person in charge; findNextStep compares
   * that id with the user.
   */
  actor: 'supervisorUserId' | 'ownerUserId' | 'sendUserId';
  page: RouteName;
  toParams(id: Id, qcState: string): RouteParams;
}

/**
 * The acceptance page is told whose acceptance it is instead of the state, and gets the bill's id
 * as id.
 */
const accept = (acceptanceType: string) => ({
  page: 'FacilityAcceptancePage' as const,
  toParams: (id: Id) => ({ id, acceptanceType }),
});

/**
 * These pages get the bill's id under the name acceptanceId. They need the state too, as untest
 * and unretest open the same page.
 */
const test = (page: RouteName) => ({
  page,
  toParams: (acceptanceId: Id, qcState: string) => ({ acceptanceId, qcState }),
});

/**
 * Serves both testing and retesting; only the state in the parameters differs.
 */
const report: Step = { text: '报告结果', actor: 'supervisorUserId', ...test('FacilityReportPage') };

/** What each state waits for. */
const STEPS: Record<string, Step | undefined> = {
  unaccept: { text: '进场验收', actor: 'supervisorUserId', ...accept(ACCEPTANCE_TYPES_JLDW) },
  unconfirm: { text: '验收确认', actor: 'ownerUserId', ...accept(ACCEPTANCE_TYPES_JSDW) },
  untest: { text: '取样送检', actor: 'sendUserId', ...test('FacilityTestPage') },
  testing: report,
  unretest: { text: '取样复检', actor: 'sendUserId', ...test('FacilityTestPage') },
  retesting: report,
};

interface NextStep {
  text: string;
  open(navigation: Navigation | null): void;
}

/** The step that the user may take now: only the person whom the bill names for it. */
export const findNextStep = (bill: FacilityBill): NextStep | undefined => {
  // States without an entry, such as accepted, tested and exit, have no step, whoever asks.
  const step = STEPS[bill.qcState];
  if (!step || !isEquipmentModify() || !isMe(bill[step.actor])) return undefined;
  const { text, page, toParams } = step;
  return { text, open: navigation => storage.pushNext(navigation, page, toParams(bill.id, bill.qcState)) };
};
