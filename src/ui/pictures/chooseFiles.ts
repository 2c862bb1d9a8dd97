import type { PickedFile } from '@/api/attachment';
import { keepBesideCamera, takeLostPhoto } from '@/core/keptInputs';
import { Toast } from '@/framework/Toast';
import { type PickedEntry, photoManager, type Shape } from '@/platform/photoManager';
import { ActionModal } from '../overlays/ActionModal';

export type FileKind = 'camera' | 'image' | 'video' | 'all';

// Photos of unsent bills keep their keys over a restart, so a new run must not count from the same number.
let nextKey = Date.now();

const openers: Record<FileKind, (limit: number, shape?: Shape) => Promise<PickedEntry[]>> = {
  camera: (_limit, shape) => photoManager.takePhoto(shape),
  image: (limit, shape) => photoManager.pickerImages(limit, shape),
  video: limit => photoManager.pickerVideos(limit),
  all: limit => photoManager.pickerFiles(limit),
};

/** An address under which a picture can be shown. */
const toUrl = (path: string) => (/^[a-z]+:/.test(path) ? path : `file://${path}`);

const toPickedFile = (entry: PickedEntry): PickedFile => {
  const randomKey = String(nextKey);
  nextKey += 1;
  return { ...entry, url: toUrl(entry.path), randomKey };
};

/** The camera, the album or the file browser. Answers an empty list when nothing was chosen, or too much. */
export const chooseFiles = async (kind: FileKind, limit = 3, shape?: Shape): Promise<PickedFile[]> => {
  try {
    const open = () => openers[kind](limit, shape);
    const entries = await (photoManager.mayEndApp ? keepBesideCamera(open) : open());
    if (entries.length <= limit) return entries.map(toPickedFile);
    ActionModal.alertTip('数量超过限制', '', { text: '知道了' });
  } catch (error) {
    Toast.fail((error as Error).message);
  }
  return [];
};

/** For the form that came back after the phone had ended the app beside the camera. */
export const findLostPhoto = async (): Promise<PickedFile[]> =>
  takeLostPhoto() ? (await photoManager.takeLostPhoto().catch(() => [])).map(toPickedFile) : [];
