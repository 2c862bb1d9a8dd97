import { Component, type ComponentType, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { AppTheme } from '@/framework/AppTheme';
import { KLVTabBar } from '@/ui/bars/KLVTabBar';

/** What the portal's home gives to the page of a tab. */
export interface PortalTabProps {
  navigation: Navigation;
  menuId?: string | number;
  ref?: Ref<HeaderTabsPage>;
}

interface Props {
  navigation: Navigation;
  tabs: readonly { title: string; View: ComponentType<{ navigation: Navigation }> }[];
}

interface State {
  tabIndex: number;
  /** A view is made when it is first shown, and keeps what was chosen in it from then on. */
  visited: number[];
}

/** Views under tabs in the header, as a tab of the enterprise portal or as a page. */
export class HeaderTabsPage extends Component<Props, State> {
  state: State = { tabIndex: 0, visited: [0] };

  componentDidMount() {
    this.props.navigation.setOptions(this.renderHeader());
  }

  private goToTab = (tabIndex: number) =>
    this.setState(({ visited }) => ({ tabIndex, visited: [...new Set([...visited, tabIndex])] }));

  /** The portal's home asks for it whenever this tab is shown again. */
  renderHeader = () => ({
    headerTitle: () => (
      <KLVTabBar tabs={this.props.tabs} activeTab={this.state.tabIndex} goToTab={this.goToTab} />
    ),
  });

  render() {
    const { tabs, navigation } = this.props;
    const { tabIndex, visited } = this.state;
    return tabs.map(
      ({ title, View: TabView }, index) =>
        visited.includes(index) && (
          <View key={title} style={index === tabIndex ? styles.page : styles.hidden}>
            <TabView navigation={navigation} />
          </View>
        ),
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  hidden: { display: 'none' },
});
