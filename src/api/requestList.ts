import { type Answer, type RequestOptions, requestJSON } from '@/core/http';
import type { PageResult } from '@/core/types';

/** Some servers answer null where a list has no entry. A newer request can take the whole answer away. */
export const toList = async <Item>(asked: Promise<Answer<Item[] | null>>): Promise<Answer<Item[]>> => {
  const answer = await asked;
  return answer && { ...answer, data: answer.data ?? [] };
};

export const requestList = <Item>(path: string, options?: RequestOptions) =>
  toList(requestJSON<Item[] | null>(path, options));

export const requestPage = async <Item>(
  path: string,
  options?: RequestOptions,
): Promise<Answer<PageResult<Item>>> => {
  const answer = await requestJSON<PageResult<Item> | null>(path, options);
  return (
    answer && { ...answer, data: { ...(answer.data ?? { last: true }), content: answer.data?.content ?? [] } }
  );
};

type Load<Item> = (page: number, size: number) => Promise<Answer<PageResult<Item>>>;

/**
 * A page of a list. A server may put fewer rows on it than are asked for; of a long first page the rest is then read
 * from the next ones.
 */
export const readWhole = async <Item>(load: Load<Item>, page: number, size: number) => {
  const answer = await load(page, size);
  const pageSize = answer?.data.content.length;
  if (page > 0 || !pageSize) return answer;
  let { content, last } = answer.data;
  for (let next = 1; last === false && content.length < size; next += 1) {
    const { data } = await load(next, pageSize);
    content = [...content, ...data.content];
    last = data.last !== false || data.content.length === 0;
  }
  const hasMore = last === false || content.length > size;
  return {
    ...answer,
    data: { ...answer.data, content: content.slice(0, size), last: hasMore ? false : last },
  };
};
