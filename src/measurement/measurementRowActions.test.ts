/*
 * Checks which actions a row offers the author of its bill, state by state, with and without a
 * network, after storage has been given the user, his project and his rights.
 */
import { storage } from '@/core/storage';
import { QC_STATE_MEASUREMENT_QUALIFIED, QC_STATE_REVIEW_NEW_SAVE } from '@/framework/constants';
import { measurementList } from './measurementList';
import { findMeasurementActions } from './measurementRowActions';

const ME = 501;
const target = (name: string) => `Domvale_Integration_Measurement_${name}`;

beforeEach(() => {
  storage.resetData();
  storage.saveTenant(ME);
  storage.saveProject(1001, '滨江一期');
  storage.setActionRightsAll(1001, {
    [target('Check')]: ['ModifySelf', 'DeleteSelf'],
    [target('Review')]: ['ModifySelf'],
    [target('Qualify')]: ['ModifyAll'],
  });
});

// The joined text checks the order as well: 'qualify' stands before what `findRowActions` returns.
// Finished bills offer nothing, although the right to qualify is there.
it.each<[string, string, isOnline?: boolean]>([
  ['staged', 'submit delete'],
  ['unrectified', 'qualify'],
  ['unreviewed', 'qualify review'],
  ['unreviewed', 'qualify review', false],
  // A review that was begun without a network goes on.
  [QC_STATE_REVIEW_NEW_SAVE, 'qualify review'],
  // Only one change of a bill can wait here.
  [QC_STATE_REVIEW_NEW_SAVE, 'review', false],
  ['unqualified', 'qualify'],
  ['qualified', ''],
  [QC_STATE_MEASUREMENT_QUALIFIED, ''],
  ['reviewed', ''],
])('his own bill in state %s offers its author: "%s" (online: %s)', (qcState, actions, isOnline = true) => {
  storage.setOfflineState(isOnline);
  // The creator is the user himself, so that the rights ending in 'Self' apply.
  const bill = { id: 1, inspectionType: 'inspection', qcState, creatorId: ME };
  expect(findMeasurementActions(measurementList, bill).join(' ')).toBe(actions);
});
