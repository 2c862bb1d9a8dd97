import { type HttpResponse, http, type ProgressListener, type Transfer } from '@/platform/http';
import { platform } from '@/platform/platform';
import { BASE_URL } from './config';
import { isForUser } from './isForUser';
import { learnServerFacts } from './serverFacts';
import { storage } from './storage';
import { withinLimit } from './withinLimit';

const PROGRESS_MS = 500;
const NO_RIGHT = '您没有浏览权限，请联系管理员进行授权';
const NO_DATA = '数据获取失败';
const NO_ANSWER = '网络请求失败，请检查您的网络';
const SERVER_AWAY = '服务器暂时无法访问，请稍后重试';
/** Whoever stands before the server says so, in whatever words, while it is away. */
const AWAY = [502, 503, 504];
/** He also lets nothing larger through, however often it is sent. */
const TOO_LARGE = 413;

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
  /** Answers what has come, whatever it is: no status is looked at, and nothing is read. */
  isSpecial?: boolean;
  /** A refused token does not lead to the login page. */
  slient?: boolean;
  /** In whose name; else it is whoever is signed in. */
  asker?: Asker;
  /** Without a `syncKey`: fails when no answer has come within a minute. */
  isLimited?: boolean;
  /** Without a `syncKey`: how long the server may take over work that is known to be long. */
  longestMs?: number;
}

/** Its message is a text for the user. */
export interface RequestError extends Error {
  response?: HttpResponse | null;
  needLogin?: boolean;
  /** Nothing has got through to the server. */
  OffNetWork?: boolean;
  /** A gateway has said that the server is away. */
  isAway?: boolean;
  /** The kind of failure, where the server names one. */
  code?: string;
}

/** What begins so is a page: the sign-in of a public network, a proxy's notice. The app's server sends none. */
const isPage = (text: string) => /^\s*</.test(text);

