import type { Records } from '../records';
import { PORTAL_TENANT, TENANT } from './people';

export interface Department {
  name: string;
  type: 'GROUP' | 'COMPANY' | 'DEPARTMENT';
  parentId?: number;
  /** Ids of people within the tenant. */
  memberIds: number[];
}

const departments: [id: number, tenantId: number, department: Department][] = [
  [1, TENANT, { name: '测试地产', type: 'GROUP', memberIds: [504] }],
  [11, TENANT, { name: '工程管理部', type: 'DEPARTMENT', parentId: 1, memberIds: [504] }],
  [12, TENANT, { name: '设计管理部', type: 'DEPARTMENT', parentId: 1, memberIds: [] }],
  [2, PORTAL_TENANT, { name: '示范集团', type: 'GROUP', memberIds: [604] }],
  [21, PORTAL_TENANT, { name: '华东区域公司', type: 'COMPANY', parentId: 2, memberIds: [] }],
  [22, PORTAL_TENANT, { name: '工程管理部', type: 'DEPARTMENT', parentId: 21, memberIds: [604] }],
  [23, PORTAL_TENANT, { name: '成本管理部', type: 'DEPARTMENT', parentId: 21, memberIds: [] }],
];

const ROLES = ['总监理工程师', '项目经理', '施工员', '甲方代表', '设计负责人'];

export const seedDepartments = (records: Records): void => {
  for (const [id, tenantId, department] of departments) {
    records.of<Department>('departments').insert({ id, ...department }, { tenantId });
  }
  for (const tenantId of [TENANT, PORTAL_TENANT]) {
    for (const name of ROLES) records.of('roles').insert({ name, type: 'project' }, { tenantId });
  }
};
