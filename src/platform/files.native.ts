/*
 * Gives the app its files on a phone: callers name them by plain paths, which become file URIs on
 * the way to `expo-file-system`. Writing, copying, moving and downloading first make the folder
 * they go to. A download has its number at once and its result later; through `jobs` the number
 * leads to the running transfer, so that it can be stopped. A transfer also ends after a long
 * silence, and on Android it can go on from a half file.
 */
import { Directory, File, Paths } from 'expo-file-system';
import * as LegacyFileSystem from 'expo-file-system/legacy';
import type { DownloadOptions } from './DownloadOptions';
import type { Download, Files } from './files';
import { percentSteps } from './percentSteps';
import { platform } from './platform';

export const parentOf = (path: string): string => path.slice(0, path.lastIndexOf('/'));

const toUri = (path: string) =>
  /^[a-z]+:/.test(path) ? path : `file://${path.split('/').map(encodeURIComponent).join('/')}`;
const toPath = (uri: string) => decodeURIComponent(uri.replace(/^file:\/\//, '')).replace(/\/$/, '');

const makeFolder = (path: string) => {
  const folder = new Directory(toUri(path));
  if (!folder.exists) folder.create({ intermediates: true, idempotent: true });
};

/** Android hands the headers over as the server writes them. */
const findContentType = (headers: Record<string, string>) => {
  const header = Object.entries(headers).find(([name]) => name.toLowerCase() === 'content-type');
  return (header?.[1] ?? '').toLowerCase();
};

const PARTIAL = 206;

/** An iPhone goes on by itself while the app rests, and takes no half file. */
const sizeOfHalf = (uri: string): number => {
  const file = new File(uri);
  return platform.os === 'android' && file.exists ? file.size : 0;
};

const TICK_MS = 10_000;
/**
 * Twelve ticks of ten seconds: two minutes without progress end a download.
 */
const MOST_SILENT_TICKS = 12;

/** An iPhone would try for a week. It goes on while the app rests, so only time in which the app runs counts. */
const endWhenSilent = (end: () => void) => {
  let ticks = 0;
  const clock = setInterval(() => {
    ticks += 1;
    // Equality lets `end` run once for each silence, though the clock ticks on until `stop`.
    if (ticks === MOST_SILENT_TICKS) end();
  }, TICK_MS);
  const hear = () => {
    ticks = 0;
  };
  return { hear, stop: () => clearInterval(clock) };
};

const jobs = new Map<number, LegacyFileSystem.DownloadResumable>();
let lastJob = 0;

const runDownload = async (jobId: number, options: DownloadOptions): Download['promise'] => {
  const { url, to, begin } = options;
  const report = percentSteps(options);
  makeFolder(parentOf(to));
  const half = options.goesOn ? sizeOfHalf(toUri(to)) : 0;
  let hasBegun = false;
  let bytesWritten = 0;
  let hasGivenUp = false;
  const silence = endWhenSilent(() => {
    hasGivenUp = true;
    // `job` is declared only further down, but is set long before the clock can get here.
    job.cancelAsync();
  });
  const follow = (state: LegacyFileSystem.DownloadProgressData) => {
    silence.hear();
    const contentLength = Math.max(state.totalBytesExpectedToWrite, 0);
    bytesWritten = state.totalBytesWritten;
    if (!hasBegun) begin?.({ jobId, contentLength });
    hasBegun = true;
    report(bytesWritten, contentLength);
  };
  // On Android the library resumes from the number of bytes already there: with 5000 on disk this
  // is '5000'. Without a half file the download starts anew.
  const rest = half ? String(half) : undefined;
  const job = LegacyFileSystem.createDownloadResumable(url, toUri(to), {}, follow, rest);
  jobs.set(jobId, job);
  try {
    const result = await (half ? job.resumeAsync() : job.downloadAsync()).finally(silence.stop);
    // A cancelled transfer ends without a result; `hasGivenUp` tells the end by silence from a
    // stop by the caller.
    if (!result) throw new Error(hasGivenUp ? '网络请求失败，请检查您的网络' : 'canceled');
    if (half && result.status !== PARTIAL) {
      // Whatever the server sent instead now stands behind the first half.
      new File(toUri(to)).delete();
      // Starts from nothing under the same number, and at most once, as `goesOn` is now false.
      // Without `await` the `finally` below would run at once and take the new job out of `jobs`,
      // where `stopDownload` looks for it.
      return await runDownload(jobId, { ...options, goesOn: false });
    }
    // The size on disk includes a first half from an earlier try.
    const contentLength = new File(toUri(to)).size ?? bytesWritten;
    // Small files arrive at once, without any word of their progress.
    if (!hasBegun) begin?.({ jobId, contentLength });
    return {
      statusCode: result.status,
      contentType: findContentType(result.headers),
      bytesWritten: contentLength,
    };
  } finally {
    jobs.delete(jobId);
    // Else it would go on listening to the progress of all later ones.
    job.cancelAsync().catch(() => undefined);
  }
};

/** On Android users and cleaning apps empty the cache at any time. */
const forPackages = platform.os === 'android' ? Paths.document : Paths.cache;

export const files: Files = {
  cacheRoot: `${toPath(forPackages.uri)}/bimcache`,
  lastingRoot: `${toPath(Paths.document.uri)}/domvale`,
  exists: async path => Paths.info(toUri(path)).exists,
  mkdir: async path => makeFolder(path),
  list: async path =>
    new Directory(toUri(path))
      .list()
      .map(entry => ({ name: entry.name, isFolder: entry instanceof Directory })),
  readText: path => new File(toUri(path)).text(),
  async writeText(path, text) {
    makeFolder(parentOf(path));
    new File(toUri(path)).write(text);
  },
  async openRead(path) {
    const file = new File(toUri(path));
    const handle = file.open();
    return {
      size: file.size ?? 0,
      async read(offset, length) {
        // Nothing is awaited between moving and reading, so reads that overlap can't shift each
        // other's offset.
        handle.offset = offset;
        return handle.readBytes(length);
      },
      close: () => handle.close(),
    };
  },
  async openWrite(path) {
    makeFolder(parentOf(path));
    const file = new File(toUri(path));
    // An older file is emptied first, or its tail would remain behind a shorter content.
    file.create({ overwrite: true });
    const handle = file.open();
    return { write: async bytes => handle.writeBytes(bytes), close: async () => handle.close() };
  },
  async copy(from, to) {
    makeFolder(parentOf(to));
    await LegacyFileSystem.copyAsync({ from: toUri(from), to: toUri(to) });
  },
  async move(from, to) {
    makeFolder(parentOf(to));
    await LegacyFileSystem.moveAsync({ from: toUri(from), to: toUri(to) });
  },
  unlink: path => LegacyFileSystem.deleteAsync(toUri(path), { idempotent: true }),
  freeBytes: async () => Paths.availableDiskSpace,
  address: path => toUri(path),
  download(options) {
    lastJob += 1;
    return { jobId: lastJob, promise: runDownload(lastJob, options) };
  },
  stopDownload: jobId => void jobs.get(jobId)?.cancelAsync(),
};
