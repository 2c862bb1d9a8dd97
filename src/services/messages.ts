import * as api from '@/api/messages';
import type { Answer } from '@/core/http';
import { storage } from '@/core/storage';
import type { Id, MessageNumberInfo, PageResult } from '@/core/types';
import {
  MESSAGE_TYPE_MARK_UP,
  MESSAGE_TYPE_NOTIFICATION,
  MESSAGE_TYPE_QUESTION,
  MESSAGE_TYPE_SUBSCRIBE,
} from '@/framework/constants';
import { hex_md5 } from '@/framework/digest';
import { formatUnixtimestampMessage } from '@/framework/formatTime';

/** A message with the texts that a list shows. */
export interface ShownMessage extends api.MessageRecord {
  messageTypeShow: string;
  messageTimeShow: string;
  contentShow: string;
  messageSenderId: Id;
  messageSenderShow: string;
}

export type MessageTypeCounts = Record<string, number>;

const readNotification = (content: string): { messageType?: unknown; messageContent?: unknown } => {
  try {
    return JSON.parse(content) ?? {};
  } catch {
    return { messageContent: content };
  }
};

/** Whoever writes a notice may put a whole record where a list draws a text. */
const toText = (value: unknown): string => (typeof value === 'string' ? value : JSON.stringify(value));

export const toShown = (message: api.MessageRecord): ShownMessage => {
  const content = message.content ?? '{}';
  const isNotification = (message.messageType ?? MESSAGE_TYPE_NOTIFICATION) === MESSAGE_TYPE_NOTIFICATION;
  const text = isNotification ? readNotification(content) : { messageContent: content };
  return {
    ...message,
    messageTypeShow: toText(text.messageType ?? ''),
    messageTimeShow: formatUnixtimestampMessage(message.sendTime ?? 0),
    contentShow: toText(text.messageContent ?? ''),
    messageSenderId: message.creatorId ?? 0,
    messageSenderShow: message.creatorName ?? '系统',
  };
};

export const messageMessages = async (
  ...query: Parameters<typeof api.messageMessages>
): Promise<Answer<PageResult<ShownMessage>>> => {
  const { data } = await api.messageMessages(...query);
  return { data: { ...data, content: (data?.content ?? []).map(toShown) } };
};

/** Of the unread messages, unless the read ones are asked for. */
export const messageSummary = async (projectId: Id, isRead = false): Promise<MessageTypeCounts> => {
  const counts: MessageTypeCounts = {
    [MESSAGE_TYPE_NOTIFICATION]: 0,
    [MESSAGE_TYPE_MARK_UP]: 0,
    [MESSAGE_TYPE_SUBSCRIBE]: 0,
    [MESSAGE_TYPE_QUESTION]: 0,
  };
  for (const { messageType, count } of (await api.messageSummary(projectId, isRead)).data ?? []) {
    if (messageType) counts[messageType] = count ?? 0;
  }
  return counts;
};

/** Keeps the numbers of unread messages that the home page shows. */
export class MessageTask {
  private static messageTask: MessageTask | null = null;
  private lastUpdate = 0;
  private updatesStopped = 0;

  constructor(private key: string) {}

  static taskKey(suffix = 'klvMessageTask'): string {
    const scope = [storage.getUserId(), storage.loadTenant(), storage.loadProject(), 'messageTask'].join('-');
    return hex_md5(scope) + suffix;
  }

  /** The one task; another user, tenant or project gets a new one, and the old one falls silent. */
  static taskInstance(suffix?: string): MessageTask {
    const key = MessageTask.taskKey(suffix);
    const known = MessageTask.messageTask;
    if (known && (!suffix || known.key === key)) return known;
    known?.stopTask();
    MessageTask.messageTask = new MessageTask(key);
    return MessageTask.messageTask;
  }

  static clearInstance(): void {
    MessageTask.messageTask?.stopTask();
    MessageTask.messageTask = null;
  }

  /** Calls back with the stored numbers when the server cannot be asked. */
  async updateMessage(callback?: (info: MessageNumberInfo) => void): Promise<void> {
    this.lastUpdate += 1;
    const update = this.lastUpdate;
    const project = storage.loadProject();
    const counts = await messageSummary(project).catch(() => null);
    if (update <= this.updatesStopped || project !== storage.loadProject()) return;
    if (counts && update === this.lastUpdate) {
      storage.saveMessageNumberInfo({
        noticeCount: counts[MESSAGE_TYPE_NOTIFICATION],
        markupCount: counts[MESSAGE_TYPE_MARK_UP],
      });
    }
    const { noticeCount = 0, markupCount = 0 } = storage.getMessageNumberInfo();
    callback?.({ noticeCount, markupCount });
  }

  /** Answers still on their way are dropped. */
  stopTask(): void {
    this.updatesStopped = this.lastUpdate;
  }
}
