import { withCurrentPath } from './formPhotos';
import { isLocalId } from './isLocalId';
import { type Form, holdsInput, type NamedInput, openInput } from './openInput';
import { storage } from './storage';
import type { Id } from './types';

const BESIDE_CAMERA = 'inputBesideCamera';
const BEING_SENT = 'inputBeingSent';
const LEFT_OPEN = 'inputLeftOpen';

/** By their places on the disk: how the app can end with a form, and what its next start says of that. */
const ENDINGS = {
  [BESIDE_CAMERA]: '拍照时应用被系统关闭，重新打开原表单即可继续填写',
  [BEING_SENT]: '提交时应用被关闭，请先查看内容是否已送达；如未送达，重新打开原表单继续提交',
  [LEFT_OPEN]: '应用关闭时有未提交的内容，重新打开原表单即可继续填写',
};

type Place = keyof typeof ENDINGS;
const PLACES = Object.keys(ENDINGS) as Place[];

/** When the camera was opened, and when the app was there again. */
export type CameraTime = [since: number, until?: number];

interface Ending {
  place: Place;
  /** Its user knows that the app took the form along. */
  isTold?: boolean;
  cameraTime?: CameraTime;
}

type Inputs = [form: string, input: object, isTold?: boolean, cameraTime?: CameraTime][];

/** Long enough that nothing is written between two letters. */
const REST_MS = 3000;
/** Some people write without a rest. */
const LONGEST_MS = 15_000;
/** Some forms are never opened again. */
const MOST_KEPT = 100;

/** By form: what was in it when its page went without being left, or when the app ended. */
export const keptInputs = new Map<string, object>();
/** Of the inputs that have waited since an earlier run of the app. */
const endings = new WeakMap<object, Ending>();

/** What was begun on a drawing or at an element is found there again: no finger touches the same spot twice. */
const toKnown = (field: string, value: unknown): unknown => {
  if (typeof value === 'number') return String(value);
  const { drawingStrovaFileId, strovaFileId, elementId } = (value ?? {}) as Record<string, unknown>;
  if (field === 'relevantBlueprint') return { drawingStrovaFileId };
  return field === 'relevantModel' ? { strovaFileId, elementId } : value;
};

const toName = (parts: unknown[]): string => JSON.stringify(parts, toKnown);

/** A form is known by its user, its project and what it is about. */
export const nameForm = (...about: unknown[]): string =>
  toName([storage.getUserId(), storage.loadProject(), ...about]);

/** How the names of all forms begin that have these first parts. */
const startOf = (parts: unknown[]): string => `${JSON.stringify(parts).slice(0, -1)},`;

/** By the ids that this device has given, for forms that were open when the server named their records. */
const serverIds = new Map<string, string>();

const withServerIds = (kept: NamedInput): NamedInput => {
  const about: string[] = JSON.parse(kept[0]);
  const localId = about.find(part => serverIds.has(part));
  if (!localId) return kept;
  return JSON.parse(JSON.stringify(kept).replaceAll(localId, serverIds.get(localId) as string));
};

const renameInputs = (): void => {
  for (const kept of [...keptInputs]) {
    const [form, input] = withServerIds(kept);
    const ending = endings.get(kept[1]);
    if (form === kept[0]) continue;
    keptInputs.delete(kept[0]);
    keptInputs.set(form, input);
    if (ending) endings.set(input, ending);
  }
};

/** To this form a photo is on its way. */
let photographed: { form?: Form; cameraTime: CameraTime } | null = null;
/** This form goes to the server. */
let sent: Form | undefined;

/** A page without a form sends none. */
const findSentForm = (): Form | undefined => {
  const front = openInput.findInFront();
  // It can be the last step of the form below it.
  return front && (front.readInput?.() ? front : openInput.list().at(-1));
};

const endingOf = (form: Form): Ending => {
  if (photographed?.form === form) return { place: BESIDE_CAMERA, cameraTime: photographed.cameraTime };
  return { place: form === sent ? BEING_SENT : LEFT_OPEN };
};

