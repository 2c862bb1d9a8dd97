/*
 * Shows the measurement module by giving the shared `BillModuleView` the list kind for
 * measurements and a chart tab. That tab loads nothing: it renders a fixed notice that no charts
 * are subscribed to.
 */
import { Component } from 'react';
import { BillModuleView } from '@/bills/list/BillModuleView';
import type { Navigation } from '@/core/Navigation';
import type { ModuleTab } from '@/ui/bars/ModuleTabs';
import { NoDataView } from '@/ui/states/NoDataView';
import { measurementList } from './measurementList';

/** Nobody can subscribe to charts yet. */
const board: Pick<ModuleTab, 'title' | 'icon' | 'render'> = {
  title: '看板',
  icon: 'icon_main_analysis',
  render: () => <NoDataView type={NoDataView.TYPE_NO_DATA_SUBSCRIBE} />,
};

export class MeasurementModulePage extends Component<{ navigation: Navigation }> {
  static navigationOptions = { title: measurementList.title };

  render() {
    return <BillModuleView kind={measurementList} navigation={this.props.navigation} points={board} />;
  }
}
