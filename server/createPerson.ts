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
import { unitsOf } from './organisation';
import type { Records, Stored } from './records';
import { refuse } from './refuse';
import { firstUnitType, RIGHTS_OF_UNITS } from './seed/people';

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
  const membership = { accountId, tenantId, projectIds: [], rights: RIGHTS_WITHOUT_UNIT };
  return records.of<Membership>('memberships').insert(membership);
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
