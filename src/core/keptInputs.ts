import { openInput } from './openInput';
import { storage } from './storage';

const KEY = 'inputBesideCamera';

/** By form: what was in it when its page went without being left. */
export const keptInputs = new Map<string, object>();
/** Whether a form has come back whose photo the system may still hold. */
let isPhotoLost = false;

/** A phone short of memory ends the app while the camera is open. What the open forms hold then waits on the disk. */
export const keepBesideCamera = async <Result>(work: () => Promise<Result>): Promise<Result> => {
  const others = [...keptInputs];
  keptInputs.clear();
  openInput.keep();
  storage.setItem(KEY, [...keptInputs]);
  keptInputs.clear();
  for (const [form, input] of others) keptInputs.set(form, input);
  try {
    return await work();
  } finally {
    storage.removeItem(KEY);
  }
};

/** Whether the app was ended in that way and the form not yet opened again. */
export const hasInputBesideCamera = (): boolean => !!storage.getItem(KEY)?.length;

export const takeKeptInput = (form: string): object | undefined => {
  const stored = new Map<string, object>(storage.getItem(KEY));
  const input = keptInputs.get(form) ?? stored.get(form);
  keptInputs.delete(form);
  if (stored.has(form)) {
    storage.removeItem(KEY);
    isPhotoLost = true;
  }
  return input;
};

/** Answers true once, to the photos of the form that has come back. */
export const takeLostPhoto = (): boolean => {
  const isLost = isPhotoLost;
  isPhotoLost = false;
  return isLost;
};
