/*
 * Checks the texts, counts and stored numbers of messages against a test server. Direct API calls
 * supply figures to compare with, and faults set on the server supply odd contents, errors and
 * delays. `MessageTask` keeps an instance between calls, so each test begins by clearing it.
 */
import {
  messageMessages as listMessages,
  messageAllRead,
  messageBatchRead,
  messageRead,
} from '@/api/messages';
import { storage } from '@/core/storage';
import { freshServer } from '../../server/testServer';
import { MessageTask, messageMessages, messageSummary } from './messages';

const server = freshServer('supervisor');
const PROJECT = 1001;

beforeEach(() => MessageTask.clearInstance());

/**
 * Resolves with what the callback gets. If the callback is not called this waits on, so the last
 * test passes its own.
 */
const update = () => new Promise(done => MessageTask.taskInstance('message').updateMessage(done));

it('shows the texts of both kinds of messages', async () => {
  const [notice] = (await messageMessages(PROJECT)).data.content;
  expect(notice).toMatchObject({
    messageTypeShow: '复查通知',
    contentShow: '质量问题已整改，请复查。',
    messageSenderShow: '施工甲',
  });
  const [mention] = (await messageMessages(PROJECT, 0, 'MARK_UP')).data.content;
  expect(mention).toMatchObject({ messageTypeShow: '', contentShow: mention.content });
});

// Text that is no JSON is shown as it stands, JSON without an object shows nothing, and a content
// that is itself an object is shown as JSON.
it.each([
  ['{oops', '', '{oops'],
  ['5', '', ''],
  ['null', '', ''],
  [undefined, '', ''],
  ['{"messageType":"停电","messageContent":{"day":3}}', '停电', '{"day":3}'],
])('shows a notification with the content %s', async (content, messageTypeShow, contentShow) => {
  await server.control('faults', {
    path: '/message/messages',
    body: { content: [{ id: 1, content }], last: true },
  });
  const { data } = await messageMessages(PROJECT);
  expect(data.content[0]).toMatchObject({ messageTypeShow, contentShow, messageSenderShow: '系统' });
});

it('counts down as messages are read', async () => {
  const unread = (await listMessages(PROJECT, 0, 'NOTIFICATION', { isRead: false })).data;
  const before = await messageSummary(PROJECT);
  expect(before).toEqual({ NOTIFICATION: unread.totalElements, MARK_UP: 2, SUBSCRIBE: 0, QUESTION: 0 });
  await messageRead(unread.content[0].id);
  // An empty batch changes nothing: the count falls by the one message read above.
  await messageBatchRead([]);
  expect((await messageSummary(PROJECT)).NOTIFICATION).toBe(before.NOTIFICATION - 1);
  await messageAllRead(PROJECT, 'MARK_UP');
  expect((await messageSummary(PROJECT)).MARK_UP).toBe(0);
});

it('stores the numbers of unread messages and keeps them when the server fails', async () => {
  const { NOTIFICATION: noticeCount, MARK_UP: markupCount } = await messageSummary(PROJECT);
  expect(await update()).toEqual({ noticeCount, markupCount });
  await messageAllRead(PROJECT);
  // Fails once: the first update repeats the old numbers, the second gets the new ones.
  await server.control('faults', { path: '/message/messages/summary', status: 500, times: 1 });
  expect(await update()).toEqual({ noticeCount, markupCount });
  expect(await update()).toEqual({ noticeCount: 0, markupCount });
});

it('drops the answer for a project that the user has left', async () => {
  // The delay leaves time to change the project while the request runs.
  await server.control('faults', { path: '/message/messages/summary', delayMs: 100, times: 1 });
  const callback = jest.fn();
  const task = MessageTask.taskInstance('message');
  const running = task.updateMessage(callback);
  storage.saveProject(1002, '');
  // Without a name the existing task is returned; with one, the changed project leads to a new
  // task.
  expect(MessageTask.taskInstance()).toBe(task);
  expect(MessageTask.taskInstance('message')).not.toBe(task);
  await running;
  expect(callback).not.toHaveBeenCalled();
  // The late answer is not stored either, or the new project would show the old one's numbers.
  expect(storage.getMessageNumberInfo()).toEqual({});
});
