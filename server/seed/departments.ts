/*
 * Seeds the departments and roles of two tenants, and exports two steps that can also be run on
 * records already filled. Seeding inserts the departments under fixed ids, then the basic roles,
 * then the further ones through `addRoles`. Roles pass through one helper that skips names the
 * tenant already has, so running `addRoles` again adds none.
 */
import type { Records } from '../records';
import { PORTAL_TENANT, TENANT } from './people';

export interface Department {
  name: string;
  type: 'GROUP' | 'COMPANY' | 'DEPARTMENT';
  parentId?: number;
  /** Ids of people within the tenant. */
  memberIds: number[];
}

/**
 * Ids differ across both tenants, not just within one: `moveDepartment` removes by id alone. A
 * parent belongs to the same tenant as its child.
 */
const departments: [id: number, tenantId: number, department: Department][] = [
  [1, TENANT, { name: '测试地产', type: 'GROUP', memberIds: [504] }],
  [11, TENANT, { name: '工程管理部', type: 'DEPARTMENT', parentId: 1, memberIds: [504] }],
  [12, TENANT, { name: '设计管理部', type: 'DEPARTMENT', parentId: 1, memberIds: [] }],
  [2, PORTAL_TENANT, { name: '示范集团', type: 'GROUP', memberIds: [604] }],
  [21, PORTAL_TENANT, { name: '华东区域公司', type: 'COMPANY', parentId: 2, memberIds: [] }],
  [20, PORTAL_TENANT, { name: '工程管理部', type: 'DEPARTMENT', parentId: 21, memberIds: [604] }],
  [23, PORTAL_TENANT, { name: '成本管理部', type: 'DEPARTMENT', parentId: 21, memberIds: [] }],
];

const ROLES = ['总监理工程师', '项目经理', '施工员', '甲方代表', '设计负责人'];
const MORE_ROLES = [
  '专业监理工程师',
  '监理员',
  '技术负责人',
  '安全员',
  '质检员',
  '资料员',
  '材料员',
  '测量员',
  '试验员',
];

const addRolesTo = (records: Records, tenantId: number, names: string[]) => {
  // Read once before the inserts, so a name given twice in `names` would be added twice.
  const known = records.of('roles').list({ tenantId });
  for (const name of names.filter(one => !known.some(role => role.name === one)))
    records.of('roles').insert({ name, type: 'project' }, { tenantId });
};

/** Nobody could add a post in the app. */
export const addRoles = (records: Records): void => {
  // Goes through the tenants found in the records, which therefore have to be there before this
  // runs.
  for (const { id } of records.of('tenants').list()) addRolesTo(records, id, MORE_ROLES);
};

/** A department once had the id of a company, whose people were taken for its own. */
export const moveDepartment = (records: Records): void => {
  const departments = records.of<Department>('departments');
  const [from, to, scope] = [22, 20, { tenantId: PORTAL_TENANT }];
  const department = departments.get(from, scope);
  // Once the old id is gone, a further run ends here.
  if (!department) return;
  // `id` stands after the spread so that 20 wins over the old 22.
  departments.insert({ ...department, id: to }, scope);
  departments.remove(from);
  // Both kinds refer to the department by id and would otherwise point at one that no longer
  // exists.
  for (const kind of ['planTasks', 'departmentReports'])
    for (const { id, responsibleDeptId } of records.of(kind).list(scope))
      if (responsibleDeptId === from) records.of(kind).update(id, { responsibleDeptId: to });
};

export const seedDepartments = (records: Records): void => {
  for (const [id, tenantId, department] of departments) {
    records.of<Department>('departments').insert({ id, ...department }, { tenantId });
  }
  for (const tenantId of [TENANT, PORTAL_TENANT]) addRolesTo(records, tenantId, ROLES);
  addRoles(records);
};
