/*
 * Stores five sample markups, on drawings, models and a document, together with the comments below
 * them. Each sample mixes fields that are stored as they are with some that need work: the author
 * is spread into creator fields, the picture is saved as an object of its own, and the comments
 * become separate records. A markup is inserted before its comments, since they need its id.
 */
import type { Markup, MarkupComment } from '../documents/Markup';
import { saveObject } from '../objects';
import type { Records } from '../records';
import { drawPlan, drawSite } from './samplePictures';

const HOUR_MS = 3_600_000;
/**
 * The offset is written out, so the server's time zone does not shift the moment.
 */
const START = Date.parse('2024-05-20T10:00:00+08:00');

const SUPERVISOR = { creatorId: 501, creatorName: '监理甲' };
const CONTRACTOR = { creatorId: 502, creatorName: '施工甲' };
const OWNER = { creatorId: 504, creatorName: '业主甲' };

type Person = typeof SUPERVISOR;
type Comment = [by: Person, content: string, ...receivers: Person[]];

interface Sample extends Pick<Markup, 'containerId' | 'fileId' | 'sourceId' | 'description' | 'xdata'> {
  by: Person;
  picture: Buffer;
  closed?: boolean;
  /**
   * Describes what the markup lies on, but is stored with the comments and not with the markup.
   */
  sourceSubtype: string;
  comments?: Comment[];
}

/** On drawings a markup is at a point, in millimetres. */
const at = (x: number, y: number) => JSON.stringify({ drawingPositionX: x, drawingPositionY: y });

/** On a model it keeps where the author stood, in metres. */
const seenFrom = (x: number, y: number, z: number) =>
  JSON.stringify({ position: { eye: { x, y, z }, target: { x: 12, y: 8, z: 9 } } });

/** On a page it is a drawing that lies over it. */
const crane = JSON.stringify({
  svgHTML: `<svg xmlns="http://www.w3.org/2000/svg" width="350" height="495"><g/>
    <ellipse cx="175" cy="150" rx="90" ry="55" style="fill:none;stroke:#E5484D;stroke-width:3"/>
    <text x="110" y="235" style="fill:#E5484D;font-size:16px">避开变电站</text></svg>`,
  pagePosition: { scale: 0.45, scrollTop: 0, scrollLeft: 0 },
});

const samples: Sample[] = [
  {
    containerId: 3202,
    fileId: 4201,
    by: SUPERVISOR,
    description: '卫生间墙体位置与结构图不一致，请核对。',
    xdata: at(9000, 5000),
    picture: drawPlan(3),
    sourceSubtype: 'drawn',
    comments: [
      [CONTRACTOR, '已核对，以建筑图为准。'],
      [SUPERVISOR, '@业主甲 请确认后出变更单。', OWNER],
    ],
  },
  {
    containerId: 3202,
    fileId: 4201,
    by: OWNER,
    description: '入口门宽调整为1.5米。',
    xdata: at(12000, 1000),
    picture: drawPlan(4),
    sourceSubtype: 'drawn',
    comments: [[OWNER, '@监理甲 请现场跟进。', SUPERVISOR]],
  },
  {
    containerId: 3102,
    fileId: 4101,
    by: CONTRACTOR,
    description: '三层梁与风管碰撞。',
    xdata: seenFrom(-18, -24, 20),
    picture: drawSite(3),
    closed: true,
    sourceSubtype: 'model',
  },
  {
    containerId: 3001,
    fileId: 4003,
    by: SUPERVISOR,
    description: '塔吊回转半径需避开变电站。',
    xdata: crane,
    picture: drawSite(4),
    sourceSubtype: 'document',
  },
  {
    containerId: 3102,
    sourceId: 5,
    by: SUPERVISOR,
    description: '屋面设备基础缺少预留洞口。',
    xdata: seenFrom(-34, -36, 50),
    picture: drawSite(6),
    sourceSubtype: 'integrating.model',
    comments: [[CONTRACTOR, '@监理甲 已补充。', SUPERVISOR]],
  },
];

export const seedMarkups = (records: Records): void => {
  for (const [index, sample] of samples.entries()) {
    // What remains in place is stored unchanged, so a field added to Sample ends up in the markup
    // unless it is taken out here.
    const { by, picture, comments = [], closed = false, sourceSubtype, ...place } = sample;
    // Markups are an hour apart and their comments a minute: the first markup is from 10:00, its
    // two comments from 10:01 and 10:02.
    const createTime = START + index * HOUR_MS;
    const markup = records
      .of<Markup>('markups')
      .insert({ ...place, ...by, closed, createTime, picture: saveObject(records, picture) });
    // Inside this loop, at is the comment's index and hides the helper of that name. A comment
    // without receivers gets an empty receiverIds.
    for (const [at, [author, content, ...receivers]] of comments.entries()) {
      records.of<MarkupComment>('markupComments').insert({
        markupId: markup.id,
        content,
        ...author,
        createTime: createTime + (at + 1) * 60_000,
        receiverIds: receivers.map(({ creatorId }) => creatorId),
        sourceSubtype,
      });
    }
  }
};
