/*
 * Checks that the unfinished input of a form outlives the end of the app, by playing several runs
 * after one another in a single test process. A run is a fresh set of modules, and it learns of
 * earlier runs through the data in `storage`. Tests open a form, cause a write to the disk, start
 * the next run and ask it for the input by the form's name. Work that must be cut short gets a
 * promise that is never settled, so that its cleanup doesn't run.
 */
import { files } from '@/platform/files';
import type * as inputs from './keptInputs';
import type * as photos from './lostPhotos';
import type { Form, openInput } from './openInput';
import { storage } from './storage';

type App = typeof inputs & typeof photos & { openInput: typeof openInput };

/** Each run of the app knows no more of the last one than the disk does. */
const startApp = (isFirstWindow = true): App => {
  // The round trip through JSON cuts every shared reference: an object that the last run still
  // changes cannot reach the next one. It also turns an undefined entry of a list into null, as a
  // real disk would.
  storage.storageData = JSON.parse(JSON.stringify(storage.storageData));
  const app = {} as App;
  // All three are loaded in one isolated registry, so that they work on the same `openInput`.
  // Separate calls would give each its own.
  jest.isolateModules(() =>
    Object.assign(app, require('./openInput'), require('./keptInputs'), require('./lostPhotos')),
  );
  // A second window skips this. Its `isLoaded` stays false, and `keepOnDisk` then writes nothing.
  if (isFirstWindow) app.loadKeptInputs();
  return app;
};

const ABOUT = ['quality', 9001, 0];
const CRACK = { description: '裂缝' };

/**
 * Without `hasInput` the form is open but not added to those with input, so only the camera can
 * bring it to the disk. `noteShown` takes a waiting input of the same name out of `keptInputs`,
 * since the form holds it from then on.
 */
const openForm = (app: App, about: unknown[], input: object, hasInput = true) => {
  const name = app.nameForm(...about);
  const form: Form = { readInput: () => [name, input], isInFront: () => true };
  app.expectLostPhoto(name);
  app.openInput.open(form);
  app.noteShown(form);
  if (hasInput) app.openInput.add(form);
  return form;
};

/** Something is written on the page above the form that is open. */
const sendAbove = (app: App, page?: Form) => {
  for (const form of app.openInput.list()) form.isInFront = () => false;
  // This page has no `readInput`, so `findSentForm` takes the last listed form as the one being
  // sent. Without any page nothing is in front, and the form counts as merely left open.
  if (page) app.openInput.open(page);
  app.whileSending(() => new Promise(() => undefined));
};

const find = (app: App, ...about: unknown[]) => app.findKeptInput(app.nameForm(...about));

beforeEach(() => {
  // The fake clock also drives `Date.now` and `performance.now`, by which camera times and the
  // longest wait are measured.
  jest.useFakeTimers();
  storage.resetData();
  storage.saveLoginToken('T', '7');
});
afterEach(() => jest.useRealTimers());

it.each<[string, (app: App) => unknown, RegExp]>([
  ['beside the camera', app => app.keepBesideCamera(() => new Promise(() => undefined)), /^拍照时/],
  ['while it sent the form', app => app.whileSending(() => new Promise(() => undefined)), /^提交时/],
  ['while its last step sent it', app => sendAbove(app, { isInFront: () => true }), /^提交时/],
  ['while another page sent something', app => sendAbove(app), /^应用关闭时/],
  ['behind another app', app => app.keepOnDisk(), /^应用关闭时/],
  ['without a word', app => [app.keepOnDiskSoon(), jest.runAllTimers()], /^应用关闭时/],
])('gives the input back when the app was ended %s, and tells its user once', (_how, keep, words) => {
  const first = startApp();
  openForm(first, ABOUT, CRACK);
  keep(first);
  const second = startApp();
  // Names begin with the user's id, so another user is neither told of the form nor given its
  // input.
  storage.saveLoginToken('U', '8');
  expect([second.describeEndedForm(), find(second, ...ABOUT)]).toEqual([undefined, undefined]);
  storage.saveLoginToken('T', '7');
  expect(second.describeEndedForm()).toMatch(words);
  expect(find(second, 'another form')).toBeUndefined();
  const third = startApp();
  expect(third.describeEndedForm()).toBeUndefined();
  // It may fail to load, and then it is opened once more.
  expect([find(third, ...ABOUT), find(third, ...ABOUT)]).toEqual([CRACK, CRACK]);
  const form = openForm(third, ABOUT, CRACK);
  expect(third.isInputKept(...ABOUT)).toBe(false);
  third.keepOnDisk();
  expect(find(startApp(), ...ABOUT)).toEqual(CRACK);
  // `keepOnDisk` now finds the form neither open nor waiting, and removes its place from the disk.
  form.isLeft = true;
  third.keepOnDisk();
  expect(find(startApp(), ...ABOUT)).toBeUndefined();
});

