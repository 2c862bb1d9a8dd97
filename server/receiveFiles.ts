import { randomUUID } from 'node:crypto';
import { createWriteStream, mkdirSync, rmSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { refuse } from './refuse';

/** Files wait on the disk until they are whole: many at once, over weak lines, would fill the memory. */
export const receiveFiles = (server: FastifyInstance, dataFolder: string): void => {
  const folder = join(dataFolder, 'arriving');
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });

  const receive = async (request: FastifyRequest, body: Readable) => {
    const limit = request.routeOptions.bodyLimit ?? 0;
    const check = (size: number) => size > limit && refuse(413, '文件太大');
    check(Number(request.headers['content-length'] ?? 0));
    const path = join(folder, randomUUID());
    const count = async function* (chunks: AsyncIterable<Buffer>) {
      let size = 0;
      for await (const chunk of chunks) {
        size += chunk.length;
        check(size);
        yield chunk;
      }
    };
    try {
      await pipeline(body, count, createWriteStream(path));
      return await readFile(path);
    } catch (error) {
      // Whoever sent it has gone.
      return (error as NodeJS.ErrnoException).code === 'ECONNRESET'
        ? refuse(400, '上传已中断')
        : Promise.reject(error);
    } finally {
      rmSync(path, { force: true });
    }
  };
  server.addContentTypeParser('multipart/form-data', receive);
};
