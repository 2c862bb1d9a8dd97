/*
 * Writes the quality side of the first data: a tree of checkpoints for each tenant, sample bills,
 * and records of delivered material. The bills name checkpoints by number, and those numbers come
 * from the order in which seedCheckpoints walks through TREE, so the tree and the bills have to be
 * changed together. The bills themselves are handed to seedBills, and the material records are
 * written here with a photo each.
 */
import { QUALITY } from '../bills/BillKind';
import type { Checkpoint, Standard } from '../bills/checkpoints';
import { DAY_MS } from '../period';
import type { Records } from '../records';
import type { EquipmentRecord } from '../routes/equipment';
import { type SampleBill, seedBills } from './bills';
import { FIRST_PROJECT, PORTAL_TENANT, TENANT } from './people';
import { seedPhoto } from './photos';

/**
 * Order decides the ids. Counting from 1, the folders get 1, 5 and 8 and their points 2 to 4, 6
 * and 7, 9 and 10. A point added in the middle moves all later ids away from the bills that use
 * them.
 */
const TREE: [name: string, points: [name: string, standard: string][]][] = [
  [
    '混凝土工程',
    [
      ['裂缝', '混凝土构件不得有影响结构性能或使用功能的裂缝。'],
      ['蜂窝麻面', '构件表面应密实平整，主要受力部位不得有蜂窝。'],
      ['露筋', '纵向受力钢筋不得外露。'],
    ],
  ],
  [
    '钢筋工程',
    [
      ['钢筋间距', '绑扎钢筋网的间距允许偏差为 ±20 mm。'],
      ['保护层厚度', '梁、柱保护层厚度允许偏差为 ±5 mm，板、墙为 ±3 mm。'],
    ],
  ],
  [
    '砌体工程',
    [
      ['灰缝饱满度', '水平灰缝的砂浆饱满度不得小于 80%。'],
      ['墙面垂直度', '每层墙面垂直度允许偏差为 5 mm。'],
    ],
  ],
];

/**
 * Ids are the checkpoint's id times ten plus 1 to 4: checkpoint 2 has 21 to 24, where 22 and 23
 * hang under 21. More than nine standards would run into the range of the next checkpoint.
 */
const standardsOf = (id: number, text: string): Standard[] => [
  { id: id * 10 + 1, parentId: null, name: '主控项目', content: `<p>${text}</p>` },
  { id: id * 10 + 2, parentId: id * 10 + 1, name: '检查数量', content: '<p>全数检查。</p>' },
  { id: id * 10 + 3, parentId: id * 10 + 1, name: '检验方法', content: '<p>观察，检查技术处理方案。</p>' },
  { id: id * 10 + 4, parentId: null, name: '一般项目', content: '<p>观感质量应符合要求。</p>' },
];

const seedCheckpoints = (records: Records, tenantId: number, firstId: number) => {
  let id = firstId;
  for (const [folder, points] of TREE) {
    // Taken before the folder is inserted, because insert moves id on; afterwards it would point
    // at the folder's first point.
    const parentId = id;
    const insert = (node: Checkpoint) => {
      records.of<Checkpoint>('checkpoints').insert({ id, ...node }, { tenantId });
      id += 1;
    };
    insert({ name: folder, parentId: null, standards: [] });
    // standardsOf reads id before insert advances it, so the standards are numbered after the
    // point they belong to.
    for (const [name, standard] of points) insert({ name, parentId, standards: standardsOf(id, standard) });
  }
};

/**
 * The default stands in only for a missing flawLevel; an explicit null stays null, as in the
 * accepted and practice bills.
 */
const at = (
  qualityCheckpointId: number,
  qualityCheckpointName: string,
  flawLevel: string | null = 'GENERAL',
) => ({
  qualityCheckpointId,
  qualityCheckpointName,
  flawLevel,
});
const CRACK = at(2, '裂缝');

/**
 * Ids and names of checkpoints have to match the tree that starts at 1, the first tenant's. Where
 * a bill spreads a checkpoint and then sets flawLevel, the later value wins: the first bill is
 * LARGER although CRACK says GENERAL.
 */
