/*
 * Shows the safety bill list under a title for the chosen hazard, narrowed by what the route hands
 * over. The page keeps no state: the route parameters are read at each render and passed on to the
 * title and the list.
 */
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import { BillList } from '@/bills/list/BillList';
import type { InventoryFilter } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import { ModelUpdateNotice } from '@/ui/offlineMode/ModelUpdateNotice';
import { HazardTitle } from './hazards/HazardTitle';
import type { ChosenHazard } from './safetyCreateData';
import { safetyList } from './safetyList';

interface Props {
  navigation: Navigation;
  route: {
    params?: {
      /** A hazard item, or what a chart has narrowed the bills to. */
      lurkingPerilItem?: Partial<ChosenHazard> & { qcState?: string; filter?: InventoryFilter };
    };
  };
}

/** The bills of one hazard item, or those behind a chart. */
export class SafetyMainPage extends Component<Props> {
  static navigationOptions = { title: '安检清单' };

  render() {
    const { navigation, route } = this.props;
    // Without parameters the four values are simply undefined, and the page still draws. The id
    // and name go to both the title and the list, so the two cannot name different hazards.
    const { id, name, qcState, filter } = route.params?.lurkingPerilItem ?? {};
    return (
      <View style={styles.page}>
        <ModelUpdateNotice />
        <HazardTitle navigation={navigation} hazard={{ id, name }} />
        <BillList kind={safetyList} checkpoint={{ id, name }} qcState={qcState} filter={filter} />
      </View>
    );
  }
}

/**
 * The page has to fill the screen to give the list a bounded height to scroll in.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
});
