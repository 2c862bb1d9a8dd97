/*
 * Checks how steps are named by their place and how a flat list of nodes becomes headings followed
 * by their parts.
 */
import type { BuildingPlanNode } from '@/api/plan';
import { listByBuilding, nameSegment } from './nodeGroups';

const makeNode = (changes: Partial<BuildingPlanNode>): BuildingPlanNode => ({
  id: 1,
  name: '',
  state: 'IN_PROGRESS',
  projectId: 1001,
  projectName: '滨江花园',
  projectStageName: '滨江一期',
  segmentId: 1,
  segmentName: '一标段',
  buildingId: 5,
  buildingName: '1#楼',
  ...changes,
});

// An empty project name vanishes together with its separator, but a missing segment keeps its
// place and leaves a trailing underscore.
it.each([
  [{}, '滨江花园_滨江一期_一标段'],
  [{ projectName: '' }, '滨江一期_一标段'],
  [{ segmentName: undefined }, '滨江花园_滨江一期_'],
])('names the place of a step with %j', (changes, name) => {
  expect(nameSegment(makeNode(changes))).toBe(name);
});

/**
 * The parent id is a number here and a string in the next node, yet both must land under one
 * heading.
 */
const pile = makeNode({ id: 11, name: '桩基施工', pid: 1, pname: '地基与基础' });
const slab = makeNode({ id: 12, name: '基础底板浇筑', pid: '1', pname: '地基与基础' });
const base = makeNode({ id: 1, name: '地基', pid: null });
const holes = makeNode({ id: 111, name: '成孔', pid: 11, pname: '桩基施工' });
const elsewhere = makeNode({ id: 21, name: '主体封顶', pid: 2, pname: '主体结构', buildingName: '2#楼' });

// Each row holds the case, the nodes in the order they arrive and the expected names, with "# "
// before a heading. In the interrupted case the slab still joins the pile, although a node of
// another building stands between them.
it.each<[string, BuildingPlanNode[], string[]]>([
  ['parts whose step is not listed', [pile, slab], ['# 地基与基础', '桩基施工', '基础底板浇筑']],
  ['a step that comes after its parts', [pile, base], ['# 地基', '桩基施工']],
  ['a step without parts', [base], ['# 地基']],
  ['a part that has parts', [pile, holes], ['# 地基与基础', '桩基施工', '# 桩基施工', '成孔']],
  [
    'a building that another one interrupts',
    [pile, elsewhere, slab],
    ['# 地基与基础', '桩基施工', '基础底板浇筑', '# 主体结构', '主体封顶'],
  ],
])('puts %s in order', (_case, nodes, names) => {
  const rows = listByBuilding(nodes);
  expect(rows.map(({ name, pid }) => (pid ? name : `# ${name}`))).toEqual(names);
  // The pile appears as a part with id 11 and again as a heading with id step11, so the ids stay
  // distinct.
  expect(new Set(rows.map(({ id }) => id)).size).toBe(rows.length);
});
