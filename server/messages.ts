import type { Membership } from './auth';
import type { Fields, Records, Scope } from './records';

export type MessageType = 'NOTIFICATION' | 'MARK_UP' | 'SUBSCRIBE' | 'QUESTION';

export interface Message {
  /** The user's id within the tenant; a message without one is for everybody. */
  receiverId?: number;
  messageType: MessageType;
  content: string;
  sendTime: number;
  creatorId: number;
  creatorName: string;
  beRead: boolean;
  targetId?: number;
  targetType?: string;
  link?: string;
}

export interface MessageText {
  messageType: MessageType;
  /** What kind of news it is, such as "整改通知"; only of notifications. */
  title?: string;
  text: string;
  /** The record that the message opens. */
  targetId?: number;
  targetType?: 'quality' | 'safety' | 'measurement' | 'markup' | 'markupComment';
  link?: Fields;
  sendTime?: number;
}

/** Puts a message into the message centres of people in a project; who has left it could not open its record. */
export const sendMessage = (
  records: Records,
  scope: Scope,
  sender: { id: number; name: string },
  receiverIds: number[],
  { messageType, title = '', text, targetId, targetType, link, sendTime = Date.now() }: MessageText,
): void => {
  const isNotification = messageType === 'NOTIFICATION';
  const receivers = records
    .of<Membership>('memberships')
    .list()
    .filter(
      ({ id, projectIds }) =>
        projectIds.includes(scope.projectId as number) && id !== sender.id && receiverIds.includes(id),
    );
  for (const { id: receiverId } of receivers) {
    records.of<Message>('messages').insert(
      {
        receiverId,
        messageType,
        content: isNotification ? JSON.stringify({ messageType: title, messageContent: text }) : text,
        sendTime,
        creatorId: sender.id,
        creatorName: sender.name,
        beRead: false,
        targetId,
        targetType,
        link: link && JSON.stringify(link),
      },
      scope,
    );
  }
};
