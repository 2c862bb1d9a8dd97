import { type Account, type Caller, findAccount, hashPassword, type Membership } from './auth';
import type { Unit } from './organisation';
import type { Records } from './records';
import { refuse } from './refuse';
import { RIGHTS_OF_UNITS } from './seed/people';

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

/** Somebody's first unit tells what he does: nobody could grant him his rights in the app. */
export const joinUnit = (
  records: Records,
  membershipId: number,
  { deptId, coperationAuthEnum }: Unit,
  role?: string,
): void => {
  const memberships = records.of<Membership>('memberships');
  const membership = memberships.get(membershipId);
  if (membership && membership.unitId === undefined)
    memberships.update(membershipId, { unitId: deptId, role, rights: RIGHTS_OF_UNITS[coperationAuthEnum] });
};
