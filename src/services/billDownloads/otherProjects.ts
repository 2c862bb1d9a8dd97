import { isNamedInInputs } from '@/core/keptInputs';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { DirManager } from '@/offline/DirManager';
import { files } from '@/platform/files';
import { OfflineRecordsReset } from './OfflineRecordsReset';

interface OtherProject {
  name: string;
  clear(): Promise<void>;
}

const hasFiles = async (path: string): Promise<boolean> => {
  const pictures = `${path}/img`;
  if (await files.exists(`${path}/bimModel`)) return true;
  // One marks the folder for the gallery.
  return (await files.exists(pictures)) && (await files.list(pictures)).length > 1;
};

const openIdle = async (
  tenantInfo: string,
  { id, name }: { id: Id; name: string },
): Promise<OtherProject | []> => {
  const open = <Result>(make: () => Result) =>
    storage.inTenant(tenantInfo, () => storage.inProject(id, make));
  const path = open(() => new DirManager().getProjectPath());
  const isOther = path !== new DirManager().getProjectPath();
  if (!isOther || isNamedInInputs(id) || !(await hasFiles(path))) return [];
  const reset = open(() => new OfflineRecordsReset());
  if (!(await reset.isIdle())) return [];
  // Something can have begun there while its user was asked.
  const clear = async () => {
    if (await reset.isIdle()) await reset.clearIdle();
  };
  return { name, clear };
};

/** The user's other projects that have pictures or models on this device, and in which nothing waits. */
export const listIdleProjects = async (): Promise<OtherProject[]> => {
  const listTenant = (tenantInfo: string) =>
    (storage.inTenant(tenantInfo, storage.getProjectRecentList) ?? []).map(project =>
      openIdle(tenantInfo, project),
    );
  return (await Promise.all(storage.getTenantInfos().flatMap(listTenant))).flat();
};
