import { type HttpResponse, http, type ProgressListener, type Transfer } from '@/platform/http';
import { platform } from '@/platform/platform';
import { BASE_URL } from './config';
import { learnServerFacts } from './serverFacts';
import { storage } from './storage';
import { withinLimit } from './withinLimit';

const PROGRESS_MS = 500;
const NO_RIGHT = '您没有浏览权限，请联系管理员进行授权';
const NO_DATA = '数据获取失败';
const NO_ANSWER = '网络请求失败，请检查您的网络';

/** In whose name the app asks. */
export interface Asker {
  token: string;
  tenantId: string;
}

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
  /** In whose name; else it is whoever is signed in. */
  asker?: Asker;
  /** Without a `syncKey`: fails when no answer has come within a minute. */
  isLimited?: boolean;
}

/** Its message is a text for the user. */
export interface RequestError extends Error {
  response?: HttpResponse | null;
  needLogin?: boolean;
  /** The server did not answer, or not readably. */
  OffNetWork?: boolean;
}

interface Reason {
  message?: string;
  code?: string;
}

const readBody = async (error: unknown): Promise<Reason | null> => {
  try {
    return (await (error as RequestError).response?.json()) ?? null;
  } catch {
    return null;
  }
};

/** What the server itself says about a failure, if it says anything. */
export const readReason = async (error: unknown): Promise<string | undefined> =>
  (await readBody(error))?.message || undefined;

/** Gateways and sign-ins fail for a time; the work itself has not been looked at. */
const PASSING = [401, 408, 429];

/** The server has looked at the work and has nothing of it. After an error of its own nobody can say that. */
export const isRefusal = (error: unknown): boolean => {
  const status = (error as RequestError).response?.status ?? 0;
  return status >= 400 && status < 500 && !PASSING.includes(status);
};

/** A rule of the server has refused the work, whatever the status of its answer. */
export const isRuledOut = async (error: unknown): Promise<boolean> =>
  ((await readBody(error))?.code ?? (error as Reason).code) === 'BUSINESS_EXCEPTION';

// biome-ignore lint/suspicious/noExplicitAny: each caller names the shape that it asked for.
export interface Answer<Data = any> {
  data: Data;
  /** An earlier request with the same repeat key has done the work, and in other words than these. */
  isOutdated?: boolean;
}

const transfers = new Map<string, Transfer>();
let isBesideOthers = false;

/**
 * Sends a request without its sync key: work in the background must not take the answer from a screen that
 * waits for the same. That holds for what `request` sends at once, not for what it sends after an `await`.
 */
export const besideOthers = <Result>(request: () => Promise<Result>): Promise<Result> => {
  isBesideOthers = true;
  try {
    return request();
  } finally {
    isBesideOthers = false;
  }
};

export const currentAsker = (): Asker => ({
  token: storage.getLoginToken(),
  tenantId: storage.loadLastTenant(),
});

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

/** More than one place asks why something was refused, and a body comes only once. */
const keepBody = (response: HttpResponse): HttpResponse => {
  const { status, statusText, headers } = response;
  let body: Promise<string> | undefined;
  const text = () => {
    body ??= response.text();
    return body;
  };
  return { status, statusText, headers, text, json: async () => JSON.parse(await text()) };
};

const fail = (message: string, answer: HttpResponse, needLogin = false): never => {
  const response = keepBody(answer);
  throw Object.assign(new Error(message), needLogin ? { response, needLogin } : { response });
};

const checkStatus = (response: HttpResponse, otherMessage: string): HttpResponse => {
  const { status } = response;
  if (status === undefined || (status >= 200 && status < 300)) return response;
  if (status === 401) return fail(NO_RIGHT, response, true);
  if (status === 403) return fail(NO_RIGHT, response);
  return fail(status === 500 ? NO_DATA : otherMessage, response);
};

const typeOf = ({ headers }: HttpResponse) => (headers.get('content-type') ?? '').toLowerCase();

/** The sign-in page of a public network, or a proxy's notice: the app's server has not answered. */
export const isForeignPage = (response: HttpResponse): boolean => typeOf(response).includes('text/html');

/** The server gives its reasons as JSON; a failure in any other words is somebody else's. */
const isForeignFailure = (response: HttpResponse): boolean =>
  (response.status ?? 0) >= 400 && !!typeOf(response) && !typeOf(response).includes('json');

/** Whether the last request got no answer. */
let isSilent = false;

const readAnswer = async (response: HttpResponse, otherMessage = response.statusText): Promise<Answer> => {
  if (isForeignPage(response) || isForeignFailure(response)) throw new Error(NO_ANSWER);
  learnServerFacts(response);
  isSilent = false;
  checkStatus(response, otherMessage);
  const isJson = response.status === undefined || typeOf(response).includes('application/json');
  const data = isJson ? await response.json() : await response.text();
  return response.headers.get('x-repeat-key') === 'outdated' ? { data, isOutdated: true } : { data };
};

const passOn = (error: RequestError, token: string, gotoLogin = true): never => {
  if (!error.response) {
    error.OffNetWork = true;
    isSilent = true;
  }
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
    const answer = await readAnswer(await transfer, NO_DATA);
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
  const who = options.asker ?? currentAsker();
  const headers = { ...defaultHeaders(who), ...options.headers };
  if (options.syncKey && !isBesideOthers && platform.os !== 'web') {
    const transfer = startTransfer(path, headers, options);
    return (await requestNewest(options.syncKey, transfer, who.token)) as Answer<Data>;
  }
  try {
    const { method, body } = options;
    const answer = http.request(BASE_URL + path, { method, headers, body }).then(readAnswer);
    return await (options.isLimited ? withinLimit(answer) : answer);
  } catch (error) {
    return passOn(error as RequestError, who.token, !options.slient);
  }
};

const PROBE_MS = 3000;

/**
 * Whether nothing gets through, though the phone may well count as connected. One answer gets lost easily, so the
 * server is asked once more.
 */
export const isServerSilent = async (): Promise<boolean> => {
  if (isSilent) await withinLimit(requestJSON('/account/info', { slient: true }), PROBE_MS).catch(() => null);
  return isSilent;
};

/** Carries no header but the caller's own. */
export const requestHTML = async (path: string, options: RequestOptions = {}): Promise<HttpResponse> => {
  const { method, headers, body } = options;
  const response = await http.request(BASE_URL + path, { method, headers, body });
  return checkStatus(response, response.statusText);
};

export type { HttpResponse, Transfer };
