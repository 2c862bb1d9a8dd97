import { buildMultipart } from './multipart';

export interface HttpDescription {
  method?: string;
  headers?: Record<string, string>;
  body?: string;
  credentials?: 'include' | 'omit' | 'same-origin';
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

/** One part of a multipart body: a file by its path, a file of the browser, or a text. */
export interface MultipartPart {
  name: string;
  filename?: string;
  path?: string;
  file?: Blob;
  data?: string;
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
  ): Transfer;
}

const throttled = (everyMs: number, listener: ProgressListener) => {
  let last = 0;
  return (event: ProgressEvent) => {
    const isEnd = event.loaded === event.total;
    if (!isEnd && Date.now() - last < everyMs) return;
    last = Date.now();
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

const canceled = () => new Error('canceled');

export const http: Http = {
  request: (url, description) => fetch(url, description),
  transfer(method, url, headers, body) {
    const request = new XMLHttpRequest();
    let isCancelled = false;
    const send = async () => {
      const content = Array.isArray(body) ? await buildMultipart(body) : body;
      // A request that has not been sent yet takes no notice of being aborted.
      if (isCancelled) throw canceled();
      request.send(content);
    };
    const answer = new Promise<HttpResponse>((resolve, reject) => {
      request.open(method, url);
      for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
      request.onload = () => resolve(toResponse(request));
      request.onerror = () => reject(new Error('网络请求失败，请检查您的网络'));
      request.onabort = () => reject(canceled());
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
      cancel() {
        isCancelled = true;
        request.abort();
      },
    });
    return transfer;
  },
};
