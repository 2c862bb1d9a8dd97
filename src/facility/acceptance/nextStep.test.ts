/*
 * Checks for each state who is offered a step on the bill, and which page opens with which
 * parameters. Each person named on the bill signs in in turn, so a step offered to the wrong one
 * would show as well. At the end the right person signs in with another right and must be offered
 * nothing.
 */
import type { FacilityBill } from '@/api/facility';
import { storage } from '@/core/storage';
import { findNextStep } from './nextStep';

const PEOPLE = { supervisorUserId: 501, ownerUserId: 504, sendUserId: 505 };
const bill = (qcState: string): FacilityBill => ({ id: 7, name: '螺纹钢', qcState, ...PEOPLE });

/**
 * Clears the stored data first, so that neither the person nor the rights of the previous sign-in
 * remain. The id saved as the tenant is the one that the bill's people are compared with.
 */
const signIn = (userId: number, right = 'ModifyGrant') => {
  storage.resetData();
  storage.saveTenant(userId);
  storage.saveProject(1001, '滨江一期');
  storage.setActionRightsAll(1001, { Domvale_Integration_Quality_Facility: [right] });
};

it.each<[state: string, userId: number | null, text: string, page: string, params: object]>([
  ['unaccept', 501, '进场验收', 'FacilityAcceptancePage', { id: 7, acceptanceType: 'JLDW' }],
  ['unconfirm', 504, '验收确认', 'FacilityAcceptancePage', { id: 7, acceptanceType: 'JSDW' }],
  ['untest', 505, '取样送检', 'FacilityTestPage', { acceptanceId: 7, qcState: 'untest' }],
  ['testing', 501, '报告结果', 'FacilityReportPage', { acceptanceId: 7, qcState: 'testing' }],
  ['unretest', 505, '取样复检', 'FacilityTestPage', { acceptanceId: 7, qcState: 'unretest' }],
  ['retesting', 501, '报告结果', 'FacilityReportPage', { acceptanceId: 7, qcState: 'retesting' }],
  ['accepted', null, '', '', {}],
  ['tested', null, '', '', {}],
  ['exit', null, '', '', {}],
])('leads from "%s" only the person %s on', (state, userId, text, page, params) => {
  // Replaced by a mock, so that no page opens and the call can be examined.
  const pushNext = jest.spyOn(storage, 'pushNext').mockReturnValue();
  const offered = Object.values(PEOPLE).filter(id => {
    signIn(id);
    return findNextStep(bill(state));
  });
  // A null in the table stands for a state that leads nobody on. Then the list must be empty, and
  // there is no page to check.
  expect(offered).toEqual(userId === null ? [] : [userId]);
  if (userId === null) return;
  signIn(userId);
  const step = findNextStep(bill(state));
  step?.open(null);
  expect(step?.text).toBe(text);
  expect(pushNext).toHaveBeenCalledWith(null, page, params);
  signIn(userId, 'ModifySelf');
  expect(findNextStep(bill(state))).toBeUndefined();
});
