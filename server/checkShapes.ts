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
  'items',
  'lurkingPerilItems',
  'notificationUsers',
  'receiverIds',
  'records',
  'sceneFiles',
  'versionSources',
];
const TEXTS = ['code', 'content', 'description', 'name'];

const isList = (value: unknown) => Array.isArray(value) && value.every(item => (item ?? null) !== null);

const isFine = (name: string, value: unknown) =>
  (value ?? null) === null ||
  ((!LISTS.includes(name) || isList(value)) && (!TEXTS.includes(name) || typeof value === 'string'));

/** Refuses a body that has a number in place of a text, or anything else in place of a list. */
export const checkShapes = (body: Fields): void => {
  if (typeof body !== 'object' || body === null || body instanceof Buffer) return;
  for (const [name, value] of Object.entries(body)) {
    if (!isFine(name, value)) refuse(400, `参数格式不正确：${name}`);
    checkShapes(value);
  }
};
