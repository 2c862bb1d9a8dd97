import { Inflate } from 'fflate';
import { files, type ReadableFile, type WritableFile } from './files';

const CHUNK = 128 * 1024;
const END_RECORD = 0x06054b50;
const CENTRAL_ENTRY = 0x02014b50;
const LOCAL_ENTRY = 0x04034b50;
const STORED = 0;
const DEFLATED = 8;

interface ArchiveEntry {
  name: string;
  method: number;
  packedSize: number;
  size: number;
  offset: number;
}

const brokenArchive = () => new Error('压缩包已损坏，请重新下载');

const view = (bytes: Uint8Array) => new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);

/** The index lies at the end, so an archive that was cut off has none. */
const findIndex = async (archive: ReadableFile) => {
  const start = Math.max(0, archive.size - 22 - 0xffff);
  const tail = view(await archive.read(start, archive.size - start));
  for (let at = tail.byteLength - 22; at >= 0; at -= 1) {
    if (tail.getUint32(at, true) !== END_RECORD) continue;
    return {
      count: tail.getUint16(at + 10, true),
      size: tail.getUint32(at + 12, true),
      offset: tail.getUint32(at + 16, true),
    };
  }
  throw brokenArchive();
};

const readEntries = async (archive: ReadableFile): Promise<ArchiveEntry[]> => {
  const index = await findIndex(archive);
  const bytes = await archive.read(index.offset, index.size);
  const data = view(bytes);
  const entries: ArchiveEntry[] = [];
  for (let at = 0; entries.length < index.count; ) {
    if (at + 46 > data.byteLength || data.getUint32(at, true) !== CENTRAL_ENTRY) throw brokenArchive();
    const nameLength = data.getUint16(at + 28, true);
    entries.push({
      name: new TextDecoder().decode(bytes.subarray(at + 46, at + 46 + nameLength)),
      method: data.getUint16(at + 10, true),
      packedSize: data.getUint32(at + 20, true),
      size: data.getUint32(at + 24, true),
      offset: data.getUint32(at + 42, true),
    });
    at += 46 + nameLength + data.getUint16(at + 30, true) + data.getUint16(at + 32, true);
  }
  return entries;
};

const leavesFolder = (name: string) =>
  name.startsWith('/') ||
  /[\\\0]|^[a-z]:/i.test(name) ||
  name.split('/').some(part => part === '..' || part === '.');

const openInflater = (method: number, target: WritableFile) => {
  let written = 0;
  let pending: Uint8Array[] = [];
  const inflate = new Inflate(chunk => void pending.push(chunk));
  const flush = async () => {
    const ready = pending;
    pending = [];
    for (const chunk of ready) {
      if (chunk.length > 0) await target.write(chunk);
      written += chunk.length;
    }
  };
  return {
    async push(chunk: Uint8Array, isLast: boolean) {
      if (method === STORED) pending.push(chunk);
      else inflate.push(chunk, isLast);
      await flush();
    },
    written: () => written,
  };
};

const extract = async (archive: ReadableFile, entry: ArchiveEntry, path: string) => {
  const header = view(await archive.read(entry.offset, 30));
  if (header.byteLength < 30 || header.getUint32(0, true) !== LOCAL_ENTRY) throw brokenArchive();
  const start = entry.offset + 30 + header.getUint16(26, true) + header.getUint16(28, true);
  const target = await files.openWrite(path);
  try {
    const inflater = openInflater(entry.method, target);
    for (let done = 0; done < entry.packedSize; done += CHUNK) {
      const length = Math.min(CHUNK, entry.packedSize - done);
      await inflater.push(await archive.read(start + done, length), done + length === entry.packedSize);
    }
    if (inflater.written() !== entry.size) throw brokenArchive();
  } finally {
    await target.close();
  }
};

/**
 * Unpacks an archive into a folder, chunk by chunk: a package is larger than a phone's memory.
 * Nothing is written when the archive is cut off or an entry points out of the folder.
 * With a `topFolder` only that folder of the archive is unpacked, and it must be there.
 */
export const unzip = async (archivePath: string, folder: string, topFolder?: string): Promise<string> => {
  const archive = await files.openRead(archivePath);
  try {
    const listed = await readEntries(archive);
    if (listed.some(entry => leavesFolder(entry.name))) throw new Error('压缩包内含有非法路径');
    const entries = listed.filter(({ name }) => topFolder === undefined || name.startsWith(`${topFolder}/`));
    const isReadable = ({ method }: ArchiveEntry) => method === STORED || method === DEFLATED;
    if (entries.length === 0 || !entries.every(isReadable)) throw brokenArchive();
    for (const entry of entries) {
      const path = `${folder}/${entry.name}`;
      if (entry.name.endsWith('/')) await files.mkdir(path.replace(/\/$/, ''));
      else await extract(archive, entry, path);
    }
    return folder;
  } catch (error) {
    throw error instanceof Error && /invalid|unexpected EOF/i.test(error.message) ? brokenArchive() : error;
  } finally {
    archive.close();
  }
};
