import { LONGEST_SIDE, QUALITY, withExtension } from './photoSize';

/** A file as the camera, the album or the file browser hands it over. */
export interface PickedEntry {
  /** Without a scheme on phones; in a browser an address that pictures can show. */
  path: string;
  name: string;
  length: number;
  /** Only of files with a path; whatever has none goes to the server without. */
  md5?: string;
  /** The content itself, where files have no path. */
  file?: Blob;
  /** When a photo was taken, as far as that is known. */
  takenAt?: number;
}

export type Shape = [width: number, height: number];

/** Told when the user may see his form again while the files that he has chosen aren't ready yet. */
export type Cover = () => void;

/** Each answers an empty list when the user cancels, and fails with a text for the user. */
export interface PhotoManager {
  /** Android takes the memory of the app that stands behind the camera. */
  mayEndApp: boolean;
  /** With a shape, width and height, phones let the user choose the part that he wants. */
  takePhoto(cover: Cover, shape?: Shape): Promise<PickedEntry[]>;
  pickerImages(cover: Cover, limit: number, shape?: Shape): Promise<PickedEntry[]>;
  pickerVideos(cover: Cover, limit: number): Promise<PickedEntry[]>;
  pickerFiles(cover: Cover, limit: number): Promise<PickedEntry[]>;
  /** The photo that was taken between these times, while the system ended the app. */
  findLostPhoto(cover: Cover, since: number, until?: number): Promise<PickedEntry[]>;
  /** Deletes what has lain for a week where chosen files pass through, but what this text names or a form misses. */
  dropOldFiles(readKept: () => string, isMissed: (time: number) => boolean): Promise<void>;
}

const draw = async (picture: ImageBitmap, scale: number, type: string): Promise<Blob> => {
  const canvas = new OffscreenCanvas(picture.width * scale, picture.height * scale);
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas.convertToBlob({ type, quality: QUALITY });
};

/** What the browser can't draw stays as it is. */
const reduce = async (file: File): Promise<File> => {
  const picture = await createImageBitmap(file).catch(() => null);
  if (!picture) return file;
  const scale = LONGEST_SIDE / Math.max(picture.width, picture.height);
  try {
    if (scale >= 1) return file;
    const isDrawing = file.type === 'image/png';
    const blob = await draw(picture, scale, isDrawing ? file.type : 'image/jpeg');
    return new File([blob], withExtension(file.name, isDrawing ? 'png' : 'jpg'), { type: blob.type });
  } catch {
    return file;
  } finally {
    picture.close();
  }
};

const toEntry = (file: File): PickedEntry => ({
  path: URL.createObjectURL(file),
  name: file.name,
  length: file.size,
  file,
});

const chooseFiles = (options: { accept?: string; capture?: string; multiple?: boolean }): Promise<File[]> =>
  new Promise(resolve => {
    const input = Object.assign(document.createElement('input'), { type: 'file', hidden: true }, options);
    const finish = () => {
      input.remove();
      resolve([...(input.files ?? [])]);
    };
    input.addEventListener('change', finish);
    input.addEventListener('cancel', finish);
    // Some browsers open no chooser for an input outside the page.
    document.body.append(input);
    input.click();
  });

const KINDS: Record<string, string> = { 'image/*': '图片', 'video/*': '视频' };

/** The chooser only proposes the kind; the user may still pick anything. */
const checkKind = ({ name, type }: File, accept = '') => {
  if (accept && type && !type.startsWith(accept.replace('*', ''))) {
    throw new Error(`“${name}”不是${KINDS[accept]}`);
  }
};

const pick = async (options: Parameters<typeof chooseFiles>[0]) => {
  const files = await chooseFiles(options);
  for (const file of files) checkKind(file, options.accept);
  return files;
};

const pickPhotos = async (cover: Cover, options: Parameters<typeof chooseFiles>[0]) => {
  const photos = await pick({ accept: 'image/*', ...options });
  // Not before: older browsers don't tell when the user chooses nothing.
  if (photos.length > 0) cover();
  const entries: PickedEntry[] = [];
  // One at a time: drawn out, a photo takes fifty megabytes.
  for (const photo of photos) {
    entries.push({ ...toEntry(await reduce(photo)), takenAt: photo.lastModified });
  }
  return entries;
};

// No browser limits the number of files; the caller counts them.
export const photoManager: PhotoManager = {
  mayEndApp: false,
  takePhoto: cover => pickPhotos(cover, { capture: 'environment' }),
  pickerImages: cover => pickPhotos(cover, { multiple: true }),
  pickerVideos: async () => (await pick({ accept: 'video/*', multiple: true })).map(toEntry),
  pickerFiles: async () => (await pick({ multiple: true })).map(toEntry),
  findLostPhoto: async () => [],
  dropOldFiles: async () => undefined,
};
