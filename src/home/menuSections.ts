import { findPageByKey } from '@/core/findPage';
import { storage } from '@/core/storage';
import type { MenuNode } from '@/core/types';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { checkOnline, getMenuInfoById } from '@/services/rights';

type Id = string | number;

/** A menu with its children as records in place of their ids. */
export interface MenuSection extends Pick<MenuNode, 'id' | 'name' | 'type'> {
  children: MenuNode[];
}

/** The page that a menu opens; "MyProjectPage#Joining" also says what it shows there. */
export const findTarget = ({ path, type }: MenuNode): { page: RouteName; data?: string } | undefined => {
  const target = path || type;
  if (!target) return undefined;
  const pieces = target.split('#');
  const [page, data] = pieces.length === 2 ? pieces : [target];
  return findPageByKey(page) && { page: page as RouteName, data };
};

/** The server marks what needs a network by the menu's code, but search has none. */
const isDeadOffline = (menu: MenuNode) =>
  !OfflineStateUtil.isOnLine() && findTarget(menu)?.page === 'SearchPage';

/** The menus below one that can be used in the chosen mode. */
export const listMenus = (id: Id, scope: string): MenuNode[] =>
  (getMenuInfoById(id, scope).children ?? [])
    .filter(child => checkOnline(child, OfflineStateUtil.isOnLine(), scope))
    .map(child => getMenuInfoById(child, scope) as MenuNode)
    .filter(menu => !isDeadOffline(menu));

/** What a home page shows below its menu. A tile without a page behind it would be a dead button. */
export const buildSections = (id: Id, scope = storage.loadProject()): MenuSection[] =>
  listMenus(id, scope)
    .map(section => ({ ...section, children: listMenus(section.id, scope).filter(findTarget) }))
    .filter(({ children }) => children.length > 0);
