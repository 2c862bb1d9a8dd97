import type { Navigation } from '@/core/Navigation';
import { MessageListView } from './MessageListView';
import { NOTIFICATIONS } from './messageKinds';
import { openMessage } from './messageRouter';

/** What the system tells the user, mostly about bills that wait for him. */
export const NotificationMessagePage = ({ navigation }: { navigation: Navigation }) => (
  <MessageListView
    navigation={navigation}
    kind={NOTIFICATIONS}
    onOpen={message => openMessage(navigation, message)}
  />
);

NotificationMessagePage.navigationOptions = { title: NOTIFICATIONS.title };
