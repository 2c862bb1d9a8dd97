import { Inflate } from 'fflate';
import { files, type ReadableFile, type WritableFile } from './files';
import { type ArchiveEntry, brokenArchive, listEntries, STORED, view } from './zipEntries';

export type Unzip = (archivePath: string, folder: string, topFolder?: string) => Promise<string>;

const CHUNK = 128 * 1024;
const LOCAL_ENTRY = 0x04034b50;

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
export const unzip: Unzip = async (archivePath, folder, topFolder) => {
  const archive = await files.openRead(archivePath);
  try {
    for (const entry of await listEntries(archive, topFolder)) {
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
