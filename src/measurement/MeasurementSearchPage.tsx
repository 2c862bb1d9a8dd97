/*
 * Searches measurements by handing `measurementList` and the route to the shared `BillSearchView`;
 * the navigation options are those of `BaseSearchPage`.
 */
import { Component } from 'react';
import { BillSearchView } from '@/bills/list/BillSearchView';
import { BaseSearchPage, type SearchPageProps } from '@/ui/search/BaseSearchPage';
import { measurementList } from './measurementList';

export class MeasurementSearchPage extends Component<SearchPageProps> {
  static navigationOptions = BaseSearchPage.navigationOptions;

  render() {
    const { navigation, route } = this.props;
    return <BillSearchView kind={measurementList} navigation={navigation} route={route} />;
  }
}