it('knows when the photo was taken that a form misses, also one in which nothing was yet', () => {
  const first = startApp();
  openForm(first, ['below'], CRACK);
  openForm(first, ABOUT, {}, false);
  jest.setSystemTime(1000);
  first.keepBesideCamera(() => new Promise(() => undefined));
  jest.setSystemTime(5000);
  // This start sets the end of the camera time to 5000, and telling the user writes [1000, 5000]
  // to the disk. Otherwise the start at 9000 would take its own time as the end, and a photo of
  // 6000 would count as missed too.
  startApp().describeEndedForm();
  jest.setSystemTime(9000);
  const app = startApp();
  expect([500, 3000, 6000].map(app.isPhotoMissed)).toEqual([false, true, false]);
  openForm(app, ['below'], CRACK);
  expect(app.takeLostPhoto()).toBeUndefined();
  openForm(app, ABOUT, {}, false);
  expect([app.takeLostPhoto(), app.takeLostPhoto()]).toEqual([[1000, 5000], undefined]);
});

it('leaves no photo to a form whose camera was closed, and keeps what had waited before', async () => {
  const app = startApp();
  app.keptInputs.set(app.nameForm('expired sign-in'), CRACK);
  openForm(app, ABOUT, {}, false);
  expect(await app.keepBesideCamera(async () => 'photo')).toBe('photo');
  const next = startApp();
  expect([find(next, ...ABOUT), find(next, 'expired sign-in')]).toEqual([undefined, CRACK]);
});

it('keeps what somebody writes without a rest', () => {
  const app = startApp();
  openForm(app, ABOUT, CRACK);
  // Each letter puts the write off by up to 3 seconds, but no further than 15 seconds after the
  // first. The letter at 14 seconds gets a delay of only 1, so the write comes at 15, while
  // letters are still being written.
  for (let letter = 0; letter < 20; letter += 1) {
    app.keepOnDiskSoon();
    jest.advanceTimersByTime(1000);
  }
  expect(find(startApp(), ...ABOUT)).toEqual(CRACK);
});

it('shows what it holds when it is opened once more above itself', () => {
  const app = startApp();
  const form = openForm(app, ABOUT, CRACK);
  expect([find(app, ...ABOUT), find(app, 'another form')]).toEqual([CRACK, undefined]);
  form.isLeft = true;
  expect(find(app, ...ABOUT)).toBeUndefined();
});

it('would go with a second window, also while its user has to sign in again', () => {
  const [first, second] = [true, false].map(startApp);
  for (const app of [first, second]) {
    const form = openForm(app, ABOUT, CRACK);
    app.keepInput(form);
    app.openInput.delete(form);
  }
  // The first window has its input on the disk and would lose only photos. The second wrote
  // nothing, so any waiting input counts.
  expect([first.wouldLoseInput(), second.wouldLoseInput()]).toEqual([false, true]);
});

