import { md5 } from 'js-md5';

/** A file as the camera, the album or the file browser hands it over. */
export interface PickedEntry {
  /** Without a scheme on phones; in a browser an address that pictures can show. */
  path: string;
  name: string;
  length: number;
  md5: string;
  /** The content itself, where files have no path. */
  file?: Blob;
}

export type Shape = [width: number, height: number];

/** Each answers an empty list when the user cancels, and fails with a text for the user. */
export interface PhotoManager {
  /** With a shape, width and height, phones let the user choose the part that he wants. */
  takePhoto(shape?: Shape): Promise<PickedEntry[]>;
  pickerImages(limit: number, shape?: Shape): Promise<PickedEntry[]>;
  pickerVideos(limit: number): Promise<PickedEntry[]>;
  pickerFiles(limit: number): Promise<PickedEntry[]>;
}

const CHUNK = 2 * 1024 * 1024;

/** In chunks: a video does not fit into memory at once. */
const digestOf = async (file: Blob): Promise<string> => {
  const hash = md5.create();
  for (let offset = 0; offset < file.size; offset += CHUNK) {
    hash.update(await file.slice(offset, offset + CHUNK).arrayBuffer());
  }
  return hash.hex();
};

const toEntry = async (file: File): Promise<PickedEntry> => ({
  path: URL.createObjectURL(file),
  name: file.name,
  length: file.size,
  md5: await digestOf(file),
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
  return Promise.all(files.map(toEntry));
};

// No browser limits the number of files; the caller counts them.
export const photoManager: PhotoManager = {
  takePhoto: () => pick({ accept: 'image/*', capture: 'environment' }),
  pickerImages: () => pick({ accept: 'image/*', multiple: true }),
  pickerVideos: () => pick({ accept: 'video/*', multiple: true }),
  pickerFiles: () => pick({ multiple: true }),
};
