/*
 * Lists, counts and marks as read the messages of the caller. Every call starts from messagesOf,
 * which applies the tenant, the project, the receiver and the filters of the query, so a message
 * of somebody else can be neither shown nor marked.
 */
import type { Message } from '../messages';
import type { Stored } from '../records';
import { refuse } from '../refuse';
import { type Call, type Router, toPage } from '../routing';

/** The caller's own messages, of one project where the query names it. */
const messagesOf = ({ records, caller, query }: Call): Stored<Message>[] => {
  const project = query.get('deptId');
  if (project && !caller.projectIds.includes(Number(project))) refuse(403, '您没有该项目的权限');
  const isRead = query.get('isRead');
  const messageType = query.get('messageType');
  // A message without a receiverId passes for every caller in the tenant. Without isRead both
  // kinds pass; 'true' keeps the read ones and other text the unread ones.
  return records
    .of<Message>('messages')
    .list({ tenantId: caller.tenantId, projectId: project ? Number(project) : undefined })
    .filter(({ receiverId = caller.id }) => receiverId === caller.id)
    .filter(({ beRead }) => !isRead || beRead === (isRead === 'true'))
    .filter(message => !messageType || message.messageType === messageType);
};

const markRead = ({ records }: Call, messages: Stored<Message>[]) => {
  for (const { id } of messages) records.of<Message>('messages').update(id, { beRead: true });
};

export const messageRoutes = ({ get, put }: Router): void => {
  get('/message/messages', call => {
    const keywords = call.query.get('keywords') ?? '';
    // Sorting comes before the cut into pages, so page one holds the newest messages.
    return toPage(
      messagesOf(call)
        .filter(({ content }) => content.includes(keywords))
        .sort((one, other) => other.sendTime - one.sendTime),
      call.query,
    );
  });

  get('/message/messages/summary', call => {
    const counts = new Map<string, number>();
    for (const { messageType } of messagesOf(call)) {
      counts.set(messageType, (counts.get(messageType) ?? 0) + 1);
    }
    return [...counts].map(([messageType, count]) => ({ messageType, count }));
  });

  put('/message/messages/allRead', call => {
    const ids = call.query.getAll('ids').map(Number);
    // With both a type and a project in the query, messagesOf has already narrowed the list to
    // them and all of it is marked. Otherwise only the named ids are.
    const isForAll = call.query.has('messageType') && call.query.has('deptId');
    markRead(
      call,
      messagesOf(call).filter(({ id }) => isForAll || ids.includes(id)),
    );
  });

  put('/message/messages/:message/read', call => {
    const message = messagesOf(call).find(({ id }) => id === Number(call.params.message));
    markRead(call, [message ?? refuse(404, '消息不存在')]);
  });
};
