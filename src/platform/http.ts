import type { MultipartPart } from './MultipartPart';
import { buildMultipart } from './multipart';

export interface HttpDescription {
  method?: string;
  headers?: Record<string, string>;
  body?: string;
  credentials?: 'include' | 'omit' | 'same-origin';
  /** How long the server may be silent, where that is more than usual. */
  longestMs?: number;
}

export interface HttpResponse {
  /** Missing when the platform cannot tell it. */
  status?: number;
  statusText: string;
  headers: { get(name: string): string | null };
  // biome-ignore lint/suspicious/noExplicitAny: the caller knows what it asked for.
  json(): Promise<any>;
  text(): Promise<string>;
}

export type ProgressListener = (done: number, total: number) => void;

export interface Transfer extends Promise<HttpResponse> {
  /** Reports what was received, at most once per interval. */
  progress(everyMs: number, listener: ProgressListener): Transfer;
  uploadProgress(everyMs: number, listener: ProgressListener): Transfer;
  /** The transfer then rejects with "canceled". */
  cancel(): void;
  /** Set by whoever follows the transfer. */
  onProgress?: ProgressListener;
  onFinish?: () => void;
}

export interface Http {
  request(url: string, description: HttpDescription): Promise<HttpResponse>;
  transfer(
    method: string,
    url: string,
    headers: Record<string, string>,
    body?: string | MultipartPart[],
    withCredentials?: boolean,
    longestMs?: number,
  ): Transfer;
}

const throttled = (everyMs: number, listener: ProgressListener) => {
  let last = Number.NEGATIVE_INFINITY;
  return (event: ProgressEvent) => {
    const isEnd = event.loaded === event.total;
    if (!isEnd && performance.now() - last < everyMs) return;
    last = performance.now();
    listener(event.loaded, event.total);
  };
};

const toResponse = (request: XMLHttpRequest): HttpResponse => ({
  status: request.status,
  statusText: request.statusText,
  headers: { get: name => request.getResponseHeader(name) },
  json: async () => JSON.parse(request.responseText),
  text: async () => request.responseText,
});

const LONGEST_SILENCE_MS = 30_000;
/** Servers store what they were sent before they answer. */
const LONGEST_UPLOAD_SILENCE_MS = 60_000;

const canceled = () => new Error('canceled');
const noNetwork = () => new Error('网络请求失败，请检查您的网络');

/** A connection can die without a word; phones would wait for ever. */
const endWhenSilent = (request: XMLHttpRequest, longestMs: number, end: () => void) => {
  let timer: ReturnType<typeof setTimeout>;
  const wait = () => {
    clearTimeout(timer);
    timer = setTimeout(end, longestMs);
  };
  request.addEventListener('progress', wait);
  request.upload?.addEventListener('progress', wait);
  request.addEventListener('loadend', () => clearTimeout(timer));
  wait();
};

export const http: Http = {
  request(url, { method = 'GET', headers = {}, body, credentials, longestMs }) {
    return http.transfer(method, url, headers, body, credentials === 'include', longestMs);
  },
  transfer(method, url, headers, body, withCredentials = false, longestMs = 0) {
    const request = new XMLHttpRequest();
    const isUpload = Array.isArray(body);
    let fault: Error | undefined;
    const abort = (reason: Error) => {
      fault ??= reason;
      request.abort();
    };
    const send = async () => {
      const content = isUpload ? await buildMultipart(body) : body;
      // A request that has not been sent yet takes no notice of being aborted.
      if (fault) throw fault;
      const usualMs = isUpload ? LONGEST_UPLOAD_SILENCE_MS : LONGEST_SILENCE_MS;
      endWhenSilent(request, longestMs || usualMs, () => abort(noNetwork()));
      request.send(content);
    };
    const answer = new Promise<HttpResponse>((resolve, reject) => {
      request.open(method, url);
      // Phones send cookies without being told.
      if (withCredentials) request.withCredentials = true;
      // An iPhone gives up after a minute by itself, unless it is told another time.
      if (longestMs) request.timeout = longestMs;
      for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
      request.onload = () => resolve(toResponse(request));
      request.onerror = () => reject(noNetwork());
      // What an iPhone gives up by itself ends so, and in no other way.
      request.ontimeout = request.onerror;
      request.onabort = () => reject(fault ?? canceled());
      send().catch(reject);
    });
    const transfer: Transfer = Object.assign(answer, {
      progress(everyMs: number, listener: ProgressListener) {
        request.onprogress = throttled(everyMs, listener);
        return transfer;
      },
      uploadProgress(everyMs: number, listener: ProgressListener) {
        request.upload.onprogress = throttled(everyMs, listener);
        return transfer;
      },
      cancel: () => abort(canceled()),
    });
    return transfer;
  },
};
