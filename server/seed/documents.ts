/*
 * Builds sample trees of documents, models and drawings and stores them. Each tree is written down
 * as nested samples; `addTree` inserts one version record for it, then walks from the root down,
 * saving the bytes of each revision and inserting one entry per folder or file. Entries name their
 * parent by `fileId` and their tree by `containerId`. Dates count from a fixed start, not from
 * now, so they are the same on each run.
 */
import type { DocEntry, DocVersion, Revision } from '../documents/DocumentTree';
import type { Favorite } from '../documents/favoriteRoutes';
import { saveObject } from '../objects';
import { DAY_MS } from '../period';
import type { Records } from '../records';
import { FIRST_PROJECT, PORTAL_TENANT, SECOND_PROJECT, TENANT } from './people';
import { makeDocx, makePdf } from './sampleDocuments';
import { drawPlan, drawSite } from './samplePictures';

/**
 * The offset is written out so that the result doesn't depend on the server's time zone.
 */
const START = Date.parse('2024-03-04T09:00:00+08:00');

const SUPERVISOR = { creatorId: 501, creatorName: '监理甲' };
const CONTRACTOR = { creatorId: 502, creatorName: '施工甲' };
const OWNER = { creatorId: 504, creatorName: '业主甲' };

interface Sample extends Partial<Pick<DocEntry, 'specialtyCode' | 'buildingId' | 'isTrashed'>> {
  fileId: number;
  name: string;
  /**
   * The owner when absent. It is not taken over from the folder above, so each sample names its
   * own.
   */
  by?: Pick<DocEntry, 'creatorId' | 'creatorName'>;
  /** The content of each revision; a folder has none. */
  revisions?: Buffer[];
  /**
   * One picture for all revisions of the file.
   */
  thumbnail?: Buffer;
  /**
   * Its presence makes the sample a folder, even when the list is empty.
   */
  inside?: Sample[];
}

interface Tree extends Pick<DocVersion, 'kind' | 'versionName' | 'released'> {
  id: number;
  /**
   * `TENANT` when absent.
   */
  tenantId?: number;
  projectId: number;
  /** Days after the first version. */
  day: number;
  root: Sample;
}

/** Their bytes mean nothing here: the viewer shows what the server makes of a model or drawing. */
const revisionsOf = (name: string, count: number) =>
  Array.from({ length: count }, (_, index) => Buffer.from(`${name} R${index + 1}\n`.repeat(64)));

/**
 * The number given to `drawSite` runs from 2 to 7 and depends on the file id alone, so a file
 * looks the same in each version that holds it: 4101 % 6 = 3 gives 5.
 */
const model = (
  fileId: number,
  name: string,
  specialtyCode: string,
  buildingId: number,
  revisions = 1,
): Sample => ({
  fileId,
  name,
  specialtyCode,
  buildingId,
  revisions: revisionsOf(name, revisions),
  thumbnail: drawSite(2 + (fileId % 6)),
});

/**
 * As with models, but from 2 to 5: 4201 % 4 = 1 gives 3.
 */
const drawing = (fileId: number, name: string, buildingId: number, revisions = 1): Sample => ({
  fileId,
  name,
  buildingId,
  revisions: revisionsOf(name, revisions),
  thumbnail: drawPlan(2 + (fileId % 4)),
});

/**
 * 4004 is a folder although nothing lies in it, since `inside` is given. 4009 is the one entry in
 * the trash.
 */
