import type { AttachmentFile, PickedFile } from '@/api/attachment';
import { sendPhotos, toFile } from '@/services/photos';

/** How a record names its photos: no paths that are good only on this device. */
export const toFiles = (photos: AttachmentFile[]): AttachmentFile[] =>
  photos.map((photo, index) => ({ ...toFile(photo), index }));

/** Puts photos on the server and answers how a record names them. */
export const uploadPhotos = async (photos: PickedFile[]): Promise<AttachmentFile[]> =>
  toFiles(await sendPhotos(photos));
