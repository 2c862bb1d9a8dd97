/*
 * Exercises the store through the shared `storage`, which is emptied before each test so that
 * accounts and pages do not carry over.
 */
import { storage } from '@/core/storage';
import { UserProjectStore } from './UserProjectStore';

const store = new UserProjectStore();

beforeEach(() => storage.resetData());

it('checks a password that it does not keep', async () => {
  await store.saveAccountInfo('supervisor', 'abc123');
  storage.saveLoginToken('', '0');
  const checks = [
    ['supervisor', 'abc123'],
    ['supervisor', 'abc124'],
    ['owner', 'abc123'],
  ];
  // No verifier was saved for `owner`, so that check ends without comparing anything.
  expect(await Promise.all(checks.map(([name, password]) => store.checkAccountInfo(name, password)))).toEqual(
    [true, false, false],
  );
  expect(store.getCurrentAccountInfo()?.key).toBe('supervisor');
  expect(JSON.stringify(storage.storageData)).not.toContain('abc123');
});

it('keeps the project pages of each tenant, and the older one when an answer is empty', async () => {
  const answer = { data: { content: [{ id: 1, name: '一号地块' }], last: true } };
  store.saveProjectList(12, 2, answer);
  store.saveProjectList(12, 2, { data: { content: [], last: true } });
  // The empty second answer was not written; page 0, the default, was never saved.
  expect([await store.getProjectList(12, 2), await store.getProjectList(12)]).toEqual([answer, null]);
});
