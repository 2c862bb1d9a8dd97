/*
 * Serves what belongs to a person and not to a tenant: signing in, the account's details and
 * tenants, a new password, and feedback. The routes marked open don't read a caller; those that
 * need the account look it up from the request headers. Feedback is not marked so and takes its
 * author from the caller. Passwords are checked through tryPassword both at sign-in and on a
 * change, so its lock applies to both.
 */
import {
  type Account,
  createToken,
  dropTokens,
  findAccount,
  findAccountId,
  hashPassword,
  isAcceptablePassword,
  type Membership,
  tryPassword,
} from '../auth';
import type { Fields, Records } from '../records';
import { refuse } from '../refuse';
import { type Call, type Router, requireFields } from '../routing';

/**
 * One entry for each membership. The id is that of the membership, not of the account.
 */
const tenantsOf = (records: Records, accountId: number) =>
  records
    .of<Membership>('memberships')
    .list()
    .filter(membership => membership.accountId === accountId)
    .map(({ id, tenantId }) => ({ id, tenantId, tenantName: records.of('tenants').get(tenantId)?.name }));

/**
 * An unknown name and a wrong password get the same answer. While locked, the answer carries the
 * value of lockedFor at its end.
 */
const signIn = (records: Records, { username, password }: Fields) => {
  const account = findAccount(records, username);
  if (!account) return refuse(401, 'USER_PASSWORD_ERROR');
  const { isRight, lockedFor } = tryPassword(records, account, password);
  if (isRight) return { access_token: createToken(records, account.id) };
  return refuse(401, lockedFor ? `USER_LOCKED_${lockedFor}` : 'USER_PASSWORD_ERROR');
};

/** The tenant of the request plays no part in what belongs to the person. */
const ownAccount = ({ records, request }: Call) =>
  records.of<Account>('accounts').get(findAccountId(records, request.headers)) ?? refuse(401, '账户不存在');

/**
 * The old password is tried before the new one is judged, and the account is updated before tokens
 * are dropped, so a refused change leaves both password and tokens as they were.
 */
const changePassword = (call: Call) => {
  const { records, request, body } = call;
  const account = ownAccount(call);
  requireFields(body, 'oldPassword', 'newPassword');
  const { isRight, lockedFor } = tryPassword(records, account, body.oldPassword);
  if (!isRight) return refuse(400, lockedFor ? '密码错误次数过多，请稍后重试' : '原密码错误');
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
  // The four fields are picked by name, so nothing else from the body gets stored.
  post('/account/feedbacks', ({ records, body, caller }) => {
    requireFields(body, 'name', 'email', 'title', 'content');
    const { name, email, title, content } = body;
    records.of('feedbacks').insert({ name, email, title, content, creatorId: caller.accountId });
  });
};
