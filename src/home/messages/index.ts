/*
 * Maps the name of each message page to a function that returns its component, so the component is
 * looked up only when asked for.
 */
import { MarkupMessagePage } from './MarkupMessagePage';
import { MessageCenterPage } from './MessageCenterPage';
import { MessageDetailPage } from './MessageDetailPage';
import { NotificationMessagePage } from './NotificationMessagePage';

export const messagePages = {
  MarkupMessagePage: () => MarkupMessagePage,
  MessageCenterPage: () => MessageCenterPage,
  MessageDetailPage: () => MessageDetailPage,
  NotificationMessagePage: () => NotificationMessagePage,
};
