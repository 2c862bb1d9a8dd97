/*
 * Saves a picture from a server, a file or a data URL into the phone's album, by way of a copy in
 * the cache, once the user has granted access.
 */
import { File, Paths } from 'expo-file-system';
import * as MediaLibrary from 'expo-media-library';
import type { Album } from './album';
import { pictureKind, START_LENGTH } from './pictureKind';

const findKind = (picture: File) => {
  const handle = picture.open();
  const start = handle.readBytes(START_LENGTH);
  handle.close();
  return pictureKind(start);
};

/** The album goes by the ending of the name, and what the phone has kept of seen pictures has none. */
const copyPicture = async (url: string): Promise<File> => {
  const copy = new File(Paths.cache, String(Date.now()));
  if (url.startsWith('file:')) await new File(url).copy(copy);
  else if (url.startsWith('data:')) copy.write(url.slice(url.indexOf(',') + 1), { encoding: 'base64' });
  else await File.downloadFileAsync(url, copy);
  // The ending is read from the first bytes of the copy, so it can be added only after the copy is
  // complete.
  copy.rename(`${copy.name}.${findKind(copy)}`);
  return copy;
};

export const album: Album = {
  async save(url) {
    const { granted } = await MediaLibrary.requestPermissionsAsync(true);
    if (!granted) return '没有相册权限，请在系统设置中允许访问相册';
    const copy = await copyPicture(url);
    try {
      await MediaLibrary.Asset.create(copy.uri);
    } finally {
      // Goes whether or not the album took it; an error still reaches the caller.
      copy.delete();
    }
    return undefined;
  },
};
