/*
 * Checks which actions a quality bill offers in the list, and whether a tap opens it in the form,
 * for combinations of state, ownership and rights. For each table row, grant rewrites the stored
 * user, project and rights, and then the two functions under test read the bill. They are given
 * only the kind and the row, so user and rights must be in storage before they are called.
 */
import { findRowActions, isEditable } from '@/bills/list/rowActions';
import type { BillListRow } from '@/core/billTypes';
import { storage } from '@/core/storage';
import { QC_STATE_Q_NEW_SAVE, QC_STATE_Q_NEW_SUBMIT } from '@/framework/constants';
import { qualityList } from './qualityList';

const ME = 501;
const OTHER = 502;

/**
 * Short names for the table below, each standing for one target and one right on it.
 */
const RIGHTS: Record<string, [target: string, right: string]> = {
  create: ['Domvale_Integration_Quality_Check', 'ModifySelf'],
  deleteOwn: ['Domvale_Integration_Quality_Check', 'DeleteSelf'],
  deleteAll: ['Domvale_Integration_Quality_Check', 'DeleteAll'],
  rectify: ['Domvale_Integration_Quality_Rectification', 'ModifyGrant'],
  review: ['Domvale_Integration_Quality_Risk', 'ModifySelf'],
};

const grant = (names: string) => {
  const rights = new Map<string, string[]>();
  // Splitting a text without names still yields one blank entry, for which RIGHTS has no pair to
  // destructure.
  for (const name of names.split(' ').filter(Boolean)) {
    const [target, right] = RIGHTS[name];
    // Rights on the same target are collected, not replaced: "create deleteOwn" ends as one target
    // with ModifySelf and DeleteSelf.
    rights.set(target, [...(rights.get(target) ?? []), right]);
  }
  // Clearing comes first, or rights from the previous table row would still count.
  storage.resetData();
  storage.saveTenant(ME);
  storage.saveProject(1001, '滨江一期');
  storage.setActionRightsAll(1001, Object.fromEntries(rights));
};

const mine = { creatorId: ME };
const foreign = { creatorId: OTHER };

// The rows come in near pairs that differ in one condition. A staged bill of one's own needs
// "create" to be submitted, while one with state QC_STATE_Q_NEW_SAVE needs no right. A refused
// rectification loses the action that the same bill offers otherwise. The last two columns are
// independent: a foreign bill with state QC_STATE_Q_NEW_SAVE offers nothing and still counts as
// editable.
it.each<[state: string, bill: Partial<BillListRow>, rights: string, actions: string, opensForm: boolean]>([
  ['staged', mine, 'create deleteOwn', 'submit delete', true],
  ['staged', mine, 'deleteOwn', 'delete', false],
  ['staged', foreign, 'create deleteAll', '', false],
  ['unrectified', { ...foreign, responsibleUserId: ME }, 'rectify', 'rectify', false],
  ['delayed', { ...foreign, isRectificationAssignment: true }, 'rectify deleteAll', 'rectify delete', false],
  ['unrectified', { ...mine, responsibleUserId: OTHER }, 'rectify deleteOwn', '', false],
  ['unrectified', { ...foreign, responsibleUserId: ME }, '', '', false],
  ['unreviewed', mine, 'review', 'review', false],
  ['unreviewed', { ...foreign, isCc: true }, 'review', 'review', false],
  ['unreviewed', foreign, 'review deleteAll', 'delete', false],
  ['reviewed', mine, 'create deleteOwn review', '', false],
  ['accepted', foreign, 'deleteAll', 'delete', false],
  [QC_STATE_Q_NEW_SAVE, mine, '', 'submit delete', true],
  [QC_STATE_Q_NEW_SAVE, foreign, 'create deleteAll', '', true],
  [QC_STATE_Q_NEW_SUBMIT, mine, 'create', '', false],
  [QC_STATE_Q_NEW_SUBMIT, { ...mine, isRefused: true }, '', 'submit delete', true],
  ['unrectified', { ...foreign, responsibleUserId: ME, isRefused: true }, 'rectify', '', false],
])(
  'a bill in state %s, %j, offers with the rights "%s": "%s"',
  (qcState, bill, rights, actions, opensForm) => {
    grant(rights);
    // The bill is spread last, so a table row can add or override any field.
    const row = { id: 1, inspectionType: 'inspection', qcState, ...bill };
    // Joining makes the order of the actions part of the check, and no actions become an empty
    // text.
    expect(findRowActions(qualityList, row).join(' ')).toBe(actions);
    expect(isEditable(qualityList, row)).toBe(opensForm);
  },
);
