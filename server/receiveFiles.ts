import { randomUUID } from 'node:crypto';
import { createWriteStream, mkdirSync, openSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import type { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { setImmediate } from 'node:timers/promises';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { refuse } from './refuse';

/** The body of an upload. It waits on the disk until it is answered: many at once would fill the memory. */
export class ArrivedFile {
  constructor(
    private path: string,
    private length: number,
  ) {}

  read(): Buffer {
    return readFileSync(this.path);
  }

  remove(): void {
    rmSync(this.path, { force: true });
  }

  toJSON(): string {
    return `${this.length} bytes`;
  }
}

/** Takes files of any size, up to the limit of their route. */
export const receiveFiles = (server: FastifyInstance, dataFolder: string): void => {
  const folder = join(dataFolder, 'arriving');
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });

  let turn: Promise<unknown> = Promise.resolve();

  const receive = async (request: FastifyRequest, body: Readable) => {
    const limit = request.routeOptions.bodyLimit ?? 0;
    const check = (size: number) => size > limit && refuse(413, '文件太大');
    check(Number(request.headers['content-length'] ?? 0));
    const path = join(folder, randomUUID());
    // At once: the stream would still make a file whose sender has already gone.
    const target = createWriteStream(path, { fd: openSync(path, 'w') });
    let size = 0;
    const count = async function* (chunks: AsyncIterable<Buffer>) {
      for await (const chunk of chunks) {
        size += chunk.length;
        check(size);
        yield chunk;
      }
    };
    try {
      await pipeline(body, count, target);
      // Nobody else is answered while a large one is stored: between two of them others have their turn.
      turn = turn.then(() => setImmediate());
      await turn;
      return new ArrivedFile(path, size);
    } catch (error) {
      rmSync(path, { force: true });
      // Whoever sent it has gone.
      return (error as NodeJS.ErrnoException).code === 'ECONNRESET'
        ? refuse(400, '上传已中断')
        : Promise.reject(error);
    }
  };
  server.addContentTypeParser('multipart/form-data', receive);
  server.addHook('onSend', async ({ body }) => {
    if (body instanceof ArrivedFile) body.remove();
  });
};
