/*
 * Runs the message router against a test server and checks where each message leads. Success is
 * read from the mocked `push` of the navigation, failure from the text given to the spied
 * `Toast.info`. Most openings finish only after requests, so the tests wait for the first call of
 * one of these mocks and then check the other. Faults set on the server through `control` stand
 * for missing data, failed rights and unknown modules.
 */
import type { Navigation } from '@/core/Navigation';
import { Toast } from '@/framework/Toast';
import { loadAuthoritys } from '@/services/rights';
import { freshServer } from '../../../server/testServer';
import { type OpenedMessage, openMarkupMessageReply, openMessage } from './messageRouter';

// A second page within 600 ms would be taken for a double tap.
jest.mock('@/core/callOnceInInterval', () => ({ callOnceInInterval: (action: () => unknown) => action() }));

const server = freshServer('owner');
const push = jest.fn();
const navigation = { push, isFocused: () => true } as unknown as Navigation;
const info = jest.spyOn(Toast, 'info').mockReturnValue();

// The rights are loaded before the mocks are cleared, so calls made while loading are not counted.
// Clearing keeps the mocked return value of `Toast.info`.
beforeEach(async () => {
  await loadAuthoritys(1001, 9001);
  jest.clearAllMocks();
});

/**
 * Looks every 10 ms and answers with the arguments of the first call. If the call never comes, the
 * loop goes on until Jest's own time limit fails the test.
 */
const waitFor = async (mock: jest.Mock | jest.SpyInstance) => {
  while (mock.mock.calls.length === 0) await new Promise(done => setTimeout(done, 10));
  return mock.mock.calls[0];
};

/**
 * Both parts must be known for the bill to open: `targetType` as the name of a kind of bill, and
 * the link's `module` as a type of inspection. The cases below break one part at a time.
 */
const bill = { targetType: 'quality', targetId: 9001, link: '{"module":"inspection"}' };
const item = { value: { id: 9001, inspectionType: 'inspection' } };

/** The link of a markup, and the comments that the server has from the start. */
const linkTo = (viewerType: string, containerId: number | undefined, sourceId: number) =>
  JSON.stringify({
    params: { source: 'Domvale_Model_Drawing', viewerType, containerId, sourceId, projectId: 1001 },
  });
const drawn = linkTo('drawn', 3202, 4201);
const integrated = linkTo('integrating.model', 3102, 5);
const markup = { messageType: 'MARK_UP', targetType: 'markup' };
const comment = { messageType: 'MARK_UP', targetType: 'markupComment' };

// The params are matched in part, so a row lists only what matters to it. An id of 0 counts as no
// id and leads to the message itself. The plain text has no `messageType`, which makes it a
// notification, and its link 'null' parses without an error, so no toast is expected.
it.each<[string, OpenedMessage, string, object]>([
  ['a bill', bill, 'QualityDetailPage', { item }],
  ['a bill without an id', { ...bill, targetId: 0 }, 'MessageDetailPage', {}],
  ['a bill of an unknown type', { ...bill, link: '{"module":"other"}' }, 'MessageDetailPage', {}],
  [
    'a plain text',
    { content: '明日停电', link: 'null' },
    'MessageDetailPage',
    { item: { value: expect.objectContaining({ contentShow: '明日停电', beRead: true }) } },
  ],
  [
    'a comment on a drawing',
    { ...comment, targetId: 9002, link: drawn },
    'DocMarkupDetailPage',
    {
      type: 'drawing',
      modelVersionId: 3202,
      fileId: 4201,
      isIntegration: false,
      moduleCode: 'Domvale_Construction_Drawing_For_Mobile',
      markup: expect.objectContaining({ markupId: 9001, state: 0 }),
    },
  ],
  [
    'a comment on an integrated model',
    { ...comment, targetId: 9004, link: integrated },
    'DocMarkupDetailPage',
    { type: 'integration', modelVersionId: 3102, fileId: null, isIntegration: true, sourceId: 5 },
  ],
  [
    'a markup on a drawing',
    { ...markup, targetId: 9002, link: drawn },
    'DocMarkupDetailPage',
    { type: 'drawing', fileId: 4201, markup: expect.objectContaining({ markupId: 9002, state: 1 }) },
  ],
])('opens %s', async (_, message, page, params) => {
  openMessage(navigation, message);
  expect(await waitFor(push)).toEqual([page, expect.objectContaining(params)]);
  expect(push).toHaveBeenCalledTimes(1);
  // `Toast.info` is used for failures alone, so silence here shows that nothing failed on the way.
  expect(info).not.toHaveBeenCalled();
});