/** Whether the forms on the disk are those of this window. */
let isLoaded = false;
let planned: ReturnType<typeof setTimeout> | undefined;
/** Since when there is something to be written. */
let waitsSince: number | undefined;

/** The system ends the app whenever it needs the memory. What would go with it takes the place of what was on the disk. */
export const keepOnDisk = (): void => {
  clearTimeout(planned);
  waitsSince = undefined;
  // A page that has just gone may still have known its record by the older id.
  renameInputs();
  if (!isLoaded) return;
  const open = [...new Set([...openInput.list(), ...(photographed?.form ? [photographed.form] : [])])];
  const all = new Map<string, [object, Ending]>();
  for (const [name, input] of keptInputs) all.set(name, [input, endings.get(input) ?? { place: LEFT_OPEN }]);
  for (const form of open) {
    const kept = form.readInput?.();
    if (!kept) continue;
    const [name, input] = withServerIds(kept);
    all.set(name, [input, endingOf(form)]);
  }
  for (const place of PLACES) {
    const inputs: Inputs = [...all]
      .slice(-MOST_KEPT)
      .filter(([, [, ending]]) => ending.place === place)
      .map(([name, [input, { isTold, cameraTime }]]) => [name, input, isTold, cameraTime]);
    if (inputs.length > 0) storage.setItem(place, inputs);
    else if (storage.getItem(place)) storage.removeItem(place);
  }
};

/** To be told of every change in a form. */
export const keepOnDiskSoon = (): void => {
  clearTimeout(planned);
  if (!isLoaded) return;
  waitsSince ??= performance.now();
  planned = setTimeout(keepOnDisk, Math.min(REST_MS, waitsSince + LONGEST_MS - performance.now()));
};

/** A phone short of memory ends the app while the camera is open. */
export const keepBesideCamera = async <Result>(work: () => Promise<Result>): Promise<Result> => {
  photographed = { form: openInput.findInFront(), cameraTime: [Date.now()] };
  keepOnDisk();
  try {
    return await work();
  } finally {
    photographed = null;
    keepOnDisk();
  }
};

/**
 * A phone goes back into the pocket while a form is on its way, and its app is ended. What the work learns until then,
 * such as its repeat key, goes to the disk by `keepOnDisk`: with that the form, opened again, goes on with the same work.
 */
export const whileSending = async (work: () => Promise<void>): Promise<void> => {
  sent = findSentForm();
  try {
    keepOnDisk();
    await work();
  } finally {
    sent = undefined;
    // Whatever came of it, its user knows.
    if (storage.getItem(BEING_SENT)) keepOnDisk();
  }
};

/**
 * For the start of the app, before any form is opened. A browser's second window would take the first one's for left: it
 * waits until that has gone.
 */
export const loadKeptInputs = (): void => {
  isLoaded = true;
  const ownNames = new Set(keptInputs.keys());
  for (const place of PLACES) {
    for (const [form, input, isTold, cameraTime] of (storage.getItem(place) ?? []) as Inputs) {
      // An older app has kept numbers and spots in their names: of two on one drawing the later one counts.
      const name = toName(JSON.parse(form));
      if (ownNames.has(name)) continue;
      keptInputs.set(name, input);
      const [since, until = Date.now()] = cameraTime ?? [];
      endings.set(input, { place, isTold, cameraTime: since ? [since, until] : undefined });
    }
  }
};

/** Whether a photo lies in this page of a browser alone. */
const isOnlyHere = (value: unknown): boolean => {
  const { path, objectId } = (value ?? {}) as Record<string, unknown>;
  return String(path).startsWith('blob:') && !objectId;
};

/** The photos of an earlier run have gone with it. */
const listLeftInputs = () => [...keptInputs.values()].filter(input => !endings.has(input));

const holdsPhoto = (inputs: unknown[]): boolean => {
  let isFound = false;
  JSON.stringify(inputs, (_field, value) => {
    isFound ||= isOnlyHere(value);
    return value;
  });
  return isFound;
};

