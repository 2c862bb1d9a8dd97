import { files } from '@/platform/files';
import { platform } from '@/platform/platform';

const FOLDER = 'forms';

const toPath = (name: string) => `${files.lastingRoot}/${FOLDER}/${name}`;

interface Photo {
  name: string;
  path?: string;
  url?: string;
  file?: Blob;
  randomKey?: string | number;
}

/**
 * Moves a photo to where it lasts as long as its form: the camera's files and the album's can vanish at any time.
 * Where that fails, the form still has the file itself.
 */
export const keepPhoto = async <File extends Photo>(photo: File): Promise<File> => {
  if (!photo.path || platform.os === 'web') return photo;
  const path = toPath(`${photo.randomKey}${/\.\w{1,8}$/.exec(photo.name)?.[0] ?? ''}`);
  try {
    await files.move(photo.path, path);
    return { ...photo, path, url: files.address(path), file: undefined };
  } catch {
    await files.unlink(path).catch(() => undefined);
    return photo;
  }
};

/** A system update can move the app's folders, also the one with the photos of stored bills. */
export const withCurrentPath = (photo: Pick<Photo, 'path' | 'url'>): object => {
  const [, name] = /\/domvale\/(\w+\/[^/]+)$/.exec(String(photo.path)) ?? [];
  const path = `${files.lastingRoot}/${name}`;
  return name ? { ...photo, path, url: files.address(path) } : photo;
};

/** For the start of the app: the photos of forms that were sent or given up. An upload can still need one, too. */
export const forgetLeftPhotos = async (stored: object): Promise<void> => {
  const photos = await files.list(toPath('')).catch(() => []);
  const text = photos.length > 0 ? JSON.stringify(stored) : '';
  for (const { name } of photos) if (!text.includes(name)) await files.unlink(toPath(name));
};