const documents: Sample = {
  fileId: 4000,
  name: '项目文档',
  inside: [
    {
      fileId: 4001,
      name: '施工方案',
      by: CONTRACTOR,
      inside: [
        {
          fileId: 4002,
          name: '模板工程专项方案.docx',
          by: CONTRACTOR,
          revisions: [
            makeDocx(['模板工程专项方案', '初稿']),
            makeDocx(['模板工程专项方案', '按监理意见修改支撑间距。']),
          ],
        },
        {
          fileId: 4003,
          name: '塔吊布置图.pdf',
          by: CONTRACTOR,
          revisions: [makePdf('Tower crane layout', 3)],
        },
        { fileId: 4004, name: '审批意见', by: SUPERVISOR, inside: [] },
      ],
    },
    {
      fileId: 4005,
      name: '会议纪要',
      by: SUPERVISOR,
      inside: [
        {
          fileId: 4006,
          name: '监理例会纪要第12期.txt',
          by: SUPERVISOR,
          revisions: [Buffer.from('监理例会纪要 第12期\n一、上周问题整改情况\n二、本周施工计划\n')],
        },
      ],
    },
    { fileId: 4007, name: '现场全景.png', by: SUPERVISOR, revisions: [drawSite(5)] },
    {
      fileId: 4008,
      name: '安全责任书.docx',
      by: OWNER,
      revisions: [makeDocx(['安全责任书', '各参建单位对施工现场安全负责。'])],
    },
    {
      fileId: 4009,
      name: '旧版进度计划.pdf',
      by: SUPERVISOR,
      revisions: [makePdf('Schedule', 5)],
      isTrashed: true,
    },
  ],
};

/**
 * A function, because each later version holds this file with one more revision: one in 3101, two
 * in 3102, three in 3103. `architecture` has the same single revision wherever it appears and can
 * be a constant.
 */
const structure = (revisions: number) => model(4101, '1#楼-结构.rvt', 'Structure', 5, revisions);
const architecture = model(4102, '1#楼-建筑.rvt', 'Architecture', 5);
const pipes: Sample = {
  fileId: 4103,
  name: '机电',
  inside: [model(4104, '1#楼-机电.rvt', 'Mep', 5), model(4105, '2#楼-机电.rvt', 'Mep', 6)],
};
const secondBuilding = model(4106, '2#楼-结构.rvt', 'Structure', 6);

/**
 * Takes the count for the same reason: one revision in 3201, two in 3202.
 */
const firstFloor = (revisions: number) => drawing(4201, '1#楼一层平面图.dwg', 5, revisions);
const upperFloors: Sample = {
  fileId: 4202,
  name: '标准层',
  inside: [drawing(4203, '1#楼二至六层平面图.dwg', 5), drawing(4204, '2#楼标准层平面图.dwg', 6)],
};

/**
 * Names no creator, so these folders fall to the owner.
 */
const folder = (fileId: number, name: string, inside: Sample[]): Sample => ({ fileId, name, inside });

/** A file that several versions hold keeps its id in all of them. */
const firstProject: Omit<Tree, 'projectId'>[] = [
  { id: 3001, kind: 'doc', versionName: '项目文档', released: true, day: 0, root: documents },
  {
    id: 3101,
    kind: 'model',
    versionName: '方案设计',
    released: true,
    day: 0,
    root: folder(4100, '模型', [structure(1)]),
  },
  {
    id: 3102,
    kind: 'model',
    versionName: '施工图设计',
    released: true,
    day: 40,
    root: folder(4100, '模型', [structure(2), architecture, pipes, secondBuilding]),
  },
  {
    id: 3103,
    kind: 'model',
    versionName: '深化设计',
    released: false,
    day: 80,
    root: folder(4100, '模型', [structure(3), architecture]),
  },
  {
    id: 3201,
    kind: 'drawing',
    versionName: '方案设计',
    released: true,
    day: 0,
    root: folder(4200, '图纸', [firstFloor(1)]),
  },
  {
    id: 3202,
    kind: 'drawing',
    versionName: '施工图设计',
    released: true,
    day: 40,
    root: folder(4200, '图纸', [firstFloor(2), upperFloors]),
  },
];

/**
 * One number yields all ids. From 3300 come the versions 3300 to 3302, the root folders 4300, 4310
 * and 4320, and the files 4301, 4311 and 4321. Another project needs a number whose ranges meet
 * neither these nor the ids of the first project; steps of 100 keep them apart.
 */
