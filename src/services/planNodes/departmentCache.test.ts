/*
 * Checks against a test server how the user's own departments are learned, kept and used to count
 * pending steps. Single addresses are made to fail through the server's faults, and the tests then
 * look at what the stored list still answers.
 */
import { freshServer } from '../../../server/testServer';
import {
  cacheDepts,
  getOwnDepartmentIds,
  isInDepartmentMembers,
  loadOwnDepartmentIds,
} from './departmentCache';
import { getInternalNodesNum } from './pendingNodes';

const server = freshServer('owner');
const OWN = 11;
const FOREIGN = 12;

it('knows whose the departments are once they were loaded', async () => {
  expect(getOwnDepartmentIds()).toEqual([-111111]);
  expect(isInDepartmentMembers(OWN)).toBe(false);
  await cacheDepts();
  expect([OWN, String(OWN), FOREIGN].map(isInDepartmentMembers)).toEqual([true, true, false]);
  expect(getOwnDepartmentIds([])).toEqual([-111111]);
});

it('keeps what is known when the answer gets lost', async () => {
  await cacheDepts();
  // The departments are still listed while the calls for their members fail, so the members stored
  // by the first run have to be carried over.
  await server.control('faults', { path: '/admin/depts/memberslist', status: 500 });
  await cacheDepts();
  expect(getOwnDepartmentIds()).toEqual([OWN]);
  await server.control('faults', { path: '/admin/depts/all', status: 500 });
  await expect(cacheDepts()).rejects.toBeDefined();
  expect(getOwnDepartmentIds()).toEqual([OWN]);
});

it('does not take somebody for nobody while the people of his department are unknown', async () => {
  // Nothing was stored before, so there are no earlier members to fall back on. The user might
  // belong to OWN, and both calls must reject instead of answering with the placeholder id.
  await server.control('faults', { path: `/admin/depts/memberslist?deptId=${OWN}`, status: 500 });
  await expect(getInternalNodesNum()).rejects.toBeDefined();
  await expect(loadOwnDepartmentIds()).rejects.toBeDefined();
  await server.control('faults', []);
  expect(await loadOwnDepartmentIds()).toEqual([OWN]);
});

it.each([
  ['owner', 6],
  ['supervisor', 0],
])('counts what waits for the departments of %s', async (username, count) => {
  await server.enter(username);
  expect(await getInternalNodesNum()).toBe(count);
});
