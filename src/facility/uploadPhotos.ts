import { type AttachmentFile, type PickedFile, upLoadFiles } from '@/api/attachment';

/** Puts photos on the server and answers how a record names them: no paths that are good only on this device. */
export const uploadPhotos = async (photos: PickedFile[]): Promise<AttachmentFile[]> => {
  const uploaded = await upLoadFiles(photos).catch(() => {
    throw new Error('上传图片失败');
  });
  return uploaded.map(({ name, objectId, extension, digest, length, uploadTime }, index) => ({
    name,
    objectId,
    extension,
    digest,
    length,
    uploadTime,
    index,
  }));
};
