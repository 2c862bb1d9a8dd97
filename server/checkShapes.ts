import { ArrivedFile } from './receiveFiles';
import type { Fields } from './records';
import { refuse } from './refuse';

/** Whoever reads a record relies on these: one of another shape would break every list that the record is in. */
const LISTS = [
  'added',
  'assignmentUsers',
  'buildings',
  'certificationFiles',
  'checkUsers',
  'checkedProcedureItems',
  'files',
  'groupCodes',
  'initProcedures',
  'items',
  'lurkingPerilItems',
  'notificationUsers',
  'procedureItems',
  'receiverIds',
  'records',
  'relationEntityIds',
  'sceneFiles',
  'versionSources',
];
const TEXTS = ['code', 'content', 'description', 'name'];
/** Shown as they are, in lists too. */
const PLAIN = new RegExp(
  `(${[
    'alias|brand|building|code|count|date|description|email|extension|id|index|level|location|manufacturer',
    'name|nameTo|num|number|phone|position|quantity|reason|scale|sex|size|state|status|subtype|supplier',
    'symptom|temperature|time|title|type|unit|value',
  ].join('|')})$`,
  'i',
);
/** A search looks between two of them. */
const RANGES = ['completionDate'];
/** Far more than any form has. Each one costs time in every list that shows the record. */
const MOST_VALUES = 20_000;
const DEEPEST = 20;
const LONGEST_TEXT = 20_000;

const isList = (value: unknown) => Array.isArray(value) && value.every(item => (item ?? null) !== null);

const isFine = (name: string, value: unknown) => {
  if ((value ?? null) === null) return true;
  if (LISTS.includes(name)) return isList(value);
  if (TEXTS.includes(name)) return typeof value === 'string';
  return typeof value !== 'object' || RANGES.includes(name) || !PLAIN.test(name);
};

/** Answers how many values there are. */
const checkShapes = (body: Fields | unknown[], depth = 0): number => {
  if (depth > DEEPEST) refuse(413, '内容过多');
  let count = 0;
  for (const name in body) {
    const value = (body as Fields)[name];
    if (!Array.isArray(body) && !isFine(name, value)) refuse(400, `参数格式不正确：${name}`);
    count += typeof value === 'object' && value !== null ? 1 + checkShapes(value, depth + 1) : 1;
    if (count > MOST_VALUES || (typeof value === 'string' && value.length > LONGEST_TEXT))
      refuse(413, '内容过多');
  }
  return count;
};

/** Refuses a body that has a number in place of a text, or anything else in place of a list or a record. */
export const checkBody = (body: unknown): void => {
  if ((body ?? null) === null) return;
  if (
    typeof body !== 'object' ||
    body instanceof Buffer ||
    body instanceof ArrivedFile ||
    (Array.isArray(body) && !isList(body))
  )
    refuse(400, '参数格式不正确');
  checkShapes(body as Fields);
};
