import type { DownloadOptions } from './DownloadOptions';
import { percentSteps } from './percentSteps';

export interface ReadableFile {
  size: number;
  read(offset: number, length: number): Promise<Uint8Array>;
  close(): void;
}

export interface WritableFile {
  write(bytes: Uint8Array): Promise<void>;
  /** Until then nothing of the file is to be relied on. */
  close(): Promise<void>;
}

export interface Download {
  jobId: number;
  promise: Promise<{ statusCode: number; contentType: string; bytesWritten: number }>;
}

export interface FolderEntry {
  name: string;
  isFolder: boolean;
}

/** The app's own files. Paths are absolute and carry no scheme. */
export interface Files {
  /** Can be fetched again: packages, thumbnails, documents. The system may empty it. */
  cacheRoot: string;
  /** What exists nowhere else: photos of bills that have not been sent. */
  lastingRoot: string;
  exists(path: string): Promise<boolean>;
  mkdir(path: string): Promise<void>;
  list(path: string): Promise<FolderEntry[]>;
  readText(path: string): Promise<string>;
  writeText(path: string, text: string): Promise<void>;
  openRead(path: string): Promise<ReadableFile>;
  openWrite(path: string): Promise<WritableFile>;
  copy(from: string, to: string): Promise<void>;
  move(from: string, to: string): Promise<void>;
  /** Deletes a file, or a folder with all it holds; a missing one is no error. */
  unlink(path: string): Promise<void>;
  freeBytes(): Promise<number>;
  /** An address under which a picture or a page can show the file. */
  address(path: string): string;
  download(options: DownloadOptions): Download;
  stopDownload(jobId: number): void;
}

export const parentOf = (path: string): string => path.slice(0, path.lastIndexOf('/'));

const segments = (path: string) => path.split('/').filter(Boolean);

const openFolder = async (path: string, create = false): Promise<FileSystemDirectoryHandle> => {
  let folder = await navigator.storage.getDirectory();
  for (const name of segments(path)) folder = await folder.getDirectoryHandle(name, { create });
  return folder;
};

const nameOf = (path: string) => segments(path).at(-1) ?? '';

const openFile = async (path: string, create = false) =>
  (await openFolder(parentOf(path), create)).getFileHandle(nameOf(path), { create });

/** What a page could not write: it lasts as long as the page. */
const held = new Map<string, File>();

type Target = Pick<FileSystemWritableFileStream, 'write' | 'close' | 'abort'>;

const hold = (path: string): Target => {
  const parts: BlobPart[] = [];
  return {
    write: async part => void parts.push(part as BlobPart),
    close: async () => void held.set(path, new File(parts, nameOf(path))),
    abort: async () => undefined,
  };
};

/** Older Safaris let no page write files, and nor does any browser without HTTPS: what can be fetched again needs no disk. */
const openTarget = async (path: string): Promise<Target> => {
  const canWrite = 'createWritable' in (globalThis.FileSystemFileHandle?.prototype ?? {});
  if (!canWrite && path.startsWith(`${files.cacheRoot}/`)) return hold(path);
  return (await openFile(path, true)).createWritable();
};

/** The bytes of a stored file, for an upload. */
export const readBlob = async (path: string): Promise<File> =>
  held.get(path) ?? (await openFile(path)).getFile();

const jobs = new Map<number, AbortController>();
let lastJob = 0;

const runDownload = async (jobId: number, options: DownloadOptions) => {
  const { url, to, begin } = options;
  const report = percentSteps(options);
  const controller = new AbortController();
  jobs.set(jobId, controller);
  try {
    const response = await fetch(url, { signal: controller.signal });
    const contentLength = Number(response.headers.get('content-length')) || 0;
    begin?.({ jobId, contentLength });
    const target = await openTarget(to);
    let bytesWritten = 0;
    try {
      const reader = response.body?.getReader();
      for (let chunk = await reader?.read(); chunk && !chunk.done; chunk = await reader?.read()) {
        await target.write(chunk.value);
        bytesWritten += chunk.value.length;
        report(bytesWritten, contentLength);
      }
      await target.close();
    } catch (error) {
      await target.abort().catch(() => undefined);
      throw error;
    }
    const contentType = (response.headers.get('content-type') ?? '').toLowerCase();
    return { statusCode: response.status, contentType, bytesWritten };
  } finally {
    jobs.delete(jobId);
  }
};

export const files: Files = {
  cacheRoot: '/bimcache',
  lastingRoot: '/domvale',
  async exists(path) {
    if (held.has(path)) return true;
    const folder = await openFolder(parentOf(path)).catch(() => null);
    if (!folder) return false;
    return folder.getFileHandle(nameOf(path)).then(
      () => true,
      // A folder.
      ({ name }) => name === 'TypeMismatchError',
    );
  },
  mkdir: async path => void (await openFolder(path, true)),
  async list(path) {
    const entries: FolderEntry[] = [];
    for await (const [name, handle] of (await openFolder(path)).entries()) {
      entries.push({ name, isFolder: handle.kind === 'directory' });
    }
    return entries;
  },
  readText: async path => (await readBlob(path)).text(),
  async writeText(path, text) {
    const target = await openTarget(path);
    await target.write(text);
    await target.close();
  },
  async openRead(path) {
    const file = await readBlob(path);
    return {
      size: file.size,
      read: async (offset, length) => new Uint8Array(await file.slice(offset, offset + length).arrayBuffer()),
      close: () => undefined,
    };
  },
  async openWrite(path) {
    const target = await openTarget(path);
    return { write: bytes => target.write(bytes as Uint8Array<ArrayBuffer>), close: () => target.close() };
  },
  async copy(from, to) {
    const target = await openTarget(to);
    // Picked photos and the app's own pages live under addresses, not in the file system.
    const source = /^(blob|https?):/.test(from) ? await (await fetch(from)).blob() : await readBlob(from);
    await target.write(source);
    await target.close();
  },
  async move(from, to) {
    await files.copy(from, to);
    // The browser holds a chosen photo as long as it has an address.
    if (from.startsWith('blob:')) URL.revokeObjectURL(from);
    else await files.unlink(from);
  },
  async unlink(path) {
    if (held.delete(path)) return;
    if (await files.exists(path)) {
      await (await openFolder(parentOf(path))).removeEntry(nameOf(path), { recursive: true });
    }
  },
  async freeBytes() {
    const { quota = 0, usage = 0 } = await navigator.storage.estimate();
    return quota - usage;
  },
  address: path => `${window.location.origin}/device${path.split('/').map(encodeURIComponent).join('/')}`,
  download(options) {
    lastJob += 1;
    return { jobId: lastJob, promise: runDownload(lastJob, options) };
  },
  stopDownload: jobId => jobs.get(jobId)?.abort(),
};
