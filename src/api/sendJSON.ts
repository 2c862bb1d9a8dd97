import { type Answer, type RequestError, type RequestOptions, requestJSON } from '@/core/http';
import type { TenantId } from '@/core/types';
import { tenantHeader } from './tenantHeader';

// biome-ignore lint/suspicious/noExplicitAny: each caller names the shape that it asked for.
export const sendJSON = <Data = any>(
  method: 'POST' | 'PUT' | 'PATCH' | 'DELETE',
  path: string,
  body?: object,
  options: RequestOptions = {},
): Promise<Answer<Data>> =>
  requestJSON<Data>(path, { ...options, method, body: body && JSON.stringify(body) });

/** What is gone already was deleted by an earlier try, whose answer got lost, or by somebody else. */
export const sendDeletion = async (path: string, options?: RequestOptions): Promise<Answer> => {
  try {
    return await sendJSON('DELETE', path, undefined, options);
  } catch (error) {
    if ((error as RequestError).response?.status === 404) return { data: null };
    throw error;
  }
};

/** The server does the work once for all tries that carry the same key, and answers each with the first result. */
export const repeatable = (repeatKey?: string): RequestOptions =>
  repeatKey ? { headers: { 'X-Repeat-Key': repeatKey } } : {};

/** The same in a tenant that need not be the current one. */
export const creation = (tenantId?: TenantId, repeatKey?: string): RequestOptions => ({
  headers: { ...tenantHeader(tenantId).headers, ...repeatable(repeatKey).headers },
});
