import * as DocumentPicker from 'expo-document-picker';
import * as LegacyFileSystem from 'expo-file-system/legacy';
import {
  ImageManipulator,
  type ImageManipulatorContext,
  type ImageRef,
  SaveFormat,
} from 'expo-image-manipulator';
import * as ImagePicker from 'expo-image-picker';
import { AppState } from 'react-native';
import type { Cover, PhotoManager, PickedEntry, Shape } from './photoManager';
import { LONGEST_SIDE, QUALITY, withExtension } from './photoSize';
import { platform } from './platform';

const NO_CAMERA = '没有相机权限，请在系统设置中允许访问相机';
/** Android up to 9 asks for the storage, too. */
const CANNOT_TAKE = '无法拍照，请在系统设置中允许访问存储空间';
/** An iPhone may have the original only in its cloud. */
const CANNOT_READ = '读取失败，请检查网络后重试';
/** Android has made the page anew, and the library knows only the old one. */
const PAGE_LOST = /unregistered ActivityResultLauncher/;
const RESTART = '请关闭应用后重新打开';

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

/** Phones take photos in formats of their own, and browsers show no others than these. */
const READABLE = /^(jpe?g|png)$/;

/** Android calls its own formats JPEG in the name of the copy. */
const formatOf = ({ uri, mimeType }: ImagePicker.ImagePickerAsset) =>
  mimeType?.replace('image/', '') ?? extensionOf(uri);

/** Its memory would else stay taken until the next ones have been drawn. */
const draw = async <Result>(photo: ImageManipulatorContext, use: (drawn: ImageRef) => Promise<Result>) => {
  const drawn = await photo.renderAsync().finally(() => photo.release());
  return use(drawn).finally(() => drawn.release());
};

const reduce = async (asset: ImagePicker.ImagePickerAsset): Promise<string> => {
  const { uri, width, height } = asset;
  const isLarge = Math.max(width, height) > LONGEST_SIDE;
  if (!isLarge && READABLE.test(formatOf(asset))) return uri;
  const photo = ImageManipulator.manipulate(uri);
  if (isLarge) photo.resize(width > height ? { width: LONGEST_SIDE } : { height: LONGEST_SIDE });
  // As JPEG the lines of a drawing without a ground would be black on black.
  const format = formatOf(asset) === 'png' ? SaveFormat.PNG : SaveFormat.JPEG;
  const reduced = await draw(photo, drawn => drawn.saveAsync({ compress: QUALITY, format }));
  // The library's copy: the album has its own.
  await LegacyFileSystem.deleteAsync(uri, { idempotent: true }).catch(() => undefined);
  return reduced.uri;
};

/** Cameras write it as "2026:05:03 08:05:09", by the clock on the wall. */
const readTime = ({ exif }: ImagePicker.ImagePickerAsset): number | undefined => {
  const [date, time] = String(exif?.DateTimeOriginal ?? '').split(' ');
  return Date.parse(`${date.replace(/:/g, '-')}T${time}`) || undefined;
};

/** The name that the album knows can belong to another format than the file that it hands over. */
const toPhoto = async (asset: ImagePicker.ImagePickerAsset): Promise<PickedEntry> => {
  // One that can't be drawn is still better than none.
  const uri = await reduce(asset).catch(() => asset.uri);
  const entry = await toEntry(uri, asset.fileName && withExtension(asset.fileName, extensionOf(uri)));
  return { ...entry, takenAt: readTime(asset) };
};

const toPhotos = async ({ assets }: ImagePicker.ImagePickerResult): Promise<PickedEntry[]> => {
  const photos: PickedEntry[] = [];
  // One at a time: drawn out, a photo takes fifty megabytes.
  for (const asset of assets ?? []) photos.push(await toPhoto(asset));
  return photos;
};

const WEEK_MS = 7 * 24 * 60 * 60 * 1000;
/** Where copies for others than this app lie, and those that the libraries leave behind. */
const PASSING = ['ImagePicker', 'ImageManipulator', 'DocumentPicker', 'handedOver'];

const readSize = (uri: string) =>
  draw(ImageManipulator.manipulate(uri), async ({ width, height }) => ({ width, height })).catch(() => ({
    width: 0,
    height: 0,
  }));

/**
 * The camera writes into a file of the library, which would have deleted it after its answer. That one has gone with
 * the app. A file without content belongs to a camera that was closed.
 */
const findTaken = async (since: number, until: number): Promise<string | undefined> => {
  const folder = `${LegacyFileSystem.cacheDirectory}ImagePicker/`;
  const names = await LegacyFileSystem.readDirectoryAsync(folder);
  const files = await Promise.all(
    names.map(name => LegacyFileSystem.getInfoAsync(folder + encodeURIComponent(name))),
  );
  const taken = files.flatMap(file => {
    const time = file.exists && file.size > 0 ? file.modificationTime * 1000 : 0;
    return time >= since && time <= until ? { uri: file.uri, time } : [];
  });
  return taken.sort((one, other) => other.time - one.time)[0]?.uri;
};

/**
 * The page is covered from the start: it shows again a while before the system hands over what was chosen. By then the
 * cover may have run out of time behind a camera, or another notice has taken its place.
 */
const underCover = async <Result>(
  cover: Cover,
  open: () => Promise<Result>,
  failure = CANNOT_READ,
): Promise<Result> => {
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
  } catch (cause) {
    throw Object.assign(new Error(PAGE_LOST.test(String(cause)) ? RESTART : failure), { cause });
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
    exif: kind === 'images',
    ...cropTo(shape),
  });

export const photoManager: PhotoManager = {
  mayEndApp: platform.os === 'android',
  async takePhoto(cover, shape) {
    const { granted } = await ImagePicker.requestCameraPermissionsAsync();
    if (!granted) throw new Error(NO_CAMERA);
    const options: ImagePicker.ImagePickerOptions = { mediaTypes: ['images'], ...cropTo(shape) };
    return toPhotos(await underCover(cover, () => ImagePicker.launchCameraAsync(options), CANNOT_TAKE));
  },
  pickerImages: async (cover, limit, shape) =>
    toPhotos(await underCover(cover, () => pickFromAlbum('images', limit, shape))),
  async pickerVideos(cover, limit) {
    const { assets } = await underCover(cover, () => pickFromAlbum('videos', limit));
    return Promise.all((assets ?? []).map(asset => toEntry(asset.uri, asset.fileName)));
  },
  async findLostPhoto(cover, since, until = Date.now()) {
    const uri = await findTaken(since, until);
    if (!uri) return [];
    cover();
    return [await toPhoto({ uri, ...(await readSize(uri)) })];
  },
  async dropOldFiles(readKept, isMissed) {
    let kept: string | undefined;
    for (const name of PASSING) {
      const folder = `${LegacyFileSystem.cacheDirectory}${name}/`;
      for (const file of await LegacyFileSystem.readDirectoryAsync(folder).catch(() => [])) {
        const info = await LegacyFileSystem.getInfoAsync(folder + encodeURIComponent(file));
        const time = info.exists ? info.modificationTime * 1000 : Number.NaN;
        if (!(time < Date.now() - WEEK_MS) || isMissed(time)) continue;
        kept ??= readKept();
        if (!kept.includes(file)) await LegacyFileSystem.deleteAsync(info.uri);
      }
    }
  },
  async pickerFiles(cover, limit) {
    const open = () => DocumentPicker.getDocumentAsync({ multiple: limit > 1 });
    const { assets } = await underCover(cover, open);
    return Promise.all((assets ?? []).map(asset => toEntry(asset.uri, asset.name)));
  },
};
