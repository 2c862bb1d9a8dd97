/*
 * Shows the page of the active tab above a bar of tabs, with an optional button among them. It
 * holds no state: a press calls onChange with the tab's index, and nothing moves until the parent
 * passes a new active. KeptPages draws the pages from the same array, so an index means the same
 * tab in the bar and above it. The safe area at the bottom becomes padding of the bar.
 */
import { Component, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { AppTheme } from '@/framework/AppTheme';
import type { IconName } from '../icons/icons';
import { KeptPages } from './KeptPages';
import { TabBarIcon } from './TabBarIcon';

export interface BottomTab {
  /**
   * Must be unique and stay the same, because KeptPages remembers shown pages by it. The extra
   * button in the bar already uses "button".
   */
  key: string;
  title: string;
  icon: IconName;
  render(): ReactNode;
}

interface Props {
  tabs: BottomTab[];
  active: number;
  onChange(index: number): void;
  /** Stands in the bar, after so many tabs, without being one. */
  button?: ReactNode;
  buttonPlace?: number;
}

/** The tabs at the bottom of a home or module page. */
export class BottomTabs extends Component<Props> {
  private renderTab = ({ key, title, icon }: BottomTab, index: number) => {
    const isActive = index === this.props.active;
    return (
      <Pressable
        key={key}
        role="tab"
        aria-selected={isActive}
        style={styles.tab}
        onPress={() => this.props.onChange(index)}
      >
        <TabBarIcon icon={icon} active={isActive} />
        <Text
          numberOfLines={1}
          maxFontSizeMultiplier={AppTheme.headerTextScale}
          style={[styles.title, isActive && styles.active]}
        >
          {title}
        </Text>
      </Pressable>
    );
  };

  render() {
    const { tabs, active, button, buttonPlace = 0 } = this.props;
    const titles = tabs.map(this.renderTab);
    // Put in after the tabs have got their indexes, so that presses still report the right tab:
    // with four tabs and buttonPlace 2 the button stands third, and the tab after it still reports
    // 2.
    if (button) titles.splice(buttonPlace, 0, <View key="button">{button}</View>);
    return (
      <View style={styles.page}>
        <View style={styles.page}>
          <KeptPages pages={tabs} active={active} />
        </View>
        <SafeAreaInsetsContext.Consumer>
          {insets => (
            <View role="tablist" style={[styles.bar, { paddingBottom: insets?.bottom ?? 0 }]}>
              {titles}
            </View>
          )}
        </SafeAreaInsetsContext.Consumer>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  bar: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    backgroundColor: AppTheme.cardColor,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
  tab: { flex: 1, minHeight: 58, paddingVertical: 3, justifyContent: 'center', alignItems: 'center', gap: 2 },
  title: { fontSize: 12, lineHeight: 17, color: AppTheme.thirdTextColor },
  active: { color: AppTheme.primaryColor, fontWeight: '600' },
});
