import { Component } from 'react';
import { StyleSheet, Text } from 'react-native';
import { Latest } from '@/core/Latest';
import { AppTheme } from '@/framework/AppTheme';
import { deviceEvents } from '@/platform/deviceEvents';
import { getBuildNodesNum, getInternalNodesNum } from '@/services/planNodes/pendingNodes';

/** How the steps of a module are counted, and what the app tells when one was completed. */
const COUNTS: Record<string, { event: string; count(): Promise<number> }> = {
  Domvale_Project_Build_Node_For_Mobile: { event: 'getBuildNodeNum', count: getBuildNodesNum },
  Domvale_Project_Internal_Node_For_Mobile: { event: 'getInternalNodeNum', count: getInternalNodesNum },
};

interface Props {
  moduleCode?: string;
}

/** How many steps of a plan are waiting. */
export class NodeCountView extends Component<Props, { count?: number }> {
  state: { count?: number } = {};
  private counted = COUNTS[this.props.moduleCode ?? ''];
  private stopListening?: () => void;
  private latest = new Latest();

  componentDidMount() {
    if (!this.counted) return;
    this.stopListening = deviceEvents.on(this.counted.event, this.load);
    this.load();
  }

  componentWillUnmount() {
    this.latest.end();
    this.stopListening?.();
  }

  /** Without an answer the number that is known stays. */
  private load = async () => {
    const isWanted = this.latest.begin();
    const count = await this.counted.count().catch(() => this.state.count);
    if (isWanted()) this.setState({ count });
  };

  render() {
    return <Text style={styles.count}>{this.state.count ?? '–'}</Text>;
  }
}

const styles = StyleSheet.create({
  count: { flex: 1, fontSize: 34, lineHeight: 44, fontWeight: 'bold', color: AppTheme.textColor },
});
