import type { BillFile, Id } from '@/core/billTypes';
import { storage } from '@/core/storage';
import { files } from '@/platform/files';
import { deletePhotos, isKept, parseWithPhotos, toStoredPath, withKeptPhotos } from './billPhotos';

/** What the form of an item holds, as it was typed. */
export interface ItemDraft {
  design: string;
  /** The values of each point. */
  rows: string[][];
  files: BillFile[];
}

/** Also a photo that still lies with those of open forms: a full phone has no space for its copy. */
const toStored = ({ path, url: _address, file: _content, ...rest }: BillFile): BillFile[] => {
  if (rest.objectId) return [rest];
  const isLasting = path?.startsWith(`${files.lastingRoot}/`);
  return isLasting ? [{ ...rest, storedPath: toStoredPath(path as string) } as BillFile] : [];
};

/**
 * What was measured and not saved yet, with every key that is pressed: the phone can die between two points.
 * `owner` is the bill, or the review of a bill.
 */
export const measurementDrafts = {
  read(owner: Id, itemId: Id): ItemDraft | null {
    const text = storage.loadMeasurementDrafts(owner)[String(itemId)];
    return text ? parseWithPhotos<ItemDraft>(text) : null;
  },
  write(owner: Id, itemId: Id, draft: ItemDraft): void {
    const text = JSON.stringify({ ...draft, files: draft.files.flatMap(toStored) });
    storage.saveMeasurementDrafts(owner, { ...storage.loadMeasurementDrafts(owner), [String(itemId)]: text });
  },
  drop(owner: Id, itemId: Id): void {
    const { [String(itemId)]: _dropped, ...others } = storage.loadMeasurementDrafts(owner);
    storage.saveMeasurementDrafts(owner, others);
  },
  move(owner: Id, newOwner: Id): void {
    const drafts = storage.loadMeasurementDrafts(owner);
    if (Object.keys(drafts).length === 0) return;
    storage.saveMeasurementDrafts(newOwner, { ...drafts, ...storage.loadMeasurementDrafts(newOwner) });
    measurementDrafts.dropAll(owner);
  },
  dropAll(owner: Id): void {
    storage.saveMeasurementDrafts(owner, {});
  },

  /** The same photos, from now on where they last. */
  async keepPhotos<File extends BillFile>(photos: File[]): Promise<File[]> {
    const body = await withKeptPhotos({ files: photos }, async kept => kept);
    return parseWithPhotos<{ files: File[] }>(JSON.stringify(body)).files;
  },
  /** Deletes the copies of photos that nothing names any more. */
  async forgetPhotos(photos: BillFile[], stillNamed?: BillFile[] | null): Promise<void> {
    const isNamed = (photo: BillFile) => !!stillNamed?.some(({ path }) => path === photo.path);
    const gone = photos.filter(photo => isKept(photo) && !isNamed(photo));
    await deletePhotos(gone.map(({ path }) => toStoredPath(path as string))).catch(() => undefined);
  },
};
