import { openInput } from './openInput';
import { storage } from './storage';

const BESIDE_CAMERA = 'inputBesideCamera';
const BEING_SENT = 'inputBeingSent';
const IS_TOLD = 'isInputBeingSentTold';

/** By form: what was in it when its page went without being left. */
export const keptInputs = new Map<string, object>();
/** Whether a form has come back whose photo the system may still hold. */
let isPhotoLost = false;

type Inputs = [form: string, input: object][];

const readInputs = (place: string): Inputs => storage.getItem(place) ?? [];

const writeInputs = (place: string, inputs: Inputs): void => {
  if (inputs.length > 0) storage.setItem(place, inputs);
  else if (storage.getItem(place)) storage.removeItem(place);
};

const readOpenForms = (): Inputs => {
  const others = [...keptInputs];
  keptInputs.clear();
  openInput.keep();
  const inputs = [...keptInputs];
  keptInputs.clear();
  for (const [form, input] of others) keptInputs.set(form, input);
  return inputs;
};

/** By place: the forms on the disk that are open now. The others wait there since the app was ended. */
const openOnDisk = new Map<string, Set<string>>();

const putOnDisk = (place: string, inputs: Inputs): void => {
  const own = new Set([...(openOnDisk.get(place) ?? []), ...inputs.map(([form]) => form)]);
  if (own.size === 0) return;
  writeInputs(place, [...readInputs(place).filter(([form]) => !own.has(form)), ...inputs]);
  openOnDisk.set(place, new Set(inputs.map(([form]) => form)));
};

/** A phone short of memory ends the app while the camera is open. What the open forms hold then waits on the disk. */
export const keepBesideCamera = async <Result>(work: () => Promise<Result>): Promise<Result> => {
  putOnDisk(BESIDE_CAMERA, readOpenForms());
  try {
    return await work();
  } finally {
    putOnDisk(BESIDE_CAMERA, []);
  }
};

/**
 * A phone goes back into the pocket while a form is on its way, and its app is ended. To be told once more when the
 * work gets its repeat key: with that the form, opened again, goes on with the same work.
 */
export const keepWhileSending = (): void => {
  putOnDisk(BEING_SENT, readOpenForms());
  if (storage.getItem(IS_TOLD)) storage.removeItem(IS_TOLD);
};

/** To be told when a form has been left, or has nothing more to lose. */
export const forgetLeftForms = (): void => {
  if (openOnDisk.get(BEING_SENT)?.size) putOnDisk(BEING_SENT, readOpenForms());
};

/**
 * For the start of the app: which form was open when it ended. One beside the camera is told until its user has gone
 * on with it, one that was being sent only once.
 */
export const describeEndedForm = (): string | undefined => {
  if (readInputs(BESIDE_CAMERA).length > 0) return '拍照时应用被系统关闭，重新打开原表单即可继续填写';
  if (readInputs(BEING_SENT).length === 0 || storage.getItem(IS_TOLD)) return undefined;
  storage.setItem(IS_TOLD, true);
  return '提交时应用被关闭，重新打开原表单即可继续提交';
};

const GONE = Symbol('a photo that nobody has any more');

/** In a browser the address of a chosen photo ends with the page; what has reached the server is shown from there. */
const reviveFile = (_field: string, value: unknown): unknown => {
  if (Array.isArray(value)) return value.filter(one => one !== GONE);
  const { path, url: _url, file: _file, ...rest } = (value ?? {}) as Record<string, unknown>;
  if (!String(path).startsWith('blob:')) return value;
  return rest.objectId ? rest : GONE;
};

const takeFrom = (place: string, form: string): object | undefined => {
  const inputs = readInputs(place);
  const input = inputs.find(([name]) => name === form)?.[1];
  if (!input) return undefined;
  writeInputs(
    place,
    inputs.filter(([name]) => name !== form),
  );
  return JSON.parse(JSON.stringify(input), reviveFile);
};

export const takeKeptInput = (form: string): object | undefined => {
  const besideCamera = takeFrom(BESIDE_CAMERA, form);
  const beingSent = takeFrom(BEING_SENT, form);
  const input = keptInputs.get(form) ?? besideCamera ?? beingSent;
  keptInputs.delete(form);
  if (besideCamera) isPhotoLost = true;
  return input;
};

/** Answers true once, to the photos of the form that has come back. */
export const takeLostPhoto = (): boolean => {
  const isLost = isPhotoLost;
  isPhotoLost = false;
  return isLost;
};
