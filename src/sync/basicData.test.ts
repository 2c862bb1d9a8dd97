/*
 * Runs cacheBasicData against a test server and checks together what the user is told, the
 * progress kept for the project and whether hasBasicData finds data. Each test starts with an
 * entered supervisor whose rights are loaded and with an empty list of messages. Failures are set
 * on the server by path, status and number of times.
 */
import { Toast } from '@/framework/Toast';
import { hasBasicData } from '@/services/basicData/basicDataFlag';
import { OfflineDataInitializer } from '@/services/basicData/OfflineDataInitializer';
import { loadAuthoritys } from '@/services/rights';
import { freshServer } from '../../server/testServer';
import { cacheBasicData, getCacheProgress } from './basicData';

// Nobody waits for a signal that the test has cut.
jest.mock('@/core/sleep', () => ({ sleep: async () => undefined }));

const PROJECT = 1001;
const server = freshServer();

const enter = async (username: string, projectId = PROJECT) => {
  await server.enter(username, projectId);
  await loadAuthoritys(projectId);
};

let told: string[];

beforeEach(async () => {
  // Pictures would still come in while the device is emptied for the next test.
  await server.control('faults', { path: '/tolvex/doc/viewing', status: 404 });
  await enter('supervisor');
  told = [];
  // All three kinds of toast write into one list, so told keeps the order in which the messages
  // came.
  const tell = (text = '') => void told.push(text);
  jest.spyOn(Toast, 'loading').mockImplementation(tell);
  jest.spyOn(Toast, 'success').mockImplementation(tell);
  jest.spyOn(Toast, 'info').mockImplementation(tell);
});
afterEach(() => jest.restoreAllMocks());

const CHECK_POINTS = { path: `/quality/${PROJECT}/checkpoints` };

it('belongs to the user, the project and a download that came to its end', async () => {
  expect(await hasBasicData()).toBe(false);
  // One error of the server is no end.
  await server.control('faults', { ...CHECK_POINTS, status: 500, times: 1 });
  // Not awaited yet: cacheBasicData reports { done: 0, total: 0 } before its first await, so the
  // next line can already read it.
  const run = cacheBasicData();
  expect([getCacheProgress(), await hasBasicData()]).toEqual([{ done: 0, total: 0 }, false]);
  // The second call finds the run of this project and returns at once, which is why '缓存中' is told
  // only once.
  await Promise.all([run, cacheBasicData()]);
  expect([told, getCacheProgress(), await hasBasicData()]).toEqual([['缓存中', '缓存完成'], undefined, true]);
  await enter('supervisor', 1002);
  expect(await hasBasicData()).toBe(false);
  await enter('contractor');
  expect(await hasBasicData()).toBe(false);
});

it('says what went wrong, and that the older data still serves', async () => {
  // Two errors in a row end the run, where the single one in the test above did not.
  await server.control('faults', { ...CHECK_POINTS, status: 500, times: 2 });
  await cacheBasicData();
  expect([told.at(-1), await hasBasicData()]).toEqual(['缓存失败，请稍后重试', false]);

  // Segments that fail are only named in the outcome; the run still counts as complete.
  await server.control('faults', { path: `/pmbasic/projects/${PROJECT}/segments`, status: 500, times: 2 });
  await cacheBasicData();
  expect([told.at(-1), await hasBasicData()]).toEqual([
    '缓存完成，但未能获取：标段。\n请稍后再缓存一次',
    true,
  ]);

  const message = '无法打开本机数据，请关闭其他窗口或重启应用后重试';
  jest.spyOn(OfflineDataInitializer, 'initOfflineData').mockRejectedValueOnce(new Error(message));
  await cacheBasicData();
  expect(told.at(-1)).toBe(message);

  await server.control('faults', { path: '/', drop: true });
  await cacheBasicData();
  expect([told.at(-1), await hasBasicData()]).toEqual([
    '网络不畅，缓存未完成，请稍后重试。\n上次缓存的数据仍可使用',
    true,
  ]);
});
