import { type Account, createToken, findAccountId, isPassword, type Membership } from '../auth';
import type { Records } from '../records';
import { refuse } from '../refuse';
import type { Router } from '../routing';

const ALLOWED_FAILURES = 5;
const LOCK_MS = 10 * 60 * 1000;

const tenantsOf = (records: Records, accountId: number) =>
  records
    .of<Membership>('memberships')
    .list()
    .filter(membership => membership.accountId === accountId)
    .map(({ id, tenantId }) => ({ id, tenantId, tenantName: records.of('tenants').get(tenantId)?.name }));

const signIn = (records: Records, login: string, password: unknown) => {
  const accounts = records.of<Account>('accounts');
  const account = accounts.list().find(known => known.login === login || known.phone === login);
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

export const accountRoutes = ({ post, get }: Router): void => {
  post('/account/token', ({ records, body }) => signIn(records, String(body.username ?? ''), body.password), {
    isOpen: true,
  });
  get(
    '/account/info',
    ({ records, request }) => {
      const accountId = findAccountId(records, request.headers);
      const account = records.of<Account>('accounts').get(accountId) ?? refuse(401, '账户不存在');
      return {
        klvAccountId: accountId,
        username: account.login,
        initPassword: !!account.hasInitialPassword,
        accountInfo: {
          name: account.name,
          phone: account.phone,
          klvAccountId: accountId,
          userTenants: tenantsOf(records, accountId),
        },
      };
    },
    { isOpen: true },
  );
};
