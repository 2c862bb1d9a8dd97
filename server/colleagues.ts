import { type Caller, type Membership, type Work, workIn } from './auth';
import { activeIdsOf } from './organisation';
import type { Records, Scope, Stored } from './records';

const onlyLooks = ({ rights }: Work) =>
  Object.values(rights).every(codes => codes.every(code => code.startsWith('Browse')));

/** The people of the tenant with their company in the project, and whether they can take a step there. */
const listPeople = (records: Records, scope: Scope) => {
  const activeIds = activeIdsOf(records, scope);
  const toPerson = (membership: Stored<Membership>) => {
    const work = workIn(membership, scope.projectId as number);
    return {
      id: membership.id,
      unitId: work.unitId,
      isAble: activeIds.has(membership.id) && !onlyLooks(work),
    };
  };
  return records
    .of<Membership>('memberships')
    .list()
    .filter(membership => membership.tenantId === scope.tenantId)
    .map(toPerson);
};

/** What waits for somebody who has left, or who may only look, would wait for ever: his colleagues do it. */
export const withAbsent = (records: Records, caller: Caller, scope: Scope): Caller => {
  const people = listPeople(records, scope);
  const isAble = people.some(one => one.id === caller.id && one.isAble);
  const absent = people.filter(one => isAble && !one.isAble && one.unitId === caller.unitId);
  return { ...caller, absentIds: absent.map(({ id }) => id) };
};

export const standsInFor = ({ absentIds = [] }: Caller, userId: unknown): boolean =>
  absentIds.includes(Number(userId));

/** Who takes the steps of somebody: he himself, or those who stand in for him. */
export const findActors = (records: Records, scope: Scope, userId: unknown): number[] => {
  const people = listPeople(records, scope);
  const wanted = people.find(({ id }) => id === Number(userId));
  if (!wanted || wanted.isAble) return wanted ? [wanted.id] : [];
  return people.filter(one => one.isAble && one.unitId === wanted.unitId).map(({ id }) => id);
};
