/*
 * Shows the children of a menu item as cards, each with its name above a count and an icon.
 * NodeCountView gets the module code and the navigation and loads its number by itself, so this
 * view holds no state and a card can be pressed before its number is there. The icon is looked up
 * by the menu's own icon first, then by its path or, if that is empty, its type.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { ModuleIcon } from '@/ui/icons/icons';
import { loadIcon } from '@/ui/icons/loadIcon';
import { HomeSection } from './HomeSection';
import { NodeCountView } from './NodeCountView';
import { openMenu } from './openMenu';
import type { SectionViewProps } from './sectionViews';

/** The plans that the user has a part in, each with the number of steps that wait for him. */
export const PlanTrackingSectionView = ({ navigation, menuItem }: SectionViewProps) => (
  <HomeSection title={menuItem.name}>
    <View style={styles.cards}>
      {menuItem.children.map(menu => (
        <Pressable
          key={menu.id}
          role="button"
          style={({ pressed }) => [styles.card, pressed && styles.pressed]}
          onPress={() => openMenu(navigation, menu, false)}
        >
          <Text numberOfLines={1} style={styles.name}>
            {menu.name}
          </Text>
          <View style={styles.row}>
            <NodeCountView navigation={navigation} moduleCode={menu.moduleCode} />
            <ModuleIcon
              name={loadIcon(menu.icon) ?? loadIcon(menu.path || menu.type, 'icon_main_bottom_app')}
            />
          </View>
        </Pressable>
      ))}
    </View>
  </HomeSection>
);

/**
 * Two cards of 45% leave room for the gap, where two of 50% would wrap. flexGrow then fills the
 * row, so a last card that stands alone takes the full width.
 */
const styles = StyleSheet.create({
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  card: {
    flexBasis: '45%',
    flexGrow: 1,
    padding: 14,
    gap: 6,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  pressed: { opacity: 0.6 },
  name: { fontSize: 15, lineHeight: 22, color: AppTheme.secondTextColor },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
});
