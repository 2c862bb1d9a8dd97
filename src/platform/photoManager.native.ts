import * as DocumentPicker from 'expo-document-picker';
import * as LegacyFileSystem from 'expo-file-system/legacy';
import * as ImagePicker from 'expo-image-picker';
import type { PhotoManager, PickedEntry, Shape } from './photoManager';

const NO_CAMERA = '没有相机权限，请在系统设置中允许访问相机';
/** Sharp enough to judge a crack, small enough for a weak signal. */
const QUALITY = 0.7;

const toEntry = async (uri: string, name?: string | null): Promise<PickedEntry> => {
  const info = await LegacyFileSystem.getInfoAsync(uri, { md5: true });
  const path = decodeURIComponent(uri.replace(/^file:\/\//, ''));
  return {
    path,
    name: name || path.slice(path.lastIndexOf('/') + 1),
    length: info.exists ? info.size : 0,
    md5: info.exists ? (info.md5 ?? '') : '',
  };
};

const toEntries = ({ assets }: ImagePicker.ImagePickerResult): Promise<PickedEntry[]> =>
  Promise.all((assets ?? []).map(asset => toEntry(asset.uri, asset.fileName)));

const cropTo = (shape?: Shape) => shape && { allowsEditing: true, aspect: shape };

const pickFromAlbum = async (kind: ImagePicker.MediaType, limit: number, shape?: Shape) =>
  toEntries(
    await ImagePicker.launchImageLibraryAsync({
      mediaTypes: [kind],
      quality: QUALITY,
      allowsMultipleSelection: limit > 1,
      selectionLimit: limit,
      orderedSelection: true,
      ...cropTo(shape),
    }),
  );

export const photoManager: PhotoManager = {
  async takePhoto(shape) {
    const { granted } = await ImagePicker.requestCameraPermissionsAsync();
    if (!granted) throw new Error(NO_CAMERA);
    return toEntries(
      await ImagePicker.launchCameraAsync({ mediaTypes: ['images'], quality: QUALITY, ...cropTo(shape) }),
    );
  },
  pickerImages: (limit, shape) => pickFromAlbum('images', limit, shape),
  pickerVideos: limit => pickFromAlbum('videos', limit),
  async pickerFiles(limit) {
    const { assets } = await DocumentPicker.getDocumentAsync({ multiple: limit > 1 });
    return Promise.all((assets ?? []).map(asset => toEntry(asset.uri, asset.name)));
  },
};
