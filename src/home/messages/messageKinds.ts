import { MESSAGE_TYPE_MARK_UP, MESSAGE_TYPE_NOTIFICATION } from '@/framework/constants';
import type { ShownMessage } from '@/services/messages';
import type { IconName } from '@/ui/icons/icons';

export interface MessageKind {
  messageType: string;
  title: string;
  icon: IconName;
  page: RouteName;
  /** Where the number of unread messages is stored. */
  count: 'markupCount' | 'noticeCount';
  /** Heads a message: who wrote it, or what kind of news it is. */
  headOf(message: ShownMessage): string;
}

export const MARKUP_MESSAGES: MessageKind = {
  messageType: MESSAGE_TYPE_MARK_UP,
  title: '沟通消息',
  icon: 'icon_message_gou_tong',
  page: 'MarkupMessagePage',
  count: 'markupCount',
  headOf: ({ messageSenderShow }) => messageSenderShow,
};

export const NOTIFICATIONS: MessageKind = {
  messageType: MESSAGE_TYPE_NOTIFICATION,
  title: '系统消息',
  icon: 'icon_message_tong_zhi',
  page: 'NotificationMessagePage',
  count: 'noticeCount',
  headOf: ({ messageTypeShow }) => messageTypeShow || '系统',
};

export const kindOf = ({ messageType }: ShownMessage): MessageKind =>
  messageType === MESSAGE_TYPE_MARK_UP ? MARKUP_MESSAGES : NOTIFICATIONS;
