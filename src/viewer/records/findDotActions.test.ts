/*
 * Checks which actions a tapped dot offers and which page they open. Each case signs in with a set
 * of rights, calls `findDotActions` and compares either the joined texts or the call of
 * `storage.pushNext`, which is replaced so that nothing is really opened. The cases for drafts
 * also set the network mode and what the device's own store returns.
 */
import type { BillListRow } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { QC_STATE_Q_EDIT_SAVE, QC_STATE_Q_EDIT_SUBMIT } from '@/framework/constants';
import { QualityOfflineStore } from '@/offline/bills/QualityOfflineStore';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import type { RecordFeature } from '@/services/bimPages';
import { findDotActions } from './findDotActions';
import type { RecordDot } from './recordDots';

const ME = 501;
const OTHER = 502;

/**
 * The rights each target gets when a case names it. The keys lack the prefix that `signIn` puts
 * before them.
 */
const RIGHTS: Record<string, string[]> = {
  Quality_Check: ['BrowseAll'],
  Quality_Rectification: ['ModifyGrant'],
  Quality_Risk: ['ModifySelf'],
  Safety_Check: ['BrowseAll'],
  Safety_Rectification: ['ModifyGrant'],
  Safety_Review: ['ModifySelf'],
  Measurement_Check: ['BrowseAll'],
  Measurement_Rectification: ['ModifyGrant'],
  Quality_Facility: ['BrowseAll'],
};

/**
 * Empties the storage first, so that rights from the case before can't add actions to this one.
 */
const signIn = (targets: string[]) => {
  storage.resetData();
  storage.saveTenant(ME);
  for (const target of targets) storage.setActionRights(`Domvale_Integration_${target}`, RIGHTS[target]);
};

/**
 * Waits for a rectification by the signed-in user; `inspected` below waits for a review by the
 * same user. Cases change one field at a time to see an action go or stay.
 */
const asked = { qcState: 'unrectified', responsibleUserId: ME };
const inspected = { qcState: 'unreviewed', inspectionUserId: ME };
const ALL = Object.keys(RIGHTS);

// The texts are joined by spaces in the order offered, step before detail, and an empty string
// means no action. In the second row the right to rectify belongs to safety, so a quality dot
// offers the detail only.
it.each<[RecordFeature, RecordDot, rights: string[], texts: string]>([
  ['QUALITY', asked, ALL, '新建整改单 查看详情'],
  ['QUALITY', asked, ['Quality_Check', 'Safety_Rectification'], '查看详情'],
  ['QUALITY', { ...asked, qcState: 'delayed' }, ['Quality_Rectification'], '新建整改单'],
  ['QUALITY', inspected, ALL, '复查 查看详情'],
  ['QUALITY', { ...inspected, inspectionUserId: OTHER }, ALL, '查看详情'],
  ['QUALITY', { ...inspected, inspectionUserId: OTHER, isCc: true }, ALL, '复查 查看详情'],
  ['SECURITY', asked, ['Safety_Rectification'], '新建整改单'],
  ['SECURITY', inspected, ['Safety_Review'], '复查'],
  ['SECURITY', { qcState: 'reviewed', responsibleUserId: ME, inspectionUserId: ME }, ALL, '查看详情'],
  ['MEASUREMENT', asked, ALL, '查看详情'],
  ['EQUIPMENT', { facilityId: 1, committed: true }, ALL, '查看详情'],
  ['EQUIPMENT', { facilityId: 1, committed: true }, ['Quality_Check'], ''],
])('a tap on a dot of %s, %j, offers with %j: "%s"', (feature, dot, rights, texts) => {
  signIn(rights);
  expect(
    findDotActions(feature, dot)
      .map(({ text }) => text)
      .join(' '),
  ).toBe(texts);
});

it('opens the review of the very bill above the model', () => {
  signIn(ALL);
  const push = jest.spyOn(storage, 'pushNext').mockReturnValue();
  const navigation = {} as Navigation;
  const dot = { ...inspected, inspectionId: 7, inspectionType: 'acceptance' };
  // The first action is the step, because the detail is added after it.
  findDotActions('SECURITY', dot)[0].open(navigation);
  const params = { qualityCheckListId: 7, createType: 1, inspectionType: 'acceptance' };
  expect(push).toHaveBeenCalledWith(navigation, 'SafetyNewReviewPage', params);
});

const draft = { qcState: 'staged', inspectionUserId: ME };
/**
 * A constant of its own so that the row below can use the short form.
 */
const isRefused = true;

it.each<[string, RecordDot, here: Partial<BillListRow> | undefined, isOnline: boolean, page: string]>([
  ["one's own draft", draft, undefined, true, 'NewPage'],
  ['a draft that is not on this device', draft, undefined, false, 'QualityDetailPage'],
  ['a draft that was changed here', draft, { qcState: QC_STATE_Q_EDIT_SAVE }, false, 'NewPage'],
  ['a draft that waits here', draft, { qcState: QC_STATE_Q_EDIT_SUBMIT }, true, 'QualityDetailPage'],
  ['a refused draft', draft, { qcState: QC_STATE_Q_EDIT_SUBMIT, isRefused }, false, 'NewPage'],
  ['the draft of somebody else', { ...draft, inspectionUserId: OTHER }, undefined, true, 'QualityDetailPage'],
  ['a bill', inspected, undefined, true, 'QualityDetailPage'],
])('查看详情 of %s opens its page', async (_case, dot, here, isOnline, page) => {
  signIn(ALL);
  OfflineStateUtil.setMode(isOnline);
  // `signIn` gave this target only 'BrowseAll'; the draft cases need the right to modify one's own
  // bills as well.
  storage.setActionRights('Domvale_Integration_Quality_Check', ['BrowseAll', 'ModifySelf']);
  // Without `here` the store finds nothing and the bill is made from the dot. Otherwise the row
  // found on the device is used, with `here` laid over the defaults.
  const content = here ? [{ id: 7, creatorId: ME, ...here }] : [];
  jest.spyOn(QualityOfflineStore.prototype, 'queryList').mockResolvedValue({ content, last: true });
  const push = jest.spyOn(storage, 'pushNext').mockReturnValue();
  const actions = findDotActions('QUALITY', { ...dot, inspectionId: 7, inspectionType: 'inspection' });
  // The detail is the last action. Its `open` returns a promise although the type says void, and
  // without the await the expectation would run before the page is pushed.
  await actions.at(-1)?.open({} as Navigation);
  // Only the id is compared, since the other fields differ with the source of the bill.
  const value = expect.objectContaining({ id: 7 });
  // Looks at the last call only, so calls from earlier cases don't matter.
  expect(push).toHaveBeenLastCalledWith(null, page, { item: { value } });
});
