import { DateUtil } from '@/core/DateUtil';
import { hasContent, isEmpty } from '@/core/hasContent';
import type { OwnFields } from '@/core/ownFields';
import { wasBefore } from '@/core/serverFacts';
import type { Id } from '@/core/types';

/** A record as a list or a detail of the server answers it. */
export type ServerRecord = { id: Id } & Record<string, unknown>;

export interface FirstTry {
  /** The user's membership in the tenant, by which records name him; missing where they name nobody. */
  userId?: Id;
  /** When the create was first sent, by the server's clock; missing where it is known what was there before. */
  since?: number;
  /** Records that were there before, or are known to be the answers to other creates. */
  known?: Iterable<Id>;
}

/** Under these names records tell who made them, and when. Some drafts tell only when they were changed. */
const MAKERS = ['creatorId', 'operatorId', 'handlerId', 'createUserId'];
const TIMES = ['createTime', 'commitTime', 'handleDate', 'uploadTime', 'updateTime'];

/** Some servers keep times without their milliseconds. */
const ROUNDED_MS = 1000;

const readFirst = (record: ServerRecord, names: string[]) =>
  names.map(name => record[name]).find(value => !isEmpty(value));

/**
 * The answer to a create got lost, and the server doesn't know the key that the next try would carry. Of the newest
 * records, the one that the lost try has made: by the same user, not there before it, and with all that he has filled
 * in. One that doesn't tell its author may be anybody's.
 */
export const findOwnRecord = <Found extends ServerRecord>(
  newest: Found[],
  sent: object,
  own: OwnFields,
  { userId, since, known = [] }: FirstTry,
): Found | undefined => {
  const others = new Set([...known].map(String));
  return newest.find(record => {
    const time = readFirst(record, TIMES);
    return (
      !others.has(String(record.id)) &&
      (userId === undefined || String(readFirst(record, MAKERS)) === String(userId)) &&
      (since === undefined || time === undefined || !wasBefore(time, since)) &&
      hasContent(record, sent, own)
    );
  });
};

/** Whether a record that was only found is still as it was made, as far as it tells. */
export const isUntouched = ({ createTime, updateTime }: ServerRecord): boolean =>
  isEmpty(createTime) ||
  isEmpty(updateTime) ||
  Math.abs(DateUtil.toTime(createTime) - DateUtil.toTime(updateTime)) <= ROUNDED_MS;
