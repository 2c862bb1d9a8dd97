/*
 * Provokes failing requests on a test server and checks what the user is told: the server's own
 * words where they are meant for him, otherwise the default text.
 */
import { requestJSON } from '@/core/http';
import { freshServer } from '../../server/testServer';
import { parseErrorRespose } from './parseErrorRespose';

const server = freshServer('supervisor');

it.each([
  ['words for the user', { status: 400, body: { message: '楼栋名称已存在' } }, '楼栋名称已存在'],
  ['those of a program', { status: 401, body: { message: 'Full authentication is required' } }, '保存失败'],
  ['no answer', { drop: true }, '保存失败'],
])('tells of a refusal with %s', async (_, fault, told) => {
  await server.control('faults', { path: '/pmbasic', ...fault });
  // Turns the rejection into a value, since `parseErrorRespose` takes the error itself.
  const error = await requestJSON('/pmbasic/projects/1001').catch(reason => reason);
  expect(await parseErrorRespose(error, '保存失败')).toBe(told);
});
