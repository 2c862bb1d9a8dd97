/*
 * Binds the shared bill search to quality bills; the navigation options come from the base search
 * page, and navigation and route are passed through unchanged.
 */
import { Component } from 'react';
import { BillSearchView } from '@/bills/list/BillSearchView';
import { BaseSearchPage, type SearchPageProps } from '@/ui/search/BaseSearchPage';
import { qualityList } from './qualityList';

export class QualitySearchPage extends Component<SearchPageProps> {
  static navigationOptions = BaseSearchPage.navigationOptions;

  render() {
    const { navigation, route } = this.props;
    return <BillSearchView kind={qualityList} navigation={navigation} route={route} />;
  }
}
