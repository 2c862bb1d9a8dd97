/*
 * Tests that the kinds of unit are kept apart by project and user, that a failed request leaves
 * the last answer standing, and which source wins in offline mode.
 */
import { storage } from '@/core/storage';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { basicDataKeys } from '@/offline/basicDataKeys';
import { freshServer } from '../../server/testServer';
import { downloadIdentityInfo } from './downloadIdentityInfo';

const server = freshServer('contractor');
const FIRST = '1001';
const SECOND = '1002';

it('knows of each project, and of each user, what it was told last', async () => {
  storage.setItem('__KEY_IS_SGDWcontractor', true);
  expect(storage.isSGDW()).toBe(true);
  expect([await downloadIdentityInfo(FIRST), storage.isSGDW(), storage.isJLDW()]).toEqual([
    true,
    true,
    false,
  ]);
  // The 502 makes the download return false, and the true from before must outlast it.
  await server.control('faults', { path: `/quality/${FIRST}`, status: 502 });
  expect([await downloadIdentityInfo(FIRST), storage.isSGDW()]).toEqual([false, true]);
  storage.saveProject(SECOND, '');
  // Undefined means that no answer is known, which is not the same as false: offline,
  // downloadIdentityInfo goes on to ask only in this case.
  expect(storage.isSGDW()).toBeUndefined();
  storage.saveProject(FIRST, '');
  await server.enter('supervisor');
  expect(storage.isSGDW()).toBeUndefined();
});

it('asks the phone in offline mode, but for what the server has told since', async () => {
  storage.setOfflineState(false);
  expect([await downloadIdentityInfo(FIRST), storage.isSGDW()]).toEqual([false, undefined]);
  const answer = { data: [{ name: '监理单位' }] };
  await new BasicDataCache().updateJson(basicDataKeys.qualityDeptType(FIRST), answer);
  expect([await downloadIdentityInfo(FIRST), storage.isSGDW()]).toEqual([true, false]);
  // Online, the server's answer replaces the one from the phone. Offline again, the older copy
  // must not overwrite it.
  storage.setOfflineState(true);
  await downloadIdentityInfo(FIRST);
  storage.setOfflineState(false);
  await downloadIdentityInfo(FIRST);
  expect(storage.isSGDW()).toBe(true);
});
