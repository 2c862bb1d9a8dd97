/*
 * Exercises the split between the document and the phone's secure store while the phone is locked
 * and after it is unlocked. The secure store is replaced by a mock over the variable `stored`,
 * which throws as long as `isLocked` is true; the tests flip that flag between steps. Since
 * `storage` writes in the background, each step that looks at the disk first waits with `settle`.
 */
import { BASE_URL } from '@/core/config';
import { keyValueStore } from '@/platform/keyValueStore';
import { secretStore } from '@/platform/secretStore';
import { loadStorageData, storage } from '.';

jest.mock('@/platform/secretStore', () => ({ secretStore: { get: jest.fn(), set: jest.fn() } }));

const ENTRY = `__storageData_${BASE_URL}`;
let stored: string | null;
let isLocked: boolean;

const unlessLocked = async <Value>(use: () => Value) => {
  if (isLocked) throw new Error('locked');
  return use();
};
jest.mocked(secretStore!.get).mockImplementation(() => unlessLocked(() => stored));
jest.mocked(secretStore!.set).mockImplementation((_name, text) =>
  unlessLocked(() => {
    stored = text;
  }),
);

/**
 * A timer fires only after the promise callbacks already queued, which gives the background write
 * time to finish.
 */
const settle = () => new Promise(done => setTimeout(done, 0));
const readDocument = async () => JSON.parse((await keyValueStore.get(ENTRY)) ?? 'null');

beforeEach(async () => {
  isLocked = false;
  storage.resetData();
  await settle();
});

it('keeps the token out of the document, and writes it as soon as the phone lets it', async () => {
  isLocked = true;
  storage.saveLoginToken('secret', 7);
  await settle();
  expect(await readDocument()).toEqual({ guide: '1', userId: 7 });
  isLocked = false;
  // Any change starts a write, and that write tries the secrets again because the failed attempt
  // left them marked as changed.
  storage.setItem('a', 1);
  await settle();
  expect(JSON.parse(stored!)).toEqual({ loginToken: 'secret' });
});

it('loses neither work nor sign-in when it starts on a locked phone', async () => {
  storage.saveLoginToken('secret', 7);
  storage.setItem('draft', 'wall');
  await settle();
  isLocked = true;
  // Loading succeeds on a locked phone; only the secrets stay unread, so the user seems signed out
  // while the draft is there.
  await loadStorageData();
  expect([storage.isLogin(), storage.getItem('draft')]).toEqual([false, 'wall']);
  storage.setItem('draft', 'roof');
  await settle();
  isLocked = false;
  expect(await storage.loadSecrets()).toBe(true);
  expect([storage.getLoginToken(), await readDocument()]).toMatchObject(['secret', { draft: 'roof' }]);
});

it('moves the token of an older document once it can be kept elsewhere', async () => {
  await keyValueStore.set(ENTRY, JSON.stringify({ loginToken: 'secret' }));
  isLocked = true;
  await loadStorageData();
  storage.setItem('a', 1);
  await settle();
  // The clear token still serves reads and stays in the document until the secure store has
  // accepted it.
  expect([storage.isLogin(), await readDocument()]).toEqual([true, { loginToken: 'secret', a: 1 }]);
  isLocked = false;
  await storage.loadSecrets();
  await settle();
  expect([storage.getLoginToken(), await readDocument()]).toEqual(['secret', { a: 1 }]);
});

it('writes nothing over a document that it could not read', async () => {
  storage.setItem('draft', 'wall');
  await settle();
  jest.spyOn(keyValueStore, 'get').mockRejectedValueOnce(new Error('busy'));
  await expect(loadStorageData()).rejects.toThrow('busy');
  // The failed read has switched document writes off, so this change stays in memory and 'wall'
  // survives on the disk.
  storage.setItem('draft', '');
  await settle();
  expect(await readDocument()).toEqual({ draft: 'wall' });
  // A successful load switches document writes on again for the shared object.
  await loadStorageData();
});
