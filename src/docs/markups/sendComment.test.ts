/*
 * Checks that a comment stands on the server once, however its first sending ended. The cases run
 * against servers that know repeat keys, ignore them or answer with a bare id. Faults make the
 * first request fail before or after it was stored, and the same attempt is then used to send
 * again. Afterwards the comments are listed and compared with those from before. The last table
 * checks which module name goes out.
 */
import { getModelMarkupComments } from '@/api/markups';
import { Attempt } from '@/forms/Attempt';
import { freshServer } from '../../../server/testServer';
import { sendComment } from './sendComment';

const server = freshServer('supervisor');

const PLACE = { modelVersionId: 3202, fileId: 4201 };
const MARKUP = 9001;

/**
 * Reads from the server through the plain API, so the count doesn't depend on what sending
 * reports.
 */
const listComments = async () =>
  (await getModelMarkupComments(PLACE.modelVersionId, PLACE.fileId, MARKUP)).data?.content ?? [];

/**
 * With a comment to answer, the target leaves out the markup's id and the answered comment's id
 * goes with the text.
 */
const send = (content: string, attempt: Attempt, markupCommentId?: number) => {
  const target = markupCommentId ? PLACE : { ...PLACE, markupId: MARKUP };
  return sendComment(target, { content, receiverIds: [502], markupCommentId }, attempt);
};

/**
 * The server stores the comment and then answers 502, so the sender can't tell that it arrived.
 */
const ARRIVED = { status: 502, afterStore: true };

describe.each([
  ['knows repeat keys', {}],
  ['ignores them', { ignoresRepeatKeys: true }],
  ['answers no more than an id', { isPlain: true }],
])('where the server %s', (_name, settings) => {
  beforeEach(() => server.control('settings', settings));

  it('is sent once', async () => {
    const before = await listComments();
    expect((await send('请复核 A & B', new Attempt())).record).toMatchObject({ content: '请复核 A & B' });
    expect(await listComments()).toHaveLength(before.length + 1);
    // Sending that succeeds at once must not delete anything on the way.
    expect(await server.control('log')).not.toContainEqual(expect.objectContaining({ method: 'DELETE' }));
  });

  it.each([
    ['as it was', ARRIVED, '请复核', false],
    ['corrected', ARRIVED, '请复核墙体', false],
    ['as it was, when the first had not arrived', { drop: true }, '请复核', false],
    ['corrected, as an answer to another comment', ARRIVED, '请复核墙体', true],
  ])('stands there once after a lost answer: sent again %s', async (_, fault, text, isReply) => {
    const before = await listComments();
    const answered = isReply ? Number(before[0].commentId) : undefined;
    const path = isReply ? '/tolvex/markups/comments' : '/tolvex/doc/containers';
    // Only the first POST is hit, so the second sending meets a working server.
    await server.control('faults', { ...fault, path, method: 'POST', times: 1 });
    // Both sendings share this attempt, which is what ties the second to the first.
    const attempt = new Attempt();
    await expect(send('请复核', attempt, answered)).rejects.toThrow();
    expect(await send(text, attempt, answered)).toMatchObject({
      record: { content: text },
      hasOldContent: false,
    });
    // New comments stand in front: with 2 before and 3 now, slice(0, -2) leaves the 1 added. This
    // needs at least one comment beforehand, since slice(0, -0) is empty.
    const added = (await listComments()).slice(0, -before.length);
    expect(added.map(({ content }) => content)).toEqual([text]);
  });
});

it('is sent once to a server that writes a text down in its own way', async () => {
  const before = await listComments();
  // The comment is stored, but the answer spells the ampersand differently from what was sent.
  // That must not be taken for old content.
  const answer = { status: 200, body: { id: 1, content: 'A &amp; B' }, afterStore: true };
  await server.control('faults', { ...answer, path: '/tolvex/doc/containers', method: 'POST' });
  expect(await send('A & B', new Attempt())).toMatchObject({ hasOldContent: false });
  expect(await listComments()).toHaveLength(before.length + 1);
});

// Module code and kind together decide the name: the first two rows share the kind and differ by
// module, the last three share the module and differ by kind.
it.each([
  ['Domvale_Construction_Drawing_For_Mobile', 'model', 'Domvale_Model_Drawing'],
  ['Other_Module', 'model', 'Domvale_Model_Document'],
  ['Other_Module', 'drawn', 'Domvale_Model_Drawing'],
  ['Other_Module', 'doc.drawn', 'Domvale_Document'],
])('names the module %s of a file of the kind %s as %s', async (moduleCode, sourceSubtype, expected) => {
  const target = { ...PLACE, markupId: MARKUP, moduleCode, sourceSubtype };
  await sendComment(target, { content: '请复核', receiverIds: [] }, new Attempt());
  const log: { method: string; body: unknown }[] = await server.control('log');
  // Takes the latest POST, as the log may hold earlier ones.
  expect(log.findLast(({ method }) => method === 'POST')?.body).toMatchObject({ moduleCode: expected });
});
