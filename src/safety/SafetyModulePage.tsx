/*
 * Mounts the shared bill module view for safety bills and gives it the hazard catalogue as its
 * points tab, whose title comes from the list page itself so that the two read alike.
 */
import { Component } from 'react';
import { BillModuleView } from '@/bills/list/BillModuleView';
import type { Navigation } from '@/core/Navigation';
import { SafetyPointListPage } from './hazards/SafetyPointListPage';
import { safetyList } from './safetyList';

export class SafetyModulePage extends Component<{ navigation: Navigation }> {
  static navigationOptions = { title: safetyList.title };

  private points = {
    title: SafetyPointListPage.navigationOptions.title,
    // Built on call, so it takes the navigation that the page has at that moment.
    render: () => <SafetyPointListPage navigation={this.props.navigation} />,
  };

  render() {
    return <BillModuleView kind={safetyList} navigation={this.props.navigation} points={this.points} />;
  }
}
