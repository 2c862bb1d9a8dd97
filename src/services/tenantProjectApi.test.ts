/*
 * Checks the switch of tenant and project, and the registration of the phone for messages, against
 * a test server whose log and faults are steered through server.control. The outcome is read from
 * two places: the choice kept in storage and the requests in the log. The cases start from tenant
 * 9001 and project 1001.
 */
import { storage } from '@/core/storage';
import { push } from '@/platform/push';
import { getMenuInfoById } from '@/services/rights';
import { freshServer } from '../../server/testServer';
import { changeTenantAndProject, notificationsDevices } from './tenantProjectApi';

const server = freshServer('supervisor');

/**
 * The tenant record's id, the tenant id from two separate entries, and the project. Compared
 * together they also show a switch that was only half stored.
 */
const choice = () => [
  storage.loadTenant(),
  storage.loadLastTenant(),
  String(storage.currentTenant().tenantId),
  storage.loadProject(),
];
const requests = async (start: string) =>
  (await server.control('log')).filter(({ path }: { path: string }) => path.startsWith(start));

it('asks nothing when the message belongs to the current project', async () => {
  expect(await changeTenantAndProject('9001', '1001')).toBe(true);
  // The call returns before its first request, so both logged requests were there already.
  expect(await requests('/')).toHaveLength(2);
});

it('reads the project under its own tenant and stores the whole choice', async () => {
  storage.savePortalType('');
  await changeTenantAndProject(9002, 2001);
  // The header has to name the new tenant although the stored choice is still the old one while
  // the project is being read.
  const [{ headers }] = await requests('/pmbasic/projects/2001');
  expect(headers['x-perix-tenant']).toBe('9002');
  expect(choice()).toEqual(['601', '9002', '9002', '2001']);
  expect(storage.loadCurrentProjectName()).toBe('示范广场');
  expect(storage.getProjectRecentList()?.map(({ id }) => id)).toEqual([2001]);
  expect(getMenuInfoById('root').name).toBe('项目门户');
});

// Each case fails at a later step: finding the tenant, reading the project, finding a name in the
// empty answer, loading the rights. All of these come before saveProjectChoice.
it.each([
  ['a tenant of others', 9003, 1001, null],
  ['a project of others', 9001, 2001, null],
  ['a project without an answer', 9001, 1002, { path: '/pmbasic/projects/1002', body: {} }],
  ['a project whose rights cannot be loaded', 9001, 1002, { path: '/account/modules', status: 500 }],
])('stays where it is for %s', async (_, tenantId, projectId, fault) => {
  if (fault) await server.control('faults', fault);
  await expect(changeTenantAndProject(tenantId, projectId)).rejects.toThrow();
  expect(choice()).toEqual(['501', '9001', '9001', '1001']);
});

it('has switched also when the phone cannot be registered for messages', async () => {
  await server.control('faults', { path: '/notification', status: 500 });
  // The registration is not awaited and its error is caught, so the switch still reports true.
  expect(await changeTenantAndProject(9001, 1002)).toBe(true);
  expect(storage.loadProject()).toBe('1002');
});

it('registers the phone again only when asked to or after a failure', async () => {
  await server.control('faults', { path: '/notification', status: 500, times: 1 });
  await expect(notificationsDevices(true)).rejects.toThrow();
  await notificationsDevices(true);
  await notificationsDevices(true);
  await notificationsDevices();
  await server.control('faults', { path: '/notification', status: 500, times: 1 });
  await expect(notificationsDevices()).rejects.toThrow();
  await notificationsDevices(true);
  // The flag is true while online, so false means offline here. The forced call then only marks
  // the token as due, which makes the call after it register again although the token is the same.
  storage.setOfflineState(false);
  await notificationsDevices();
  storage.setOfflineState(true);
  await notificationsDevices(true);
  expect((await requests('/notification')).map(({ status }: { status: number }) => status)).toEqual([
    500, 200, 200, 500, 200, 200,
  ]);
});

it.each([
  ['nothing while the server may take the phone for that of its last user', '', 0],
  ['its own messages', 'device-token', 1],
])('asks offline for %s', async (_name, known, times) => {
  const ask = jest.spyOn(push, 'getDeviceToken');
  storage.setDeviceToken(known);
  storage.setOfflineState(false);
  await notificationsDevices(true);
  expect(ask).toHaveBeenCalledTimes(times);
  ask.mockRestore();
});

it.each([
  ['gets no messages of its last user', '', 2],
  ['goes on getting its own', 'device-token', 0],
])('a phone that could not be registered twice %s', async (_name, known, times) => {
  // Two faults, one for each round. With a known token the first failure leaves the due mark, so
  // the second round tries again and the phone still counts as the user's own. Without one, both
  // failures stop the messages.
  await server.control('faults', { path: '/notification', status: 500, times: 2 });
  const stop = jest.spyOn(push, 'stop');
  storage.setDeviceToken(known);
  for (const isOnlyWhenChanged of [false, true])
    await expect(notificationsDevices(isOnlyWhenChanged)).rejects.toThrow();
  expect(stop).toHaveBeenCalledTimes(times);
  stop.mockRestore();
});
