import { getModuleAvailableModules } from '@/api/account';
import { type BasisConfig, getBasisConfig, getBasisModules, getBasisPortalsMenus } from '@/api/basisConfig';
import { hasPassed } from '@/core/hasPassed';
import { storage } from '@/core/storage';
import type { AppModuleInfo, MenuNode, TenantId } from '@/core/types';
import { DOCTYPE_DRAWING, DOCTYPE_MODEL, docTypeToBaseUrl } from '@/framework/constants';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { evaluateMenus } from './evaluateMenus';
import { isDenial, listKeptRights } from './keptRights';
import { followScope } from './scopeLoads';

const withoutSlash = (url: string) => url.replace(/\/$/, '');

/** A server that names no addresses uses the usual ones; without an answer the known ones stay. */
const loadServerConfig = async (tenantId: TenantId): Promise<BasisConfig> => {
  const answer = await getBasisConfig(tenantId).catch(() => null);
  const { drawingBaseUrl, modelBaseUrl } = answer
    ? (answer.data?.data ?? {})
    : storage.loadServerConfig(tenantId);
  return {
    drawingBaseUrl: withoutSlash(drawingBaseUrl || docTypeToBaseUrl(DOCTYPE_DRAWING)),
    modelBaseUrl: withoutSlash(modelBaseUrl || docTypeToBaseUrl(DOCTYPE_MODEL)),
  };
};

const loadModules = async (codes: string[], tenantId: TenantId) => {
  const modules = codes.length > 0 ? ((await getBasisModules(codes, tenantId)).data ?? []) : [];
  return Object.fromEntries(
    modules.map((module): [string, AppModuleInfo] => [module.code, { ...module, loaded: false }]),
  );
};

const byId = (menus: MenuNode[]) => Object.fromEntries(menus.map(menu => [menu.id, menu]));

/** Only this answer tells that the user has no part in the scope any more. */
const loadModuleCodes = async (scope: string, tenantId: TenantId, isCurrent: () => boolean) => {
  const note = (isRefused: boolean) => isCurrent() && storage.setScopeRefused(scope, tenantId, isRefused);
  try {
    const { data } = await getModuleAvailableModules(scope, tenantId);
    note(false);
    return data?.moduleCodes;
  } catch (error) {
    note(isDenial(error));
    throw error;
  }
};

const loadScope = async (scope: string, tenantId: TenantId) => {
  const isCurrent = followScope(scope, true);
  const portalType = scope === storage.enterprise ? 'enterprise' : 'project';
  const others = Promise.all([loadServerConfig(tenantId), getBasisPortalsMenus(tenantId, portalType)]);
  const codes = loadModuleCodes(scope, tenantId, isCurrent);
  // Whoever is told that the load has failed asks whether the scope was refused.
  await Promise.allSettled([others, codes]);
  const [config, portalMenus] = await others;
  const availableCodes = await codes;
  if (isCurrent()) storage.saveServerConfig(config, tenantId);
  const list = portalMenus.data ?? [];
  if (!availableCodes) throw new Error('The server named no modules');
  const { menus, onlineOnlyMenus, moduleCodes } = evaluateMenus(list, availableCodes);
  const modules = await loadModules(moduleCodes, tenantId);
  if (!isCurrent()) return;
  storage.setAppMenus(byId(list), portalType);
  // A look into a tenant without a portal must not take away the menus of the portal that the user is in.
  const hasPortal = portalType === 'project' || list.length > 0 || storage.isCurrentTenant(tenantId);
  if (!hasPortal) return;
  storage.setActionRightsAll(scope, {
    ...listKeptRights(scope, tenantId, availableCodes),
    availableMenus: [menus],
    availableModules: [modules],
    onlineOnlyMenus: [onlineOnlyMenus],
  });
};

const FRESH_MS = 600_000;
const loadedAt = new Map<string, number>();
const keyOf = (scope: string | number, tenantId: TenantId) => `${storage.getUserId()} ${tenantId} ${scope}`;

/** Whether what is stored of the scope can be taken for what the server would answer. */
export const isAuthorityFresh = (scope: string | number): boolean =>
  !hasPassed(FRESH_MS, loadedAt.get(keyOf(scope, storage.loadLastTenant())) ?? 0);

/**
 * Loads the menus and modules of a project or of the "enterprise" portal. Answers false when that failed;
 * then the scope keeps what it had, as it always does offline.
 */
export const loadAuthoritys = async (scope: string | number, tenantId: TenantId = '0'): Promise<boolean> => {
  if (!OfflineStateUtil.isOnLine()) return true;
  // A project is looked into before it is chosen, and with it its tenant.
  const owner = String(tenantId) === '0' ? storage.loadLastTenant() : tenantId;
  const key = keyOf(scope, owner);
  try {
    await loadScope(String(scope), owner);
    loadedAt.set(key, Date.now());
    return true;
  } catch {
    return false;
  }
};
