/*
 * Fills the message boxes of the first project from two sources: a table of notices, and the
 * comments on markups, whose mentions are sent on by tellMentioned. The markups must be seeded
 * before this runs, or there are no comments to go through. A last pass marks the older notices as
 * read.
 */
import type { Markup, MarkupComment } from '../documents/Markup';
import { tellMentioned } from '../documents/mentions';
import { type Message, type MessageText, sendMessage } from '../messages';
import type { Records, Scope } from '../records';
import { FIRST_PROJECT, TENANT } from './people';

const HOUR_MS = 3_600_000;
const SUPERVISOR = { id: 501, name: '监理甲' };
const CONTRACTOR = { id: 502, name: '施工甲' };
const OWNER = { id: 504, name: '业主甲' };

type Notice = [
  from: typeof OWNER,
  to: typeof OWNER,
  title: string,
  text: string,
  targetType: MessageText['targetType'],
  targetId: number,
];

/** Newest first. */
const notices: Notice[] = [
  [SUPERVISOR, CONTRACTOR, '整改通知', '您有一张质量整改单待处理。', 'quality', 9002],
  [OWNER, CONTRACTOR, '整改通知', '您有一张安全整改单待处理。', 'safety', 9008],
  [CONTRACTOR, SUPERVISOR, '复查通知', '质量问题已整改，请复查。', 'quality', 9001],
  [CONTRACTOR, SUPERVISOR, '复查通知', '安全隐患已整改，请复查。', 'safety', 9001],
  [OWNER, SUPERVISOR, '抄送通知', '业主甲抄送给您一张实测实量单。', 'measurement', 9008],
  [SUPERVISOR, OWNER, '抄送通知', '监理甲抄送给您一张质量检查单。', 'quality', 9001],
];

export const seedMessages = (records: Records): void => {
  const scope: Scope = { tenantId: TENANT, projectId: FIRST_PROJECT };
  for (const [index, [from, to, title, text, targetType, targetId]] of notices.entries()) {
    // The notices are five hours apart, starting ten hours back: 10, 15, 20, 25, 30 and 35.
    sendMessage(records, scope, from, [to.id], {
      messageType: 'NOTIFICATION',
      title,
      text,
      link: { module: 'inspection' },
      targetType,
      targetId,
      sendTime: Date.now() - (index + 2) * 5 * HOUR_MS,
    });
  }
  for (const comment of records.of<MarkupComment>('markupComments').list()) {
    const markup = records.of<Markup>('markups').get(comment.markupId);
    // A comment whose markup is not found is passed over.
    if (markup) tellMentioned(records, markup, comment);
  }
  for (const { id, messageType, sendTime } of records.of<Message>('messages').list(scope)) {
    // Of the six notices, the last three are more than a day old and count as read. Messages of
    // another type stay unread, however old.
    const isOld = messageType === 'NOTIFICATION' && sendTime < Date.now() - 24 * HOUR_MS;
    if (isOld) records.of<Message>('messages').update(id, { beRead: true });
  }
};
