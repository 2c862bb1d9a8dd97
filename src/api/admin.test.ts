/*
 * Runs the department and member requests against a test server and reads its log to see the exact
 * paths. The expected paths fix the order of the parameters and their encoding.
 */
import { freshServer } from '../../server/testServer';
import * as admin from './admin';

const server = freshServer('owner');
/**
 * The log grows at its end, so this is the request made just before.
 */
const lastPath = async () => (await server.control('log')).at(-1).path;

it.each<[string, () => Promise<unknown>, string]>([
  ['types alone', () => admin.getAllDeptsList({ types: ['DEPARTMENT'] }), 'all?types=DEPARTMENT'],
  ['nothing', () => admin.getAllDeptsList(), 'all'],
  [
    'typed text',
    () => admin.getAllDeptsList({ rootDeptId: 1, keywords: 'a&b', types: ['GROUP', 'COMPANY'] }),
    'all?rootDeptId=1&keywords=a%26b&types=GROUP,COMPANY',
  ],
  [
    'all parameters, also empty ones',
    () => admin.adminDeptsChildren('a#b'),
    'children?keywords=a%23b&&types=GROUP,COMPANY,DEPARTMENT&&rootDeptId=',
  ],
])('asks for departments by %s', async (_, ask, path) => {
  await ask();
  expect(await lastPath()).toBe(`/admin/depts/${path}`);
});

it('finds a new member in the lists, and refuses the same one twice', async () => {
  // The plus sign is deliberate: unencoded in a query it would be read as a space, and the search
  // for the login name would find nobody.
  const member = JSON.stringify({ loginName: 'new+one', name: '新人', phone: '13900000001', sex: 'MALE' });
  const { data: created } = await admin.createMember(11, member);
  const { data: found } = await admin.queryUserByLoginName('new+one');
  const { data: members } = await admin.getMembersList(11);
  expect(found).toEqual([created]);
  expect(members?.map(({ name }) => name)).toEqual(['业主甲', '新人']);
  await expect(admin.createMember(11, member)).rejects.toMatchObject({ response: { status: 400 } });
});

it('lets nobody add members who may not', async () => {
  await server.enter('contractor');
  // An empty member is sent, yet 403 is expected and not 400: the missing right counts before the
  // content.
  await expect(admin.createMember(11, '{}')).rejects.toMatchObject({ response: { status: 403 } });
});
