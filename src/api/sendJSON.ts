import { type Answer, type RequestOptions, requestJSON } from '@/core/http';

// biome-ignore lint/suspicious/noExplicitAny: each caller names the shape that it asked for.
export const sendJSON = <Data = any>(
  method: 'POST' | 'PUT' | 'PATCH' | 'DELETE',
  path: string,
  body?: object,
  options: RequestOptions = {},
): Promise<Answer<Data>> =>
  requestJSON<Data>(path, { ...options, method, body: body && JSON.stringify(body) });

/** For a create: the server makes one record of all tries that carry the same key. */
export const repeatable = (repeatKey: string): RequestOptions => ({ headers: { 'X-Repeat-Key': repeatKey } });
