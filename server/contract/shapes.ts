import { Readable } from 'node:stream';
import { startOfDay } from '../period';

/** Leaves of an answer what a contract promises. */
export type Shape = (answer: unknown) => unknown;

/** By the route's method and address, as the server registers them. */
export type Contract = Record<string, Shape>;

type Fields = Record<string, unknown>;

const isFields = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const isId = (name: string) => /(^i|I)ds?$/.test(name);

const toText = (value: unknown): unknown => {
  if (Array.isArray(value)) return value.map(toText);
  return typeof value === 'number' ? String(value) : value;
};

const isSaid = (value: unknown) => value !== undefined && value !== null;

/** Null in place of an empty text or list. */
export const orNull = (value: unknown): unknown =>
  value === '' || (Array.isArray(value) && value.length === 0) ? null : (value ?? null);

/** In another order than ours, and with null for all that says nothing. */
const build = (entries: [string, unknown][]): Fields =>
  Object.fromEntries(entries.map(([name, value]) => [name, orNull(value)]).reverse());

/** Somebody chooses these days, though the app sends a moment. When a step was done the server knows itself. */
const isDay = (name: string) => name === 'operateTime' || (/Date$/.test(name) && name !== 'handleDate');

const toDay: Shape = value => (typeof value === 'number' ? startOfDay(value) : value);

/** The server has lists of these, and takes the names from there. */
const OWN_NAMES: [RegExp, Shape][] = [
  [/^procedureName$/, name => String(name).replace(/^工序\d+ /, '')],
  [/CompanyName$/, name => String(name).replace(/(有限公司)?$/, '有限公司')],
];

const shapeOf = (name: string): Shape => {
  if (isId(name)) return toText;
  return isDay(name) ? toDay : (OWN_NAMES.find(([names]) => names.test(name))?.[1] ?? OPEN);
};

const say = (shape: Shape, value: unknown) => (isSaid(value) ? shape(value) : null);

/** What the contract leaves to the server: everything, but said in another way. */
export const OPEN: Shape = answer => {
  if (Array.isArray(answer)) return answer.map(OPEN);
  if (!isFields(answer)) return answer;
  return build(Object.entries(answer).map(([name, value]) => [name, say(shapeOf(name), value)]));
};

/** Done, and nothing more is promised: the answer has no content at all. */
export const NOTHING: Shape = () => undefined;

/** For an id that is promised as a number. */
export const NUMBER: Shape = value => value;

/**
 * A record with these fields alone, or a list of such. `inner` has the fields that are records themselves:
 * `record('id title', { creator: record('id name') })`.
 */
export const record = (names: string, inner: Record<string, Shape> = {}): Shape => {
  const shapes: Record<string, Shape> = {
    ...Object.fromEntries(
      names
        .split(' ')
        .filter(Boolean)
        .map(name => [name, shapeOf(name)]),
    ),
    ...inner,
  };
  const whole: Shape = answer => {
    if (Array.isArray(answer)) return answer.map(whole);
    if (!isFields(answer)) return answer;
    return build(Object.entries(shapes).map(([name, shape]) => [name, say(shape, answer[name])]));
  };
  return whole;
};

/** One page of a list. */
export const page = (item: Shape): Shape => {
  const ends = record('totalElements totalPages last first size numberOfElements');
  return answer => {
    const { content } = answer as { content: unknown[] };
    return { content: orNull(content.map(item)), ...(ends(answer) as Fields) };
  };
};

/** A record of records, whose names are data. */
export const mapOf =
  (item: Shape): Shape =>
  answer =>
    build(Object.entries(answer as Fields).map(([name, value]) => [name, item(value)]));

const types = new WeakMap<Shape, string>();

/** For answers that are read whatever they claim to be. */
export const claiming = (type: string, shape: Shape): Shape => {
  const claimed: Shape = answer => shape(answer);
  types.set(claimed, type);
  return claimed;
};

export const typeOf = (shape: Shape): string => types.get(shape) ?? 'application/json';

/** Texts, pictures and files are sent as they are. */
export const isWhole = (answer: unknown): boolean =>
  typeof answer === 'string' || answer instanceof Buffer || answer instanceof Readable;
