import {
  type Account,
  createToken,
  dropTokens,
  findAccount,
  findAccountId,
  hashPassword,
  isAcceptablePassword,
  isPassword,
  type Membership,
} from '../auth';
import type { Fields, Records } from '../records';
import { refuse } from '../refuse';
import { type Call, type Router, requireFields } from '../routing';

const ALLOWED_FAILURES = 5;
const LOCK_MS = 10 * 60 * 1000;

const tenantsOf = (records: Records, accountId: number) =>
  records
    .of<Membership>('memberships')
    .list()
    .filter(membership => membership.accountId === accountId)
    .map(({ id, tenantId }) => ({ id, tenantId, tenantName: records.of('tenants').get(tenantId)?.name }));

const signIn = (records: Records, { username, password }: Fields) => {
  const accounts = records.of<Account>('accounts');
  const account = findAccount(records, username);
  if (!account) return refuse(401, 'USER_PASSWORD_ERROR');
  const remaining = (account.lockedUntil ?? 0) - Date.now();
  if (remaining > 0) return refuse(401, `USER_LOCKED_${remaining}`);
  if (isPassword(password, account.password)) {
    accounts.update(account.id, { failedLogins: 0 });
    return { access_token: createToken(records, account.id) };
  }
  const failedLogins = (account.failedLogins ?? 0) + 1;
  const isLocked = failedLogins >= ALLOWED_FAILURES;
  accounts.update(account.id, {
    failedLogins: isLocked ? 0 : failedLogins,
    lockedUntil: isLocked ? Date.now() + LOCK_MS : undefined,
  });
  return refuse(401, isLocked ? `USER_LOCKED_${LOCK_MS}` : 'USER_PASSWORD_ERROR');
};

/** The tenant of the request plays no part in what belongs to the person. */
const ownAccount = ({ records, request }: Call) =>
  records.of<Account>('accounts').get(findAccountId(records, request.headers)) ?? refuse(401, '账户不存在');

const changePassword = (call: Call) => {
  const { records, request, body } = call;
  const account = ownAccount(call);
  requireFields(body, 'oldPassword', 'newPassword');
  if (!isPassword(body.oldPassword, account.password)) return refuse(400, '原密码错误');
  if (!isAcceptablePassword(body.newPassword)) return refuse(400, '密码不符合规则');
  const password = hashPassword(body.newPassword);
  records.of<Account>('accounts').update(account.id, { password, hasInitialPassword: false });
  dropTokens(records, account.id, request.headers);
};

export const accountRoutes = ({ post, get, put }: Router): void => {
  const open = { isOpen: true };
  post('/account/token', ({ records, body }) => signIn(records, body), open);
  post('/account/innerToken', ({ records, body }) => signIn(records, body).access_token, open);
  get(
    '/account/info',
    call => {
      const { id, login, name, phone, hasInitialPassword } = ownAccount(call);
      return {
        klvAccountId: id,
        username: login,
        initPassword: !!hasInitialPassword,
        accountInfo: { name, phone, klvAccountId: id, userTenants: tenantsOf(call.records, id) },
      };
    },
    open,
  );
  get('/account/tenants', call => tenantsOf(call.records, ownAccount(call).id), open);
  put('/account/password', changePassword, open);
  post('/account/feedbacks', ({ records, body, caller }) => {
    requireFields(body, 'name', 'email', 'title', 'content');
    const { name, email, title, content } = body;
    records.of('feedbacks').insert({ name, email, title, content, creatorId: caller.accountId });
  });
};
