import { createHash, randomBytes } from 'node:crypto';
import { extname } from 'node:path';
import { saveObject } from './objects';
import type { Records, Scope, Stored } from './records';

interface Attachment {
  objectId: string;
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

/**
 * Whoever belongs to the tenant and knows the id gets the file, so nobody may guess it. Marked apart from the ids
 * of documents: the app keeps pictures of both in one folder, named by their ids.
 */
const makeObjectId = () => `o${randomBytes(16).toString('hex')}`;

export const findAttachment = (
  records: Records,
  scope: Scope,
  objectId: string,
): Stored<Attachment> | undefined => records.of<Attachment>('attachments').find('objectId', objectId, scope);

export const keepAttachment = (
  records: Records,
  scope: Scope,
  file: { name: string; bytes: Buffer; digest?: string },
): AttachmentRef => {
  const kept = records.of<Attachment>('attachments').insert(
    {
      objectId: makeObjectId(),
      name: file.name,
      extension: extname(file.name).slice(1),
      length: file.bytes.length,
      digest: file.digest ?? createHash('md5').update(file.bytes).digest('hex'),
      object: saveObject(records, file.bytes),
      createTime: Date.now(),
    },
    scope,
  );
  const { objectId, name, extension, length, digest, createTime } = kept;
  return { objectId, name, extension, length, digest, uploadTime: createTime };
};

/** An older server numbered its photos; its records go on naming them. */
export const renameNumbered = (records: Records): void => {
  const attachments = records.of<Attachment>('attachments');
  for (const { id, objectId } of attachments.list()) {
    if (objectId) continue;
    const secret = makeObjectId();
    records.replaceText(`"o${id}"`, `"${secret}"`);
    attachments.update(id, { objectId: secret });
  }
};
