import { Component } from 'react';
import { AppState, StyleSheet, Text } from 'react-native';
import { hasPassed } from '@/core/hasPassed';
import { Latest } from '@/core/Latest';
import type { Navigation } from '@/core/Navigation';
import { AppTheme } from '@/framework/AppTheme';
import { deviceEvents } from '@/platform/deviceEvents';
import { getBuildNodesNum, getInternalNodesNum } from '@/services/planNodes/pendingNodes';

/** How the steps of a module are counted, and what the app tells when one was completed. */
const COUNTS: Record<string, { event: string; count(): Promise<number> }> = {
  Domvale_Project_Build_Node_For_Mobile: { event: 'getBuildNodeNum', count: getBuildNodesNum },
  Domvale_Project_Internal_Node_For_Mobile: { event: 'getInternalNodeNum', count: getInternalNodesNum },
};

/** To count them takes a request for each department. */
const COUNT_LASTS_MS = 600_000;

interface Props {
  navigation: Navigation;
  moduleCode?: string;
}

/** How many steps of a plan are waiting. */
export class NodeCountView extends Component<Props, { count?: number }> {
  state: { count?: number } = {};
  private counted = COUNTS[this.props.moduleCode ?? ''];
  private stops: (() => void)[] = [];
  private countedAt = 0;
  private latest = new Latest();

  componentDidMount() {
    if (!this.counted) return;
    const state = AppState.addEventListener('change', now => now === 'active' && this.renew());
    this.stops = [
      deviceEvents.on(this.counted.event, this.load),
      this.props.navigation.addListener('focus', this.renew),
      () => state.remove(),
    ];
    this.load();
  }

  componentWillUnmount() {
    this.latest.end();
    for (const stop of this.stops) stop();
  }

  /** When the page comes to the front, a number that is old or missing is asked for again. */
  private renew = () => {
    if (hasPassed(COUNT_LASTS_MS, this.countedAt)) this.load();
  };

  /** Without an answer the number that is known stays. */
  private load = async () => {
    const isWanted = this.latest.begin();
    this.countedAt = Date.now();
    try {
      const count = await this.counted.count();
      if (isWanted()) this.setState({ count });
    } catch {
      if (isWanted()) this.countedAt = 0;
    }
  };

  render() {
    return <Text style={styles.count}>{this.state.count ?? '–'}</Text>;
  }
}

const styles = StyleSheet.create({
  count: { flex: 1, fontSize: 34, lineHeight: 44, fontWeight: 'bold', color: AppTheme.textColor },
});
