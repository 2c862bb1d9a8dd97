/*
 * Checks how the tabs, their counts and the request for waitForTrack change with the isSGDW flag
 * in storage, and how ticked items of the filter pane become a filter. The flag is set before each
 * case, because the tested functions read it when called.
 */
import { features } from '@/core/features';
import { storage } from '@/core/storage';
import { countState, listStateTabs, readFilter, toInventoryFilter } from './listFilter';

/**
 * Each count is a different power of ten, so a sum shows which states went into it: 11100 is
 * unrectified, delayed and unreviewed, 11 is both staged states.
 */
const SUMMARY = ['staged', 'practiceStaged', 'unrectified', 'delayed', 'unreviewed', 'reviewed'].map(
  (qcState, index) => ({ qcState, count: 10 ** index }),
);

it.each([
  [
    'a supervisor',
    false,
    { 全部: 0, 待跟进: 11100, 待提交: 11, 筛选: 0 },
    ['unrectified', 'delayed', 'unreviewed'],
  ],
  ['a construction unit', true, { 全部: 0, 待跟进: 1100, 筛选: 0 }, ['unrectified', 'delayed']],
])('%s has his own tabs and counts', (_, isSGDW, counts, followed) => {
  storage.setIsSGDW(isSGDW);
  expect(
    Object.fromEntries(listStateTabs().map(({ name, state }) => [name, countState(state, SUMMARY)])),
  ).toEqual(counts);
  expect(toInventoryFilter('waitForTrack')?.qcState).toEqual(followed);
});

it('asks for what was chosen in the pane; a closed practice has a name of its own', () => {
  const { groups } = features.listFilterData(() => false);
  for (const { items } of groups)
    for (const item of items)
      item.selected = ['优秀做法', '已关闭', '待整改', '抄送我的'].includes(item.name);
  expect(readFilter({ groups })).toEqual({
    inspectionTypes: ['practice'],
    qcState: ['unrectified', 'reviewed'],
    practiceQcStates: ['unrectified', 'practiceReviewed'],
    sources: ['CC'],
  });
});
