/*
 * Checks how choices of places depend on each other: which groups are offered, what a flip drops
 * and how a choice is put into words. The cases share one plan of two projects in which names of
 * stages and segments repeat, so prefixed names can be told from plain ones.
 */
import type { PlanProject } from '@/api/plan';
import { type Choices, describeChoices, flipChoice, listPlaceGroups } from './choices';

/**
 * This segment stands under stages 1001 and 2001, so choosing both must offer it twice, each time
 * with project and stage before its name.
 */
const segments = [{ id: 1, name: '一标段' }];
const projects: PlanProject[] = [
  {
    projectName: '滨江花园',
    stages: [
      { id: 1001, name: '一期', segments },
      { id: 1002, name: '二期', segments: [] },
    ],
  },
  { projectName: '示范广场', stages: [{ id: 2001, name: '一期', segments }] },
];

it.each<[Choices, string[][]]>([
  [
    {},
    [
      ['滨江花园', '示范广场'],
      ['滨江花园 一期', '滨江花园 二期', '示范广场 一期'],
    ],
  ],
  [
    { projects: ['滨江花园'] },
    [
      ['滨江花园', '示范广场'],
      ['一期', '二期'],
    ],
  ],
  [{ projects: ['滨江花园'], stages: [1001] }, [['滨江花园', '示范广场'], ['一期', '二期'], ['一标段']]],
  [
    { stages: [1001, 2001] },
    [
      ['滨江花园', '示范广场'],
      ['滨江花园 一期', '滨江花园 二期', '示范广场 一期'],
      ['滨江花园 一期 一标段', '示范广场 一期 一标段'],
    ],
  ],
])('with %j offers %j', (chosen, names) => {
  const groups = listPlaceGroups(projects, chosen);
  expect(groups.map(({ options }) => options.map(({ name }) => name))).toEqual(names);
});

it('drops the stages when another project is chosen', () => {
  const stage = flipChoice(flipChoice({}, 'projects', '滨江花园'), 'stages', 1001);
  // The project is chosen too, but the stage within it says more, so only the stage is named.
  expect(describeChoices(listPlaceGroups(projects, stage), stage)).toBe('一期');
  const both = flipChoice(stage, 'projects', '示范广场');
  expect(both.stages).toEqual([]);
  expect(describeChoices(listPlaceGroups(projects, both), both)).toBe('滨江花园、示范广场');
  expect(describeChoices(listPlaceGroups(projects, {}), {})).toBeUndefined();
});

it('names what was chosen in each of two groups that narrow the steps together', () => {
  const groups = [
    { key: 'responsibleDepts', name: '责任部门', options: [{ value: 1, name: '工程管理部' }] },
    { key: 'status', name: '节点状态', options: [{ value: 'DELAY_FINISHED', name: '逾期完成' }] },
  ];
  const chosen = { responsibleDepts: [1], status: ['DELAY_FINISHED'] };
  expect(describeChoices(groups, chosen)).toBe('工程管理部 逾期完成');
});
