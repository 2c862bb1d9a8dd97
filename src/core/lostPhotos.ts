import { type CameraTime, listCameraTimes } from './keptInputs';

/** Of the photo that the form which was opened last still misses. */
let lostPhoto: CameraTime | undefined;

/** To be told of each form that is opened, before it shows its photos. */
export const expectLostPhoto = (form: string): void => {
  lostPhoto = listCameraTimes().get(form);
};

/** Answers once, to the photos of the form that has come back, when the missing one was taken. */
export const takeLostPhoto = (): CameraTime | undefined => {
  const time = lostPhoto;
  lostPhoto = undefined;
  return time;
};

/** Whether a photo of that time may be the one that a form still misses when it is opened again. */
export const isPhotoMissed = (time: number): boolean =>
  [...listCameraTimes().values()].some(([since, until = Date.now()]) => time >= since && time <= until);
