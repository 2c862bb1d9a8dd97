import type { AuthTarget } from '@/api/account';
import * as account from '@/api/account';
import { askTwice } from '@/core/askTwice';
import { storage } from '@/core/storage';
import type { TenantId } from '@/core/types';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { areRightsKnown, isDenial, storeRights } from './keptRights';
import { followScope } from './scopeLoads';
import { getModuleInfoByCode, listWithReferred, updateModuleInfoByCode } from './storedMenus';

/** A lost answer takes no right away: what the module granted the last time holds until there is another one. */
const loadModule = async (
  scope: string,
  code: string,
  tenantId: TenantId,
  isCurrent: () => boolean,
): Promise<AuthTarget[]> => {
  let targets: AuthTarget[];
  try {
    targets = (await askTwice(() => account.getModuleAuthTargets(scope, code, tenantId))).data ?? [];
  } catch (error) {
    if (!isCurrent()) throw error;
    if (isDenial(error)) storeRights(scope, code, []);
    else if (areRightsKnown(scope, code)) return [];
    throw error;
  }
  if (!isCurrent()) return targets;
  storeRights(scope, code, targets);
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
  const missing = listWithReferred(moduleCode, scope).filter(
    code => !getModuleInfoByCode(code, scope).loaded,
  );
  return Promise.all(missing.map(code => loadOnce(String(scope), code, tenantId)));
};

/** The same in the current project, where the user may not have the module: some servers won't speak of it then. */
export const getOwnAuthTargets = async (moduleCode: string): Promise<AuthTarget[][]> =>
  getModuleInfoByCode(moduleCode).code ? getModuleAuthTargets(storage.loadProject(), moduleCode) : [];
