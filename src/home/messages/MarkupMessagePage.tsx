/*
 * Binds the shared message list to the markup kind and passes the page's navigation on to the
 * router functions. Because it gives onReply, the cards here have a reply button beside the way to
 * the details.
 */
import type { Navigation } from '@/core/Navigation';
import { MessageListView } from './MessageListView';
import { MARKUP_MESSAGES } from './messageKinds';
import { openMarkupMessageDetail, openMarkupMessageReply } from './messageRouter';

/** What others wrote to the user about drawings, models and documents. */
export const MarkupMessagePage = ({ navigation }: { navigation: Navigation }) => (
  <MessageListView
    navigation={navigation}
    kind={MARKUP_MESSAGES}
    onOpen={message => openMarkupMessageDetail(navigation, message)}
    onReply={message => openMarkupMessageReply(navigation, message)}
  />
);

MarkupMessagePage.navigationOptions = { title: MARKUP_MESSAGES.title };
