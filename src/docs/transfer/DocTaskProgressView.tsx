/*
 * Draws a progress bar with amounts and, if wanted, a stop button. The figures come from
 * 'transProcessView' events; onProgress picks the reports that concern this view and puts them
 * into the state together with their task. The stop button acts on that stored task, so it stops
 * the one whose progress is on show.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { deviceEvents } from '@/platform/deviceEvents';
import { FileTask } from '@/services/transfer/FileTask';
import { type FileTaskItem, formatSize } from '@/services/transfer/FileTaskItem';
import { Icon } from '@/ui/icons/icons';

interface Props {
  /** The task to follow; without it whichever is under way. */
  randomKey?: string;
  /**
   * Its presence also decides whether the stop button is drawn. It is called after the task was
   * told to stop.
   */
  onCancel?(): void;
}

interface State {
  /**
   * Null until the first fitting report; till then the bar is empty and has no word for the
   * direction.
   */
  task: FileTaskItem | null;
  done: number;
  total: number;
}

/** How far a transfer is, with a button that stops it. */
export class DocTaskProgressView extends Component<Props, State> {
  state: State = { task: null, done: 0, total: 0 };
  private stopListening: (() => void) | null = null;

  componentDidMount() {
    this.stopListening = deviceEvents.on('transProcessView', this.onProgress);
  }

  componentWillUnmount() {
    this.stopListening?.();
  }

  private onProgress = (key: string, _phase: string, done: number, total: number, task: FileTaskItem) => {
    // With a randomKey the report must carry that key. Without one, any task that FileTask can
    // find by its key is accepted, and when several run the latest report wins.
    const { randomKey } = this.props;
    // Those of another project show there.
    const isMeant = randomKey ? randomKey === key : !!FileTask.findTaskItem(key);
    // A report with a total of 0 is passed over, so the last known figures stay in place. Task and
    // numbers are set together, as the stop button and the label must speak of the same transfer.
    if (total && isMeant) this.setState({ task, done, total });
  };

  private cancel = () => {
    const { task } = this.state;
    // Before the first report there is no task to stop, yet the owner is still told below.
    if (task) FileTask.changeState(task, true);
    this.props.onCancel?.();
  };

  render() {
    const { task, done, total } = this.state;
    // The check of total avoids a division by zero, and the limit keeps the bar in its track: 1 of
    // 3 gives a width of 33.3% and a spoken value of 33, while 5 of 4 gives 100 and not 125.
    const percent = total > 0 ? Math.min(100, (done / total) * 100) : 0;
    return (
      <View style={styles.row}>
        <View style={styles.progress}>
          <View role="progressbar" aria-valuenow={Math.trunc(percent)} style={styles.track}>
            <View style={[styles.bar, { width: `${percent}%` }]} />
          </View>
          <View style={styles.texts}>
            <Text style={styles.text}>{`${formatSize(done)}/${formatSize(total)}`}</Text>
            <Text style={styles.text}>{task && (task.isUpload ? '上传中' : '下载中')}</Text>
          </View>
        </View>
        {this.props.onCancel && (
          <Pressable role="button" accessibilityLabel="停止传输" style={styles.stop} onPress={this.cancel}>
            <View style={styles.mark}>
              <Icon name="icon_model_tree_close" size={12} color="#FFFFFF" weight="bold" />
            </View>
          </Pressable>
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  progress: { flex: 1, gap: 6 },
  track: { height: 4, borderRadius: 2, overflow: 'hidden', backgroundColor: AppTheme.lineColor },
  bar: { height: 4, borderRadius: 2, backgroundColor: AppTheme.labelTextActionColor },
  texts: { flexDirection: 'row', justifyContent: 'space-between' },
  text: { fontSize: 12, lineHeight: 16, color: AppTheme.thirdTextColor },
  stop: {
    width: AppTheme.touchSize,
    height: AppTheme.touchSize,
    marginRight: -8,
    justifyContent: 'center',
    alignItems: 'center',
  },
  mark: {
    width: 20,
    height: 20,
    borderRadius: 10,
    justifyContent: 'center',
    alignItems: 'center',
    backgroundColor: AppTheme.todoColor,
  },
});
