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

const checkShapes = (body: Fields | unknown[]): void => {
  if (Array.isArray(body)) {
    for (const item of body) if (typeof item === 'object' && item !== null) checkShapes(item as Fields);
    return;
  }
  for (const name in body) {
    const value = body[name];
    if (!isFine(name, value)) refuse(400, `参数格式不正确：${name}`);
    if (typeof value === 'object' && value !== null) checkShapes(value);
  }
};

/** Refuses a body that has a number in place of a text, or anything else in place of a list or a record. */
export const checkBody = (body: unknown): void => {
  if ((body ?? null) === null || body instanceof Buffer) return;
  if (typeof body !== 'object' || (Array.isArray(body) && !isList(body))) refuse(400, '参数格式不正确');
  checkShapes(body as Fields);
};
