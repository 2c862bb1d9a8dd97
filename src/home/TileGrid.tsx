/*
 * Draws a list of menus as tiles that wrap on one card, each with an icon and a name. What a press
 * does is left to the caller, who gets the menu back through onPress. The icon is looked up by the
 * menu's own icon, then by its path or type.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { MenuNode } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { useColumnSize } from '@/framework/column';
import { linesFor } from '@/framework/linesFor';
import { ModuleIcon } from '@/ui/icons/icons';
import { loadIcon } from '@/ui/icons/loadIcon';
import { HomeSection } from './HomeSection';

const WIDEST_TILE = 130;

interface Props {
  title?: string;
  menus: MenuNode[];
  columns?: number;
  onPress(menu: MenuNode): void;
}

/** The entries of a menu section as tiles on a card. */
export const TileGrid = ({ title, menus, columns = 3, onPress }: Props) => {
  const { width: windowWidth } = useColumnSize();
  // If the page margin were 15, a column of 390 would give 360 / 3, so 120 for each tile. In a
  // column of 800 the limit of 130 holds instead, and a row takes more tiles than columns asks
  // for.
  const width = Math.min((windowWidth - 2 * AppTheme.pageMargin) / columns, WIDEST_TILE);
  return (
    <HomeSection title={title}>
      <View style={styles.card}>
        {menus.map(menu => (
          <Pressable
            key={menu.id}
            role="button"
            style={({ pressed }) => [styles.tile, { width }, pressed && styles.pressed]}
            onPress={() => onPress(menu)}
          >
            <ModuleIcon
              name={loadIcon(menu.icon) ?? loadIcon(menu.path || menu.type, 'icon_main_bottom_app')}
            />
            <Text numberOfLines={linesFor(2)} style={styles.name}>
              {menu.name}
            </Text>
          </Pressable>
        ))}
      </View>
    </HomeSection>
  );
};

/**
 * Tiles have a least height and no fixed one, so a name on two lines can make them grow.
 */
const styles = StyleSheet.create({
  card: {
    paddingVertical: 4,
    flexDirection: 'row',
    flexWrap: 'wrap',
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  tile: { minHeight: 92, paddingVertical: 10, alignItems: 'center' },
  pressed: { opacity: 0.6 },
  name: {
    marginTop: 8,
    paddingHorizontal: 4,
    fontSize: 14,
    lineHeight: 20,
    textAlign: 'center',
    color: AppTheme.textColor,
  },
});
