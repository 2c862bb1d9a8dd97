/*
 * Wraps the administration requests for departments, members, users, roles and rights. Each
 * function builds a path and leaves the sending to `requestJSON` or `requestList`; where a tenant
 * can be given, `tenantHeader` or `creation` turns it into request options.
 */
import { requestJSON } from '@/core/http';
import { toQuery } from '@/core/toQuery';
import type { Id, TenantId } from '@/core/types';
import { requestList } from './requestList';
import { creation } from './sendJSON';
import { tenantHeader } from './tenantHeader';

export interface DeptQuery {
  rootDeptId?: Id;
  keywords?: string;
  types?: string[];
}

export interface Department {
  id: Id;
  name: string;
  type?: string;
  parentId?: Id | null;
  /**
   * Further fields of the server pass through untyped and must be narrowed before use.
   */
  [field: string]: unknown;
}

export interface DeptMember {
  /**
   * Not the same as `userId` below; do not use one in place of the other.
   */
  id: Id;
  /** The user's id within the tenant. */
  userId: Id;
  name: string;
  phone?: string;
  [field: string]: unknown;
}

export interface UserAccount {
  id: Id;
  loginName: string;
  name: string;
  phone?: string;
}

export interface ProjectRole {
  id: Id;
  name: string;
  code?: string;
}

export const getAuthTargetRights = (targetCode: string, tenantId?: TenantId) =>
  requestJSON<{ actionRights?: string[] } | null>(
    `/admin/auths/authTargetRights/${targetCode}`,
    tenantHeader(tenantId),
  );

export const checkVersion = () =>
  requestJSON<{ sysValue?: string } | null>('/app/sysinfo?name=android', { syncKey: 'checkVersion' });

export const getMembersList = (deptId: Id) =>
  requestList<DeptMember>(`/admin/depts/memberslist${toQuery({ deptId })}`);

/**
 * `types` is taken out of the query to be joined into one parameter: GROUP and COMPANY become
 * "types=GROUP,COMPANY". Without types the value is undefined and the parameter is left out.
 */
export const getAllDeptsList = ({ types, ...query }: DeptQuery = {}) =>
  requestList<Department>(`/admin/depts/all${toQuery({ ...query, types: types?.join(',') })}`);

/**
 * Answers a list even for one login name, and an inactive account is not asked for.
 */
export const queryUserByLoginName = (loginName: string, tenantId?: TenantId) =>
  requestList<UserAccount>(
    `/admin/users/loginName${toQuery({ loginName, active: true })}`,
    tenantHeader(tenantId),
  );

export const queryRoleList = (tenantId?: TenantId, type = 'project') =>
  requestList<ProjectRole>(`/admin/roles/list${toQuery({ type })}`, tenantHeader(tenantId));

/** The server expects all three parameters, also empty ones, with two ampersands between them. */
export const adminDeptsChildren = (
  keywords = '',
  rootDeptId: Id = '',
  types = 'GROUP,COMPANY,DEPARTMENT',
  tenantId?: TenantId,
) =>
  requestList<Department>(
    `/admin/depts/children?keywords=${encodeURIComponent(keywords)}&&types=${types}&&rootDeptId=${rootDeptId}`,
    tenantHeader(tenantId),
  );

/**
 * `member` is JSON text already and goes out as it is; passing it through another `JSON.stringify`
 * would send a quoted string instead of an object.
 */
export const createMember = (deptId: Id, member: string, tenantId?: TenantId, repeatKey?: string) =>
  requestJSON<DeptMember>(`/admin/depts/${deptId}/members`, {
    method: 'POST',
    body: member,
    ...creation(tenantId, repeatKey),
  });
