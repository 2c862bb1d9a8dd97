/*
 * Draws a row of text tabs and marks the chosen one with larger, bold letters and a short line. It
 * keeps the choice in its own state, so the mark moves on a press without the parent passing a new
 * index. The parent hears of the press through goToTab and changes the page.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  tabs: readonly { title: string }[];
  /** Active at first; from then on the bar follows the presses. */
  activeTab: number;
  goToTab(index: number): void;
}

/** Text tabs for a page's header. */
export class KLVTabBar extends Component<Props, { active: number }> {
  /**
   * Read once, when the bar is created; a later activeTab from the parent has no effect until the
   * bar is mounted anew.
   */
  state = { active: this.props.activeTab };

  private press = (index: number) => {
    // Called for a press on the tab already chosen as well. If it throws, the mark stays where it
    // was.
    this.props.goToTab(index);
    this.setState({ active: index });
  };

  render() {
    return (
      <View role="tablist" style={styles.bar}>
        {this.props.tabs.map(({ title }, index) => {
          const isActive = index === this.state.active;
          return (
            <Pressable
              key={title}
              role="tab"
              aria-selected={isActive}
              style={styles.tab}
              onPress={() => this.press(index)}
            >
              <Text
                numberOfLines={1}
                maxFontSizeMultiplier={AppTheme.headerTextScale}
                style={[styles.title, isActive && styles.active]}
              >
                {title}
              </Text>
              {isActive && <View style={styles.line} />}
            </Pressable>
          );
        })}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', justifyContent: 'center', backgroundColor: AppTheme.navBarColor },
  tab: {
    minWidth: AppTheme.touchSize,
    height: AppTheme.touchSize,
    paddingHorizontal: 12,
    justifyContent: 'center',
    alignItems: 'center',
  },
  title: { fontSize: 15, color: AppTheme.secondTextColor },
  active: { fontSize: 17, fontWeight: 'bold', color: AppTheme.primaryColor },
  line: {
    position: 'absolute',
    bottom: 4,
    width: 20,
    height: 3,
    borderRadius: 2,
    backgroundColor: AppTheme.primaryColor,
  },
});
