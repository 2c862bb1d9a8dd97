import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { Id, TenantId } from '@/core/types';
import { SYNC_FAILED, SyncRecordTable } from '@/offline/SyncRecordTable';
import { platform } from '@/platform/platform';

/** What was done in one project and has not reached the server. */
export interface UnsentWork {
  projectId: Id;
  /** Nothing for the current project. */
  projectName?: string;
  tenantId: TenantId;
  waiting: number;
  refused: number;
}

/** Of a project in which the user has worked, in whichever of his tenants. */
export const findProjectName = (projectId: Id): string | undefined =>
  storage
    .getTenantInfos()
    .flatMap(tenantInfo => storage.inTenant(tenantInfo, storage.getProjectRecentList) ?? [])
    .find(({ id }) => isSameId(id, projectId))?.name;

const toOther = (projectId: Id) => ({
  projectId,
  projectName: findProjectName(projectId) ?? '其他项目',
  tenantId: storage.loadLastTenant(),
  log: storage.inProject(projectId, () => new SyncRecordTable()),
});

/** The user's projects in which something waits or was refused, the current one first. */
export const listUnsentWork = async (): Promise<UnsentWork[]> => {
  // A browser that was never offline needs no tables.
  if (platform.os === 'web' && storage.getOfflineState() === undefined) return [];
  const current = {
    projectId: storage.loadProject(),
    tenantId: storage.loadLastTenant(),
    log: new SyncRecordTable(),
  };
  const others = storage
    .getTenantInfos()
    .flatMap(tenantInfo => storage.inTenant(tenantInfo, () => storage.getUnsentProjects().map(toOther)))
    .filter(({ log }) => log.db !== current.log.db);
  const work = [current, ...others].map(async ({ log, ...project }) => {
    // Tables that can't be opened hold nothing that could be sent from here.
    const open = (await log.getOpenRecords().catch(() => [])).filter(({ isRedone }) => !isRedone);
    const refused = open.filter(({ state }) => state === SYNC_FAILED).length;
    return { ...project, waiting: open.length - refused, refused };
  });
  return (await Promise.all(work)).filter(({ waiting, refused }) => waiting + refused > 0);
};
