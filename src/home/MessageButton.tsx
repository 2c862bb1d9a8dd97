/*
 * Shows a message button with a red dot and keeps the unread count behind it up to date. The count
 * starts from what is stored, and is fetched again when the page gains focus, when the store's
 * `updateIndex` changes and when the button is pressed. All three go through `update`, which
 * writes the result into the state.
 */
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import { connect } from 'react-redux';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { UpdateDataState } from '@/core/updateData';
import { withinLimit } from '@/core/withinLimit';
import { Toast } from '@/framework/Toast';
import { MessageTask } from '@/services/messages';
import { Badge } from '@/ui/states/Badge';
import { HeadButton } from './HeadButton';

/** The messages are worth more than their number. */
const LONGEST_COUNT_MS = 3000;

/**
 * A count that is missing is taken as 0: three notices and no `markupCount` give 3.
 */
const countUnread = () => {
  const { noticeCount = 0, markupCount = 0 } = storage.getMessageNumberInfo();
  return noticeCount + markupCount;
};

interface Props extends UpdateDataState {
  navigation: Navigation;
}

/** The way to the messages, with a red dot while some are unread. */
class MessageButtonView extends Component<Props, { count: number }> {
  state = { count: countUnread() };
  private stopListening: (() => void) | null = null;
  /**
   * An update under way can't be called back, so this is checked after each wait before anything
   * is done.
   */
  private isGone = false;

  componentDidMount() {
    this.stopListening = this.props.navigation.addListener('focus', this.update);
  }

  /**
   * Comparing the index keeps this from looping, as the `setState` in `update` leads here again
   * with the index unchanged. Out of focus nothing is fetched, since the focus listener catches up
   * later.
   */
  componentDidUpdate({ updateIndex }: Props) {
    const { navigation, updateIndex: current } = this.props;
    if (updateIndex !== current && navigation.isFocused()) this.update();
  }

  componentWillUnmount() {
    this.isGone = true;
    this.stopListening?.();
  }

  private update = async () => {
    await MessageTask.taskInstance('message').updateMessage();
    if (!this.isGone) this.setState({ count: countUnread() });
  };

  /**
   * Refreshes the count first, but neither a failure nor the time limit keeps the messages from
   * opening.
   */
  private open = async () => {
    const { navigation } = this.props;
    Toast.loading();
    await withinLimit(this.update(), LONGEST_COUNT_MS).catch(() => undefined);
    Toast.hide();
    // The user may have left during the wait; then no page is pushed over the one he is on.
    if (!this.isGone && navigation.isFocused()) storage.pushNext(navigation, 'MessageCenterPage');
  };

  render() {
    const { count } = this.state;
    return (
      <View>
        <HeadButton
          icon="icon_my_message_white"
          label={count > 0 ? '消息，有未读' : '消息'}
          onPress={this.open}
        />
        <Badge isDot count={count} style={styles.dot} />
      </View>
    );
  }
}

/**
 * The slice itself is returned, so its fields become props, and a new `updateIndex` reaches
 * `componentDidUpdate`.
 */
export const MessageButton = connect(({ updateData }: { updateData: UpdateDataState }) => updateData)(
  MessageButtonView,
);

const styles = StyleSheet.create({
  dot: { position: 'absolute', top: 10, right: 10, pointerEvents: 'none' },
});
