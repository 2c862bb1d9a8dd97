import { toQuery } from '@/core/toQuery';
import type { Id } from '@/core/types';
import { MESSAGE_TYPE_NOTIFICATION } from '@/framework/constants';
import { requestList, requestPage } from './requestList';
import { sendJSON } from './sendJSON';

export interface MessageRecord {
  id: Id;
  messageType?: string;
  /** Of a notification the JSON text of its kind and text, else the text itself. */
  content?: string;
  sendTime?: number;
  creatorId?: Id;
  creatorName?: string;
  beRead: boolean;
  /** What the message opens. */
  targetId?: Id;
  targetType?: string;
  link?: string;
}

export interface MessageFilter {
  size?: number;
  /** Left out for the read and the unread. */
  isRead?: boolean;
  sort?: string;
  keywords?: string;
}

const allRead = (query: string) => sendJSON('PUT', `/message/messages/allRead?${query}`);

export const messageMessages = (
  projectId: Id,
  page = 0,
  messageType = MESSAGE_TYPE_NOTIFICATION,
  { size = 10, isRead, sort, keywords }: MessageFilter = {},
) => {
  const query = toQuery({ deptId: projectId, messageType, page, size, isRead, sort, keywords });
  return requestPage<MessageRecord>(`/message/messages/${query.replace('?', '?&')}`);
};

export const messageAllRead = (projectId: Id, messageType = MESSAGE_TYPE_NOTIFICATION) =>
  allRead(`messageType=${messageType}&deptId=${projectId}`);

export const messageBatchRead = (ids: Id[] = []) => allRead(ids.map(id => `ids=${id}`).join('&'));

export const messageRead = (id: Id) => sendJSON('PUT', `/message/messages/${id}/read`);

/** How many messages there are of each type. */
export const messageSummary = (projectId: Id, isRead?: boolean) =>
  requestList<{ messageType: string; count?: number }>(
    `/message/messages/summary?deptId=${projectId}&${isRead === undefined ? '' : `isRead=${isRead}`}`,
  );
