/*
 * Shows the tab bars: a fixed KLVTabBar, a working SegmentedTabView and a row of bottom-bar icons
 * around a create button. Only the segmented one reacts to a change, because Tabs keeps its active
 * index in state.
 */
import { Component } from 'react';
import { Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { KLVTabBar } from '../bars/KLVTabBar';
import { SegmentedTabView } from '../bars/SegmentedTabView';
import { TabBarIcon } from '../bars/TabBarIcon';
import { TabCreateButton } from '../bars/TabCreateButton';

const titles = ['全部', '待跟进', '待提交', '已关闭'];

/**
 * Holds the index that SegmentedTabView needs from outside: onChange stores the new index, and the
 * render that follows passes it back as activeIndex. Without that step the view would keep getting
 * 0.
 */
class Tabs extends Component<object, { active: number }> {
  state = { active: 0 };

  render() {
    // Badges come out as none, 6, 12 and 18: index 0 gives 0, which || turns into undefined. The
    // filter sheet is added last, at index 4, and "as const" keeps its source a literal icon name
    // instead of a plain string.
    const sheets = [
      ...titles.map((title, index) => ({
        title,
        badge: index * 6 || undefined,
        render: () => <Text>{title}</Text>,
      })),
      { title: '筛选', badge: 1, source: 'icon_navigation_filter' as const, render: () => <Text>筛选</Text> },
    ];
    return (
      <SegmentedTabView
        sheets={sheets}
        activeIndex={this.state.active}
        onChange={active => this.setState({ active })}
      />
    );
  }
}

/**
 * flex: 1 lets this column fill its parent's height, which the other gallery sections don't ask
 * for.
 */
export const tabSamples = () => (
  <View style={{ gap: 20, flex: 1 }}>
    <KLVTabBar tabs={[{ title: '人员' }, { title: '车辆' }]} activeTab={0} goToTab={() => undefined} />
    <Tabs />
    <View
      style={{
        flexDirection: 'row',
        justifyContent: 'space-around',
        padding: 8,
        backgroundColor: AppTheme.cardColor,
      }}
    >
      <TabBarIcon icon="icon_main_main_page" active />
      <TabBarIcon icon="icon_tab_model" />
      <TabCreateButton />
      <TabBarIcon icon="icon_tab_drawing" />
      <TabBarIcon icon="icon_main_mine" />
    </View>
  </View>
);
