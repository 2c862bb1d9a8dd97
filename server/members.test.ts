/*
 * Checks how a member's period ends his access to a project, by moving the clock on in whole days
 * and asking the server as several users. The tests change the server's records through its own
 * routes, and the real clock returns after each test.
 */
import { DAY_MS } from './period';
import { freshServer } from './testServer';

const server = freshServer();
const MEMBERS = '/pmbasic/projects/1001/coperationCorps/2/coperationRoles';

const pass = (days: number) => {
  // Reads the clock that may be mocked already, so calls add up: pass(1) twice is two days.
  const now = Date.now() + days * DAY_MS;
  jest.spyOn(Date, 'now').mockImplementation(() => now);
};
afterEach(() => void jest.restoreAllMocks());

const isIn = async (user: string) =>
  (await server.ask(user, 'GET', '/quality/1001/qualityInventory/all')).refused !== 403;
const change = (id: number, changes: object) => server.ask('owner', 'PUT', `${MEMBERS}/${id}`, changes);

it('ends what somebody may do with his period, whatever he asks for', async () => {
  await change(502, { authPeriod: '2' });
  pass(1);
  expect([await isIn('contractor'), await isIn('viewer')]).toEqual([true, true]);
  pass(1);
  expect([await isIn('contractor'), await isIn('viewer')]).toEqual([false, true]);
  expect(
    (await server.ask('owner', 'GET', `${MEMBERS}?active=true`)).map(({ id }: { id: number }) => id),
  ).toEqual([503]);

  // His other project is still open to him, and he comes back for as long again.
  const { content } = await server.ask('contractor', 'GET', '/pmbasic/projects/available');
  expect(content).toMatchObject([{ id: 1002 }]);
  await change(502, { authPeriod: '2', active: true });
  pass(1);
  // The period was "2" and is now 2. They are compared as text, so a new title does not begin the
  // period again, and one more day ends it.
  await change(502, { title: '项目经理', authPeriod: 2, active: true });
  expect(await isIn('contractor')).toBe(true);
  pass(1);
  expect(await isIn('contractor')).toBe(false);
});

it('leaves a project to who manages the tenant', async () => {
  await server.ask('owner', 'PUT', '/pmbasic/projects/1001/coperationCorps/4/coperationRoles/504', {
    authPeriod: 1,
  });
  // The period of one day is long over, but a manager of the tenant is left out when periods end.
  pass(3);
  expect(await isIn('owner')).toBe(true);
});
