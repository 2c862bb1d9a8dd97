/*
 * Shows the categories of names, one tab per top category, and hands the chosen one to the route's
 * callback before going back. One fetch brings all tabs; once it is done, the header title is
 * replaced by a tab bar that sets which tab's categories are listed.
 */
import { Component } from 'react';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { KLVTabBar } from '@/ui/bars/KLVTabBar';
import { Loaded } from '@/ui/states/Loaded';
import { type CategoryTab, type FacilityCategory, fetchCategories } from './facilityNames';
import { NamedList } from './NamedList';

interface Props {
  navigation: Navigation;
  route: { params: { callback(category: FacilityCategory): void } };
}

/** Lets the user choose the category of a new name. */
export class FacilityTypePage extends Component<Props, { activeTab: number }> {
  static navigationOptions = { title: '材设类型', gestureEnabled: false };

  state = { activeTab: 0 };

  private showTabs = (tabs: CategoryTab[]) => {
    // Without tabs the plain title 材设类型 stays in the header.
    if (tabs.length === 0) return;
    this.props.navigation.setOptions({
      headerTitle: () => (
        <KLVTabBar tabs={tabs} activeTab={0} goToTab={activeTab => this.setState({ activeTab })} />
      ),
    });
  };

  private choose = (category: FacilityCategory) => {
    const { navigation, route } = this.props;
    route.params.callback(category);
    storage.goBack(navigation);
  };

  /**
   * Changing tabs fetches nothing, it only picks other entries from the loaded tabs. If there are
   * none, tabs[0] is undefined and the empty array makes NamedList show its notice.
   */
  render() {
    const { activeTab } = this.state;
    return (
      <Loaded
        followsWrites={false}
        fetchData={fetchCategories}
        onLoaded={this.showTabs}
        render={tabs => (
          // A search belongs to its tab.
          <NamedList key={activeTab} entries={tabs[activeTab]?.categories ?? []} onPress={this.choose} />
        )}
      />
    );
  }
}
