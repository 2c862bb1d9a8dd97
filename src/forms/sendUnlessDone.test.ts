/*
 * Deletes a building while the test server spoils the answer, and checks that `sendUnlessDone`
 * resolves where the building is gone and rejects where it is still there.
 */
import { deleteBuild, getBuildingList } from '@/api/projectBasics';
import { freshServer } from '../../server/testServer';
import { sendUnlessDone } from './sendUnlessDone';

const PROJECT = 1001;
const server = freshServer();

// With `afterStore` the deletion takes effect although its answer is an error. A 404 doesn't count
// as a refusal, so there too the lookup decides.
it.each<[string, object, boolean]>([
  ['its answer was lost', { status: 502, body: '<html>', afterStore: true }, true],
  ['a gateway answered in place of the server', { status: 403, body: '<html>', afterStore: true }, true],
  ['it was sent twice, and the second time in vain', { status: 404, afterStore: true }, true],
  ['it never arrived', { drop: true }, false],
  ['it was refused', { status: 400 }, false],
])('a deletion is told as it went when %s', async (_, fault, isDone) => {
  await server.enter('owner');
  const find = async (code: string) =>
    (await getBuildingList('0', PROJECT)).data.find(building => building.code === code);
  const [{ id, code }] = (await getBuildingList('0', PROJECT)).data;
  // Bound to DELETE, so that the lookups by `find` still get their answers.
  await server.control('faults', { method: 'DELETE', path: '/pmbasic', times: 1, ...fault });
  const sent = sendUnlessDone(
    () => deleteBuild('0', PROJECT, id),
    async () => !(await find(code)),
  );
  await (isDone ? sent : expect(sent).rejects.toThrow());
  expect(!(await find(code))).toBe(isDone);
});
