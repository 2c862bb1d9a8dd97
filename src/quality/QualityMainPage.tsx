/*
 * Shows the quality bills that belong to one check point, which arrives in the route params under
 * its long names and is handed to the shared list tab as id and name.
 */
import { Component } from 'react';
import { BillListTab } from '@/bills/list/BillListTab';
import { listHeader } from '@/bills/list/listHeader';
import type { CheckPointParams } from './checkPoints/checkPointTree';
import { qualityList } from './qualityList';

/** The bills of one check point. */
export class QualityMainPage extends Component<{ route: { params: CheckPointParams } }> {
  static navigationOptions = listHeader(qualityList);

  render() {
    const { qualityCheckpointId: id, qualityCheckpointName: name } = this.props.route.params;
    return <BillListTab kind={qualityList} checkpoint={{ id, name }} />;
  }
}