/** Whatever type an answer claims, its content tells. A number with more digits than fit stays a text. */
const parse = (text: string): unknown => {
  if (/^\s*[[{]/.test(text)) return JSON.parse(text);
  try {
    const value = JSON.parse(text);
    return typeof value === 'string' || String(value) === text.trim() ? value : text;
  } catch {
    return text;
  }
};

/** An error of the server itself can also come without a word. */
const isJson = (text: string) => {
  try {
    JSON.parse(text || 'null');
    return true;
  } catch {
    return false;
  }
};

interface Reason {
  message?: string;
  code?: string;
}

/** Why the server has refused something: a record, or plain words. Nothing where somebody else has spoken. */
const parseReason = (text: string): Reason => {
  try {
    const reason = parse(text);
    return reason && typeof reason === 'object' ? reason : { message: String(reason ?? '') };
  } catch {
    return {};
  }
};

/** What the server itself says to the user about a failure, if it says anything. */
export const readReason = async (error: unknown): Promise<string | undefined> => {
  const { response, message } = error as RequestError;
  // This device refuses some work itself, in the server's place.
  if (response && !response.text) return message;
  const text = (await response?.text()) ?? '';
  const reason = isPage(text) ? '' : parseReason(text).message;
  if (isForUser(reason)) return reason;
  return response?.status === TOO_LARGE ? '文件过大' : undefined;
};

/** Gateways and sign-ins fail for a time; the work itself has not been looked at. */
const PASSING = [401, 408, 429];

/**
 * The server has looked at the work and has nothing of it. Stores of files also say so with a status of success. After
 * an error of its own nobody can say that, unless it names a rule.
 */
export const isRefusal = (error: unknown): boolean => {
  const { response, code } = error as RequestError;
  const status = response?.status ?? 0;
  return code === 'BUSINESS_EXCEPTION' || (status >= 200 && status < 500 && !PASSING.includes(status));
};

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

const isSuccess = ({ status }: HttpResponse) => status === undefined || (status >= 200 && status < 300);

const messageOf = ({ status }: HttpResponse, otherMessage: string) => {
  if (status === 401 || status === 403) return NO_RIGHT;
  if (AWAY.includes(status ?? 0)) return SERVER_AWAY;
  return status === 500 ? NO_DATA : otherMessage;
};

const toError = async (answer: HttpResponse, otherMessage: string): Promise<RequestError> => {
  const response = keepBody(answer);
  const { code } = parseReason(await response.text());
  return Object.assign(new Error(messageOf(response, otherMessage)), {
    response,
    ...(response.status === 401 && { needLogin: true }),
    ...(AWAY.includes(response.status ?? 0) && { isAway: true }),
    ...(code && { code }),
  });
};

/**
 * What the app's server has answered; fails where somebody between it and the phone has spoken. From status 500 on
 * that is whoever has no JSON, below it the server also refuses in plain words.
 */
export const readOwnText = async (response: HttpResponse): Promise<string> => {
  const text = await response.text();
  // Photos can have a server of their own.
  if (AWAY.includes(response.status ?? 0)) lastMet = 'gateway';
  if (response.status === TOO_LARGE) return text;
  const isAway = (response.status ?? 0) >= 500;
  if (isPage(text) || (isAway && !isJson(text)))
    throw Object.assign(new Error(isAway ? SERVER_AWAY : NO_ANSWER), { isAway });
  return text;
};

/** Whom a request has met: the server, a gateway behind which it is away, or nobody. */
export type Met = 'server' | 'gateway' | 'nobody';

const whoFailed = ({ response, isAway }: RequestError): Met => {
  if (isAway) return 'gateway';
  return response ? 'server' : 'nobody';
};

/** Nobody has looked at the request. */
export const isUnanswered = (error: RequestError): boolean => whoFailed(error) !== 'server';

/** By the last request. */
let lastMet: Met = 'server';
const isThere = () => lastMet === 'server';
/** Behind one gateway there can be many servers, and this tells of the one that was asked last. */
export const isServerAway = (): boolean => lastMet === 'gateway';

const readAnswer = async (given: HttpResponse, otherMessage = given.statusText): Promise<Answer> => {
  const response = keepBody(given);
  // An expired sign-in is one, whoever words it.
  const text = response.status === 401 ? '' : await readOwnText(response);
  learnServerFacts(response);
  if (!isSuccess(response)) throw await toError(response, otherMessage);
  lastMet = 'server';
  // Servers that have nothing to say send nothing.
  const data = text === '' ? null : parse(text);
  return response.headers.get('x-repeat-key') === 'outdated' ? { data, isOutdated: true } : { data };
};

const passOn = (error: RequestError, token: string, gotoLogin = true): never => {
  lastMet = whoFailed(error);
  if (lastMet === 'nobody') error.OffNetWork = true;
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

const requestParsed = async <Data>(
  path: string,
  who: Asker,
  headers: Record<string, string>,
  options: RequestOptions,
): Promise<Answer<Data>> => {
  if (options.syncKey && !isBesideOthers && platform.os !== 'web') {
    const transfer = startTransfer(path, headers, options);
    return (await requestNewest(options.syncKey, transfer, who.token)) as Answer<Data>;
  }
  try {
    const { method, body, longestMs } = options;
    const answer = http.request(BASE_URL + path, { method, headers, body, longestMs }).then(readAnswer);
    return await (options.isLimited ? withinLimit(answer) : answer);
  } catch (error) {
    return passOn(error as RequestError, who.token, !options.slient);
  }
};

interface RequestJSON {
  /** On phones it can be cancelled. */
  (path: string, options: RequestOptions & { isSpecial: true }): Transfer | Promise<HttpResponse>;
  // biome-ignore lint/suspicious/noExplicitAny: see Answer.
  <Data = any>(path: string, options?: RequestOptions): Promise<Answer<Data>>;
}

/**
 * A request to the app's server; `path` begins with "/". With a `syncKey` the answer can be nothing:
 * a newer request has taken over.
 */
export const requestJSON = ((path: string, options: RequestOptions = {}) => {
  const who = options.asker ?? currentAsker();
  const headers = { ...defaultHeaders(who), ...options.headers };
  const { method, body, isSpecial } = options;
  if (!isSpecial) return requestParsed(path, who, headers, options);
  if (platform.os === 'web') return http.request(BASE_URL + path, { method, headers, body });
  return startTransfer(path, headers, options);
}) as RequestJSON;

const PROBE_MS = 3000;

/**
 * Whom the app would meet now, though the phone may well count as connected. One answer gets lost easily, so the
 * server is asked once more, and twice after a time in which nobody has asked it.
 */
export const findServer = async (hasRested = false): Promise<Met> => {
  let tries = isThere() ? 2 : 1;
  if (hasRested || !isThere()) lastMet = 'nobody';
  // Another request may be answered meanwhile.
  for (; !isThere() && tries > 0; tries -= 1)
    await withinLimit(requestJSON('/account/info', { slient: true }), PROBE_MS).catch(() => undefined);
  return lastMet;
};

/** Carries no header but the caller's own. */
export const requestHTML = async (path: string, options: RequestOptions = {}): Promise<HttpResponse> => {
  const { method, headers, body, isSpecial } = options;
  const given = await http.request(BASE_URL + path, { method, headers, body });
  if (isSpecial) return given;
  const response = keepBody(given);
  if (!isSuccess(response)) throw await toError(response, response.statusText);
  if (!(await response.text())) throw Object.assign(new Error('没有数据返回'), { response: null });
  return response;
};

export type { HttpResponse, Transfer };
