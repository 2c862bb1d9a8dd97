import { Component } from 'react';
import { Animated, StyleSheet, Text } from 'react-native';
import { deviceEvents } from '@/platform/deviceEvents';
import { FileTask } from '@/services/transfer/FileTask';
import { type FileTaskItem, TASK_ITEM_STATUS } from '@/services/transfer/FileTaskItem';

const HEIGHT = 26;
const MOVE_MS = 500;
const STAY_MS = 2000;

const describe = ({ isUpload, taskState, name }: FileTaskItem): string =>
  `${isUpload ? '上传' : '下载'}${taskState === TASK_ITEM_STATUS.failed ? '失败' : '完成'} ${name}`;

/** Comes down over a list for a moment when a transfer has ended. */
export class DocTaskTipView extends Component<object, { text: string }> {
  state = { text: '' };
  private shown = new Animated.Value(0);
  private stopListening: (() => void) | null = null;

  componentDidMount() {
    this.stopListening = deviceEvents.on('transUpdate', this.onTransfer);
  }

  componentWillUnmount() {
    this.stopListening?.();
  }

  private onTransfer = (key?: string, _hasStopped?: boolean, hasStarted?: boolean) => {
    const task = key && !hasStarted ? FileTask.findTaskItem(key) : null;
    const hasEnded =
      task?.taskState === TASK_ITEM_STATUS.finished || task?.taskState === TASK_ITEM_STATUS.failed;
    if (task && hasEnded) this.setState({ text: describe(task) }, this.show);
  };

  private show = () => {
    const move = (toValue: number) =>
      Animated.timing(this.shown, { toValue, duration: MOVE_MS, useNativeDriver: true });
    Animated.sequence([move(1), Animated.delay(STAY_MS), move(0)]).start(
      ({ finished }) => finished && this.stopListening && this.setState({ text: '' }),
    );
  };

  render() {
    const translateY = this.shown.interpolate({ inputRange: [0, 1], outputRange: [-HEIGHT, 10] });
    if (!this.state.text) return null;
    return (
      <Animated.View role="alert" style={[styles.tip, { transform: [{ translateY }] }]}>
        <Text numberOfLines={1} ellipsizeMode="middle" style={styles.text}>
          {this.state.text}
        </Text>
      </Animated.View>
    );
  }
}

const styles = StyleSheet.create({
  tip: {
    position: 'absolute',
    top: 0,
    left: 10,
    right: 10,
    height: HEIGHT,
    paddingHorizontal: 12,
    justifyContent: 'center',
    borderRadius: HEIGHT / 2,
    backgroundColor: '#F56323',
    pointerEvents: 'none',
  },
  text: { fontSize: 13, textAlign: 'center', color: '#FFFFFF' },
});