/** Whether closing this window would take the input of a form along, also of one that waits for its user to sign in again. */
export const wouldLoseInput = (): boolean =>
  isLoaded
    ? holdsPhoto([...openInput.list().map(form => form.readInput?.()), ...listLeftInputs()])
    : holdsInput() || keptInputs.size > 0;

/** For the start of the app: how it ended with forms of this user's. He is told once. */
export const describeEndedForm = (): string | undefined => {
  if (!storage.isLogin()) return undefined;
  const user = startOf([String(storage.getUserId())]);
  const untold = [...keptInputs].flatMap(([form, input]) => {
    const ending = form.startsWith(user) && endings.get(input);
    return ending && !ending.isTold ? ending : [];
  });
  if (untold.length === 0) return undefined;
  for (const ending of untold) ending.isTold = true;
  keepOnDisk();
  return ENDINGS[PLACES.find(place => untold.some(ending => ending.place === place)) as Place];
};

/**
 * Forgets what the server has by now, or nobody can send any more: it would turn up in the next form of that name.
 * `isPast` is asked about this user's forms in this project, and told whether the app ended while it sent them.
 */
export const forgetInputs = (
  isPast: (about: unknown[], input: object, wasBeingSent: boolean) => boolean,
): void => {
  const scope = startOf(JSON.parse(nameForm()));
  const past = [...keptInputs].filter(
    ([form, input]) =>
      form.startsWith(scope) &&
      isPast(JSON.parse(form).slice(2), input, endings.get(input)?.place === BEING_SENT),
  );
  for (const [form] of past) keptInputs.delete(form);
  if (past.length > 0) keepOnDisk();
};

/** To be told what the server calls a record that was sent: forms of one that was made here are opened under that id now. */
export const followServerId = (localId: Id, id: Id): void => {
  if (!isLocalId(localId)) return;
  serverIds.set(String(localId), String(id));
  renameInputs();
  keepOnDiskSoon();
};

const GONE = Symbol('a photo that nobody has any more');

/** Where a photo could not be copied, its address ends with a browser's page; the server may have it. */
const reviveFile = (_field: string, value: unknown): unknown => {
  if (Array.isArray(value)) return value.filter(one => one !== GONE);
  if (isOnlyHere(value)) return GONE;
  const { path, url: _url, file: _file, ...rest } = (value ?? {}) as Record<string, unknown>;
  if (String(path).startsWith('blob:')) return rest;
  return path ? withCurrentPath(value as object) : value;
};

/** A message can lead to the very form from which its user has come. */
const findBelow = (form: string): object | undefined =>
  openInput
    .list()
    .map(open => open.readInput?.())
    .findLast(kept => kept?.[0] === form)?.[1];

/** For the form of that name, which is about to be loaded. */
export const findKeptInput = (form: string): object | undefined => {
  const input = keptInputs.get(form) ?? findBelow(form);
  return input && endings.has(input) ? JSON.parse(JSON.stringify(input), reviveFile) : input;
};

/** To be told when the page of a form goes, and nobody has left it. */
export const keepInput = (form: Form): void => {
  const kept = form.readInput?.();
  if (kept) keptInputs.set(...kept);
};

/** To be told when a form shows. What has come back is in it now; before that the form may have failed to load. */
export const noteShown = (form: Form): void => {
  const [name] = form.readInput?.() ?? [];
  if (name && keptInputs.delete(name)) keepOnDiskSoon();
};

/** By form: when the camera was open with which the app ended. */
export const listCameraTimes = (): Map<string, CameraTime> =>
  new Map(
    [...keptInputs].flatMap(([form, input]) => {
      const time = endings.get(input)?.cameraTime;
      return time ? [[form, time]] : [];
    }),
  );

/** Whether something waits for a form until it is opened again. */
export const isInputKept = (...about: unknown[]): boolean => keptInputs.has(nameForm(...about));

/** Whether a form that waits to be opened again, of whichever user, may be about this record. */
export const isNamedInInputs = (id: Id): boolean =>
  [...keptInputs].some(input => JSON.stringify(input).includes(String(id)));
