import { File, Paths } from 'expo-file-system';
import * as MediaLibrary from 'expo-media-library';
import type { Album } from './album';

/** What the pictures of each kind begin with. */
const KINDS = { png: /^\x89PNG/, gif: /^GIF8/, webp: /^RIFF.{4}WEBP/s, heic: /^.{4}ftyp(he|mi)/s };

const findKind = (picture: File) => {
  const handle = picture.open();
  const start = String.fromCharCode(...handle.readBytes(12));
  handle.close();
  return Object.entries(KINDS).find(([, beginning]) => beginning.test(start))?.[0] ?? 'jpg';
};

/** The album goes by the ending of the name, and what the phone has kept of seen pictures has none. */
const copyPicture = async (url: string): Promise<File> => {
  const copy = new File(Paths.cache, String(Date.now()));
  if (url.startsWith('file:')) await new File(url).copy(copy);
  else if (url.startsWith('data:')) copy.write(url.slice(url.indexOf(',') + 1), { encoding: 'base64' });
  else await File.downloadFileAsync(url, copy);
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
      copy.delete();
    }
    return undefined;
  },
};
