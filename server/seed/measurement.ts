/*
 * Seeds what measuring needs for two tenants, the element types and a catalogue of items to
 * measure, and then sample bills for the first of them. The catalogue is a tree of two levels,
 * partials and groups, with the items hanging on the groups. Bills copy names and standards from
 * the stored catalogue and point to it by id, so the catalogue has to be written first. Element
 * types and items are linked by elementTypeIdOf, which gets the family name on both sides, so the
 * names must be spelt alike.
 */
import { MEASUREMENT } from '../bills/BillKind';
import {
  DEPT_TYPES,
  type ElementType,
  elementTypeIdOf,
  itemsOf,
  type MeasurementItem,
  type MeasurementNode,
} from '../measurementCatalogue';
import type { Fields, Records, Stored } from '../records';
import { onModel, type SampleBill, seedBills } from './bills';
import { PORTAL_TENANT, TENANT } from './people';
import { seedPhoto } from './photos';

const FAMILIES: [specialty: string, ...families: string[]][] = [
  ['结构', '混凝土矩形柱', '混凝土矩形梁', '现浇楼板'],
  ['建筑', '基本墙', '推拉窗'],
  ['机电', '矩形风管', '镀锌钢管'],
];

/**
 * Ids run on across the specialties: the seven families get 1 to 7 for one tenant and 101 to 107
 * for the other. The specialty's id is its place in FAMILIES, counted from 1.
 */
const seedElementTypes = (records: Records, tenantId: number, firstId: number) => {
  let id = firstId;
  for (const [index, [specialty, ...families]] of FAMILIES.entries()) {
    for (const name of families) {
      records.of<ElementType>('elementTypes').insert(
        {
          id,
          parentId: null,
          specialtyId: index + 1,
          fullName: `${specialty}_${name}`,
          elementTypeId: elementTypeIdOf(name),
          name,
        },
        { tenantId },
      );
      id += 1;
    }
  }
};

/** By the last part of its code, how an item is judged. */
const JUDGES = {
  Boolean: '是否合格',
  Range: '极差',
  Extremum: '极值',
  Extremum_Max: '最大值',
  Extremum_Min: '最小值',
  Allowable_Deviation: '允许偏差',
  Allowable_Deviation_Design: '设计值允许偏差',
  Allowable_Deviation_Design_Avg: '平均值允许偏差',
};

/**
 * A null bound means that there is no limit on that side. The numbers are millimetres, and points
 * is how many places are to be measured.
 */
type Sample = [
  name: string,
  judge: keyof typeof JUDGES,
  min: number | null,
  max: number | null,
  points: number,
  ...families: string[],
];

/**
 * The order matters: the sample bills take the first three items as those of the column, and the
 * first partial as node 1.
 */
const CATALOGUE: [partial: string, groups: [name: string, items: Sample[]][]][] = [
  [
    '主体结构',
    [
      [
        '柱与墙',
        [
          ['截面尺寸', 'Allowable_Deviation_Design', -5, 8, 2, '混凝土矩形柱'],
          ['表面平整度', 'Extremum_Max', null, 8, 3, '混凝土矩形柱', '基本墙'],
          ['垂直度', 'Allowable_Deviation', null, 8, 2, '混凝土矩形柱', '基本墙'],
        ],
      ],
      [
        '梁与板',
        [
          ['板底水平度极差', 'Range', null, 15, 5, '现浇楼板'],
          ['楼板厚度', 'Allowable_Deviation_Design_Avg', -5, 8, 1, '现浇楼板'],
          ['梁截面尺寸', 'Allowable_Deviation_Design', -5, 8, 2, '混凝土矩形梁'],
        ],
      ],
    ],
  ],
  [
    '砌体与抹灰',
    [
      [
        '墙面',
        [
          ['抹灰平整度', 'Allowable_Deviation', 0, 4, 3, '基本墙'],
          ['方正度', 'Extremum', null, 4, 3, '基本墙'],
          ['空鼓与裂缝', 'Boolean', null, null, 1, '基本墙'],
        ],
      ],
    ],
  ],
  [
    '门窗与净高',
    [
      [
        '洞口与净高',
        [
          ['窗洞尺寸', 'Allowable_Deviation_Design', -10, 10, 2, '推拉窗'],
          ['室内净高', 'Extremum_Min', 2600, null, 5, '现浇楼板'],
        ],
      ],
    ],
  ],
];

/**
 * Compares with null and not by truthiness, because 0 is a real bound: the plaster's flatness runs
 * from 0 to 4.
 */
const toBound = (value: number | null) => (value === null ? undefined : { value, containBoundary: true });

/**
 * Both bounds missing is tested first, since the next line would otherwise print null as the
 * minimum. For example, 2600 and null read as not less than 2600 mm, and -5 and 8 as a permitted
 * deviation.
 */
const describeStandard = (name: string, min: number | null, max: number | null) => {
  if (min === null && max === null) return `${name}：全数检查，不得有空鼓、裂缝。`;
  if (max === null) return `${name}不小于 ${min} mm。`;
  return min === null ? `${name}不大于 ${max} mm。` : `${name}的允许偏差为 ${min} 至 ${max} mm。`;
};

const toItem = (
  nodeId: number,
  files: MeasurementItem['files'],
  [name, judge, min, max, checkPointCount, ...families]: Sample,
): MeasurementItem => ({
  nodeId,
  name,
  judgeType: { code: `Domvale_Measurement_Judge_Type_${judge}`, name: JUDGES[judge] },
  standard: { min: toBound(min), max: toBound(max), unit: judge === 'Boolean' ? '' : 'mm' },
  checkPointCount,
  elementTypes: families.map(family => ({
    elementTypeId: elementTypeIdOf(family),
    elementTypeName: family,
  })),
  specialityName: '土建',
  description: describeStandard(name, min, max),
  files,
});

