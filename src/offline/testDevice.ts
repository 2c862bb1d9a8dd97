import { storage } from '@/core/storage';
import { files, parentOf } from '@/platform/files';
import { deleteDatabases } from '@/platform/sqlite.node';
import { DbSchema } from './DbSchema';

/** For tests: the app as it is right after its installation, without a user, a table or a file. */
export const emptyDevice = async (): Promise<void> => {
  await DbSchema.close();
  deleteDatabases();
  // On Node both roots lie in one folder.
  await files.unlink(parentOf(files.cacheRoot));
  storage.resetData();
};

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

/** For tests of one file: a project is current on an empty device before each of them. */
export const freshProject = (): void => {
  beforeEach(async () => {
    await emptyDevice();
    enterProject();
  });
  afterAll(emptyDevice);
};
