import type { AuthTarget } from '@/api/account';
import * as account from '@/api/account';
import { storage } from '@/core/storage';
import type { TenantId } from '@/core/types';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { followScope } from './scopeLoads';
import { getModuleInfoByCode, updateModuleInfoByCode } from './storedMenus';

const loadModule = async (
  scope: string,
  code: string,
  tenantId: TenantId,
  isCurrent: () => boolean,
): Promise<AuthTarget[]> => {
  const targets = (await account.getModuleAuthTargets(scope, code, tenantId)).data ?? [];
  if (!isCurrent()) return targets;
  for (const { authTargetCode, actionRights } of targets)
    storage.setActionRights(String(authTargetCode), actionRights, false, scope);
  storage.setActionRights(null, null, true, scope);
  updateModuleInfoByCode(code, true, scope);
  return targets;
};

const running = new Map<string, { isCurrent(): boolean; answer: Promise<AuthTarget[]> }>();

/** The home page asks for every module; whoever opens one meanwhile waits for the same answer. */
const loadOnce = (scope: string, code: string, tenantId: TenantId): Promise<AuthTarget[]> => {
  const key = `${tenantId} ${scope} ${code}`;
  const known = running.get(key);
  if (known?.isCurrent()) return known.answer;
  const isCurrent = followScope(scope);
  const answer = loadModule(scope, code, tenantId, isCurrent).finally(() => {
    if (running.get(key)?.answer === answer) running.delete(key);
  });
  running.set(key, { isCurrent, answer });
  return answer;
};

/**
 * Loads the rights in a module and in those it refers to, once for each load of the scope; asked before the
 * module opens. `skip` is for menus that need no rights.
 */
export const getModuleAuthTargets = async (
  scope: string | number,
  moduleCode: string | undefined,
  tenantId: TenantId = '0',
  skip = false,
): Promise<AuthTarget[][]> => {
  if (skip || !moduleCode || !OfflineStateUtil.isOnLine()) return [];
  const { refModules } = getModuleInfoByCode(moduleCode, scope).extData ?? {};
  const codes = [...new Set([...(refModules ?? []), moduleCode])];
  const missing = codes.filter(code => code && !getModuleInfoByCode(code, scope).loaded);
  return Promise.all(missing.map(code => loadOnce(String(scope), code, tenantId)));
};
