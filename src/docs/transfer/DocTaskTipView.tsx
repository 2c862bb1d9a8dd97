/*
 * Slides a strip over the top of a list when a transfer has finished or failed, and takes it away
 * after a while. An event leads to onTransfer, which sets the text; once that is rendered, show
 * runs the animation, and its end empties the text again. An empty text means that nothing is
 * drawn. After a failure the strip stays longer and a tap on it opens the list of transfers.
 */
import { Component } from 'react';
import { Animated, Pressable, StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { AppTheme, readable, tint } from '@/framework/AppTheme';
import { deviceEvents } from '@/platform/deviceEvents';
import { FileTask } from '@/services/transfer/FileTask';
import { type FileTaskItem, TASK_ITEM_STATUS } from '@/services/transfer/FileTaskItem';
import { openTransfers } from './openTransfers';

const MOVE_MS = 500;
const STAY_MS = 2000;
/** Long enough to be tapped. */
const STAY_AFTER_FAILURE_MS = 6000;

const hasFailed = ({ taskState }: FileTaskItem) => taskState === TASK_ITEM_STATUS.failed;

const describe = (task: FileTaskItem): string =>
  `${task.isUpload ? '上传' : '下载'}${hasFailed(task) ? '失败' : '完成'} ${task.name}`;

interface State {
  text: string;
  hasFailed: boolean;
}

/** Comes over the top of a list for a moment when a transfer has ended. The rows keep their places under the finger. */
export class DocTaskTipView extends Component<{ navigation: Navigation }, State> {
  state = { text: '', hasFailed: false };
  /**
   * 0 is hidden above the edge, 1 is fully in view. It lives outside the state, so moving it
   * causes no render.
   */
  private shown = new Animated.Value(0);
  private stopListening: (() => void) | null = null;

  componentDidMount() {
    this.stopListening = deviceEvents.on('transUpdate', this.onTransfer);
  }

  componentWillUnmount() {
    this.stopListening?.();
    // Null also marks the view as unmounted, which show checks before it sets the state.
    this.stopListening = null;
  }

  private onTransfer = (key?: string, _hasStopped?: boolean, hasStarted?: boolean) => {
    // Events without a key, and those that tell of a start, concern no ended task. findTaskItem
    // may also find none.
    const task = key && !hasStarted ? FileTask.findTaskItem(key) : null;
    // Other states, such as a pause, give no tip. The animation starts in the callback of
    // setState, because show reads hasFailed from the state and needs the new value.
    if (task && (hasFailed(task) || task.taskState === TASK_ITEM_STATUS.finished))
      this.setState({ text: describe(task), hasFailed: hasFailed(task) }, this.show);
  };

  private show = () => {
    const move = (toValue: number) =>
      Animated.timing(this.shown, { toValue, duration: MOVE_MS, useNativeDriver: true });
    // With both moves a success takes 500 + 2000 + 500 = 3000 ms, a failure 500 + 6000 + 500 =
    // 7000 ms.
    const stay = Animated.delay(this.state.hasFailed ? STAY_AFTER_FAILURE_MS : STAY_MS);
    // An animation that was cut short reports finished as false and leaves the text alone.
    Animated.sequence([move(1), stay, move(0)]).start(
      ({ finished }) => finished && this.stopListening && this.setState({ text: '' }),
    );
  };

  render() {
    const { text, hasFailed } = this.state;
    if (!text) return null;
    const color = hasFailed ? AppTheme.todoColor : AppTheme.closedColor;
    // Shifts the strip up by its own height at 0 and not at all at 1; at 0.5 half of it shows. The
    // row's height is the same touchSize, and both must change together.
    const translateY = this.shown.interpolate({ inputRange: [0, 1], outputRange: [-AppTheme.touchSize, 0] });
    const row = (
      <Animated.View style={[styles.ground, { transform: [{ translateY }] }]}>
        <View style={[styles.row, { backgroundColor: tint(color) }]}>
          <Text numberOfLines={1} ellipsizeMode="middle" style={[styles.text, { color: readable(color) }]}>
            {text}
          </Text>
          {hasFailed && <Text style={[styles.link, { color: readable(color) }]}>查看</Text>}
        </View>
      </Animated.View>
    );
    // After a success touches pass through to the rows underneath. A failure must catch them,
    // since it is a button. The clipping in styles.tip hides the part that is still above the
    // edge.
    return (
      <View role="alert" style={[styles.tip, { pointerEvents: hasFailed ? 'auto' : 'none' }]}>
        {hasFailed ? (
          <Pressable role="button" onPress={() => openTransfers(this.props.navigation)}>
            {row}
          </Pressable>
        ) : (
          row
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  tip: { position: 'absolute', top: 0, left: 0, right: 0, overflow: 'hidden' },
  ground: { backgroundColor: AppTheme.cardColor },
  row: {
    height: AppTheme.touchSize,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  text: { flex: 1, fontSize: 14 },
  link: { fontSize: 14, fontWeight: '600' },
});
