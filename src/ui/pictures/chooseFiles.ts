import type { PickedFile } from '@/api/attachment';
import { keepPhoto } from '@/core/formPhotos';
import { keepBesideCamera } from '@/core/keptInputs';
import { takeLostPhoto } from '@/core/lostPhotos';
import { Toast } from '@/framework/Toast';
import { hardwareBack } from '@/platform/hardwareBack';
import { type Cover, type PickedEntry, photoManager, type Shape } from '@/platform/photoManager';
import { ActionModal } from '../overlays/ActionModal';

export type FileKind = 'camera' | 'image' | 'video' | 'all';

// Photos of unsent bills keep their keys over a restart, so a new run must not count from the same number.
let nextKey = Date.now();

const openers: Record<FileKind, (cover: Cover, limit: number, shape?: Shape) => Promise<PickedEntry[]>> = {
  camera: (cover, _limit, shape) => photoManager.takePhoto(cover, shape),
  image: (cover, limit, shape) => photoManager.pickerImages(cover, limit, shape),
  video: (cover, limit) => photoManager.pickerVideos(cover, limit),
  all: (cover, limit) => photoManager.pickerFiles(cover, limit),
};

/** Android can forget to answer when it has taken the page apart behind the camera. */
const LONGEST_COVER_S = photoManager.mayEndApp ? 30 : 0;

/** A large photo takes a second to be made smaller and to be moved, and nobody may send its form without it. */
const covering = async <Result>(choose: (cover: Cover) => Promise<Result>): Promise<Result> => {
  let freeBack: (() => void) | null = null;
  const uncover = () => {
    freeBack?.();
    freeBack = null;
  };
  const cover = () => {
    // The question whether to leave the form would take the notice away.
    freeBack ??= hardwareBack.onBack(() => true);
    Toast.loading('', LONGEST_COVER_S, uncover);
  };
  try {
    return await choose(cover);
  } finally {
    if (freeBack) Toast.hide();
    uncover();
  }
};

/** An address under which a picture can be shown. */
const toUrl = (path: string) => (/^[a-z]+:/.test(path) ? path : `file://${path}`);

const toPickedFile = (entry: PickedEntry): PickedFile => {
  const randomKey = String(nextKey);
  nextKey += 1;
  return { ...entry, url: toUrl(entry.path), randomKey };
};

const toPhotos = (entries: PickedEntry[]) =>
  Promise.all(entries.map(toPickedFile).map(photo => keepPhoto(photo)));

/** The camera, the album or the file browser. Answers an empty list when nothing was chosen, or too much. */
export const chooseFiles = async (kind: FileKind, limit = 3, shape?: Shape): Promise<PickedFile[]> => {
  const isPhoto = kind === 'camera' || kind === 'image';
  const open = () =>
    covering(async cover => {
      const entries = await openers[kind](cover, limit, shape);
      if (entries.length > limit) return undefined;
      return isPhoto ? toPhotos(entries) : entries.map(toPickedFile);
    });
  try {
    const files = await (photoManager.mayEndApp ? keepBesideCamera(open) : open());
    if (files) return files;
    ActionModal.alertTip('数量超过限制', '', { text: '知道了' });
  } catch (error) {
    Toast.fail((error as Error).message);
  }
  return [];
};

/** For the form that came back after the phone had ended the app beside the camera. */
export const findLostPhoto = async (): Promise<PickedFile[]> => {
  const time = takeLostPhoto();
  if (!time) return [];
  return covering(async cover => toPhotos(await photoManager.findLostPhoto(cover, ...time))).catch(() => []);
};
