import {
  type Account,
  type Caller,
  findAccount,
  hashPassword,
  isManager,
  type Membership,
  RIGHTS_WITHOUT_UNIT,
  type Work,
} from './auth';
import { pick } from './fields';
import { unitsOf } from './organisation';
import type { Records, Stored } from './records';
import { refuse } from './refuse';
import { firstUnitType, RIGHTS_OF_UNITS } from './seed/people';

/** New people sign in with it once and then choose their own. */
const INITIAL_PASSWORD = process.env.INITIAL_PASSWORD || 'abc123';

type Words = Pick<Account, 'login' | 'name' | 'phone'>;

const isSamePerson = (account: Account, { login, phone, name }: Words) =>
  account.login === login
    ? !phone || !account.phone || account.phone === phone
    : account.phone === phone && account.name === name;

/**
 * It was typed wrongly and taken out again, before anybody has signed in with it. Who is only disabled, or is named in a
 * bill, keeps his account.
 */
const isSlip = (records: Records, { id, hasInitialPassword, failedLogins }: Stored<Account>) =>
  hasInitialPassword &&
  failedLogins === undefined &&
  records
    .of<Membership>('memberships')
    .list()
    .every(membership => membership.accountId !== id || !records.namesUser(membership.id));

export const refuseAccount = (message: string) =>
  refuse(400, message, { code: 'BUSINESS_EXCEPTION', message });

/** Two people may well have the same login in mind: the bills of one must not go to the other. */
const findPerson = (records: Records, words: Words): Stored<Account> | undefined => {
  const byPhone = findAccount(records, words.phone);
  const known = findAccount(records, words.login) ?? byPhone;
  if (known && isSlip(records, known) && (!byPhone || byPhone.id === known.id))
    return records.of<Account>('accounts').update(known.id, words);
  if (!known || isSamePerson(known, words)) return known;
  return refuseAccount(
    known.login === words.login ? '该账号已存在，其手机号与所填的不同' : '账号或手机号已存在',
  );
};

/** Takes somebody into the tenant, with the account that he has or with a new one. */
export const createPerson = (
  records: Records,
  { tenantId }: Caller,
  body: Record<string, unknown>,
): Stored<Membership> => {
  const [login, phone, name] = [body.loginName, body.phone, body.name].map(text => String(text ?? '').trim());
  const words = { login, name, phone, ...pick(body, ['sex']) };
  const createAccount = () => {
    const password = hashPassword(INITIAL_PASSWORD);
    return records.of<Account>('accounts').insert({ ...words, password, hasInitialPassword: true });
  };
  const { id: accountId } = findPerson(records, words) ?? createAccount();
  const memberships = records.of<Membership>('memberships');
  return (
    memberships.list().find(one => one.accountId === accountId && one.tenantId === tenantId) ??
    memberships.insert({ accountId, tenantId, projectIds: [], rights: RIGHTS_WITHOUT_UNIT })
  );
};

interface Place extends Pick<Work, 'unitId' | 'unitType'> {
  projectId?: number;
  role?: string;
}

/** Where somebody is enabled, in the projects that are open to him. */
const placesOf = (records: Records, { id, tenantId, projectIds }: Stored<Membership>): Place[] =>
  projectIds.flatMap(projectId =>
    unitsOf(records, { tenantId, projectId }).flatMap(
      ({ deptId: unitId, coperationAuthEnum: unitType, coperationRoles }) =>
        coperationRoles
          .filter(({ userId, active }) => active && userId === id)
          .map(({ title: role }) => ({ projectId, unitId, unitType, role })),
    ),
  );

const isSameWork = (one: Place, other: Place) =>
  one.unitId === other.unitId && one.unitType === other.unitType;

/** His company's part in a project tells what somebody may do: nobody could grant it to him in the app. */
export const followWork = (records: Records, membershipId: number): void => {
  const memberships = records.of<Membership>('memberships');
  const membership = memberships.get(membershipId);
  // Who has left all projects may come back.
  if (!membership || membership.projectIds.length === 0) return;
  const places = placesOf(records, membership);
  const choose = (among: Place[], wanted: Place): Place =>
    among.find(place => isSameWork(place, wanted)) ?? among[0] ?? {};
  const known = [membership, ...Object.values(membership.inProjects ?? {})];
  const toWork = (place: Place): Work => {
    const { unitId, unitType } = place;
    const before = isManager(membership) ? membership : known.find(work => isSameWork(place, work));
    const rights = (unitType && RIGHTS_OF_UNITS[unitType]) ?? RIGHTS_WITHOUT_UNIT;
    return { unitId, unitType, rights: before?.rights ?? rights };
  };
  const main = choose(places, membership);
  const inProjects = membership.projectIds.map(projectId => {
    const here = places.filter(place => place.projectId === projectId);
    return [projectId, toWork(choose(here, main))];
  });
  memberships.update(membershipId, {
    ...toWork(main),
    role: main.role,
    // Whoever comes back to a project has what he had there.
    inProjects: { ...membership.inProjects, ...Object.fromEntries(inProjects) },
  });
};

/** Older servers knew no types, and left everybody the rights of his first unit. */
export const renewWork = (records: Records): void => {
  const memberships = records.of<Membership>('memberships');
  for (const { id, unitId, unitType } of memberships.list()) {
    if (unitId === undefined || unitType) continue;
    const first = firstUnitType(id);
    memberships.update(id, first ? { unitType: first } : { unitId: undefined, rights: RIGHTS_WITHOUT_UNIT });
    followWork(records, id);
  }
};
