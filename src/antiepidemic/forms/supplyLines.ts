/*
 * Keeps the lines of a supply form as plain arrays: each edit returns a new array and leaves the
 * old one alone, and lines are found again by key, not by position. The form starts with one blank
 * line, is checked as a whole and is then turned into rows to send.
 */
import type { SupplyRow } from '@/api/antiepidemic';
import type { DictItem } from '@/core/types';

export type Article = DictItem & { unit: string };

/** One article of a form, and how much of it. */
export interface SupplyLine {
  key: number;
  article?: Article;
  count: string;
}

/**
 * One above the highest key in the list: keys 0 and 2 give 3, and an empty list gives 0 because of
 * the -1.
 */
const newLine = (lines: SupplyLine[]): SupplyLine => ({
  key: Math.max(-1, ...lines.map(({ key }) => key)) + 1,
  count: '',
});

export const startLines = (): SupplyLine[] => [newLine([])];

export const addAfter = (lines: SupplyLine[], { key }: SupplyLine): SupplyLine[] =>
  lines.flatMap(known => (known.key === key ? [known, newLine(lines)] : [known]));

/** A form always has a line to fill in. */
export const removeLine = (lines: SupplyLine[], { key }: SupplyLine): SupplyLine[] =>
  lines.length > 1 ? lines.filter(known => known.key !== key) : [newLine(lines)];

export const isEmpty = ({ article, count }: SupplyLine) => !article && !count;

/**
 * A blank count becomes 0 and text that is no number becomes NaN; both fail the comparison.
 */
const isComplete = ({ article, count }: SupplyLine) => !!article && Number(count) > 0;

/** What is issued has to go to somebody. */
export const findFault = (lines: SupplyLine[], needsCompany: boolean, company?: DictItem) => {
  if (!lines.every(isComplete)) return '请先将每一条数据填写完整，或者删除后不填写数据！';
  return needsCompany && !company ? '请先填写必填字段，再提交！' : undefined;
};

export const toRows = (lines: SupplyLine[]): SupplyRow[] =>
  lines.map(({ article, count }) => ({
    suppliesCode: article?.code ?? '',
    suppliesName: article?.name ?? '',
    suppliesUnit: article?.unit ?? '',
    count,
  }));
