/*
 * Turns short descriptions of sample bills into full records of one kind and inserts them.
 * `seedBills` gives each sample its scope and id, `toBill` fills in people, place, dates and
 * flags, and `stepsOf` adds the repair and review that the state implies. Place, position on the
 * model and hour of the start all derive from the id, and the id from the sample's position in the
 * list. Dates count from the moment of seeding.
 */
import { type Bill, type BillState, type BillType, billsOf, type Step } from '../bills/Bill';
import type { BillKind } from '../bills/BillKind';
import { DAY_MS } from '../period';
import type { Fields, Records, Scope } from '../records';
import { FIRST_PROJECT, SECOND_PROJECT, TENANT } from './people';
import { type PhotoName, seedPhoto } from './photos';

const HOUR_MS = 3_600_000;

/**
 * `unit` is the company's id and name, read by position in `toBill`.
 */
const SUPERVISOR = { id: 501, name: '监理甲', title: '总监理工程师', unit: [1, '监理公司甲'] };
const OWNER = { id: 504, name: '业主甲', title: '甲方代表', unit: [4, '建设单位甲'] };
const CONTRACTOR = { id: 502, name: '施工甲', title: '项目经理' };

export interface SampleBill {
  type: BillType;
  state: BillState;
  description: string;
  photo: PhotoName;
  /** Days since the inspection, and until the deadline. */
  age: number;
  /**
   * Counted from now, not from the inspection. 3 when absent; a negative number gives a deadline
   * already past.
   */
  daysLeft?: number;
  /**
   * Makes the owner the author in place of the supervisor, who is then listed among those
   * notified.
   */
  byOwner?: boolean;
  /** What only this kind of bill has. */
  fields: Fields;
  /**
   * Read twice, for the record's scope and for its place, so that the two agree.
   */
  isInSecondProject?: boolean;
}

/**
 * Picked by id modulo 3: 9001 takes the second, 9002 the third and 9003 the first.
 */
const PLACES = [
  { segmentId: 1, segmentName: '一标段', buildingId: 5, buildingName: '1#楼' },
  { segmentId: 2, segmentName: '二标段', buildingId: 6, buildingName: '2#楼' },
  { segmentId: 2, segmentName: '二标段', buildingId: 7, buildingName: '3#楼' },
];
const SECOND_PLACE = { segmentId: 11, segmentName: '一标段', buildingId: 15, buildingName: '1#楼' };

/** Bills of the first building lie on its model and its plan. */
export const onModel = (index: number) => ({
  strovaFileId: 4101,
  elementId: String(1001 + index),
  elementName: '混凝土矩形柱 600 × 600',
  drawingStrovaFileId: 4201,
  drawingName: '1#楼一层平面图.dwg',
  drawingPositionX: 2000 + ((index * 2600) % 20000),
  drawingPositionY: 2500 + ((index * 1700) % 11000),
});

/**
 * Step ids are the bill's id times 1000 plus the index, such as 9001001 and 9001002. They are
 * distinct only within a kind, since each kind counts from the same first id.
 */
const stepsOf = (billId: number, { state }: SampleBill, start: number, author: typeof OWNER): Step[] => {
  // The repair falls 20 hours after the start and the review 40, so an age of two days is enough
  // to keep both in the past. `rest` is spread last and may replace the defaults.
  const step = (index: number, handler: typeof CONTRACTOR, rest: Partial<Step>) => ({
    id: billId * 1000 + index,
    handleDate: start + index * 20 * HOUR_MS,
    commitTime: start + index * 20 * HOUR_MS,
    handlerId: handler.id,
    handlerName: handler.name,
    handlerTitle: handler.title,
    files: [],
    ...rest,
  });
  const repair = step(1, CONTRACTOR, { billType: '整改', description: '已按要求整改完成，请复查。' }) as Step;
  const review = step(2, author, { billType: '复查', description: '整改合格。', status: 'closed' }) as Step;
  // Any state but these two yields no steps.
  if (state === 'unreviewed') return [repair];
  return state === 'reviewed' ? [repair, review] : [];
};

/**
 * A reviewed bill still counts as one that needed repair, and so keeps its deadline.
 */
const needsRepair = ({ type, state }: SampleBill) => type !== 'practice' && state !== 'accepted';

const toBill = (records: Records, scope: Scope, kind: BillKind, id: number, sample: SampleBill): Bill => {
  const { type, state, description, age, daysLeft = 3 } = sample;
  const author = sample.byOwner ? OWNER : SUPERVISOR;
  // The remainder moves the start back by up to six more hours, so that neighbours of equal age
  // differ: 9001 % 7 = 6.
  const start = Date.now() - age * DAY_MS - (id % 7) * HOUR_MS;
  const steps = type === 'practice' ? [] : stepsOf(id, sample, start, author);
  const place = sample.isInSecondProject ? SECOND_PLACE : PLACES[id % PLACES.length];
  // The order of the spreads matters. `sample.fields` can replace the place, companies and
  // deadline above it, but not the creator, dates and steps below. Building 5 goes to ids
  // divisible by 3: 9003 % 12 = 3 puts that bill on element 1004.
  return {
    inspectionType: type,
    code: `${kind.codePrefix}-${id}`,
    qcState: state,
    committed: state !== 'staged',
    description,
    files: [seedPhoto(records, scope, sample.photo)],
    ...place,
    ...(place.buildingId === 5 && onModel(id % 12)),
    inspectionCompanyId: author.unit[0],
    inspectionCompanyName: author.unit[1],
    constructionCompanyId: 2,
    constructionCompanyName: '施工公司甲',
    ...(type === 'practice'
      ? { notifyAllConstructionDept: true }
      : { responsibleUserId: CONTRACTOR.id, responsibleUserName: CONTRACTOR.name }),
    needRectification: needsRepair(sample),
    lastRectificationDate: needsRepair(sample) ? Date.now() + daysLeft * DAY_MS : null,
    notificationUsers: sample.byOwner
      ? [{ userId: SUPERVISOR.id, userName: SUPERVISOR.name, deptId: 1, deptName: '监理公司甲' }]
      : [],
    ...sample.fields,
    creatorId: author.id,
    creatorName: author.name,
    inspectionUserId: author.id,
    inspectionUserTitle: author.title,
    inspectionDate: start,
    createTime: start,
    updateTime: steps.at(-1)?.commitTime ?? start,
    commitTime: state === 'staged' ? undefined : start,
    steps,
  };
};

/** Ids of each kind begin alike, so that mixed-up kinds show at once. */
const FIRST_ID = 9001;

export const seedBills = (records: Records, kind: BillKind, samples: SampleBill[]): void => {
  for (const [index, sample] of samples.entries()) {
    const scope = { tenantId: TENANT, projectId: sample.isInSecondProject ? SECOND_PROJECT : FIRST_PROJECT };
    // A sample added in the middle shifts the ids of all after it, and with them their places and
    // times. Add new ones at the end.
    const id = FIRST_ID + index;
    billsOf(records, kind).insert({ id, ...toBill(records, scope, kind, id, sample) }, scope);
  }
};
