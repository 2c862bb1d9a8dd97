/*
 * Fills the shared module view with the quality bills and, as its points part, the tree of check
 * points.
 */
import { Component } from 'react';
import { BillModuleView } from '@/bills/list/BillModuleView';
import type { Navigation } from '@/core/Navigation';
import { CheckPointListPage } from './checkPoints/CheckPointListPage';
import { qualityList } from './qualityList';

export class QualityModulePage extends Component<{ navigation: Navigation }> {
  static navigationOptions = { title: qualityList.title };

  /**
   * A field, so each render passes the same object; the navigation is still read when render is
   * called.
   */
  private points = {
    title: CheckPointListPage.navigationOptions.title,
    render: () => <CheckPointListPage navigation={this.props.navigation} />,
  };

  render() {
    return <BillModuleView kind={qualityList} navigation={this.props.navigation} points={this.points} />;
  }
}
