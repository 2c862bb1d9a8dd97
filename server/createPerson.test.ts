import type { Fields } from './records';
import { freshServer } from './testServer';

const server = freshServer();

const PROJECT = '/pmbasic/projects/1001/coperationCorps';
const FIRST_TENANT = '9001';
const PORTAL_TENANT = '9002';

const askIn = async (tenant: string, user: string, method: string, path: string, body?: object) => {
  const response = await fetch(server.address + path, {
    method,
    headers: {
      Authorization: `Bearer ${await server.signIn(user)}`,
      'X-PERIX-TENANT': tenant,
      'Content-Type': 'application/json',
    },
    body: body && JSON.stringify(body),
  });
  return response.json();
};
const ask = (method: string, path: string, body?: object) => askIn(FIRST_TENANT, 'owner', method, path, body);
const add = (unit: number, person: object) => ask('POST', `${PROJECT}/${unit}/coperationRoles`, person);
const remove = (unit: number, id: number) =>
  ask('DELETE', `${PROJECT}/${unit}/coperationRoles?coperationRoleIds=${id}`);
const createAccount = (person: object) => ask('POST', '/admin/depts/11/members', person);

const ZHANG = { loginName: 'zhangwei', phone: '13900000001', name: '张伟' };

it.each<[string, (person: object) => Promise<Fields>]>([
  ['a member', person => add(2, person)],
  ['an account', createAccount],
])('refuses %s with the login or the phone of somebody else', async (_name, create) => {
  await add(1, ZHANG);
  expect(await create({ ...ZHANG, phone: '13900000002' })).toMatchObject({
    code: 'BUSINESS_EXCEPTION',
    message: '该账号已存在，其手机号与所填的不同',
  });
  expect(await create({ ...ZHANG, loginName: 'lisi', name: '李四' })).toMatchObject({
    message: '账号或手机号已存在',
  });
});

it('takes somebody in who has his account from another tenant, or is known by his phone', async () => {
  const contractor = { loginName: 'contractor', phone: '13800000008', name: '施工甲' };
  const units = '/pmbasic/projects/2001/coperationCorps';
  await askIn(PORTAL_TENANT, 'owner', 'POST', `${units}/22/coperationRoles`, contractor);
  const { content } = await askIn(PORTAL_TENANT, 'contractor', 'GET', '/pmbasic/projects/available');
  expect(content).toMatchObject([{ id: 2001 }]);
  const listDepartments = '/admin/depts/all?types=DEPARTMENT';
  const [{ id: department }] = await askIn(PORTAL_TENANT, 'owner', 'GET', listDepartments);
  const members = await askIn(PORTAL_TENANT, 'owner', 'GET', `/admin/depts/memberslist?deptId=${department}`);
  expect(members).toMatchObject([{ userId: 604 }]);
  expect(await add(3, { ...contractor, loginName: 'shigongjia' })).toMatchObject({
    userId: 502,
    loginName: 'contractor',
  });
});

it.each([
  ['login', { loginName: 'Zhangwei1' }],
  ['phone', { phone: '13900000002' }],
  ['name', { name: '张韦' }],
])('lets a wrong %s be put right by removing and adding, until he has signed in', async (_name, slip) => {
  const { userId } = await add(1, { ...ZHANG, ...slip });
  await remove(1, userId);
  expect(await add(1, { ...ZHANG, loginName: ' zhangwei ' })).toMatchObject({
    userId,
    loginName: 'zhangwei',
  });
  const { accountInfo } = await askIn(FIRST_TENANT, 'zhangwei', 'GET', '/account/info');
  expect(accountInfo).toMatchObject({ name: '张伟', phone: '13900000001' });
  await remove(1, userId);
  expect(await add(1, { ...ZHANG, phone: '13900000003' })).toMatchObject({
    message: '该账号已存在，其手机号与所填的不同',
  });
  expect(await add(1, ZHANG)).toMatchObject({ userId });
});

it('leaves the account of who is only disabled as it is', async () => {
  const { userId } = await add(2, ZHANG);
  await ask('PUT', `${PROJECT}/2/coperationRoles/${userId}`, { active: false });
  const next = { ...ZHANG, name: '张薇', phone: '13900000003' };
  expect(await add(2, next)).toMatchObject({ message: '该账号已存在，其手机号与所填的不同' });
  const { accountInfo } = await askIn(FIRST_TENANT, 'zhangwei', 'GET', '/account/info');
  expect(accountInfo).toMatchObject({ name: '张伟' });
});

const DELIVERIES = '/quality/1001/facilityAcceptances';

it.each<[string, (userId: number) => Promise<Fields>]>([
  [
    'a defect',
    responsibleUserId =>
      ask('POST', '/quality/1001/qualityInspection/commit', {
        description: '裂缝',
        needRectification: true,
        lastRectificationDate: Date.now(),
        responsibleUserId,
      }),
  ],
  [
    'a delivery',
    async ownerUserId => {
      const { content } = await ask('GET', DELIVERIES);
      return ask('POST', `${DELIVERIES}/commit`, { ...content[0], ownerUserId });
    },
  ],
])(
  'keeps the account of who has left and is named in %s from the next one who wants its login',
  async (_bill, name) => {
    const { userId } = await add(2, ZHANG);
    expect(await name(userId)).toHaveProperty('id');
    await remove(2, userId);
    const next = { ...ZHANG, name: '张薇', phone: '13900000003' };
    expect(await add(2, next)).toMatchObject({ message: '该账号已存在，其手机号与所填的不同' });
    expect(await add(2, { ...next, loginName: 'zhangwei2' })).not.toMatchObject({ userId });
    expect(await add(2, ZHANG)).toMatchObject({ userId });
  },
);
