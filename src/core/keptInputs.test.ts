import {
  describeEndedForm,
  forgetInputs,
  keepBesideCamera,
  keepWhileSending,
  keptInputs,
  nameForm,
  takeKeptInput,
  takeLostPhoto,
} from './keptInputs';
import { openInput } from './openInput';
import { storage } from './storage';

let form = '';
const page = { keepInput: () => void keptInputs.set(form, { description: '裂缝' }) };

/** The app ends while the form is on its way, and starts again. */
const endWhileSending = () => {
  openInput.add(page);
  keepWhileSending();
  openInput.delete(page);
};

beforeEach(() => {
  storage.resetData();
  storage.saveLoginToken('T', '7');
  form = nameForm('quality', 9001, 0);
  openInput.add(page);
});
afterEach(() => openInput.delete(page));

it('gives the input and the photo back when the app was ended beside the camera', () => {
  keepBesideCamera(() => new Promise(() => undefined));
  storage.storageData = JSON.parse(JSON.stringify(storage.storageData));
  expect(takeKeptInput('another form')).toBeUndefined();
  expect(takeLostPhoto()).toBe(false);
  expect(takeKeptInput(form)).toEqual({ description: '裂缝' });
  expect([takeLostPhoto(), takeLostPhoto(), takeKeptInput(form)]).toEqual([true, false, undefined]);
});

it('leaves nothing behind after a photo, but what was kept before', async () => {
  keptInputs.set('expired sign-in', { text: '1' });
  expect(await keepBesideCamera(async () => 'photo')).toBe('photo');
  expect([takeKeptInput(form), takeKeptInput('expired sign-in')]).toEqual([undefined, { text: '1' }]);
});

it('tells of each form once, and only to its user', () => {
  endWhileSending();
  storage.saveLoginToken('U', '8');
  expect(describeEndedForm()).toBeUndefined();
  storage.saveLoginToken('T', '7');
  expect(describeEndedForm()).toMatch(/^提交时应用被关闭/);
  expect(describeEndedForm()).toBeUndefined();
  endWhileSending();
  expect(describeEndedForm()).toMatch(/^提交时应用被关闭/);
});

it('forgets what the server has by now', () => {
  endWhileSending();
  forgetInputs(([, bill]) => bill === '9002');
  expect(takeKeptInput(form)).toBeDefined();
  endWhileSending();
  forgetInputs(([, bill]) => bill === '9001');
  expect(takeKeptInput(form)).toBeUndefined();
});
