import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { MenuNode } from '@/core/types';
import { Toast } from '@/framework/Toast';
import { getModuleAuthTargets } from '@/services/rights';
import { findTarget } from './menuSections';

/**
 * Opens a menu's page once the rights in its module are known, since every button there depends on them. Without
 * `needsRights` it opens with those that are stored, should they not be had.
 */
export const openMenu = async (navigation: Navigation, menu: MenuNode, needsRights = true): Promise<void> => {
  const target = findTarget(menu);
  if (!target) return;
  const scope = storage.loadProject();
  const { id: menuId, name: title, moduleCode, ignoreAuth } = menu;
  Toast.loading();
  try {
    await getModuleAuthTargets(scope, moduleCode, '0', scope !== storage.enterprise && ignoreAuth);
  } catch {
    if (needsRights) return Toast.info('获取权限失败', 1.5);
  }
  Toast.hide();
  if (!navigation.isFocused()) return;
  const data = target.data === undefined ? {} : { data: target.data };
  storage.pushNext(navigation, target.page, { title, menuId, moduleCode, ...data });
};
