import { createHash, createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import {
  closeSync,
  createReadStream,
  existsSync,
  fsyncSync,
  openSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { dirname, extname, join } from 'node:path';
import type { FastifyRequest } from 'fastify';
import { ArrivedFile } from './receiveFiles';
import type { Records } from './records';
import { refuse } from './refuse';
import type { Router } from './routing';

const LIFETIME_MS = 60 * 60 * 1000;
const secret = randomBytes(32);

/** Any other kind is only offered for saving: an uploaded page must never run as a part of the app. */
const SHOWN_TYPES: Record<string, string> = {
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.mp4': 'video/mp4',
  '.pdf': 'application/pdf',
  '.txt': 'text/plain; charset=utf-8',
};

/** Whether a browser shows the file itself. */
export const isShown = (name: string): boolean => extname(name).toLowerCase() in SHOWN_TYPES;

export const pathOf = (records: Records, object: string) => join(records.folder, 'objects', object);

const sizeOf = (path: string) => statSync(path, { throwIfNoEntry: false })?.size;

const writeThrough = (path: string, write: (file: number) => void, flag = 'r') => {
  const file = openSync(path, flag);
  try {
    write(file);
    fsyncSync(file);
  } finally {
    closeSync(file);
  }
};

/** So that the name is there after a power cut, too. Windows keeps names by itself, and opens no folder. */
const syncFolder = (path: string) => {
  if (process.platform !== 'win32') writeThrough(path, () => {});
};

/**
 * Keeps the bytes of a file under the digest of its content, so that copies cost nothing. The name stands for the
 * whole: a full disk or a sudden end leaves no half under it.
 */
export const saveObject = (records: Records, bytes: Uint8Array): string => {
  const object = createHash('sha256').update(bytes).digest('hex');
  const path = pathOf(records, object);
  if (sizeOf(path) === bytes.length) return object;
  const part = `${path}.part`;
  try {
    writeThrough(part, file => writeFileSync(file, bytes), 'w');
    renameSync(part, path);
    syncFolder(dirname(path));
  } catch (error) {
    rmSync(part, { force: true });
    throw error;
  }
  return object;
};

const MOST_PARTS = 10;
const LONGEST_HEAD = 8 * 1024;

/** The file in a multipart body, by the name of its part. Never turned into text whole: it can be half a gigabyte. */
export const readUpload = ({ headers, body }: FastifyRequest, part: string): Buffer => {
  const bytes = body instanceof ArrivedFile ? body.read() : refuse(400, '没有收到文件');
  const [, quoted, plain] = /boundary=(?:"([^"]+)"|([^;\s]+))/i.exec(headers['content-type'] ?? '') ?? [];
  const border = `\r\n--${quoted ?? plain}`;
  let start = bytes.indexOf(border.trimStart());
  for (let count = 0; start >= 0 && count < MOST_PARTS; count += 1) {
    const head = bytes.toString('latin1', start, start + LONGEST_HEAD).split('\r\n\r\n', 2);
    if (head.length < 2) break;
    const begin = start + head[0].length + 4;
    const end = bytes.indexOf(border, begin);
    const isWanted = /;\s*name="?([^";]+)/i.exec(head[0])?.[1] === part && /;\s*filename\*?=/i.test(head[0]);
    if (isWanted && end >= 0) return bytes.subarray(begin, end);
    start = end;
  }
  return refuse(400, '没有收到文件');
};

const sign = (object: string, expires: string) =>
  createHmac('sha256', secret).update(`${object} ${expires}`).digest('hex');

/**
 * An address that gives the bytes to whoever holds it, for at least an hour. It stays the same until the hour is
 * full, so that a phone loads what it shows once.
 */
export const signAddress = (request: FastifyRequest, object: string, name: string): string => {
  const expires = String((Math.ceil(Date.now() / LIFETIME_MS) + 1) * LIFETIME_MS);
  // Half of an emoji, where a phone has cut a long name, has no place in an address.
  const file = encodeURIComponent(Buffer.from(name).toString());
  const address = `${request.protocol}://${request.host}/storage/${object}/${file}`;
  return `${address}?expires=${expires}&signature=${sign(object, expires)}`;
};

const isSigned = (object: string, query: URLSearchParams) => {
  const expires = query.get('expires') ?? '';
  const signature = Buffer.from(query.get('signature') ?? '', 'hex');
  const expected = Buffer.from(sign(object, expires), 'hex');
  return (
    signature.length === expected.length &&
    timingSafeEqual(signature, expected) &&
    Number(expires) > Date.now()
  );
};

export const objectRoutes = ({ get }: Router): void => {
  get(
    '/storage/:object/:name',
    ({ params, query, records, reply }) => {
      if (!isSigned(params.object, query)) refuse(403, '下载地址已失效');
      const path = pathOf(records, params.object);
      if (!existsSync(path)) refuse(404, '文件不存在');
      const type = SHOWN_TYPES[extname(params.name).toLowerCase()];
      reply.headers({
        'Content-Type': type ?? 'application/octet-stream',
        'Content-Length': statSync(path).size,
        'Content-Disposition': type ? 'inline' : 'attachment',
        // The address names the content.
        'Cache-Control': 'private, max-age=3600, immutable',
      });
      return createReadStream(path);
    },
    { isOpen: true },
  );
};