/** Groups and items count their ids apart. */
const seedCatalogue = (records: Records, tenantId: number, firstId: number) => {
  // Both counters start at firstId. With 1 the seven nodes get 1 to 7 and the eleven items 1 to
  // 11, so the starts of two tenants must lie further apart than that.
  let nodeId = firstId;
  let itemId = firstId;
  const files = [seedPhoto(records, { tenantId }, '砌体')];
  const addNode = (node: MeasurementNode) => {
    records.of<MeasurementNode>('measurementNodes').insert({ id: nodeId, ...node }, { tenantId });
    nodeId += 1;
    // The counter has already moved on, so this is the id of the node just inserted, which its
    // children take as their parent.
    return nodeId - 1;
  };
  for (const [partial, groups] of CATALOGUE) {
    const parentId = addNode({ name: partial, parentId: null });
    for (const [name, items] of groups) {
      const group = addNode({ name, parentId });
      for (const item of items) {
        const record = { id: itemId, ...toItem(group, files, item) };
        records.of<MeasurementItem>('measurementItems').insert(record, { tenantId });
        itemId += 1;
      }
    }
  }
};

/**
 * Values are kept as text, with their index in the point.
 */
const point = (isOk: boolean | null, ...values: number[]) => ({
  isOk,
  measureValues: values.map((value, index) => ({ index, value: String(value) })),
});

/** What a bill of the first data has measured: a column's three items, of which the first may have failed. */
const columnItems = (catalogue: Stored<MeasurementItem>[], isOk: boolean | null): Fields[] => {
  // The rows match the first three catalogue items, and their 2, 3 and 2 points match the counts
  // asked for there. Against a design of 600 with -5 to 8 allowed, 603 and 598 pass, while 588 is
  // 12 short and fails. With isOk null the first item has no points yet.
  const results: [isOk: boolean | null, design: number | null, points: object[]][] = [
    [isOk, 600, isOk === null ? [] : [point(true, 603), point(isOk, isOk ? 598 : 588)]],
    [true, null, [point(true, 3), point(true, 5), point(true, 4)]],
    [true, null, [point(true, 4), point(true, 6)]],
  ];
  return results.map(([result, design, measurementRecords], index) => {
    // Goes by position, so the catalogue must come in the order in which it was seeded.
    const { id, name, standard } = catalogue[index];
    return {
      itemId: id,
      itemName: name,
      isOk: result,
      standard,
      files: [],
      designValues: design === null ? [] : [{ value: String(design) }],
      measurementRecords,
    };
  });
};

type SampleMeasurement = Pick<SampleBill, 'state' | 'age' | 'daysLeft' | 'byOwner' | 'isInSecondProject'>;

const SAMPLES: SampleMeasurement[] = [
  { state: 'unreviewed', age: 3 },
  { state: 'unrectified', age: 1 },
  { state: 'staged', age: 0 },
  { state: 'unrectified', age: 9, daysLeft: -2 },
  { state: 'qualified', age: 4 },
  { state: 'unqualified', age: 5 },
  { state: 'reviewed', age: 12 },
  { state: 'qualified', age: 2, byOwner: true },
  { state: 'unrectified', age: 2, isInSecondProject: true },
];

/**
 * States that are not listed count as failed.
 */
const RESULTS: Partial<Record<SampleBill['state'], boolean | null>> = { staged: null, qualified: true };

const PLACE = { buildingId: 5, buildingName: '1#楼', floorId: 5001, floorName: '1层' };
const SECOND_PLACE = { buildingId: 15, buildingName: '1#楼', floorId: 15001, floorName: '1层' };

const toSample = (
  catalogue: Stored<MeasurementItem>[],
  sample: SampleMeasurement,
  index: number,
): SampleBill => {
  const { state } = sample;
  // Tests for undefined because null is a result too: ?? would turn the staged bill's null into
  // false.
  const isOk = RESULTS[state] === undefined ? false : RESULTS[state];
  // For the other states, staged, qualified and unqualified, the fields say that there is nothing
  // to rectify and clear the date. For these three the spread of false adds nothing.
  const needRectification = ['unrectified', 'unreviewed', 'reviewed'].includes(state);
  return {
    ...sample,
    type: 'inspection',
    description: '',
    photo: '钢筋',
    fields: {
      deptTypes: [DEPT_TYPES[sample.byOwner ? 1 : 2]],
      ...(sample.isInSecondProject ? SECOND_PLACE : { ...PLACE, ...onModel(index) }),
      partialId: 1,
      partialName: '主体结构',
      elementTypeId: elementTypeIdOf('混凝土矩形柱'),
      elementTypeName: '混凝土矩形柱',
      items: columnItems(catalogue, isOk),
      isOk,
      ...(!needRectification && { needRectification, lastRectificationDate: null }),
    },
  };
};

export const seedMeasurement = (records: Records): void => {
  seedElementTypes(records, TENANT, 1);
  seedElementTypes(records, PORTAL_TENANT, 101);
  seedCatalogue(records, TENANT, 1);
  seedCatalogue(records, PORTAL_TENANT, 101);
  // Read back only after seeding, as the bills need stored ids. They use the catalogue of TENANT
  // alone.
  const catalogue = itemsOf(records, { tenantId: TENANT });
  seedBills(
    records,
    MEASUREMENT,
    SAMPLES.map((sample, index) => toSample(catalogue, sample, index)),
  );
};
