/*
 * Ties the shared bill search to safety bills: navigation and route are handed through unchanged,
 * and the header options are those of the base search page.
 */
import { Component } from 'react';
import { BillSearchView } from '@/bills/list/BillSearchView';
import { BaseSearchPage, type SearchPageProps } from '@/ui/search/BaseSearchPage';
import { safetyList } from './safetyList';

export class SafetySearchPage extends Component<SearchPageProps> {
  static navigationOptions = BaseSearchPage.navigationOptions;

  render() {
    const { navigation, route } = this.props;
    return <BillSearchView kind={safetyList} navigation={navigation} route={route} />;
  }
}
