import { getBimFileUrlThumbnail } from '@/api/attachment';
import type { BillFile } from '@/core/billTypes';
import { sleep } from '@/core/sleep';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { findDownloaded, type PictureSource, thumbnailSources } from '@/ui/pictures/pictureSources';

const ATTEMPTS = 4;

/** Addresses that worked. A card is made anew whenever it scrolls into view, and must not ask each time. */
const addresses = new Map<string, string>();

/** The server makes the small picture only after the upload, so the first answers may be empty. */
const lookUp = async (objectId: string): Promise<string | null> => {
  for (let attempt = 1; ; attempt += 1) {
    const address = await getBimFileUrlThumbnail(objectId);
    if (address) addresses.set(objectId, address);
    if (address || attempt === ATTEMPTS) return address;
    await sleep(1000 * attempt + 10);
  }
};

/** Where a card finds its picture, one place after the other. */
export const cardPictureSources = (files?: BillFile[] | null): PictureSource[] => {
  const file = files?.[0];
  if (!file) return [];
  const { objectId } = file;
  if (!objectId || !OfflineStateUtil.isOnLine()) return thumbnailSources(file);
  const known = addresses.get(objectId);
  return known ? [known, () => lookUp(objectId)] : [() => findDownloaded(objectId), () => lookUp(objectId)];
};
