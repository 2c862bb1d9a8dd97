/*
 * Checks the rules for setting up a measurement bill: what must be chosen, what goes into the
 * request bodies and which items are offered. The cases start from the reducer's initial state and
 * override only the fields that matter to them. Ids are mixed as strings and numbers on purpose in
 * the item cases, since both forms have to match.
 */
import type { BasicInfo } from '../measurementSlices';
import { measurementReducers } from '../measurementSlices';
import { findItemGroups, findItemsFor } from './itemGroups';
import { buildBasicInfoRequestParams, buildPartiesRequestParams, findMissing } from './measurementBuilders';

/**
 * An action that no reducer handles yields the initial state, so the cases follow it when fields
 * are added.
 */
const NOTHING: BasicInfo = measurementReducers.measurementBasicInfo(undefined, { type: '' }).basicInfo;
const owner = { code: 'O', name: '建设方' };
const contractor = { code: 'C', name: '施工方' };
const areaInfo = { selectedBuilding: { id: 5, name: '1#楼' }, selectedFloor: { id: 51, name: '1层' } };
const selectedItems = [{ id: 1, name: '垂直度' }];

// In the second case the user's own party is enough, and a building without a floor is reported as
// a missing floor only. The last case does without own parties because one was selected.
it.each<[fields: Partial<BasicInfo>, message: string | null]>([
  [{}, '您还未选择实测参与方、实测区域、实测细项!'],
  [
    { userParticipant: [owner], areaInfo: { selectedBuilding: areaInfo.selectedBuilding }, selectedItems },
    '您还未选择实测区域—楼层!',
  ],
  [{ selectedParticipants: [owner], areaInfo, selectedItems }, null],
])('of %j is missing: %s', (fields, message) => {
  expect(findMissing({ ...NOTHING, ...fields })).toBe(message);
});

it('sends each party once, and no keys for what was not chosen', () => {
  const { baseInfo } = buildBasicInfoRequestParams({
    ...NOTHING,
    areaInfo,
    selectedItems,
    userParticipant: [owner],
    selectedParticipants: [contractor, owner],
  });
  // The round trip through JSON drops keys whose value is undefined, such as partialId here. The
  // owner comes first, although it was selected last, because the user's own parties are merged
  // before the selected ones.
  expect(JSON.parse(JSON.stringify(baseInfo))).toEqual({
    deptTypes: [owner, contractor],
    buildingId: 5,
    buildingName: '1#楼',
    floorId: 51,
    floorName: '1层',
    items: [{ itemId: 1, itemName: '垂直度' }],
    projectId: expect.any(String),
    projectName: expect.any(String),
    inspectionCompanyId: 1234,
    inspectionCompanyName: '测试单位',
  });
});

it('changes the parties of a bill and nothing else of its set-up', () => {
  // The inspection company differs from the default of new bills, which shows that the bill's own
  // values win.
  const place = {
    buildingId: 5,
    floorId: 51,
    partialId: 1,
    elementId: '7',
    drawingStrovaFileId: 9,
    inspectionCompanyId: 1,
    inspectionCompanyName: '监理公司甲',
  };
  const items = [{ itemId: 1, itemName: '垂直度', isOk: true, measurementRecords: [] }];
  expect(buildPartiesRequestParams({ ...place, id: 9001, items }, [owner]).baseInfo).toMatchObject({
    ...place,
    deptTypes: [owner],
    items: [{ itemId: 1, itemName: '垂直度' }],
  });
});

it('offers the items of a part of the works, of one type of element or of any', () => {
  const item = (id: number, ...types: (string | number)[]) => ({
    id,
    name: `${id}`,
    elementTypes: types.map(elementTypeId => ({ elementTypeId: elementTypeId as string })),
  });
  const nodes = [
    { id: 1, name: '主体结构', hasContent: false },
    { id: 2, name: '柱与墙', parentId: 1, hasContent: true, items: [item(21, 'a'), item(22, 'b', 7)] },
    { id: 3, name: '梁与板', parentId: 1, hasContent: true },
    { id: 4, name: '墙面', parentId: 9, hasContent: true, items: [item(41, 'a')] },
  ];
  const idsOf = (type?: string) =>
    findItemGroups(nodes, '1', type).map(({ items }) => items.map(({ id }) => id));
  // One inner list for each group under part 1. The group without items stays as an empty list,
  // the group under part 9 is left out, and '7' finds the type stored as the number 7.
  expect([idsOf(), idsOf('a'), idsOf('7')]).toEqual([
    [[21, 22], []],
    [[21], []],
    [[22], []],
  ]);
  expect(findItemsFor(nodes, 1, 'b').map(({ id }) => id)).toEqual([22]);
  expect(findItemsFor(nodes, 1, undefined)).toEqual([]);
});
