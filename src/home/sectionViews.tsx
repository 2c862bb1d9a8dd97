import type { Navigation } from '@/core/Navigation';
import type { MenuSection } from './menuSections';
import { openMenu } from './openMenu';
import { TileGrid } from './TileGrid';

export interface SectionViewProps {
  navigation: Navigation;
  menuItem: MenuSection;
}

const tilesInColumns =
  (columns: number, needsRights = false) =>
  ({ navigation, menuItem }: SectionViewProps) => (
    <TileGrid
      title={menuItem.name}
      menus={menuItem.children}
      columns={columns}
      onPress={menu => openMenu(navigation, menu, needsRights)}
    />
  );

/** For a section whose menu names no view. */
export const PlainSectionView = tilesInColumns(3, true);

/** Ways to draw a section of the enterprise portal; its menu names one. */
export const FollowSectionView = tilesInColumns(3);
export const CommonApplicationSectionView = tilesInColumns(4);
