import { Component, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Latest } from '@/core/Latest';
import { AppTheme, readable } from '@/framework/AppTheme';
import { deviceEvents } from '@/platform/deviceEvents';
import { listUnsentWork, type UnsentWork } from '@/services/replay/listUnsentWork';
import { Badge } from './Badge';

interface Props {
  render(work: UnsentWork[]): ReactNode;
}

/** A replay tells of hundreds of changes one after the other, and each look reads all that waits. */
const REST_MS = 300;

/** Shows what has not reached the server, as the tables have it. */
export class UnsentWorkView extends Component<Props, { work: UnsentWork[] }> {
  state = { work: [] as UnsentWork[] };
  private latest = new Latest();
  private planned: ReturnType<typeof setTimeout> | undefined;
  private stopListening: (() => void) | null = null;

  componentDidMount() {
    this.stopListening = deviceEvents.on('follow_num', this.updateSoon);
    this.update();
  }

  componentWillUnmount() {
    this.latest.end();
    clearTimeout(this.planned);
    this.stopListening?.();
  }

  private updateSoon = () => {
    this.planned ??= setTimeout(this.update, REST_MS);
  };

  private update = async () => {
    this.planned = undefined;
    const isWanted = this.latest.begin();
    const work = await listUnsentWork().catch(() => null);
    if (work && isWanted()) this.setState({ work });
  };

  render() {
    return this.props.render(this.state.work);
  }
}

/** The numbers beside the entry that leads to the work. */
export const UnsentNumbers = ({ work }: { work: Pick<UnsentWork, 'waiting' | 'refused'>[] }) => {
  const sum = (field: 'waiting' | 'refused') => work.reduce((total, one) => total + one[field], 0);
  return (
    <View style={styles.numbers}>
      {sum('refused') > 0 && <Text style={styles.refused}>{sum('refused')}条同步失败</Text>}
      <Badge count={sum('waiting')} />
    </View>
  );
};

const styles = StyleSheet.create({
  numbers: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  refused: { fontSize: 14, color: readable(AppTheme.todoColor) },
});
