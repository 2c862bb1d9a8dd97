import { storage } from '@/core/storage';

interface Place {
  username?: string;
  tenantId?: number;
  projectId?: number;
}

/** For tests: makes a user, a tenant and a project current, as the choice on the pages does. */
export const enterProject = ({ username = 'user1', tenantId = 1001, projectId = 42 }: Place = {}): void => {
  const tenant = { id: 55, tenantId, tenantName: '' };
  storage.saveUserInfo({
    klvAccountId: 9,
    username,
    accountInfo: { name: '监理甲', userTenants: [tenant] },
  });
  storage.saveTenant(tenant.id);
  storage.saveTenantInfo(JSON.stringify({ key: 'A00', value: tenant }));
  storage.saveProject(projectId, '');
};
