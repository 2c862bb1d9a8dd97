import { File, Paths } from 'expo-file-system';
import * as MediaLibrary from 'expo-media-library';
import type { Album } from './album';

const toLocalFile = async (url: string): Promise<File> => {
  if (url.startsWith('file:')) return new File(url);
  const file = new File(Paths.cache, `${Date.now()}.png`);
  if (url.startsWith('data:')) file.write(url.slice(url.indexOf(',') + 1), { encoding: 'base64' });
  else await File.downloadFileAsync(url, file);
  return file;
};

export const album: Album = {
  async save(url) {
    const { granted } = await MediaLibrary.requestPermissionsAsync(true);
    if (!granted) throw new Error('没有相册权限，请在系统设置中允许访问相册');
    await MediaLibrary.Asset.create((await toLocalFile(url)).uri);
  },
};
