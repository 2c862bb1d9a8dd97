import type { AuthTarget } from '@/api/account';
import type { RequestError } from '@/core/http';
import { storage } from '@/core/storage';
import type { Id, RightSet, TenantId } from '@/core/types';
import { getModuleInfoByCode, listModuleCodes, loadMap } from './storedMenus';

/** By module: what its last answer has named. Rights on it stay until no module names it any more. */
const NAMED = 'namedTargets';
const OWNER = 'tenantId';
const MENUS = ['availableMenus', 'availableModules', 'onlineOnlyMenus'];

type Named = Record<string, string[]>;

/** An older app has noted no names: any module that it had asked may have granted any right. */
const loadNamed = (scope: Id): Named => {
  const stored = storage.listAuthorities(scope);
  if (stored.includes(NAMED)) return loadMap(NAMED, scope);
  const targets = stored.filter(key => !MENUS.includes(key));
  const asked = listModuleCodes(scope).filter(code => getModuleInfoByCode(code, scope).loaded);
  return Object.fromEntries(asked.map(code => [code, targets]));
};

/** Whether the server has said no. Whatever else it answers speaks of the moment. */
export const isDenial = (error: unknown): boolean => (error as RequestError).response?.status === 403;

/** Whether what is stored of a scope is that tenant's: they all share the scope of the enterprise portal. */
export const isScopeOf = (tenantId: TenantId, scope: Id): boolean =>
  storage.loadAuthority(OWNER, [], scope).contains(String(tenantId));

/** Whether the user can go on with what the module has granted the last time. */
export const areRightsKnown = (scope: Id, moduleCode: string): boolean =>
  !!loadNamed(scope)[moduleCode]?.length;

/** What the module no longer names goes, unless another one does. */
export const storeRights = (scope: Id, moduleCode: string, targets: AuthTarget[]): void => {
  const before = loadNamed(scope);
  const named: Named = {
    ...before,
    [moduleCode]: targets.map(({ authTargetCode }) => String(authTargetCode)),
  };
  const stillNamed = new Set(Object.values(named).flat());
  for (const target of before[moduleCode] ?? [])
    if (!stillNamed.has(target)) storage.setActionRights(target, null, false, scope);
  for (const { authTargetCode, actionRights } of targets)
    storage.setActionRights(String(authTargetCode), actionRights, false, scope);
  storage.setActionRights(NAMED, [named], true, scope);
};

/** What outlives a new load of the scope: the rights in the modules that are still open to the user. */
export const listKeptRights = (scope: Id, tenantId: TenantId, moduleCodes: string[]): RightSet => {
  const isOwn = String(scope) !== storage.enterprise || isScopeOf(tenantId, scope);
  const known = isOwn ? loadNamed(scope) : {};
  const named = Object.fromEntries(Object.entries(known).filter(([code]) => moduleCodes.includes(code)));
  const targets = Object.values(named).flat();
  return {
    ...Object.fromEntries(targets.map(target => [target, storage.loadAuthority(target, [], scope).items])),
    [NAMED]: [named],
    [OWNER]: [String(tenantId)],
  };
};
