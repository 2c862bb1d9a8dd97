/*
 * Draws a button for one task: an icon for a task that rests, or a ring with its progress while it
 * moves. The task's state comes with the props and changes when the parent renders again; the
 * progress comes by 'transProcessView' events straight to this view, so the whole list need not be
 * drawn for it.
 */
import { Component } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { deviceEvents } from '@/platform/deviceEvents';
import { type FileTaskItem, TASK_ITEM_STATUS, toShowStatus } from '@/services/transfer/FileTaskItem';
import { Icon, type IconName } from '@/ui/icons/icons';
import { CircleProgressView } from '@/ui/states/CircleProgressView';

interface Props {
  data: FileTaskItem;
  onPress(): void;
}

const { pending, stoped, pause, waiting, failed } = TASK_ITEM_STATUS;

/**
 * A state without an entry here falls through to the progress ring, so a new resting state needs
 * its own line.
 */
const ICONS: Record<number, IconName | undefined> = {
  [pending]: 'icon_doc_pending',
  [stoped]: 'icon_doc_pending',
  [pause]: 'icon_doc_pending',
  [waiting]: 'icon_doc_waiting',
  [failed]: 'icon_doc_failed',
};

/** The state of a task, which a tap changes. */
export class TransferStateView extends Component<Props, { done: number; total: number }> {
  /**
   * Starts with the figures stored in the task, as the transfer may be well under way when the row
   * appears. Later figures come from the events.
   */
  state = { done: this.props.data.progress, total: this.props.data.total };
  private stopListening: (() => void) | null = null;

  componentDidMount() {
    this.stopListening = deviceEvents.on('transProcessView', this.onProgress);
  }

  componentWillUnmount() {
    this.stopListening?.();
  }

  private onProgress = (key: string, _phase: string, done: number, total: number) => {
    // Every mounted row hears every report, hence the check of the key. A total of 0 is passed
    // over and keeps the ring as it was.
    if (total && key === this.props.data.randomKey) this.setState({ done, total });
  };

  render() {
    const { data, onPress } = this.props;
    const { done, total } = this.state;
    // Read from the task at each render, never copied to the state, because the queue changes the
    // task in place.
    const icon = ICONS[data.taskState];
    return (
      <Pressable
        role="button"
        accessibilityLabel={`${toShowStatus(data.taskState)} ${data.name}`}
        style={({ pressed }) => [styles.button, pressed && styles.pressed]}
        onPress={onPress}
      >
        {icon ? (
          <Icon name={icon} />
        ) : (
          <CircleProgressView progress={done} totalNum={total}>
            <Icon name="icon_doc_run" size={12} />
          </CircleProgressView>
        )}
      </Pressable>
    );
  }
}

const styles = StyleSheet.create({
  button: { width: AppTheme.touchSize + 12, justifyContent: 'center', alignItems: 'center' },
  pressed: { opacity: 0.5 },
});
