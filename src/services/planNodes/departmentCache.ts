import { getAllDeptsList, getMembersList } from '@/api/admin';
import { askTwice } from '@/core/askTwice';
import { isMe } from '@/core/isMe';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';

/** A department of the tenant with the people in it, unless nobody could tell yet. */
export interface KnownDepartment {
  id: Id;
  members?: { userId: Id }[];
}

/** No department has this id. Without any id the server would answer the steps of all departments. */
const NO_DEPARTMENT = -111111;

const listKnown = () => storage.getDepartments() as KnownDepartment[];

/** The departments that the user belongs to. */
export const getOwnDepartmentIds = (departments = listKnown()): Id[] => {
  const own = departments.filter(({ members }) => members?.some(({ userId }) => isMe(userId)));
  return own.length > 0 ? own.map(({ id }) => id) : [NO_DEPARTMENT];
};

export const isInDepartmentMembers = (departmentId: Id): boolean =>
  getOwnDepartmentIds().some(id => isSameId(id, departmentId));

/** The user can be in a department whose people are unknown. */
const isUnsure = (departments: KnownDepartment[]): boolean =>
  getOwnDepartmentIds(departments)[0] === NO_DEPARTMENT && departments.some(({ members }) => !members);

/** Asks for one department after the other: a large tenant has hundreds. Who is not to be had stays as known. */
export const cacheDepts = async (): Promise<KnownDepartment[]> => {
  const user = storage.loadTenant();
  const known = listKnown();
  const listed = (await askTwice(() => getAllDeptsList({ types: ['DEPARTMENT'] }))).data ?? [];
  const departments: KnownDepartment[] = [];
  let failure: unknown;
  for (const department of listed) {
    const answer = await askTwice(() => getMembersList(department.id)).catch(error => {
      failure = error;
    });
    const before = known.find(({ id }) => isSameId(id, department.id));
    departments.push({ ...department, members: answer ? (answer.data ?? []) : before?.members });
  }
  if (storage.loadTenant() === user) storage.saveDepartments(departments);
  if (isUnsure(departments)) throw failure;
  return departments;
};

/** On a new device nothing is known yet. */
export const loadOwnDepartmentIds = async (): Promise<Id[]> => {
  const known = listKnown();
  return getOwnDepartmentIds(known.length > 0 && !isUnsure(known) ? known : await cacheDepts());
};
