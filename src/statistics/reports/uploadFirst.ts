import { type AttachmentFile, type PickedFile, toAttachmentRef } from '@/api/attachment';
import type { AttachmentRef, Id } from '@/core/types';
import { sendPhotos } from '@/services/photos';

/** Photos as a record keeps them; those picked just now are uploaded for it. */
export const uploadFirst = async (
  files: (PickedFile | AttachmentRef)[],
  stageId: Id,
): Promise<AttachmentRef[]> =>
  (await sendPhotos(files)).map(file =>
    // Other programs tell more of a photo, or less: theirs go back as they came.
    'randomKey' in file ? toAttachmentRef(file as AttachmentFile, stageId) : (file as AttachmentRef),
  );
