import { promisify } from 'node:util';
import { gzip as gzipCallback } from 'node:zlib';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';

const gzip = promisify(gzipCallback);

/** Below this a packet is not filled either way. */
const SMALLEST = 1400;

const acceptsGzip = ({ headers }: FastifyRequest) =>
  /\bgzip\b/.test(String(headers['accept-encoding'] ?? ''));

const markCompressed = (reply: FastifyReply) =>
  reply.header('Content-Encoding', 'gzip').header('Vary', 'Accept-Encoding');

/** Sends the server's answers compressed: on a building site the line is what takes the time. */
export const compressAnswers = (server: FastifyInstance): void =>
  void server.addHook('onSend', async (request, reply, payload) => {
    const isJson = String(reply.getHeader('content-type')).startsWith('application/json');
    if (typeof payload !== 'string' || payload.length < SMALLEST || !isJson || !acceptsGzip(request))
      return payload;
    markCompressed(reply);
    return gzip(payload);
  });

/** Files are compressed once, when they are first asked for. */
export class CompressedFiles {
  private known = new Map<string, Promise<Buffer>>();

  /** Nothing for who can't read it. */
  async get(
    request: FastifyRequest,
    reply: FastifyReply,
    version: string,
    read: () => Promise<Buffer>,
  ): Promise<Buffer | undefined> {
    if (!acceptsGzip(request)) return undefined;
    const compressed = this.known.get(version) ?? read().then(bytes => gzip(bytes));
    this.known.set(version, compressed);
    const bytes = await compressed;
    markCompressed(reply);
    return bytes;
  }
}
