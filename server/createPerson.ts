import { type Account, type Caller, findAccount, hashPassword, type Membership } from './auth';
import type { Records } from './records';
import { refuse } from './refuse';

/** New people sign in with it once and then choose their own. */
const INITIAL_PASSWORD = process.env.INITIAL_PASSWORD || 'abc123';

/** An account with the tenant, for somebody who has none. */
export const createPerson = (records: Records, { tenantId }: Caller, body: Record<string, string>) => {
  const { name, sex } = body;
  const [loginName, phone] = [body.loginName, body.phone].map(value => value && String(value));
  if (findAccount(records, loginName) || findAccount(records, phone)) {
    const message = '账号或手机号已存在';
    refuse(400, message, { code: 'BUSINESS_EXCEPTION', message });
  }
  const account = { login: loginName, name, phone, sex, password: hashPassword(INITIAL_PASSWORD) };
  const { id: accountId } = records.of<Account>('accounts').insert({ ...account, hasInitialPassword: true });
  const membership = { accountId, tenantId, projectIds: [], rights: { '*': ['BrowseAll'] } };
  return records.of<Membership>('memberships').insert(membership);
};
