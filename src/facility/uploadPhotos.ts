import type { AttachmentFile, PickedFile } from '@/api/attachment';
import { sendPhotos, toReference } from '@/services/photos';

/** Puts photos on the server and answers how a record names them: no paths that are good only on this device. */
export const uploadPhotos = async (photos: PickedFile[]): Promise<AttachmentFile[]> => {
  const uploaded = await sendPhotos(photos);
  return uploaded.map((photo, index) => ({ ...toReference(photo), length: photo.length, index }));
};
