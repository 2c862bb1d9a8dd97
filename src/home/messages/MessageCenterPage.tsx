/*
 * Lists the kinds of messages with their unread counts and opens the page of the one pressed. The
 * counts live in storage and not in the state of the component, so it has to redraw itself after
 * they may have changed: on focus and after marking all as read.
 */
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { BarItems } from '@/ui/bars/BarItems';
import { MessageEntryRow } from './MessageEntryRow';
import { MARKUP_MESSAGES, NOTIFICATIONS } from './messageKinds';
import { clearCount, markAllRead } from './readMessages';

const KINDS = [MARKUP_MESSAGES, NOTIFICATIONS];

interface Props {
  navigation: Navigation;
}

/** The two lists of messages, each with the number of those unread. */
export class MessageCenterPage extends Component<Props> {
  static navigationOptions = { title: '消息中心' };

  private stopListening: (() => void) | null = null;

  componentDidMount() {
    const { navigation } = this.props;
    navigation.setOptions({
      headerRight: () => <BarItems.RightBarItem text="全部已读" onPress={this.readAll} />,
    });
    // Coming back from a list doesn't mount this page again, so without this the old counts would
    // stay. The returned function ends the listening on unmount.
    this.stopListening = navigation.addListener('focus', () => this.forceUpdate());
  }

  componentWillUnmount() {
    this.stopListening?.();
  }

  private readAll = async () => {
    // Held from before the requests, since the current project can change while they run.
    const project = storage.loadProject();
    Toast.loading('正在执行...');
    // Both kinds are marked at the same time, and each clears its own count, so one that answers
    // 'failed' doesn't keep the other from being cleared.
    const outcomes = await Promise.all(
      KINDS.map(async ({ messageType }) => {
        const outcome = await markAllRead(project, messageType);
        // The count in storage is cleared only if the project is still the one that was marked.
        if (outcome === 'done' && project === storage.loadProject()) clearCount(messageType);
        return outcome;
      }),
    );
    // One failure out of the two is enough for the failure message.
    if (outcomes.includes('failed')) Toast.info('失败', 2);
    else Toast.info('成功', 1);
    this.forceUpdate();
  };

  render() {
    const counts = storage.getMessageNumberInfo();
    return (
      <View style={styles.page}>
        {KINDS.map(({ title, icon, page, count }) => (
          <MessageEntryRow
            key={page}
            icon={icon}
            title={title}
            count={counts[count] ?? 0}
            onPress={() => storage.pushNext(this.props.navigation, page)}
          />
        ))}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, paddingTop: 2, backgroundColor: AppTheme.pageColor },
});
