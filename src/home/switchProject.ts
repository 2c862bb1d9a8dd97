import { storage } from '@/core/storage';
import type { ProjectInfo, TenantId } from '@/core/types';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { loadAuthoritys } from '@/services/rights';
import {
  findUserTenant,
  inUserTenant,
  registerForPush,
  saveProjectChoice,
} from '@/services/tenantProjectApi';
import { ActionModal } from '@/ui/overlays/ActionModal';

/** Goes on in another project, mostly of the same tenant. Without its rights the user stays where he is. */
export const switchProject = async (
  project: ProjectInfo,
  tenantId: TenantId = storage.loadLastTenant(),
): Promise<void> => {
  const home = storage.getRootNavigation();
  Toast.loading();
  const isLoaded = await loadAuthoritys(project.id, tenantId);
  Toast.hide();
  // He reads a message by now, and may answer it in the project that it is of.
  if (!home?.isFocused()) return;
  const tenant = findUserTenant(tenantId);
  // Whoever was taken out of it can still look at what he never sent from there.
  const mayEnter = isLoaded || inUserTenant(tenantId, () => storage.isUnsentProject(project.id));
  if (!mayEnter || !tenant) return ActionModal.alertTip('', '获取权限失败');
  // With the tenant: another window of the browser may have chosen one since.
  saveProjectChoice(tenant, project);
  storage.gotoHomePage();
  registerForPush();
  if (!OfflineStateUtil.isOnLine()) deviceEvents.emit('mainRefresh', {});
};
