import * as DocumentPicker from 'expo-document-picker';
import * as LegacyFileSystem from 'expo-file-system/legacy';
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import * as ImagePicker from 'expo-image-picker';
import { AppState } from 'react-native';
import type { Cover, PhotoManager, PickedEntry, Shape } from './photoManager';
import { LONGEST_SIDE, QUALITY, withExtension } from './photoSize';
import { platform } from './platform';

const NO_CAMERA = '没有相机权限，请在系统设置中允许访问相机';

const extensionOf = (path: string) => path.slice(path.lastIndexOf('.') + 1).toLowerCase();

const toEntry = async (uri: string, name?: string | null): Promise<PickedEntry> => {
  const info = await LegacyFileSystem.getInfoAsync(uri, { md5: true });
  const path = decodeURIComponent(uri.replace(/^file:\/\//, ''));
  return {
    path,
    name: name || path.slice(path.lastIndexOf('/') + 1),
    length: info.exists ? info.size : 0,
    md5: info.exists ? info.md5 : undefined,
  };
};

/** Browsers show no other photos, and phones take them in formats of their own. */
const isReadable = (uri: string) => /^(jpe?g|png)$/.test(extensionOf(uri));

const reduce = async ({ uri, width, height }: ImagePicker.ImagePickerAsset): Promise<string> => {
  const isLarge = Math.max(width, height) > LONGEST_SIDE;
  if (!isLarge && isReadable(uri)) return uri;
  const photo = ImageManipulator.manipulate(uri);
  if (isLarge) photo.resize(width > height ? { width: LONGEST_SIDE } : { height: LONGEST_SIDE });
  const drawn = await photo.renderAsync();
  return (await drawn.saveAsync({ compress: QUALITY, format: SaveFormat.JPEG })).uri;
};

/** The name that the album knows can belong to another format than the file that it hands over. */
const toPhoto = async (asset: ImagePicker.ImagePickerAsset): Promise<PickedEntry> => {
  // One that can't be drawn is still better than none.
  const uri = await reduce(asset).catch(() => asset.uri);
  return toEntry(uri, asset.fileName && withExtension(asset.fileName, extensionOf(uri)));
};

const toPhotos = async ({ assets }: ImagePicker.ImagePickerResult): Promise<PickedEntry[]> => {
  const photos: PickedEntry[] = [];
  // One at a time: drawn out, a photo takes fifty megabytes.
  for (const asset of assets ?? []) photos.push(await toPhoto(asset));
  return photos;
};

/**
 * The page is covered from the start: it shows again a while before the system hands over what was chosen. By then the
 * cover may have run out of time behind a camera, or another notice has taken its place.
 */
const underCover = async <Result>(cover: Cover, open: () => Promise<Result>): Promise<Result> => {
  cover();
  const coming = AppState.addEventListener('change', state => {
    if (state !== 'active') return;
    coming.remove();
    cover();
  });
  try {
    const result = await open();
    cover();
    return result;
  } finally {
    coming.remove();
  }
};

const cropTo = (shape?: Shape) => shape && { allowsEditing: true, aspect: shape };

const pickFromAlbum = (kind: ImagePicker.MediaType, limit: number, shape?: Shape) =>
  ImagePicker.launchImageLibraryAsync({
    mediaTypes: [kind],
    preferredAssetRepresentationMode: ImagePicker.UIImagePickerPreferredAssetRepresentationMode.Compatible,
    allowsMultipleSelection: limit > 1,
    selectionLimit: limit,
    orderedSelection: true,
    ...cropTo(shape),
  });

export const photoManager: PhotoManager = {
  mayEndApp: platform.os === 'android',
  async takePhoto(cover, shape) {
    const { granted } = await ImagePicker.requestCameraPermissionsAsync();
    if (!granted) throw new Error(NO_CAMERA);
    const options: ImagePicker.ImagePickerOptions = { mediaTypes: ['images'], ...cropTo(shape) };
    return toPhotos(await underCover(cover, () => ImagePicker.launchCameraAsync(options)));
  },
  pickerImages: async (cover, limit, shape) =>
    toPhotos(await underCover(cover, () => pickFromAlbum('images', limit, shape))),
  async pickerVideos(cover, limit) {
    const { assets } = await underCover(cover, () => pickFromAlbum('videos', limit));
    return Promise.all((assets ?? []).map(asset => toEntry(asset.uri, asset.fileName)));
  },
  async takeLostPhoto(cover) {
    const result = await ImagePicker.getPendingResultAsync();
    if (!result || !('assets' in result)) return [];
    cover();
    return toPhotos(result);
  },
  async pickerFiles(cover, limit) {
    const open = () => DocumentPicker.getDocumentAsync({ multiple: limit > 1 });
    const { assets } = await underCover(cover, open);
    return Promise.all((assets ?? []).map(asset => toEntry(asset.uri, asset.name)));
  },
};
