import { Component, type ComponentType, type Ref } from 'react';
import { StyleSheet } from 'react-native';
import { DateUtil } from '@/core/DateUtil';
import type { Navigation } from '@/core/Navigation';
import { AppTheme } from '@/framework/AppTheme';
import { KeptPages } from '@/ui/bars/KeptPages';
import { KLVTabBar } from '@/ui/bars/KLVTabBar';

/** What the portal's home gives to the page of a tab. */
export interface PortalTabProps {
  navigation: Navigation;
  menuId?: string | number;
  ref?: Ref<HeaderTabsPage>;
}

interface Props {
  navigation: Navigation;
  tabs: readonly { title: string; View: ComponentType<{ navigation: Navigation; day?: string }> }[];
}

/** Views under tabs in the header, as a tab of the enterprise portal or as a page. */
export class HeaderTabsPage extends Component<Props, { tabIndex: number }> {
  state = { tabIndex: 0 };

  componentDidMount() {
    this.props.navigation.setOptions(this.renderHeader());
  }

  private goToTab = (tabIndex: number) => this.setState({ tabIndex });

  /** The portal's home asks for it whenever this tab is shown again. */
  renderHeader = () => ({
    headerTitle: () => (
      <KLVTabBar
        // The portal has one header for several such pages, and a bar remembers what was pressed.
        key={this.props.tabs.map(({ title }) => title).join()}
        tabs={this.props.tabs}
        activeTab={this.state.tabIndex}
        goToTab={this.goToTab}
      />
    ),
  });

  render() {
    const { tabs, navigation } = this.props;
    const pages = tabs.map(({ title, View: TabView }) => ({
      key: title,
      // Drawn again whenever its tab is opened, which may be days later.
      render: () => <TabView navigation={navigation} day={DateUtil.getDay()} />,
    }));
    return <KeptPages pages={pages} active={this.state.tabIndex} style={styles.page} />;
  }
}

const styles = StyleSheet.create({ page: { backgroundColor: AppTheme.pageColor } });
