/*
 * Opens a menu below a header button and closes it when an entry is pressed. showMenu measures the
 * button, turns the result into distances from the top and from the column's right edge, and hands
 * the menu to the overlay, whose key closes it again. Measuring answers through a callback, so
 * callers can't count on the menu being there when showMenu returns.
 */
import type { ReactNode } from 'react';
import { Dimensions, Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { columnSize } from '@/framework/column';
import { overlay } from '@/framework/overlay';
import { Icon, type IconName } from '../icons/icons';
import type { RightBarItem } from './BarItems';

export interface MenuEntry {
  /**
   * Also the entry's key, so no two entries may share a text.
   */
  text: string;
  icon?: IconName;
  /** The one that is in force among several. */
  isActive?: boolean;
  /** Drawn at the end of the entry, such as a dot. */
  badge?: ReactNode;
  /** Without it the entry is a heading. */
  onPress?(): void;
}

interface Props {
  /** Where the arrow points to. */
  top: number;
  right: number;
  entries: MenuEntry[];
  close(): void;
}

const Menu = ({ top, right, entries, close }: Props) => (
  <View style={[styles.place, { top, right }]}>
    <View style={styles.arrow} />
    <View role="menu" style={styles.menu}>
      {entries.map(({ text, icon, isActive, badge, onPress }) => (
        <Pressable
          key={text}
          role={onPress && 'menuitem'}
          disabled={!onPress}
          style={({ pressed }) => [styles.entry, pressed && styles.pressed]}
          onPress={() => {
            // Goes first, so that the menu is already told to close when onPress opens something
            // else or throws.
            close();
            onPress?.();
          }}
        >
          <Text style={[styles.text, !onPress && styles.heading, isActive && styles.active]}>{text}</Text>
          {icon && (
            <Icon name={icon} size={16} color={isActive ? AppTheme.labelTextMenuActionColor : '#FFFFFF'} />
          )}
          {badge}
        </Pressable>
      ))}
    </View>
  </View>
);

const LEAST_MARGIN = 8;

/** A small menu under a button in the header. */
export const showMenu = (button: RightBarItem, entries: MenuEntry[]): void =>
  button.measureInWindow((x, y, width, height) => {
    // In a large window the app stands in its middle.
    const end = (Dimensions.get('window').width + columnSize().width) / 2;
    // Here end is the right edge of the centred column: 800 in a window of 1000 with a column of
    // 600. A button measured at x 760 without width gives right 40; one at 797 gives 3, raised to
    // 8.
    const place = {
      top: y + height / 2 + AppTheme.touchSize / 2,
      right: Math.max(end - x - width, LEAST_MARGIN),
    };
    // The closure reads key when an entry is pressed, after show has returned it; a call while
    // show still runs would throw.
    const key = overlay.show(<Menu {...place} entries={entries} close={() => overlay.hide(key)} />, {
      place: 'fill',
      opacity: 0.2,
    });
  });

/**
 * Shared by menu and arrow, so that they look like one piece. The arrow is a box without content:
 * its bottom border between two transparent ones makes a triangle 14 wide and 7 high.
 */
const GROUND = 'rgba(24,32,43,0.94)';

const styles = StyleSheet.create({
  place: { position: 'absolute', maxWidth: '90%', alignItems: 'flex-end' },
  arrow: {
    marginRight: 8,
    borderLeftWidth: 7,
    borderRightWidth: 7,
    borderBottomWidth: 7,
    borderLeftColor: 'transparent',
    borderRightColor: 'transparent',
    borderBottomColor: GROUND,
  },
  menu: { paddingVertical: 4, borderRadius: AppTheme.buttonRadius, backgroundColor: GROUND },
  entry: {
    minHeight: AppTheme.touchSize,
    paddingHorizontal: 18,
    flexDirection: 'row',
    justifyContent: 'center',
    alignItems: 'center',
    gap: 8,
  },
  pressed: { opacity: 0.5 },
  text: { fontSize: 15, color: '#FFFFFF' },
  active: { color: AppTheme.labelTextMenuActionColor },
  heading: { fontSize: 13, color: AppTheme.iconColor },
});
