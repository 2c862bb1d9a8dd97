import { DateUtil } from '@/core/DateUtil';
import type { Id } from '@/core/types';

/** A record as a list or a detail of the server answers it. */
export type ServerRecord = { id: Id } & Record<string, unknown>;

export interface FirstTry {
  /** The user's membership in the tenant, by which records name him. */
  userId: Id;
  /** When the create was first sent, by the server's clock. */
  since: number;
  /** Records that are known to be the answers to other creates. */
  known?: Iterable<Id>;
}

/** Under these names records tell who made them, and when. */
const MAKERS = ['creatorId', 'operatorId', 'handlerId', 'createUserId'];
const TIMES = ['createTime', 'commitTime', 'handleDate', 'uploadTime'];

/** Whatever a form sends under these names, the server knows better. */
const SERVER_FIELDS = new Set([
  ...MAKERS,
  ...TIMES,
  'id',
  'inspectId',
  'code',
  'qcState',
  'committed',
  'creatorName',
  'inspectionDate',
  'updateTime',
]);

/** Some servers keep times without their milliseconds. */
const ROUNDED_MS = 1000;

export const isEmpty = (value: unknown): boolean =>
  value === undefined || value === null || value === '' || (Array.isArray(value) && value.length === 0);

const { isDay, toTime } = DateUtil;

const toDay = (value: unknown) => DateUtil.formatDate(toTime(value), 'yyyy-MM-dd');

/** A server may keep a day as any moment of it. */
const isSameTime = (one: unknown, other: unknown) =>
  isDay(one) ? toDay(one) === toDay(other) : Math.abs(toTime(one) - toTime(other)) <= ROUNDED_MS;

/** Of two texts, numbers or times: whether a server may have made one of the other. */
export const isSameWord = (one: unknown, other: unknown, field: string): boolean =>
  String(one).trim() === String(other).trim() || (/(date|time)$/i.test(field) && isSameTime(one, other));

const isSameList = (sent: unknown[], stored: unknown[], isWhole: boolean): boolean =>
  sent.length === stored.length &&
  sent.every(one => stored.some(other => isSameValue(one, other, '', isWhole)));

const isSameValue = (sent: unknown, stored: unknown, field: string, isWhole: boolean): boolean => {
  if (isEmpty(sent) || isEmpty(stored)) return isEmpty(sent) && isEmpty(stored);
  if (Array.isArray(sent) && Array.isArray(stored)) return isSameList(sent, stored, isWhole);
  if (typeof sent === 'object' && typeof stored === 'object')
    return hasContent(stored as object, sent as object, isWhole);
  // "37.0" was typed, and 37 is kept.
  return isSameWord(sent, stored, field) || (typeof stored === 'number' && Number(sent) === stored);
};

/** What tells a record from others, so that no server can do without it when it is read by itself. */
const MAIN_FIELDS = [
  'description',
  'remark',
  'files',
  'items',
  'measurementRecords',
  'designValues',
  'value',
  'buildingName',
  'floorName',
  'elementName',
  'stageName',
];

/**
 * Whether a record of the server says what was sent, as far as it has the same fields. `isWhole`: it was read by
 * itself, and not in a list that may leave out the main ones.
 */
export const hasContent = (record: object, sent: object, isWhole = false): boolean => {
  const stored = record as Record<string, unknown>;
  const { objectId } = sent as { objectId?: string };
  // Each upload has an id of its own: it tells two photos, and with them two equal texts, apart.
  if (objectId && stored.objectId) return objectId === stored.objectId;
  const compared = Object.entries(sent).filter(
    ([field]) => !SERVER_FIELDS.has(field) && (field in stored || (isWhole && MAIN_FIELDS.includes(field))),
  );
  return (
    compared.length > 0 &&
    compared.every(([field, value]) => isSameValue(value, stored[field], field, isWhole))
  );
};

const readFirst = (record: ServerRecord, names: string[]) =>
  names.map(name => record[name]).find(value => !isEmpty(value));

/**
 * The answer to a create got lost, and the server doesn't know the key that the next try would carry. Of the newest
 * records, the one that the lost try has made: by the same user, with the same content, and not before it. One that
 * doesn't tell its author or its time may be anybody's.
 */
export const findOwnRecord = <Found extends ServerRecord>(
  newest: Found[],
  sent: object,
  { userId, since, known = [] }: FirstTry,
): Found | undefined => {
  const taken = new Set([...known].map(String));
  return newest.find(record => {
    const maker = readFirst(record, MAKERS);
    const time = readFirst(record, TIMES);
    return (
      !taken.has(String(record.id)) &&
      String(maker) === String(userId) &&
      toTime(time) >= since &&
      hasContent(record, sent)
    );
  });
};

/** Whether a record that was only found is still as it was made, as far as it tells. */
export const isUntouched = ({ createTime, updateTime }: ServerRecord): boolean =>
  isEmpty(createTime) || isEmpty(updateTime) || isSameTime(createTime, updateTime);
