import { keepBesideCamera, keptInputs, takeKeptInput, takeLostPhoto } from './keptInputs';
import { openInput } from './openInput';
import { storage } from './storage';

const FORM = 'new bill';
const form = { keepInput: () => void keptInputs.set(FORM, { description: '裂缝' }) };

beforeEach(() => {
  storage.resetData();
  openInput.add(form);
});
afterEach(() => openInput.delete(form));

it('gives the input and the photo back when the app was ended beside the camera', () => {
  keepBesideCamera(() => new Promise(() => undefined));
  storage.storageData = JSON.parse(JSON.stringify(storage.storageData));
  expect(takeKeptInput('another form')).toBeUndefined();
  expect(takeLostPhoto()).toBe(false);
  expect(takeKeptInput(FORM)).toEqual({ description: '裂缝' });
  expect([takeLostPhoto(), takeLostPhoto(), takeKeptInput(FORM)]).toEqual([true, false, undefined]);
});

it('leaves nothing behind after a photo, but what was kept before', async () => {
  keptInputs.set('expired sign-in', { text: '1' });
  expect(await keepBesideCamera(async () => 'photo')).toBe('photo');
  expect([takeKeptInput(FORM), takeKeptInput('expired sign-in')]).toEqual([undefined, { text: '1' }]);
});