const bills: SampleBill[] = [
  {
    type: 'inspection',
    state: 'unreviewed',
    description: '地下室顶板沿后浇带出现贯通裂缝，长约 2 米，有渗水痕迹。',
    photo: '裂缝',
    age: 3,
    fields: { ...CRACK, flawLevel: 'LARGER' },
  },
  {
    type: 'inspection',
    state: 'unrectified',
    description: '剪力墙水平筋间距偏大，局部达到 250 mm。',
    photo: '钢筋',
    age: 1,
    fields: at(6, '钢筋间距'),
  },
  {
    type: 'inspection',
    state: 'staged',
    description: '楼梯间梁底有细微裂缝，待测量宽度。',
    photo: '裂缝',
    age: 0,
    fields: CRACK,
  },
  {
    type: 'inspection',
    state: 'unrectified',
    description: '填充墙灰缝不饱满，多处透光。',
    photo: '砌体',
    age: 9,
    daysLeft: -2,
    fields: { ...at(9, '灰缝饱满度'), flawLevel: 'MAJOR' },
  },
  {
    type: 'inspection',
    state: 'reviewed',
    description: '三层外墙垂直度偏差 9 mm。',
    photo: '砌体',
    age: 12,
    fields: at(10, '墙面垂直度'),
  },
  {
    type: 'acceptance',
    state: 'accepted',
    description: '基础底板钢筋隐蔽验收，符合设计要求。',
    photo: '钢筋',
    age: 5,
    fields: at(6, '钢筋间距', null),
  },
  {
    type: 'practice',
    state: 'reviewed',
    description: '样板间砌体排砖整齐，灰缝均匀，值得推广。',
    photo: '砌体',
    age: 2,
    fields: at(9, '灰缝饱满度', null),
  },
  {
    type: 'acceptance',
    state: 'unrectified',
    description: '柱根部保护层垫块缺失，补齐后重新报验。',
    photo: '钢筋',
    age: 1,
    byOwner: true,
    fields: at(7, '保护层厚度'),
  },
  {
    type: 'inspection',
    state: 'unreviewed',
    description: '二层板底露筋两处，已凿除修补。',
    photo: '钢筋',
    age: 4,
    byOwner: true,
    fields: at(4, '露筋', 'LARGER'),
  },
  {
    type: 'inspection',
    state: 'unrectified',
    description: '车库坡道面层裂缝。',
    photo: '裂缝',
    age: 2,
    isInSecondProject: true,
    fields: CRACK,
  },
];

/**
 * The two flags are easy to swap: committed comes first, then qualified. The concrete is committed
 * but not qualified, the blocks are qualified but not committed.
 */
const equipment: [name: string, code: string, batch: string, committed: boolean, qualified: boolean][] = [
  ['HRB400 螺纹钢', 'GC-001', 'P-2403-01', true, true],
  ['商品混凝土 C30', 'HN-001', 'P-2403-02', true, false],
  ['加气混凝土砌块', 'QK-001', 'P-2403-03', false, true],
];

const seedEquipment = (records: Records) => {
  const scope = { tenantId: TENANT, projectId: FIRST_PROJECT };
  for (const [index, [facilityName, facilityCode, batchCode, committed, qualified]] of equipment.entries()) {
    // One day apart going back: the first record is of yesterday, the third of three days ago.
    const time = Date.now() - (index + 1) * DAY_MS;
    const { id } = records.of<EquipmentRecord>('equipmentRecords').insert(
      {
        code: '',
        creatorId: 501,
        acceptanceCompanyId: 1,
        acceptanceCompanyName: '监理公司甲',
        facilityName,
        facilityCode,
        batchCode,
        committed,
        qualified,
        quantity: '30',
        unit: '吨',
        approachDate: time,
        createTime: time,
        updateTime: time,
        buildingId: 5,
        buildingName: '1#楼',
        strovaFileId: 4101,
        elementId: String(1004 + index),
        elementName: '混凝土矩形柱 600 × 600',
        files: [seedPhoto(records, scope, index === 2 ? '砌体' : '钢筋')],
      },
      scope,
    );
    // The code contains the id, which is known only after the insert, so the record starts with an
    // empty code and gets it here: id 7 becomes CS-7.
    records.of('equipmentRecords').update(id, { code: `CS-${id}` });
  }
};

export const seedQuality = (records: Records): void => {
  // Ten checkpoints are written for each tenant, so starting at 1 and 101 keeps their ids apart.
  seedCheckpoints(records, TENANT, 1);
  seedCheckpoints(records, PORTAL_TENANT, 101);
  seedBills(records, QUALITY, bills);
  seedEquipment(records);
};
