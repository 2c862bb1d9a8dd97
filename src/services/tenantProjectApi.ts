import * as devices from '@/api/devices';
import { getProject } from '@/api/projectBasics';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { Id, ProjectInfo, TenantEntry, TenantId, UserTenant } from '@/core/types';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import { push } from '@/platform/push';
import { loadAuthoritys } from './rights/loadAuthoritys';
import { getMenuInfoById } from './rights/storedMenus';

/** The account's tenants in the form in which one of them is stored as the choice. */
export const getTenantEntries = (): TenantEntry[] =>
  (storage.loadUserInfo().accountInfo?.userTenants ?? []).map((value, index) => ({
    key: `A0${index}`,
    value,
  }));

/** One of the account's tenants. */
export const findUserTenant = (tenantId: TenantId): UserTenant | undefined =>
  storage.loadUserInfo().accountInfo?.userTenants?.find(tenant => isSameId(tenant.tenantId, tenantId));

/** What `make` reads belongs to one of the account's tenants, which need not be the current one. */
export const inUserTenant = <Result>(tenantId: TenantId, make: () => Result): Result =>
  storage.inTenant(JSON.stringify({ value: findUserTenant(tenantId) }), make);

const saveTenantChoice = (tenant: UserTenant) => {
  storage.saveTenant(tenant.id);
  storage.saveLastTenant(tenant.tenantId);
  const entry = getTenantEntries().find(({ value }) => isSameId(value.tenantId, tenant.tenantId));
  storage.saveTenantInfo(JSON.stringify(entry));
};

/**
 * The server learns the tenant with each request, and need not be told.
 * @public
 */
export const setCurrentTenant = async (_tenantId: TenantId): Promise<object> => ({});

/** From here on the user works in the tenant's enterprise portal. */
export const saveEnterpriseChoice = (tenant: UserTenant): void => {
  saveTenantChoice(tenant);
  storage.savePortalType(storage.enterprise);
};

/** From here on every feature works in this project. The parts of the choice change together or not at all. */
export const saveProjectChoice = (tenant: UserTenant, project: ProjectInfo): void => {
  saveTenantChoice(tenant);
  storage.savePortalType('');
  storage.saveProject(project.id, project.name);
  storage.saveProjectOrder(project);
  storage.saveProjectRecent(project);
};

/** In place of the token: the phone was registered as this user's, and has to be once more. */
const DUE = 'due';

/** Tells the server where to send this user's messages. */
export const notificationsDevices = async (onlyWhenChanged = false): Promise<void> => {
  const isOwn = () => !!storage.getDeviceToken();
  // Whoever asks for the token gets messages, and the server may still take this phone for somebody else's.
  if (!OfflineStateUtil.isOnLine() && !isOwn()) return;
  const token = await push.getDeviceToken();
  if (!token || (onlyWhenChanged && token === storage.getDeviceToken())) return;
  // Without an answer the next start tries again.
  if (isOwn()) storage.setDeviceToken(DUE);
  if (!OfflineStateUtil.isOnLine()) return;
  try {
    await devices.notificationsDevices(token, platform.os);
  } catch (error) {
    if (!isOwn()) push.stop();
    throw error;
  }
  storage.setDeviceToken(token);
};

/** Follows the choice of a tenant or project, which stands also when this fails. */
export const registerForPush = (onlyWhenChanged = false): void => {
  const tell = () => Toast.info('注册推送通知失败', 1.5);
  // An expired sign-in has led to the login page by now.
  notificationsDevices(onlyWhenChanged).catch(() => storage.isLogin() && Toast.whenUncovered(tell));
};

/**
 * Tells the server where the user is, and learns what he may do there.
 * @public
 */
export const synchronizeUserInfo = async (scope: Id, onlyWhenChanged = false): Promise<object> => {
  if (OfflineStateUtil.isOnLine()) {
    await notificationsDevices(onlyWhenChanged);
    await loadAuthoritys(scope);
  }
  return {};
};

/** Without a network nothing is known of a project that was never opened on this device. */
export const requireOpenedProject = (projectId: Id): void => {
  const isKnown = OfflineStateUtil.isOnLine() || !!getMenuInfoById('root', projectId).children?.length;
  if (!isKnown) throw new Error('该项目尚未在本机打开过，请恢复网络模式后再切换');
};

/** Goes to the project that a message belongs to, unless nobody wants to be there any more once it is known. */
export const changeTenantAndProject = async (
  tenantId: TenantId,
  projectId: Id,
  isWanted = () => true,
): Promise<boolean> => {
  if (storage.isCurrentTenant(tenantId) && storage.isCurrentProject(projectId)) return true;
  const tenant = findUserTenant(tenantId);
  if (!tenant) throw new Error('没有找到对应的租户');
  requireOpenedProject(projectId);
  const userId = storage.getUserId();
  const project = (await getProject(projectId, tenantId))?.data;
  if (!project?.name) throw new Error('没有找到对应的项目');
  if (!(await loadAuthoritys(projectId, tenantId))) throw new Error('获取项目权限失败');
  if (storage.getUserId() !== userId || !isWanted()) throw new Error('用户已切换');
  saveProjectChoice(tenant, project);
  registerForPush();
  return true;
};
