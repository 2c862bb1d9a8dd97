import { getBimFileUrl } from '@/api/attachment';
import { DirManager } from '@/offline/DirManager';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { files } from '@/platform/files';
import { findThumbnail, knownThumbnail } from './findThumbnail';

/** A picture as forms and records know it: picked on this phone, or stored on the server. */
export interface PictureFile {
  url?: string | null;
  thumbUrl?: string | null;
  objectId?: string | null;
  /** Only a file that was picked on this phone has one. */
  path?: string;
}

/** An address, or a way to ask for one as long as it is wanted. */
export type PictureSource = string | ((isWanted: () => boolean) => Promise<string | null>);

const isStored = ({ objectId, path }: PictureFile) => !!objectId && !path;

const present = (sources: (PictureSource | null | undefined | false | '')[]) =>
  sources.filter(source => !!source) as PictureSource[];

/** The small picture of a stored file, whatever its address is today. */
export const thumbnailName = ({ objectId }: PictureFile): string | undefined =>
  objectId ? `small_${objectId}` : undefined;

/** The small picture that came with a bill when it was downloaded. */
export const findDownloaded = async (objectId: string): Promise<string | null> => {
  const path = new DirManager().getImagePathById(objectId);
  return (await files.exists(path)) ? files.address(path) : null;
};

/** Where to look for the small picture, one place after the other: stored addresses run out after a while. */
export const thumbnailSources = (file: PictureFile): PictureSource[] => {
  const { url, thumbUrl, objectId } = file;
  if (!isStored(file)) return present([url, thumbUrl]);
  const id = String(objectId);
  return OfflineStateUtil.isOnLine()
    ? present([() => findDownloaded(id), thumbUrl, url, knownThumbnail(id), () => findThumbnail(id)])
    : present([files.address(new DirManager().getImagePathById(id)), url]);
};

export interface Medium {
  photo?: string | null;
  objectId?: string | null;
  /** Tells the pictures apart while some are deleted; else their position does. */
  key?: number;
}

/** What the viewer shows of a file: without the server the picture that was downloaded for it. */
export const toMedium = (file: PictureFile): Medium => {
  if (!isStored(file)) return { photo: file.url };
  const photo = OfflineStateUtil.isOnLine()
    ? file.url
    : files.address(new DirManager().getOriginImagePathById(String(file.objectId)));
  return { photo, objectId: file.objectId };
};

/** On a weak signal a look-up can take minutes, so in offline mode the phone's own picture comes first. */
export const mediumSources = ({ photo, objectId }: Medium): PictureSource[] => {
  const lookUp = objectId && (() => getBimFileUrl(objectId));
  return present(OfflineStateUtil.isOnLine() ? [lookUp, photo] : [photo, lookUp]);
};
