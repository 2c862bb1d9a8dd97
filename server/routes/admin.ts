/*
 * Answers questions about people, departments, roles and the caller's own rights, and adds a
 * person to a department. People are shown by joining a membership with its account, and the id
 * that goes out is the membership's. Reads of departments and users stay within the caller's
 * tenant. Adding a person needs the right to edit projects, then finds the department, creates the
 * person and notes the membership in the department.
 */
import type { Account, Caller, Membership } from '../auth';
import { createPerson, refuseAccount } from '../createPerson';
import { membersOf } from '../organisation';
import type { Records, Scope, Stored } from '../records';
import { refuse } from '../refuse';
import { requireRight, rightsOf } from '../rights';
import { type Router, requireFields } from '../routing';
import type { Department } from '../seed/departments';

/**
 * Both id and userId are the membership's, so somebody in two tenants has a different one in each.
 * Without an account the other fields stay undefined.
 */
const toPerson = (records: Records, { id, accountId }: Stored<Membership>) => {
  const account = records.of<Account>('accounts').get(accountId);
  return { id, userId: id, loginName: account?.login, name: account?.name, phone: account?.phone };
};

/** Those of the tenant with that login name: one or nobody. */
export const findUsers = (records: Records, tenantId: number, loginName: string | null) =>
  records
    .of<Membership>('memberships')
    .list()
    .filter(membership => membership.tenantId === tenantId)
    .map(membership => toPerson(records, membership))
    .filter(person => person.loginName === loginName);

/** The people of a company, or of a project or a department when the id is theirs. */
const peopleOf = (records: Records, caller: Caller, id: number) => {
  // The id may mean three things, tried in this order: a company in one of the caller's projects,
  // one of those projects itself, and a department of the tenant. An id that fits none gives an
  // empty list.
  const { tenantId, projectIds } = caller;
  const members = projectIds.flatMap(projectId => membersOf(records, { tenantId, projectId }, id));
  // Somebody found in several projects is listed once, as the map keeps one member per userId.
  if (members.length > 0) return [...new Map(members.map(member => [member.userId, member])).values()];
  if (projectIds.includes(id)) return membersOf(records, { tenantId, projectId: id });
  const { memberIds = [] } = records.of<Department>('departments').get(id, { tenantId }) ?? {};
  // A member whose membership no longer exists is left out.
  return memberIds
    .map(memberId => records.of<Membership>('memberships').get(memberId))
    .flatMap(membership => (membership ? [toPerson(records, membership)] : []));
};

/**
 * Climbs from parent to parent until it meets the root or finds no parent. The root is not below
 * itself.
 */
const isBelow = (all: Stored<Department>[], department: Department, rootId: number): boolean => {
  const parent = all.find(({ id }) => id === department.parentId);
  return !!parent && (parent.id === rootId || isBelow(all, parent, rootId));
};

const findDepartments = (records: Records, { tenantId }: Scope, query: URLSearchParams) => {
  // Splitting an empty text gives one empty entry, which would match no type; the filter removes
  // it, so that a missing parameter means all types.
  const types = (query.get('types') ?? '').split(',').filter(Boolean);
  const keywords = query.get('keywords') ?? '';
  // A missing parameter becomes 0, which turns the filter by root off.
  const rootId = Number(query.get('rootDeptId'));
  // The climb needs the whole list: a department can hang below the root through a parent that the
  // other filters leave out.
  const all = records.of<Department>('departments').list({ tenantId });
  return all
    .filter(({ type }) => types.length === 0 || types.includes(type))
    .filter(({ name }) => name.includes(keywords))
    .filter(department => !rootId || isBelow(all, department, rootId))
    .map(({ memberIds, ...department }) => department);
};

export const adminRoutes = ({ get, post }: Router): void => {
  get('/admin/auths/authTargetRights/:target', ({ params, caller }) => ({
    authTargetCode: params.target,
    actionRights: rightsOf(caller, params.target),
  }));

  get('/admin/depts/memberslist', ({ query, records, caller }) =>
    peopleOf(records, caller, Number(query.get('deptId'))),
  );
  get('/admin/depts/all', ({ query, records, scope }) => findDepartments(records, scope, query));
  get('/admin/depts/children', ({ query, records, scope }) => findDepartments(records, scope, query));

  get('/admin/users/loginName', ({ query, records, caller }) =>
    findUsers(records, caller.tenantId, query.get('loginName')),
  );

  // Without a type the roles of projects are listed.
  get('/admin/roles/list', ({ query, records, scope }) =>
    records
      .of('roles')
      .list(scope)
      .filter(({ type }) => type === (query.get('type') ?? 'project')),
  );

  post('/admin/depts/:dept/members', ({ params, body, records, caller, scope }) => {
    requireRight(caller, 'Domvale_Project_List', 'edit');
    requireFields(body, 'loginName', 'name', 'phone');
    // Looked up before the person is created, so an unknown department leaves nobody behind
    // without one.
    const department =
      records.of<Department>('departments').get(params.dept, scope) ?? refuse(404, '部门不存在');
    // Refused here when login name, phone and name all match somebody in the tenant. Other cases
    // go on to createPerson.
    const [known] = findUsers(records, caller.tenantId, body.loginName);
    if (known?.phone === body.phone && known?.name === body.name) refuseAccount('账号或手机号已存在');
    const membership = createPerson(records, caller, body);
    // The set keeps a membership from being listed twice.
    records
      .of<Department>('departments')
      .update(department.id, { memberIds: [...new Set([...department.memberIds, membership.id])] });
    return toPerson(records, membership);
  });
};
