/*
 * Turns what the user has filled into a search form into the body of the search. Two tables, one
 * of lists to choose from and one of number ranges, give each condition its title and the way its
 * value is got. The types of the form take their keys from these tables, so a new row widens the
 * form and the body together. `toConditions` walks both tables, adds the days of completion and
 * drops what came out undefined.
 */
import type { Id } from '@/core/types';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import type { Period } from '@/ui/filters/filterGroups';

/** Something to choose, under the text that the form shows for it. */
export interface ConditionOption {
  id: Id;
  newTitle: string;
  code?: string;
}

type TextRange = Record<'minimum' | 'maximum', string>;

const idOf = ({ id }: ConditionOption) => id;
const codeOf = ({ code }: ConditionOption) => code;

/** What can be chosen from lists, under the names that the search takes them by. */
export const LISTS = {
  buildingIds: { title: '楼栋', valueOf: idOf },
  constructionDeptIds: { title: '施工单位', valueOf: idOf },
  projectTypes: { title: '业态', valueOf: codeOf },
  deliveryStandards: { title: '交付标准', valueOf: codeOf },
  completionStandards: { title: '竣工标准', valueOf: codeOf },
  buildingBasicTypes: { title: '基础类型', valueOf: codeOf },
};

/**
 * '12' gives 12 and '2.9' gives 2. An empty text gives NaN, which `toRange` takes for a bound that
 * was not given.
 */
const whole = (text: string) => Number.parseInt(text, 10);

export const RANGES = {
  overgroundRange: { title: '地上层', unit: '楼层', parse: whole },
  undergroundRange: { title: '地下层', unit: '楼层', parse: whole },
  numberOfUnits: { title: '单元数', unit: '单元', parse: whole },
  numberOfHouses: { title: '户数', unit: '户数', parse: whole },
  area: { title: '面积', unit: '面积', parse: Number.parseFloat },
};

export type ListName = keyof typeof LISTS;
export type RangeName = keyof typeof RANGES;

export interface RetrievalForm {
  chosen: Partial<Record<ListName, ConditionOption[]>>;
  ranges: Partial<Record<RangeName, Partial<TextRange>>>;
  completion: Period;
}

/**
 * A single shared object, so a change must make a new form instead of writing into this one.
 */
export const emptyForm: RetrievalForm = { chosen: {}, ranges: {}, completion: {} };

const toRange = <Value extends string | number>(minimum?: Value, maximum?: Value) => {
  // Zero is a real bound, while undefined, NaN and an empty text are not. A plain truth test would
  // lose a minimum of 0.
  const isGiven = (bound?: Value) => !!bound || bound === 0;
  if (!isGiven(minimum) && !isGiven(maximum)) return undefined;
  // Spreading `false` adds no key, so an open side is absent from the range: 3 and NaN give {
  // minimum: 3 }.
  return { ...(isGiven(minimum) && { minimum }), ...(isGiven(maximum) && { maximum }) };
};

const present = (conditions: [name: string, value: unknown][]) =>
  Object.fromEntries(conditions.filter(([, value]) => value !== undefined));

/** The body of the search; what the user left open is not in it. */
export const toConditions = ({ chosen, ranges, completion }: RetrievalForm): object =>
  present([
    ...(Object.keys(LISTS) as ListName[]).map((name): [string, unknown] => {
      const options = chosen[name] ?? [];
      // An empty choice becomes undefined and drops out, so clearing a list equals never having
      // touched it.
      return [name, options.length > 0 ? options.map(LISTS[name].valueOf) : undefined];
    }),
    ...(Object.keys(RANGES) as RangeName[]).map((name): [string, unknown] => {
      const { minimum = '', maximum = '' } = ranges[name] ?? {};
      const { parse } = RANGES[name];
      // For the area, '80.5' with no maximum parses to 80.5 and NaN, and the body gets { minimum:
      // 80.5 }. With both sides empty the name is left out.
      return [name, toRange(parse(minimum), parse(maximum))];
    }),
    [
      'completionDate',
      toRange(formatUnixtimestampSimple(completion.start), formatUnixtimestampSimple(completion.end)),
    ],
  ]);
