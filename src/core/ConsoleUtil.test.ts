/*
 * Checks which errors of a load count as faults of the app and get reported. Each row makes the
 * server answer /account/info in another way, then runs the load with reportFault as its catch.
 */
import { requireCached } from '@/services/basicData/NotCached';
import { freshServer } from '../../server/testServer';
import { ConsoleUtil } from './ConsoleUtil';
import { requestJSON } from './http';

const server = freshServer('supervisor');

it.each([
  ['tells of a field that is no text', { body: { username: 5 } }, 1],
  ['is silent about a missing right', { status: 403 }, 0],
  ['is silent about a fault of the server', { status: 500 }, 0],
  ['is silent about a server that is away', { status: 502, body: 'away' }, 0],
  ['is silent about a lost signal', { drop: true }, 0],
  ['is silent about what the device has never kept', { body: null }, 0],
])('%s', async (_, fault, count) => {
  // Calls from earlier rows are cleared, so each count starts at zero.
  const report = jest.spyOn(ConsoleUtil, 'report').mockReset();
  await server.control('faults', { path: '/account/info', ...fault });
  // A username of 5 has no split, and the resulting TypeError is the one fault reported.
  const load = async () => requireCached((await requestJSON('/account/info')).data).username.split(',');
  expect(await load().catch(ConsoleUtil.reportFault)).toBeUndefined();
  expect(report).toHaveBeenCalledTimes(count);
});
