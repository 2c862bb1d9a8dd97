import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { RecordFeature } from '@/services/bimPages';
import { findDotActions } from './findDotActions';
import type { RecordDot } from './recordDots';

const ME = 501;
const OTHER = 502;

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

const signIn = (targets: string[]) => {
  storage.resetData();
  storage.saveTenant(ME);
  for (const target of targets) storage.setActionRights(`Domvale_Integration_${target}`, RIGHTS[target]);
};

const asked = { qcState: 'unrectified', responsibleUserId: ME };
const inspected = { qcState: 'unreviewed', inspectionUserId: ME };
const ALL = Object.keys(RIGHTS);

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
  findDotActions('SECURITY', dot)[0].open(navigation);
  const params = { qualityCheckListId: 7, createType: 1, inspectionType: 'acceptance' };
  expect(push).toHaveBeenCalledWith(navigation, 'SafetyNewReviewPage', params);
});
