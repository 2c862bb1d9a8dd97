/*
 * Reads the index of a zip archive and decides whether the archive may be unpacked. `findIndex`
 * locates the index from the record at the end, `readIndex` turns it into entries, and
 * `listEntries` checks and filters them. No content is read, so a caller can refuse an archive
 * before it writes.
 */
import type { ReadableFile } from './files';

const END_RECORD = 0x06054b50;
const CENTRAL_ENTRY = 0x02014b50;
export const STORED = 0;
const DEFLATED = 8;

export interface ArchiveEntry {
  name: string;
  method: number;
  packedSize: number;
  size: number;
  offset: number;
}

export const brokenArchive = () => new Error('压缩包已损坏，请重新下载');

/**
 * The bytes may be a section of a larger buffer, hence the offset and length.
 */
export const view = (bytes: Uint8Array) => new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);

/** The index lies at the end, so an archive that was cut off has none. */
const findIndex = async (archive: ReadableFile) => {
  // The end record has 22 bytes and a comment of up to 65,535 behind it, so the last 65,557 bytes
  // suffice.
  const start = Math.max(0, archive.size - 22 - 0xffff);
  const tail = view(await archive.read(start, archive.size - start));
  // Backwards, as the record stands last. With fewer than 22 bytes the loop doesn't run and the
  // archive counts as broken.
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

const readIndex = async (archive: ReadableFile): Promise<ArchiveEntry[]> => {
  const index = await findIndex(archive);
  const bytes = await archive.read(index.offset, index.size);
  const data = view(bytes);
  const entries: ArchiveEntry[] = [];
  for (let at = 0; entries.length < index.count; ) {
    // Checked before the fields are read: beyond the end, DataView would throw a RangeError
    // instead.
    if (at + 46 > data.byteLength || data.getUint32(at, true) !== CENTRAL_ENTRY) throw brokenArchive();
    const nameLength = data.getUint16(at + 28, true);
    entries.push({
      name: new TextDecoder().decode(bytes.subarray(at + 46, at + 46 + nameLength)),
      method: data.getUint16(at + 10, true),
      packedSize: data.getUint32(at + 20, true),
      size: data.getUint32(at + 24, true),
      offset: data.getUint32(at + 42, true),
    });
    // Behind the 46 fixed bytes come the name, an extra field and a comment, each of its own
    // length.
    at += 46 + nameLength + data.getUint16(at + 30, true) + data.getUint16(at + 32, true);
  }
  return entries;
};

/**
 * Whole parts of the path are compared, so `a..b` passes while `a/../b` doesn't.
 */
const leavesFolder = (name: string) =>
  name.startsWith('/') ||
  /[\\\0]|^[a-z]:/i.test(name) ||
  name.split('/').some(part => part === '..' || part === '.');

/**
 * What is to be unpacked. Fails when the archive is cut off or an entry points out of the folder that it goes to, and
 * when there is no such `topFolder`.
 */
export const listEntries = async (archive: ReadableFile, topFolder?: string): Promise<ArchiveEntry[]> => {
  const listed = await readIndex(archive);
  // Looks at the whole index, even with a `topFolder`: one such name outside it refuses the
  // archive too.
  if (listed.some(entry => leavesFolder(entry.name))) throw new Error('压缩包内含有非法路径');
  // The slash keeps `pkg` from matching `pkg2/a.txt`.
  const entries = listed.filter(({ name }) => topFolder === undefined || name.startsWith(`${topFolder}/`));
  const isReadable = ({ method }: ArchiveEntry) => method === STORED || method === DEFLATED;
  if (entries.length === 0 || !entries.every(isReadable)) throw brokenArchive();
  return entries;
};
