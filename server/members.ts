import { isManager, type Membership } from './auth';
import { followWork } from './createPerson';
import { activeIdsOf, type Member, unitsOf } from './organisation';
import { DAY_MS, startOfDay } from './period';
import type { Records, Scope } from './records';

const changeProjects = (records: Records, membershipId: number, change: (ids: number[]) => number[]) => {
  const memberships = records.of<Membership>('memberships');
  const { projectIds } = memberships.get(membershipId) ?? {};
  if (projectIds) memberships.update(membershipId, { projectIds: change(projectIds) });
};

export const openProjectTo = (records: Records, membershipId: number, projectId: number): void =>
  changeProjects(records, membershipId, ids => [...new Set([...ids, projectId])]);

const closeProjectTo = (records: Records, membershipId: number, projectId: number) =>
  changeProjects(records, membershipId, ids => ids.filter(id => id !== projectId));

export const closeProject = (records: Records, projectId: number): void => {
  for (const { id, projectIds } of records.of<Membership>('memberships').list()) {
    if (!projectIds.includes(projectId)) continue;
    closeProjectTo(records, id, projectId);
    followWork(records, id);
  }
};

/** A project is open to those of its people who are enabled in one of its units; what they do in the tenant follows. */
export const followMembers = (records: Records, scope: Scope, people: Member[]): void => {
  const activeIds = activeIdsOf(records, scope);
  for (const { userId = 0 } of people) {
    (activeIds.has(userId) ? openProjectTo : closeProjectTo)(records, userId, scope.projectId as number);
    followWork(records, userId);
  }
};

/** A period begins with the day on which it was set, or on which somebody was let in again. */
export const withPeriod = (member: Member, before?: Member): Member => {
  const isSame = before?.active && String(before.authPeriod) === String(member.authPeriod);
  return { ...member, since: isSame ? before.since : startOfDay(Date.now()) };
};

const isOver = ({ active, authPeriod, since = Date.now() }: Member) =>
  active && Number(authPeriod) > 0 && since + Number(authPeriod) * DAY_MS <= Date.now();

/** An older server kept no day. */
export const beginPeriods = (records: Records, scope: Scope): void => {
  for (const { id, coperationRoles } of unitsOf(records, scope))
    if (coperationRoles.some(({ since }) => !since))
      records.of('units').update(id, {
        coperationRoles: coperationRoles.map(member => ({ since: startOfDay(Date.now()), ...member })),
      });
};

const endPeriodsIn = (records: Records, scope: Scope) => {
  // Nobody might be left who can bring anybody back.
  const mayStay = ({ userId = 0 }: Member) => {
    const membership = records.of<Membership>('memberships').get(userId);
    return !!membership && isManager(membership);
  };
  const hasLeft = (member: Member) => isOver(member) && !mayStay(member);
  for (const { id, coperationRoles } of unitsOf(records, scope)) {
    const gone = coperationRoles.filter(hasLeft);
    if (gone.length === 0) continue;
    const members = coperationRoles.map(member =>
      gone.includes(member) ? { ...member, active: false } : member,
    );
    records.of('units').update(id, { coperationRoles: members });
    followMembers(records, scope, gone);
  }
};

/** Whose period is over is no longer enabled. */
export const endPeriods = (records: Records): void => {
  for (const { id: tenantId } of records.of('tenants').list())
    for (const { id: projectId } of records.of('projects').list({ tenantId }))
      endPeriodsIn(records, { tenantId, projectId });
};
