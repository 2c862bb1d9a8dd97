/*
 * Shows a single list of quality bills, narrowed by the check point, state and filter that the
 * opener put into the route params, with the notice about model updates above it.
 */
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import { BillList } from '@/bills/list/BillList';
import { listHeader } from '@/bills/list/listHeader';
import type { InventoryFilter } from '@/core/billTypes';
import { ModelUpdateNotice } from '@/ui/offlineMode/ModelUpdateNotice';
import type { CheckPointParams } from './checkPoints/checkPointTree';
import { qualityList } from './qualityList';

interface Props {
  route: { params?: { item?: Partial<CheckPointParams> & { qcState?: string; filter?: InventoryFilter } } };
}

/** One list as its opener has narrowed it, such as the bills behind a chart. */
export class QualitySinglePage extends Component<Props> {
  static navigationOptions = listHeader(qualityList);

  render() {
    // Both params and item may be absent. The empty object then leaves id, name, qcState and
    // filter undefined, and the list still gets a checkpoint object, though one without values.
    const {
      qualityCheckpointId: id,
      qualityCheckpointName: name,
      ...query
    } = this.props.route.params?.item ?? {};
    return (
      <View style={styles.page}>
        <ModelUpdateNotice />
        <BillList
          kind={qualityList}
          checkpoint={{ id, name }}
          qcState={query.qcState}
          filter={query.filter}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1 },
});
