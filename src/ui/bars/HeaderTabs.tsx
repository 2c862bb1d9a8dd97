import { Component, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { AppTheme } from '@/framework/AppTheme';
import { KLVTabBar } from './KLVTabBar';

export interface HeaderTab {
  title: string;
  /** The header's button while the tab is chosen. */
  renderRight?(): ReactNode;
  render(): ReactNode;
}

interface Props {
  navigation: Navigation;
  tabs: readonly HeaderTab[];
  /** Makes all pages at once; else each is made when it is first shown. */
  isEager?: boolean;
}

/** Pages under tabs in the header. Each stays as it is while another one shows. */
export class HeaderTabs extends Component<Props, { active: number }> {
  state = { active: 0 };
  private visited = new Set<number>();

  componentDidMount() {
    const { navigation, tabs } = this.props;
    navigation.setOptions({
      headerTitle: () => <KLVTabBar tabs={tabs} activeTab={this.state.active} goToTab={this.show} />,
    });
    this.show(0);
  }

  private show = (active: number) => {
    const { navigation, tabs } = this.props;
    navigation.setOptions({ headerRight: () => tabs[active]?.renderRight?.() });
    this.setState({ active });
  };

  private renderPage = ({ title, render }: HeaderTab, index: number) => {
    const isActive = index === this.state.active;
    if (isActive) this.visited.add(index);
    if (!this.props.isEager && !this.visited.has(index)) return null;
    return (
      <View key={title} style={isActive ? styles.page : styles.hidden}>
        {render()}
      </View>
    );
  };

  render() {
    return <View style={styles.page}>{this.props.tabs.map(this.renderPage)}</View>;
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  hidden: { display: 'none' },
});
