import { type AttachmentFile, type PickedFile, upLoadFiles } from '@/api/attachment';
import type { BillFile } from '@/core/billTypes';
import { isRefusal, readReason } from '@/core/http';
import { keepOnDisk, keepOnDiskSoon } from '@/core/keptInputs';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { findUpload } from '@/offline/bills/findUpload';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';

/** What steps of a bill name of a photo that was added here. */
const NAMED = ['name', 'objectId', 'extension', 'digest', 'uploadTime'];
/** Good only on this device, or for a while. */
const PASSING = ['path', 'file', 'url', 'thumbUrl'];

/** Only what was added here has a key. Others may have noted more of their photos, which goes back as it came. */
export const toReference = <Photo extends BillFile>(photo: Photo): Omit<Photo, 'path' | 'file'> => {
  const isSent = (field: string) => ('randomKey' in photo ? NAMED.includes(field) : !PASSING.includes(field));
  return Object.fromEntries(Object.entries(photo).filter(([field]) => isSent(field))) as Photo;
};

/** As bills and deliveries name it. */
export const toFile = <Photo extends BillFile>(photo: Photo) => ({
  ...toReference(photo),
  length: photo.length,
});

const tellProgress = (done: number, total: number) =>
  Toast.loading(done < total ? `正在上传照片 ${done + 1}/${total}` : '加载中...');

const SIGNED_OUT = '登录已失效，请重新打开原表单提交';

const currentUser = () => `${storage.getUserId()} ${storage.getLoginToken()}`;

/**
 * Puts the photos of a form on the server, and shows how far that is. Those already there are not sent again. What
 * follows them is sent by whoever is signed in: after a new sign-in the form waits until its user opens it again.
 */
export const sendPhotos = async <Photo extends PickedFile>(
  photos: Photo[],
  failure = '上传图片失败',
): Promise<(Photo & AttachmentFile)[]> => {
  const user = currentUser();
  let uploaded: (Photo & AttachmentFile)[];
  try {
    for (const photo of photos) Object.assign(photo, await findUpload(photo));
    uploaded = await upLoadFiles(photos, undefined, tellProgress);
    // A form that comes back after the end of the app finds them on the server.
    keepOnDisk();
  } catch (error) {
    // Its reason tells which photo to leave out, say one that is too large.
    const reason = isRefusal(error) && (await readReason(error));
    throw new Error(reason ? `上传图片失败：${reason}` : failure);
  }
  if (user !== currentUser()) throw new Error(SIGNED_OUT);
  return uploaded;
};

/** The photos as the next step of a bill takes them; without a network they stay with it until it is sent. */
export const uploadPhotos = async (photos: PickedFile[]): Promise<BillFile[]> =>
  OfflineStateUtil.isOnLine() ? (await sendPhotos(photos, '上传图片失败！')).map(toReference) : photos;

/** Uses the time in which the user goes on writing. What fails is sent again with the form. */
export const sendPhotosAhead = (photos: PickedFile[]): void => {
  if (OfflineStateUtil.isOnLine()) upLoadFiles(photos).then(keepOnDiskSoon, () => undefined);
};
