import { createHash } from 'node:crypto';
import { extname } from 'node:path';
import { saveObject } from './objects';
import type { Records, Scope, Stored } from './records';

interface Attachment {
  name: string;
  extension: string;
  length: number;
  digest: string;
  /** Where the bytes lie. */
  object: string;
  createTime: number;
}

/** What records keep of an uploaded file. */
export interface AttachmentRef {
  objectId: string;
  name: string;
  extension: string;
  length: number;
  digest: string;
  uploadTime: number;
}

// Marked apart from the ids of documents: the app keeps pictures of both in one folder, named by their ids.
const toObjectId = (id: number) => `o${id}`;

export const findAttachment = (
  records: Records,
  scope: Scope,
  objectId: string,
): Stored<Attachment> | undefined =>
  /^o\d+$/.test(objectId) ? records.of<Attachment>('attachments').get(objectId.slice(1), scope) : undefined;

export const keepAttachment = (
  records: Records,
  scope: Scope,
  file: { name: string; bytes: Buffer; digest?: string },
): AttachmentRef => {
  const { id, ...kept } = records.of<Attachment>('attachments').insert(
    {
      name: file.name,
      extension: extname(file.name).slice(1),
      length: file.bytes.length,
      digest: file.digest ?? createHash('md5').update(file.bytes).digest('hex'),
      object: saveObject(records, file.bytes),
      createTime: Date.now(),
    },
    scope,
  );
  const { name, extension, length, digest, createTime } = kept;
  return { objectId: toObjectId(id), name, extension, length, digest, uploadTime: createTime };
};
