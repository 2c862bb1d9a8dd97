/*
 * Shows a menu of things to create in an overlay that fills the screen, and opens the page of the
 * entry that is tapped. The exported object shows and hides the overlay and keeps its key at
 * module level, while the component inside draws the entries and runs the movement. One animated
 * value from 0 to 1 drives both the entries sliding up and the cross turning. A tap on an entry or
 * on the round button leads back to the exported object's `close`.
 */
import { Component } from 'react';
import { Animated, Pressable, StyleSheet, Text, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { type OverlayKey, overlay } from '@/framework/overlay';
import { Icon, ModuleIcon } from '@/ui/icons/icons';
import { listCreateEntries } from './listCreateEntries';

const OPEN_MS = 220;
const CLOSE_MS = 200;
/** Between the entries, by their number; more than three wrap. */
const GAPS: Record<number, number | undefined> = { 2: 34, 3: 24 };

/**
 * The key of the menu on show, or null. There is room for one, so a menu has to be closed before
 * the next is shown.
 */
let openMenu: OverlayKey | null = null;

class CreateMenu extends Component<{ navigation: Navigation }> {
  /**
   * Listed once per opening: the gaps and the arc depend on the count, which thus stays the same
   * while the menu is up.
   */
  private entries = listCreateEntries();
  /** From 0, closed, to 1. */
  private opening = new Animated.Value(0);

  componentDidMount() {
    this.move(1, OPEN_MS);
  }

  /**
   * The native driver can animate transforms and opacity but no layout properties, so whatever
   * hangs on `opening` has to stay within these.
   */
  private move(toValue: number, duration: number) {
    Animated.timing(this.opening, { toValue, duration, useNativeDriver: true }).start();
  }

  /**
   * The movement back is started first, and the overlay is told to hide at once, without waiting
   * for the movement to end.
   */
  private close = () => {
    this.move(0, CLOSE_MS);
    HomeCreateMenu.close();
  };

  /**
   * The menu goes before the new page is pushed, so that its key isn't left behind; no closing
   * movement is started here.
   */
  private open = (page: RouteName) => {
    HomeCreateMenu.close();
    storage.pushNext(this.props.navigation, page);
  };

  /**
   * Maps the opening onto a range: at 0.5, 200 to 0 gives 100, and '0deg' to '45deg' gives
   * 22.5deg. Both ends have to be of one kind, which the cast can't check.
   */
  private between = <Value extends string | number>(from: Value, to: Value) =>
    this.opening.interpolate({ inputRange: [0, 1], outputRange: [from, to] as string[] | number[] });

  /**
   * Four entries or more each get a least width, so that wrapped rows line up. Of three, the one
   * with index 1 is raised by 60; the others get `false`, which a style array ignores, as do one
   * or two entries.
   */
  private styleOf(index: number) {
    const { length } = this.entries;
    if (length > 3) return styles.wide;
    // Three stand in an arc.
    return length === 3 && index === 1 && styles.lifted;
  }

  render() {
    const slide = { transform: [{ translateY: this.between(200, 0) }] };
    const turn = { transform: [{ rotate: this.between('0deg', '45deg') }] };
    // Without a provider above, the insets are null and the bottom padding falls back to 0.
    return (
      <SafeAreaInsetsContext.Consumer>
        {insets => (
          <View style={[styles.menu, { paddingBottom: insets?.bottom ?? 0 }]}>
            <Animated.View style={[styles.entries, { columnGap: GAPS[this.entries.length] }, slide]}>
              {this.entries.map(({ text, icon, page }, index) => (
                <Pressable
                  key={page}
                  role="button"
                  style={[styles.entry, this.styleOf(index)]}
                  onPress={() => this.open(page)}
                >
                  <ModuleIcon name={icon} size={60} />
                  <Text style={styles.text}>{text}</Text>
                </Pressable>
              ))}
            </Animated.View>
            <Pressable role="button" accessibilityLabel="关闭" onPress={this.close}>
              <Animated.View style={[styles.close, turn]}>
                <Icon name="icon_module_create_white" size={28} color="#FFFFFF" weight="bold" />
              </Animated.View>
            </Pressable>
          </View>
        )}
      </SafeAreaInsetsContext.Consumer>
    );
  }
}

/** The kinds of bill to choose from, above the tab bar's create button. */
export const HomeCreateMenu = {
  show(navigation: Navigation): void {
    // Without this, a second call would overwrite the key, and the first menu could no longer be
    // hidden from here.
    HomeCreateMenu.close();
    openMenu = overlay.show(<CreateMenu navigation={navigation} />, { place: 'fill', blur: true });
  },
  close(): void {
    overlay.hide(openMenu);
    openMenu = null;
  },
};

const styles = StyleSheet.create({
  menu: { flex: 1, justifyContent: 'flex-end', alignItems: 'center', pointerEvents: 'box-none' },
  entries: {
    marginTop: 20,
    marginBottom: 24,
    paddingHorizontal: AppTheme.pageMargin,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    rowGap: 20,
    pointerEvents: 'box-none',
  },
  entry: { alignItems: 'center' },
  wide: { minWidth: 78 },
  lifted: { top: -60 },
  text: { marginTop: 10, fontSize: 12, lineHeight: 18, color: AppTheme.textColor },
  close: {
    width: 61,
    height: 61,
    marginBottom: 16,
    borderRadius: 31,
    justifyContent: 'center',
    alignItems: 'center',
    backgroundColor: AppTheme.primaryColor,
  },
});
