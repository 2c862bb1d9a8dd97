import { storage } from '@/core/storage';
import type { AppModuleInfo, Id, MenuNode } from '@/core/types';
import type { MenuMap } from './evaluateMenus';

type Scope = Id | null;
type ModuleMap = Record<string, AppModuleInfo>;

/** A set of rights keeps such a map as the only item of a list. */
export const loadMap = <Value>(key: string, scope: Scope): Record<string, Value> =>
  (storage.loadAuthority(key, [], scope).items[0] ?? {}) as Record<string, Value>;

/** The menu of that id, or the whole tree's top under "root"; without a scope in the current one. */
export const getMenuInfoById = (
  id: Id,
  scope: Scope = null,
  fallback: Partial<MenuNode> = {},
): Partial<MenuNode> => (loadMap('availableMenus', scope) as MenuMap)[id] ?? fallback;

/** Some menus are of no use without the server and stay away in offline mode. */
export const checkOnline = (menuId: Id, online = true, scope: Scope = null): boolean =>
  online || !(menuId in loadMap('onlineOnlyMenus', scope));

/** An empty record for a module that the scope does not have. */
export const getModuleInfoByCode = (code = '', scope: Scope = null): Partial<AppModuleInfo> =>
  loadMap<AppModuleInfo>('availableModules', scope)[code] ?? {};

/** The module, and those whose rights are loaded with its own. */
export const listWithReferred = (code = '', scope: Scope = null): string[] => {
  const { refModules } = getModuleInfoByCode(code, scope).extData ?? {};
  return [...new Set([...(refModules ?? []), code])].filter(Boolean);
};

export const listModuleCodes = (scope: Scope = null): string[] =>
  Object.keys(loadMap('availableModules', scope));

/** Notes that the rights of a module are stored, or have to be asked for again. */
export const updateModuleInfoByCode = (code: string, loaded = true, scope: Scope = null): void => {
  const modules: ModuleMap = loadMap('availableModules', scope);
  if (!modules[code]) return;
  const updated = { ...modules, [code]: { ...modules[code], loaded } };
  storage.setActionRights('availableModules', [updated], true, scope);
};
