import type { Id, MenuNode } from '@/core/types';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { checkOnline, getMenuInfoById } from '@/services/rights';

/** The menus below one that are of use in the chosen mode. */
export const listChildMenus = (menuId?: Id): MenuNode[] =>
  (menuId === undefined ? [] : (getMenuInfoById(menuId).children ?? []))
    .filter(id => checkOnline(id, OfflineStateUtil.isOnLine()))
    .map(id => getMenuInfoById(id) as MenuNode);

/** The one that was chosen last, or the first. */
export const findChosen = (menus: Pick<MenuNode, 'id'>[], chosenId: Id | null): number =>
  Math.max(
    menus.findIndex(({ id }) => id === chosenId),
    0,
  );
