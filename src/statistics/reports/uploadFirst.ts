import { type AttachmentFile, type PickedFile, toAttachmentRef, upLoadFiles } from '@/api/attachment';
import type { AttachmentRef, Id } from '@/core/types';

/** Photos as a record keeps them; those picked just now are uploaded for it. */
export const uploadFirst = async (
  files: (PickedFile | AttachmentRef)[],
  stageId: Id,
): Promise<AttachmentRef[]> =>
  (await upLoadFiles(files)).map(file =>
    'targetId' in file ? (file as AttachmentRef) : toAttachmentRef(file as AttachmentFile, stageId),
  );
