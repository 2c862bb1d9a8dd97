import { openInput } from './openInput';
import { storage } from './storage';

const BESIDE_CAMERA = 'inputBesideCamera';
const BEING_SENT = 'inputBeingSent';

/** By form: what was in it when its page went without being left. */
export const keptInputs = new Map<string, object>();
/** Whether a form has come back whose photo the system may still hold. */
let isPhotoLost = false;

/** `isTold`: its user knows that the app took it along when it ended. */
type Inputs = [form: string, input: object, isTold?: boolean][];

const toName = (parts: unknown[]): string =>
  JSON.stringify(parts.map(part => (typeof part === 'number' ? String(part) : part)));

/** A form is known by its user, its project and what it is about. */
export const nameForm = (...about: unknown[]): string =>
  toName([storage.getUserId(), storage.loadProject(), ...about]);

/** How the names of all forms begin that have these first parts. */
const startOf = (parts: unknown[]): string => `${JSON.stringify(parts).slice(0, -1)},`;

const readInputs = (place: string): Inputs =>
  // An older app has kept numbers in their names.
  ((storage.getItem(place) ?? []) as Inputs).map(([form, ...kept]) => [toName(JSON.parse(form)), ...kept]);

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
export const keepWhileSending = (): void => putOnDisk(BEING_SENT, readOpenForms());

/** To be told when a form has been left, or has nothing more to lose. */
export const forgetLeftForms = (): void => {
  if (openOnDisk.get(BEING_SENT)?.size) putOnDisk(BEING_SENT, readOpenForms());
};

const ENDINGS = {
  [BESIDE_CAMERA]: '拍照时应用被系统关闭，重新打开原表单即可继续填写',
  [BEING_SENT]: '提交时应用被关闭，请先查看内容是否已送达；如未送达，重新打开原表单继续提交',
};

/** For the start of the app: how it ended with a form of this user's. He is told once of each. */
export const describeEndedForm = (): string | undefined => {
  if (!storage.isLogin()) return undefined;
  const user = startOf([String(storage.getUserId())]);
  const isOwn = ([form]: Inputs[number]) => form.startsWith(user);
  for (const [place, ending] of Object.entries(ENDINGS)) {
    const inputs = readInputs(place);
    if (!inputs.some(one => isOwn(one) && !one[2])) continue;
    writeInputs(
      place,
      inputs.map(one => (isOwn(one) ? [one[0], one[1], true] : one) as Inputs[number]),
    );
    return ending;
  }
};

/**
 * Forgets what the server has by now, or nobody can send any more: it would turn up in the next form of that name.
 * `isPast` is asked about this user's forms in this project.
 */
export const forgetInputs = (isPast: (about: unknown[], input: object) => boolean): void => {
  const scope = startOf(JSON.parse(nameForm()));
  const isForgotten = (form: string, input: object) =>
    form.startsWith(scope) && isPast(JSON.parse(form).slice(2), input);
  for (const [form, input] of keptInputs) if (isForgotten(form, input)) keptInputs.delete(form);
  for (const place of Object.keys(ENDINGS)) {
    const inputs = readInputs(place);
    const others = inputs.filter(([form, input]) => !isForgotten(form, input));
    if (others.length < inputs.length) writeInputs(place, others);
  }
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

/** Whether something waits for a form until it is opened again. */
export const isInputKept = (...about: unknown[]): boolean => {
  const form = nameForm(...about);
  const isOnDisk = (place: string) => readInputs(place).some(([name]) => name === form);
  return keptInputs.has(form) || Object.keys(ENDINGS).some(isOnDisk);
};

/** Answers true once, to the photos of the form that has come back. */
export const takeLostPhoto = (): boolean => {
  const isLost = isPhotoLost;
  isPhotoLost = false;
  return isLost;
};
