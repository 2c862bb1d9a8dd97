import { readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import { strFromU8, unzipSync } from 'fflate';
import { signAddress } from '../objects';
import { refuse } from '../refuse';
import type { Call } from '../routing';

/** What the document page shows of a file. */
export type DocContent =
  | { kind: 'picture'; address: string }
  | { kind: 'text'; text: string }
  | { kind: 'pages'; paragraphs: string[] };

interface File {
  name: string;
  object: string;
}

type Read = (call: Call, file: File) => DocContent;

const readBytes = ({ records }: Call, { object }: File) =>
  readFileSync(join(records.folder, 'objects', object));

const showPicture: Read = (call, { object, name }) => ({
  kind: 'picture',
  address: signAddress(call.request, object, name),
});

const showText: Read = (call, file) => ({ kind: 'text', text: readBytes(call, file).toString('utf8') });

const ENTITIES: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" };
const plain = (xml: string) =>
  xml.replace(/<[^>]+>/g, '').replace(/&(\w+);/g, (entity, name: string) => ENTITIES[name] ?? entity);

/** The words alone: pictures and tables need an office program. */
const showPages: Read = (call, file) => {
  const { 'word/document.xml': content } = unzipSync(readBytes(call, file), {
    filter: ({ name }) => name === 'word/document.xml',
  });
  const paragraphs = strFromU8(content ?? new Uint8Array()).match(/<w:p[ >].*?<\/w:p>/gs) ?? [];
  return { kind: 'pages', paragraphs: paragraphs.map(plain) };
};

const READERS: Record<string, Read | undefined> = {
  '.png': showPicture,
  '.jpg': showPicture,
  '.jpeg': showPicture,
  '.gif': showPicture,
  '.webp': showPicture,
  '.txt': showText,
  '.docx': showPages,
};

/** The app offers any other file to the programs on the phone. */
export const requireReader = (name: string): Read =>
  READERS[extname(name).toLowerCase()] ?? refuse(400, '此类文件无法在线预览');