// Each row stops at another step: loading the comment, checking the container, loading the file's
// data, finding the building's integration (77 has none) and parsing the link.
it.each<[string, OpenedMessage, string]>([
  ['whose comment is gone', { ...comment, targetId: 9999, link: drawn }, '该评论已被删除'],
  [
    'without a container',
    { ...markup, targetId: 9001, link: linkTo('drawn', undefined, 4201) },
    '暂时不支持消息类型！',
  ],
  ['whose file is gone', { ...markup, targetId: 9001, link: linkTo('drawn', 3202, 9) }, '该文件已被删除'],
  [
    'about a building without a model',
    { ...markup, targetId: 9005, link: linkTo('integrating.model', 3102, 77) },
    '打开失败',
  ],
  ['with a broken link', { ...markup, targetId: 9001, link: '{oops' }, '打开失败'],
])('tells why a message %s cannot be opened', async (_, message, text) => {
  openMessage(navigation, message);
  expect((await waitFor(info))[0]).toBe(text);
  expect(push).not.toHaveBeenCalled();
});

it('tells that a comment is on a kind of file that the app does not know', async () => {
  // The empty `markup` is needed: without it the comment would count as deleted before its kind is
  // looked at.
  const body = { markupComment: { sourceSubtype: 'video' }, markup: {} };
  await server.control('faults', { path: '/tolvex/markups/comments/9002', body });
  openMessage(navigation, { ...comment, targetId: 9002, link: drawn });
  expect((await waitFor(info))[0]).toBe('未知类型，暂不支持打开');
});

// No link means parsing an empty text, which throws. The toast and the page then follow within the
// same call, so there is nothing to wait for.
it('shows a notification without a link after saying that it leads nowhere', () => {
  openMessage(navigation, { content: '明日停电' });
  expect(info.mock.calls[0][0]).toBe('打开失败');
  expect(push.mock.calls[0][0]).toBe('MessageDetailPage');
});

it('says so when the rights for a bill cannot be loaded', async () => {
  // Set after `beforeEach` has loaded the rights, so it is the request made while opening that
  // fails.
  await server.control('faults', { path: '/account/authTargets', status: 500 });
  openMessage(navigation, bill);
  expect((await waitFor(info))[0]).toBe('打开失败');
  expect(push).not.toHaveBeenCalled();
});

it('opens a comment where the server knows nothing of the module that the app would ask for', async () => {
  await server.control('faults', [
    { path: '/account/modules', body: { moduleCodes: ['Domvale_Document_For_Mobile'] } },
    { path: '/account/authTargets', status: 404 },
  ]);
  // Loaded again, because `beforeEach` ran before the server was told to name fewer modules.
  await loadAuthoritys(1001, 9001);
  openMessage(navigation, { ...comment, targetId: 9002, link: drawn });
  expect(await waitFor(push)).toEqual(['DocMarkupDetailPage', expect.objectContaining({ type: 'drawing' })]);
});

it('opens a comment also when nobody knows whether it can be answered', async () => {
  await server.control('faults', { path: '/tolvex/markups/comments/9002/reply/check', status: 500 });
  openMessage(navigation, { ...comment, targetId: 9002, link: drawn });
  // The failed check ends as state 1, where the same comment gets state 0 in the table above.
  expect(await waitFor(push)).toMatchObject(['DocMarkupDetailPage', { markup: { state: 1 } }]);
});

it('marks a push message as read', async () => {
  // The `messageId` is what makes the router send the read request; `bill` alone has none.
  openMessage(navigation, { ...bill, messageId: 9003 });
  await waitFor(push);
  const log: { path: string }[] = await server.control('log');
  expect(log.map(({ path }) => path)).toContain('/message/messages/9003/read');
});

it('opens the editor for an answer to whoever wrote', async () => {
  openMarkupMessageReply(navigation, { ...comment, targetId: 9002, link: drawn });
  const [page, params] = await waitFor(push);
  expect(page).toBe('DocMarkupEditCommentPage');
  // The answer is put together from two sources: `modelVersionId` and the addressee 501 come from
  // the loaded comment, `sourceId` and `sourceSubtype` from the link.
  expect(params).toMatchObject({
    markupCommentId: 9002,
    atUsers: [{ userId: 501 }],
    modelInfo: { modelVersionId: 3202, sourceId: 4201, sourceSubtype: 'drawn' },
  });
});

it('opens no editor for a markup that is closed', async () => {
  // For a markup its own `closed` flag decides, without the reply check that comments go through.
  openMarkupMessageReply(navigation, { ...markup, targetId: 9003, link: linkTo('model', 3102, 4101) });
  expect((await waitFor(info))[0]).toBe('该批注已经关闭，不能回复');
});
