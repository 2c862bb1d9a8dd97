import { getModelMarkupComments } from '@/api/markups';
import { Attempt } from '@/forms/Attempt';
import { freshServer } from '../../../server/testServer';
import { sendComment } from './sendComment';

const server = freshServer('supervisor');

const PLACE = { modelVersionId: 3202, fileId: 4201 };
const MARKUP = 9001;

const listComments = async () =>
  (await getModelMarkupComments(PLACE.modelVersionId, PLACE.fileId, MARKUP)).data?.content ?? [];

const send = (content: string, attempt: Attempt, markupCommentId?: number) => {
  const target = markupCommentId ? PLACE : { ...PLACE, markupId: MARKUP };
  return sendComment(target, { content, receiverIds: [502], markupCommentId }, attempt);
};

const ARRIVED = { status: 502, afterStore: true };

describe.each([false, true])('where the server ignores repeat keys: %s', ignoresRepeatKeys => {
  beforeEach(() => server.control('settings', { ignoresRepeatKeys }));

  it.each([
    ['as it was', ARRIVED, '请复核', false],
    ['corrected', ARRIVED, '请复核墙体', false],
    ['as it was, when the first had not arrived', { drop: true }, '请复核', false],
    ['corrected, as an answer to another comment', ARRIVED, '请复核墙体', true],
  ])('stands there once after a lost answer: sent again %s', async (_, fault, text, isReply) => {
    const before = await listComments();
    const answered = isReply ? Number(before[0].commentId) : undefined;
    const path = isReply ? '/tolvex/markups/comments' : '/tolvex/doc/containers';
    await server.control('faults', { ...fault, path, method: 'POST', times: 1 });
    const attempt = new Attempt();
    await expect(send('请复核', attempt, answered)).rejects.toThrow();
    expect(await send(text, attempt, answered)).toMatchObject({
      record: { content: text },
      hasOldContent: false,
    });
    const added = (await listComments()).slice(0, -before.length);
    expect(added.map(({ content }) => content)).toEqual([text]);
  });
});