const smallTrees = (projectId: number, tenantId: number, firstId: number): Tree[] => [
  {
    id: firstId,
    tenantId,
    projectId,
    kind: 'doc',
    versionName: '项目文档',
    released: true,
    day: 0,
    root: folder(firstId + 1000, '项目文档', [
      { fileId: firstId + 1001, name: '项目概况.txt', revisions: [Buffer.from('项目概况\n')] },
    ]),
  },
  {
    id: firstId + 1,
    tenantId,
    projectId,
    kind: 'model',
    versionName: '施工图设计',
    released: true,
    day: 0,
    root: folder(firstId + 1010, '模型', [model(firstId + 1011, '主楼-结构.rvt', 'Structure', 0)]),
  },
  {
    id: firstId + 2,
    tenantId,
    projectId,
    kind: 'drawing',
    versionName: '施工图设计',
    released: true,
    day: 0,
    root: folder(firstId + 1020, '图纸', [drawing(firstId + 1021, '总平面图.dwg', 0)]),
  },
];

/**
 * The first project's trees receive their project here and name no tenant, which leaves them to
 * the default in `addTree`.
 */
const trees: Tree[] = [
  ...firstProject.map(tree => ({ ...tree, projectId: FIRST_PROJECT })),
  ...smallTrees(SECOND_PROJECT, TENANT, 3300),
  ...smallTrees(2001, PORTAL_TENANT, 3400),
];

/**
 * `version` is what remains of the tree, its kind, name and release flag, and goes into the record
 * unchanged.
 */
const addTree = (records: Records, { id, tenantId = TENANT, projectId, day, root, ...version }: Tree) => {
  const scope = { tenantId, projectId };
  // Shared by the whole walk below, which moves it forward.
  let time = START + day * DAY_MS;
  records.of<DocVersion>('docVersions').insert({ id, ...scope, ...version, createTime: time }, scope);

  const add = (sample: Sample, parentId: number | null) => {
    const { by = OWNER, revisions = [], thumbnail, inside, ...entry } = sample;
    // An hour passes before each entry, so creation times rise in the order of the walk. In a tree
    // of day 0 the root gets 10:00 and its first child 11:00, at the offset of `START`.
    time += 3_600_000;
    // Saved once, before the revisions that share it; undefined when the sample has no thumbnail.
    const picture = thumbnail && saveObject(records, thumbnail);
    // Versions count from 1, and each revision is dated a day after the one before.
    const stored: Revision[] = revisions.map((bytes, index) => ({
      versionIndex: index + 1,
      object: saveObject(records, bytes),
      length: bytes.length,
      createTime: time + index * DAY_MS,
      thumbnail: picture,
    }));
    // The last revision sets the time of change. Folders have none and keep their time of
    // creation.
    const times = { createTime: time, modifyTime: stored.at(-1)?.createTime ?? time };
    // The same `fileId` is inserted for several versions, so it names one record only together
    // with `containerId`. `entry` carries over the file id, name and the optional codes.
    const record = {
      ...entry,
      ...by,
      ...times,
      parentId,
      folder: !!inside,
      revisions: stored,
      containerId: id,
    };
    records.of<DocEntry>('docEntries').insert(record, scope);
    // Children are added after their parent and refer to its `fileId`.
    for (const child of inside ?? []) add(child, sample.fileId);
  };
  add(root, null);
};

/**
 * Both ids must match an entry of the trees above: 4001 is a folder, 4007 a picture.
 */
const favorites: Favorite[] = [
  { containerId: 3001, fileId: 4001, userId: 501 },
  { containerId: 3001, fileId: 4007, userId: 501 },
];

/**
 * Trees are scoped to tenant and project, favorites to the tenant alone.
 */
export const seedDocuments = (records: Records): void => {
  for (const tree of trees) addTree(records, tree);
  for (const favorite of favorites)
    records.of<Favorite>('docFavorites').insert(favorite, { tenantId: TENANT });
};
