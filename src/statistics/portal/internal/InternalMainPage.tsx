import { useState } from 'react';
import { findViewByKey } from '@/core/findPage';
import { storage } from '@/core/storage';
import type { MenuNode } from '@/core/types';
import { getMenuInfoById, getModuleAuthTargets } from '@/services/rights';
import { HeaderTabsPage, type PortalTabProps } from '../../HeaderTabsPage';

const { enterprise } = storage;

const listMenus = (menuId: PortalTabProps['menuId'] = ''): MenuNode[] =>
  (getMenuInfoById(menuId, enterprise).children ?? []).map(id => getMenuInfoById(id, enterprise) as MenuNode);

/** Ahead of their use; who opens a module asks again for what did not come. */
const loadRights = (menus: MenuNode[]) => {
  for (const { moduleCode, ignoreAuth } of menus) {
    if (moduleCode && !ignoreAuth) getModuleAuthTargets(enterprise, moduleCode).catch(() => undefined);
  }
};

/** A tab without a view would show nothing. */
const toTabs = (menus: MenuNode[]) =>
  menus.flatMap(({ name = '', type, showType }) => {
    const View = showType === 1 && findViewByKey(type);
    return View ? [{ title: name, View }] : [];
  });

/** The internal plan; the menu says what belongs to it. */
export const InternalMainPage = ({ menuId, navigation, ref }: PortalTabProps) => {
  const [tabs] = useState(() => {
    const menus = listMenus(menuId);
    loadRights(menus);
    return toTabs(menus);
  });
  return <HeaderTabsPage ref={ref} navigation={navigation} tabs={tabs} />;
};
