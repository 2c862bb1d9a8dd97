/*
 * Offers the same file operations under Node, with both roots in a temporary folder. A download
 * streams the body of a `fetch` into its target chunk by chunk, and its number leads through
 * `jobs` to the controller that can abort it. It starts with an empty target each time and doesn't
 * go on from a half file.
 */
import { openAsBlob } from 'node:fs';
import * as fs from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { DownloadOptions } from './DownloadOptions';
import type { Files } from './files';
import { percentSteps } from './percentSteps';

export const parentOf = (path: string): string => path.slice(0, path.lastIndexOf('/'));

export const readBlob = (path: string): Promise<Blob> => openAsBlob(path);

/**
 * The process id keeps the files of processes that run side by side apart.
 */
const root = join(tmpdir(), `domvale-files-${process.pid}`);
const jobs = new Map<number, AbortController>();
let lastJob = 0;

const runDownload = async (jobId: number, options: DownloadOptions) => {
  const { url, to, begin } = options;
  const report = percentSteps(options);
  const controller = new AbortController();
  jobs.set(jobId, controller);
  try {
    const response = await fetch(url, { signal: controller.signal });
    // A length that is missing or no number counts as 0.
    const contentLength = Number(response.headers.get('content-length')) || 0;
    begin?.({ jobId, contentLength });
    await fs.mkdir(parentOf(to), { recursive: true });
    const target = await fs.open(to, 'w');
    let bytesWritten = 0;
    try {
      for await (const chunk of response.body ?? []) {
        // On an open handle `writeFile` goes on from the current position, so the chunks line up.
        // Waiting for it also holds back the next chunk.
        await target.writeFile(chunk);
        bytesWritten += chunk.length;
        report(bytesWritten, contentLength);
      }
    } finally {
      // Runs after an abort too; what has arrived by then stays in the target.
      await target.close();
    }
    const contentType = (response.headers.get('content-type') ?? '').toLowerCase();
    // An error status doesn't throw: the body of that answer is in the target, and the caller has
    // to look at `statusCode`.
    return { statusCode: response.status, contentType, bytesWritten };
  } finally {
    jobs.delete(jobId);
  }
};

export const files: Files = {
  cacheRoot: `${root}/bimcache`,
  lastingRoot: `${root}/domvale`,
  exists: path =>
    fs.access(path).then(
      () => true,
      () => false,
    ),
  mkdir: async path => void (await fs.mkdir(path, { recursive: true })),
  list: async path =>
    (await fs.readdir(path, { withFileTypes: true })).map(entry => ({
      name: entry.name,
      isFolder: entry.isDirectory(),
    })),
  readText: path => fs.readFile(path, 'utf8'),
  async writeText(path, text) {
    await fs.mkdir(parentOf(path), { recursive: true });
    await fs.writeFile(path, text);
  },
  async openRead(path) {
    const handle = await fs.open(path);
    return {
      size: (await handle.stat()).size,
      async read(offset, length) {
        const { buffer, bytesRead } = await handle.read(Buffer.alloc(length), 0, length, offset);
        // Near the end fewer bytes arrive than asked for: 20 from offset 90 of a file of 100 give
        // 10, without the zeros that fill the rest of the buffer.
        return buffer.subarray(0, bytesRead);
      },
      close: () => void handle.close(),
    };
  },
  async openWrite(path) {
    await fs.mkdir(parentOf(path), { recursive: true });
    const handle = await fs.open(path, 'w');
    return { write: async bytes => void (await handle.write(bytes)), close: () => handle.close() };
  },
  async copy(from, to) {
    await fs.mkdir(parentOf(to), { recursive: true });
    await fs.copyFile(from, to);
  },
  async move(from, to) {
    await fs.mkdir(parentOf(to), { recursive: true });
    await fs.rename(from, to);
  },
  // Work in the background can still write into a folder that is being emptied.
  unlink: path => fs.rm(path, { recursive: true, force: true, maxRetries: 5 }),
  async freeBytes() {
    const { bavail, bsize } = await fs.statfs(tmpdir());
    // Free blocks times their size: 1000 blocks of 4096 make 4096000 bytes.
    return bavail * bsize;
  },
  address: path => `file://${path}`,
  download(options) {
    lastJob += 1;
    return { jobId: lastJob, promise: runDownload(lastJob, options) };
  },
  // The abort rejects the download's promise; a number that has ended is no longer in `jobs` and
  // does nothing.
  stopDownload: jobId => jobs.get(jobId)?.abort(),
};
