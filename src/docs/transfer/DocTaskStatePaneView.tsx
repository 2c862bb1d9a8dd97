/*
 * Shows how many tasks are left, with the progress of the one under way below. The number is
 * counted anew from FileTask at construction, on 'transUpdate' and after a cancel. At zero the
 * pane renders nothing, which also unmounts the progress view, so it starts empty the next time.
 */
import { Component } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { deviceEvents } from '@/platform/deviceEvents';
import { screenChanged } from '@/platform/tapEcho';
import { FileTask } from '@/services/transfer/FileTask';
import { DocTaskProgressView } from './DocTaskProgressView';

/** What is still to be sent and fetched; nothing while the queue rests. */
export class DocTaskStatePaneView extends Component<object, { count: number }> {
  state = { count: FileTask.runningTaskInfo().length };
  private stopListening: (() => void) | null = null;

  componentDidMount() {
    this.stopListening = deviceEvents.on('transUpdate', this.count);
  }

  componentWillUnmount() {
    this.stopListening?.();
  }

  /**
   * Compares just whether the pane is there: going from 0 to 2 or from 1 to 0 reports a changed
   * screen, going from 3 to 2 doesn't.
   */
  componentDidUpdate(_props: object, { count }: { count: number }) {
    // The list below has moved.
    if (count > 0 !== this.state.count > 0) screenChanged();
  }

  /**
   * Also serves as onCancel below, which runs after the task's state was changed, so the count
   * already takes that into account.
   */
  private count = () => this.setState({ count: FileTask.runningTaskInfo().length });

  render() {
    const { count } = this.state;
    if (count === 0) return null;
    return (
      <View style={styles.pane}>
        <Text style={styles.text}>{`剩余${count}项目  进行中`}</Text>
        <DocTaskProgressView onCancel={this.count} />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  pane: {
    paddingTop: 10,
    paddingBottom: 6,
    paddingHorizontal: 16,
    backgroundColor: AppTheme.cardColor,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: AppTheme.lineColor,
  },
  text: { fontSize: 14, lineHeight: 20, color: AppTheme.textColor },
});
