import { DateUtil } from './DateUtil';
import { listOwn, type OwnFields } from './ownFields';

export const isEmpty = (value: unknown): boolean =>
  value === undefined ||
  value === null ||
  (typeof value === 'string' && value.trim() === '') ||
  (Array.isArray(value) && value.length === 0);

/** Where an id, a date or a place on a drawing is missing, some servers keep a 0. */
export const isNothing = (value: unknown, field: string) =>
  isEmpty(value) || (Number(value) === 0 && /(id|date|position[xy])$/i.test(field));

const { isDay, toTime } = DateUtil;

const toMidnight = (value: unknown) => DateUtil.toMidnight(toTime(value));

const isDate = (field: string) => /(date|time)$/i.test(field);

/** Of a date people choose the day, and servers keep any moment of it. */
export const isSameText = (one: unknown, other: unknown, field: string): boolean =>
  String(one).trim() === String(other).trim() || (isDate(field) && toMidnight(one) === toMidnight(other));

const DAY_MS = 86_400_000;

/** Some servers keep a chosen day as it is in UTC, where its midnight in China belongs to the day before. */
const isDayInUTC = (kept: unknown, chosen: unknown) => {
  const midnight = toMidnight(chosen);
  return (isDay(kept) ? Date.parse(String(kept)) : toTime(kept)) === midnight - (midnight % DAY_MS);
};

/** Characters that pages can't hold as they are. Some servers also keep texts so. */
const ESCAPED: Record<string, string> = {
  amp: '&',
  lt: '<',
  gt: '>',
  quot: '"',
  '#34': '"',
  apos: "'",
  '#39': "'",
  '#039': "'",
  '#x27': "'",
};

/** The words alone, without what servers make of blanks, line ends and special characters. */
const toWords = (value: unknown) =>
  String(value)
    .replace(/&(#?\w+);/g, (escaped, name) => ESCAPED[name] ?? escaped)
    .replace(/\s+/g, ' ')
    .trim();

/** Lists may show "*" in place of characters that are nobody's business. */
const isMasked = (stored: string, sent: string) =>
  stored.includes('*') &&
  stored.length === sent.length &&
  [...stored].every((character, index) => character === '*' || character === sent[index]);

/** Places on a drawing have many digits, which servers round. */
const isSamePlace = (one: unknown, other: unknown, field: string) =>
  /position[xy]$/i.test(field) && Math.abs(Number(one) - Number(other)) < 0.01;

/** Of two texts, numbers or dates: whether a server may have made `stored` of `sent`. */
export const isSameWord = (sent: unknown, stored: unknown, field: string): boolean =>
  isSameText(sent, stored, field) ||
  Number(sent) === Number(stored) ||
  isSamePlace(sent, stored, field) ||
  toWords(sent) === toWords(stored) ||
  (isDate(field) && (isDayInUTC(stored, sent) || isDayInUTC(sent, stored))) ||
  isMasked(toWords(stored), toWords(sent));

/** In any order, but each as often as it was sent. */
const isSameList = (sent: unknown[], stored: unknown[], own: OwnFields, isWhole: boolean): boolean => {
  const left = [...stored];
  for (const one of sent) {
    const place = left.findIndex(other => isSameValue(one, other, '', own, isWhole));
    if (place < 0) return false;
    left.splice(place, 1);
  }
  return left.length === 0;
};

const isSameValue = (
  sent: unknown,
  stored: unknown,
  field: string,
  own: OwnFields,
  isWhole: boolean,
): boolean => {
  const [hasNone, keepsNone] = [isNothing(sent, field), isNothing(stored, field)];
  if (hasNone || keepsNone) return hasNone && keepsNone;
  if (Array.isArray(sent) && Array.isArray(stored)) return isSameList(sent, stored, own, isWhole);
  if (typeof sent === 'object' && typeof stored === 'object')
    return compare(stored as object, sent as object, own, isWhole).every(Boolean);
  return isSameWord(sent, stored, field);
};

/** What tells a record from others, so that no server can do without it when it is read by itself. */
const MAIN_FIELDS = [
  'description',
  'files',
  'items',
  'measurementRecords',
  'designValues',
  'value',
  'elementName',
];

/** By field that both have: whether they say the same. */
const compare = (record: object, sent: object, own: OwnFields, isWhole: boolean): boolean[] => {
  const [stored, content] = [record, sent] as Record<string, unknown>[];
  // It tells two photos, and with them two equal texts, apart.
  if (content.objectId && stored.objectId) return [content.objectId === stored.objectId];
  return listOwn(own)
    .filter(([field]) => field in content && (field in stored || (isWhole && MAIN_FIELDS.includes(field))))
    .map(([field, members = []]) => isSameValue(content[field], stored[field], field, members, isWhole));
};

/**
 * Whether a record of the server says what its user has sent, as far as it has the same fields. `isWhole`: it was read
 * by itself, and not in a list that may leave out the main ones.
 */
export const hasContent = (record: object, sent: object, own: OwnFields, isWhole = false): boolean => {
  const compared = compare(record, sent, own, isWhole);
  return compared.length > 0 && compared.every(Boolean);
};
