import { keyValueStore } from '@/platform/keyValueStore';
import { secretStore } from '@/platform/secretStore';
import { storage } from '.';

jest.mock('@/platform/secretStore', () => ({ secretStore: { get: jest.fn(), set: jest.fn() } }));

const settle = () => new Promise(done => setTimeout(done, 0));

it('keeps the token out of the document, and writes it again when the phone has refused it once', async () => {
  const set = jest.mocked(secretStore!.set);
  const write = jest.spyOn(keyValueStore, 'set');
  set.mockRejectedValueOnce(new Error('locked'));
  storage.saveLoginToken('secret', 7);
  await settle();
  set.mockClear();
  storage.setItem('a', 1);
  await settle();
  expect(set.mock.calls).toEqual([[expect.anything(), expect.stringContaining('secret')]]);
  expect(write.mock.calls.at(-1)?.[1]).toContain('"a":1');
  expect(write.mock.calls.join()).not.toContain('secret');
});
