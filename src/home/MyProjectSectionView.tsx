/*
 * Lays the children of a menu item out as coloured cards, sized for three to a row. The column
 * gives a card its width, the width gives the height, and the icon found for a menu gives the
 * colour behind it. A press hands the menu on to openMenu.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme, tint } from '@/framework/AppTheme';
import { useColumnSize } from '@/framework/column';
import { Icon } from '@/ui/icons/icons';
import { iconTable } from '@/ui/icons/iconTable';
import { loadIcon } from '@/ui/icons/loadIcon';
import { HomeSection } from './HomeSection';
import { openMenu } from './openMenu';
import type { SectionViewProps } from './sectionViews';

const SIDE_MARGIN = 8;
const WIDEST_CARD = 150;
/**
 * Height over width: a card 150 wide is about 104 high.
 */
const HEIGHT_BY_WIDTH = 210 / 303;

/** The user's projects by their state: a card for each, in its colour. */
export const MyProjectSectionView = ({ navigation, menuItem }: SectionViewProps) => {
  const { width: windowWidth } = useColumnSize();
  // Rounded down, so that three cards with their margins never add up to more than the row. If the
  // page margin were 16, a column of 375 would give 343 / 3, so 114.
  const third = Math.floor((windowWidth - 2 * AppTheme.pageMargin) / 3);
  // The margins on both sides come off the third: 114 leaves 98. From a third of 166 on the card
  // stays at 150, and a wide enough column then holds more than three in a row.
  const width = Math.min(third - 2 * SIDE_MARGIN, WIDEST_CARD);
  return (
    <HomeSection title={menuItem.name}>
      <View style={styles.cards}>
        {menuItem.children.map(menu => {
          // The second name is the fallback, so that the look-up in iconTable below has an entry
          // to take the colour from.
          const icon = loadIcon(menu.icon, 'icon_project_under_construction');
          const look = {
            width,
            height: width * HEIGHT_BY_WIDTH,
            backgroundColor: tint(iconTable[icon].color, 0.12),
          };
          return (
            <Pressable
              key={menu.id}
              role="button"
              style={({ pressed }) => [styles.card, look, pressed && styles.pressed]}
              onPress={() => openMenu(navigation, menu, false)}
            >
              <Icon name={icon} size={28} weight="duotone" />
              <Text numberOfLines={1} style={styles.name}>
                {menu.name}
              </Text>
            </Pressable>
          );
        })}
      </View>
    </HomeSection>
  );
};

const styles = StyleSheet.create({
  cards: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  card: {
    marginVertical: 10,
    marginHorizontal: SIDE_MARGIN,
    gap: 2,
    justifyContent: 'center',
    alignItems: 'center',
    borderRadius: AppTheme.buttonRadius,
  },
  pressed: { opacity: 0.6 },
  name: { fontSize: 14, lineHeight: 20, color: AppTheme.textColor },
});
