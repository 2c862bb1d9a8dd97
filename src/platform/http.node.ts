/*
 * Sends plain requests through fetch and transfers through Node's own HTTP client. A transfer
 * packs its whole body into memory, writes it in slices, gathers the answer and resolves when that
 * has ended, whatever its status. The sending code shares the two listeners and the abort
 * controller with the methods on the returned promise. The intervals given for progress are
 * ignored.
 */
import { request as sendHttp } from 'node:http';
import type { Http, HttpResponse, ProgressListener, Transfer } from './http';
import { buildMultipart } from './multipart';

const CHUNK = 16 * 1024;

export const http: Http = {
  request: (url, description) => fetch(url, description),
  transfer(method, url, headers, body) {
    let onUpload: ProgressListener | undefined;
    let onDownload: ProgressListener | undefined;
    const controller = new AbortController();
    const canceled = () => new Error('canceled');
    const run = async () => {
      const packed = new Response(Array.isArray(body) ? await buildMultipart(body) : (body ?? null));
      const bytes = Buffer.from(await packed.arrayBuffer());
      const type = packed.headers.get('content-type');
      // The type of a multipart body names the boundary made for it, so it must come from the same
      // Response as the bytes. A header of the caller with the same key wins.
      const allHeaders = { ...(Array.isArray(body) && type ? { 'content-type': type } : {}), ...headers };
      // The abort listener below is added too late for a cancel during the packing, and a signal
      // that has already aborted fires no event.
      if (controller.signal.aborted) throw canceled();
      return new Promise<HttpResponse>((resolve, reject) => {
        const request = sendHttp(
          url,
          { method, headers: { ...allHeaders, 'content-length': bytes.length } },
          answer => {
            const chunks: Buffer[] = [];
            const total = Number(answer.headers['content-length']) || 0;
            answer.on('error', reject);
            answer.on('data', chunk => {
              chunks.push(chunk);
              onDownload?.(Buffer.concat(chunks).length, total);
            });
            answer.on('end', () => {
              const text = Buffer.concat(chunks).toString();
              resolve({
                status: answer.statusCode,
                statusText: answer.statusMessage ?? '',
                headers: { get: name => answer.headers[name.toLowerCase()]?.toString() ?? null },
                json: async () => JSON.parse(text),
                text: async () => text,
              });
            });
          },
        );
        controller.signal.addEventListener('abort', () => request.destroy(canceled()));
        request.on('error', reject);
        // For 40000 bytes the reported ends are 16384, 32768 and 40000; an empty body reports
        // nothing.
        for (let at = 0; at < bytes.length; at += CHUNK) {
          const end = Math.min(at + CHUNK, bytes.length);
          request.write(bytes.subarray(at, end), () => onUpload?.(end, bytes.length));
        }
        request.end();
      });
    };
    // The packing is awaited first, so listeners chained directly onto the call are in place
    // before any byte moves.
    const transfer: Transfer = Object.assign(run(), {
      progress(_everyMs: number, listener: ProgressListener) {
        onDownload = listener;
        return transfer;
      },
      uploadProgress(_everyMs: number, listener: ProgressListener) {
        onUpload = listener;
        return transfer;
      },
      cancel: () => controller.abort(),
    });
    return transfer;
  },
};