it('would go with any window while a browser has its photo and the server does not', () => {
  const app = startApp();
  const photo = { path: 'blob:1' };
  openForm(app, ABOUT, { files: [photo] });
  app.keepOnDisk();
  // In the new run the input has an ending, and photos of an earlier run are no longer counted as
  // losable.
  expect([app.wouldLoseInput(), startApp().wouldLoseInput()]).toEqual([true, false]);
  Object.assign(photo, { objectId: '9' });
  expect(app.wouldLoseInput()).toBe(false);
});

it('finds its photos after a system update has moved them', () => {
  const photosIn = (root: string) => ({
    files: ['forms/1.jpg', 'bills/2.jpg'].map(name => ({ path: `${root}/${name}` })),
  });
  const first = startApp();
  openForm(first, ABOUT, photosIn('/before/Documents/domvale'));
  first.keepOnDisk();
  expect(find(startApp(), ...ABOUT)).toMatchObject(photosIn(files.lastingRoot));
});

it('forgets what the server has by now', () => {
  const first = startApp();
  openForm(first, ABOUT, CRACK);
  first.keepOnDisk();
  const app = startApp();
  // The predicate gets the name's parts without user and project, and numbers in them have become
  // texts: 9001 arrives as '9001'.
  app.forgetInputs(([, bill]) => bill === '9002');
  expect(find(app, ...ABOUT)).toBeDefined();
  app.forgetInputs(([, bill]) => bill === '9001');
  expect(find(startApp(), ...ABOUT)).toBeUndefined();
});

it('finds what was begun on a drawing or at an element at any spot of it, also after an update of the app', () => {
  const at = (drawingStrovaFileId: string | number, drawingPositionX: number) =>
    ['quality', undefined, { relevantBlueprint: { drawingStrovaFileId, drawingPositionX } }] as const;
  const on = (elementId: string, x: number) =>
    ['quality', undefined, { relevantModel: { strovaFileId: 4101, elementId, markerInfo: { x } } }] as const;
  // Builds names with plain JSON, spots and numbers included. Loading brings both names on drawing
  // 4201 down to one, and the later input, `CRACK`, replaces the first.
  const nameBySpot = (about: readonly unknown[]) =>
    JSON.stringify([storage.getUserId(), storage.loadProject(), ...about]);
  const leak = { description: '渗水' };
  storage.setItem('inputLeftOpen', [
    [nameBySpot(at(4201, 1)), leak],
    [nameBySpot(at(4201, 2)), CRACK],
    [nameBySpot(on('5016', 1)), leak],
  ]);
  const app = startApp();
  const found = [at('4201', 3), at(4202, 1), on('5016', 2), on('5017', 1), ['quality', undefined, {}]];
  expect(found.map(about => find(app, ...about))).toEqual([CRACK, undefined, leak, undefined, undefined]);
});

it('finds the form of a record under the id that the server has given to it', () => {
  const [about, input] = [['quality', '_1700000000000', {}], { id: '_1700000000000', ...CRACK }];
  const first = startApp();
  openForm(first, about, input);
  first.keepOnDisk();
  const second = startApp();
  // Another record that the server knew before, under the id that the user has among users.
  second.followServerId(7, 7);
  // Had the id 7 been registered, the search for a known id would stop at the user's own, which
  // stands first in the name, and this record would keep its local one.
  second.followServerId('_1700000000000', 9010);
  const renamed = { id: '9010', ...CRACK };
  expect(find(second, 'quality', 9010, {})).toEqual(renamed);
  // It may be open meanwhile.
  const form = openForm(first, about, input);
  // The open form goes on reporting its local id; `keepOnDisk` translates name and input as it
  // writes.
  first.followServerId('_1700000000000', 9010);
  first.keepOnDisk();
  expect(find(startApp(), 'quality', 9010, {})).toEqual(renamed);
  // Then its page goes without being left, as after an expired sign-in.
  first.keepInput(form);
  first.openInput.delete(form);
  // `keepInput` has stored the local name again. The renaming at the start of `keepOnDisk`
  // corrects it in memory too, not just on the disk.
  first.keepOnDisk();
  expect([first, startApp()].map(app => find(app, 'quality', 9010, {}))).toEqual([renamed, renamed]);
});
