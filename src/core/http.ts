import {
  type HttpResponse,
  http,
  type MultipartPart,
  type ProgressListener,
  type Transfer,
} from '@/platform/http';
import { platform } from '@/platform/platform';
import { BASE_URL } from './config';
import { storage } from './storage';

const PROGRESS_MS = 500;
const NO_RIGHT = '您没有浏览权限，请联系管理员进行授权';
const NO_DATA = '数据获取失败';

export interface RequestOptions {
  method?: 'GET' | 'POST' | 'PUT' | 'DELETE' | 'PATCH';
  body?: string;
  headers?: Record<string, string>;
  /** Of the requests under one key only the newest is answered; the others resolve with nothing. */
  syncKey?: string;
  progress?: (done: number, total: number, transfer: Transfer) => void;
  uploadProgress?: (done: number, total: number, transfer: Transfer) => void;
  /** A refused token does not lead to the login page. */
  slient?: boolean;
}

/** Its message is a text for the user. */
export interface RequestError extends Error {
  response?: HttpResponse | null;
  needLogin?: boolean;
  /** The server did not answer, or not readably. */
  OffNetWork?: boolean;
}

// biome-ignore lint/suspicious/noExplicitAny: each caller names the shape that it asked for.
export interface Answer<Data = any> {
  data: Data;
}

const transfers = new Map<string, Transfer>();
let isBesideOthers = false;

/**
 * Sends a request without its sync key: work in the background must not take the answer from a screen that
 * waits for the same.
 */
export const besideOthers = <Result>(request: () => Promise<Result>): Promise<Result> => {
  isBesideOthers = true;
  try {
    return request();
  } finally {
    isBesideOthers = false;
  }
};

/** In whose name the app asks. */
export interface Asker {
  token: string;
  tenantId: string;
}

let asker: Asker | null = null;

export const currentAsker = (): Asker => ({
  token: storage.getLoginToken(),
  tenantId: storage.loadLastTenant(),
});

/** Sends a request for who began the work to which it belongs; the user may have switched since. */
export const askAs = <Result>(who: Asker, request: () => Promise<Result>): Promise<Result> => {
  asker = who;
  try {
    return request();
  } finally {
    asker = null;
  }
};

const defaultHeaders = ({ token, tenantId }: Asker): Record<string, string> => {
  const headers: Record<string, string> = {
    Accept: 'application/json',
    'Content-Type': 'application/json;charset=utf-8',
    'X-Requested-With': 'XMLHttpRequest',
    'Cache-Control': 'no-cache',
  };
  if (!token) return headers;
  if (token !== 'cookie_token') headers.Authorization = `Bearer ${token}`;
  if (tenantId !== '0') headers['X-PERIX-TENANT'] = tenantId;
  return headers;
};

const fail = (message: string, response: HttpResponse | null, needLogin = false): never => {
  throw Object.assign(new Error(message), needLogin ? { response, needLogin } : { response });
};

const checkStatus = (response: HttpResponse, otherMessage: string): HttpResponse => {
  const { status } = response;
  if (status === undefined || (status >= 200 && status < 300)) return response;
  if (status === 401) return fail(NO_RIGHT, response, true);
  if (status === 403) return fail(NO_RIGHT, response);
  return fail(status === 500 ? NO_DATA : otherMessage, response);
};

const parse = async (response: HttpResponse): Promise<Answer> => {
  const type = response.headers.get('content-type') ?? '';
  const isJson = response.status === undefined || type.toLowerCase().includes('application/json');
  return { data: isJson ? await response.json() : await response.text() };
};

const passOn = (error: RequestError, token: string, gotoLogin = true): never => {
  if (!error.response) error.OffNetWork = true;
  // A late refusal of the last user's token must not sign out the one who came after.
  if (error.needLogin && gotoLogin && token === storage.getLoginToken()) storage.gotoLogin();
  throw error;
};

const startTransfer = (path: string, headers: Record<string, string>, options: RequestOptions): Transfer => {
  const transfer = http.transfer(options.method ?? 'GET', BASE_URL + path, headers, options.body);
  const follow =
    (listener: NonNullable<RequestOptions['progress']>): ProgressListener =>
    (done, total) =>
      listener(done, total, transfer);
  if (options.progress) transfer.progress(PROGRESS_MS, follow(options.progress));
  if (options.uploadProgress) transfer.uploadProgress(PROGRESS_MS, follow(options.uploadProgress));
  return transfer;
};

const isCancelled = (error: unknown) =>
  error instanceof Error && ['cancel', 'canceled', '已取消'].includes(error.message);

const requestNewest = async (
  syncKey: string,
  transfer: Transfer,
  token: string,
): Promise<Answer | undefined> => {
  const older = transfers.get(syncKey);
  transfers.set(syncKey, transfer);
  older?.cancel();
  const isNewest = () => transfers.get(syncKey) === transfer;
  try {
    const answer = await parse(checkStatus(await transfer, NO_DATA));
    return isNewest() ? answer : undefined;
  } catch (error) {
    if (isCancelled(error) || !isNewest()) return undefined;
    return passOn(error as RequestError, token);
  } finally {
    if (isNewest()) transfers.delete(syncKey);
  }
};

/**
 * A request to the app's server; `path` begins with "/". With a `syncKey` the answer can be nothing:
 * a newer request has taken over.
 */
// biome-ignore lint/suspicious/noExplicitAny: see Answer.
export const requestJSON = async <Data = any>(
  path: string,
  options: RequestOptions = {},
): Promise<Answer<Data>> => {
  const who = asker ?? currentAsker();
  const headers = { ...defaultHeaders(who), ...options.headers };
  if (options.syncKey && !isBesideOthers && platform.os !== 'web') {
    const transfer = startTransfer(path, headers, options);
    return (await requestNewest(options.syncKey, transfer, who.token)) as Answer<Data>;
  }
  try {
    const response = await http.request(BASE_URL + path, {
      method: options.method,
      headers,
      body: options.body,
    });
    return await parse(checkStatus(response, response.statusText));
  } catch (error) {
    return passOn(error as RequestError, who.token, !options.slient);
  }
};

/** The raw response, unchecked; on phones a transfer that can be followed and cancelled. */
export const requestRaw = (path: string, options: RequestOptions = {}): Promise<HttpResponse> | Transfer => {
  const headers = { ...defaultHeaders(currentAsker()), ...options.headers };
  return platform.os === 'web'
    ? http.request(BASE_URL + path, { method: options.method, headers, body: options.body })
    : startTransfer(path, headers, options);
};

/** Carries no header but the caller's own. */
export const requestHTML = async (path: string, options: RequestOptions = {}): Promise<HttpResponse> => {
  const { method, headers, body } = options;
  const response = await http.request(BASE_URL + path, { method, headers, body });
  return checkStatus(response, response.statusText);
};

export type { HttpResponse, MultipartPart, Transfer };
