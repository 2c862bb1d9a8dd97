/*
 * Checks the markup service against a test server, and above all that the lists, comments and
 * pictures kept on the phone follow what happens online. The service writes those copies without
 * waiting for them, so the cases poll with until instead of reading once. Offline reads switch
 * storage.setOfflineState to false and back to true, because the remaining steps need the server.
 */
import type { RequestError } from '@/core/http';
import { storage } from '@/core/storage';
import { MarkupOfflineStore } from '@/offline/MarkupOfflineStore';
import { files } from '@/platform/files';
import { platform } from '@/platform/platform';
import { freshServer } from '../../server/testServer';
import {
  addIntegrationModelMarkupComment,
  addMarkupCommentReply,
  addModelMarkupComment,
  closeModelMarkup,
  deleteModelMarkup,
  deleteModelMarkupComment,
  docMarkupCommentUserSearch,
  getIntegrationModelMarkups,
  getMarkupCommentDetail,
  getModelMarkupComments,
  getModelMarkupScreenUrl,
  getModelMarkups,
  markupCommentCheck,
} from './markupService';

const server = freshServer('supervisor');
const DRAWINGS = 3202;
const PLAN = 4201;
const ME = 501;

// One case turns the platform into the web build, which keeps nothing; the others depend on
// android.
afterEach(() => {
  platform.os = 'android';
});

/**
 * Asks up to 100 times with 10 ms between, then once more for the verdict. A state that never
 * comes thus fails as an expectation and not as a timeout.
 */
const until = async (isReached: () => Promise<boolean>) => {
  for (let tries = 0; tries < 100 && !(await isReached()); tries += 1)
    await new Promise(done => setTimeout(done, 10));
  expect(await isReached()).toBe(true);
};

/**
 * Turns a request into a value that can be compared: null if it went through, otherwise the
 * status, or undefined if the error carries no response.
 */
const refusal = (request: Promise<unknown>) =>
  request.then(
    () => null,
    (error: RequestError) => error.response?.status,
  );

/**
 * Cuts each markup down to what the cases compare: two characters of the description, the comment
 * count and whether it is closed. A missing list becomes undefined.
 */
const counts = (list: { description: string; commentCount: number; closed: boolean }[] | null) =>
  list?.map(({ description, commentCount, closed }) => [description.slice(0, 2), commentCount, closed]);

/**
 * All markups, those the user made, and those that mention him. The results below keep this order.
 */
const MINE = [{}, { creatorId: ME }, { receiverId: ME }];

/** What the list page asks for, until it is kept. */
const keepLists = async () => {
  const lists = await Promise.all(MINE.map(filter => getModelMarkups(DRAWINGS, PLAN, filter)));
  // As JSON a list that is not kept reads null, so it cannot pass for an empty one and the polling
  // goes on.
  await until(async () => JSON.stringify(await readOffline()) === JSON.stringify(lists.map(counts)));
};

const readOffline = async () => {
  storage.setOfflineState(false);
  const lists = [];
  // One by one, as all three reads have to be over before the network mode is restored.
  for (const owner of MINE) {
    // Not kept is not the same as none.
    lists.push(counts(await getModelMarkups(DRAWINGS, PLAN, owner).catch(() => null)));
  }
  storage.setOfflineState(true);
  return lists;
};

it('lists all markups, the own ones and those that mention the user, also without a network', async () => {
  expect(await readOffline()).toEqual([undefined, undefined, undefined]);
  await keepLists();
  const [entrance, wall] = [
    ['入口', 1, false],
    ['卫生', 2, false],
  ];
  // The user made 卫生 and is mentioned in 入口, so each filter finds one of the two.
  expect(await readOffline()).toEqual([[entrance, wall], [wall], [entrance]]);
});

it('carries comments, closing and deletion over to the kept lists', async () => {
  await keepLists();
  // The markup 卫生 with its 2 comments: two more and one withdrawn make the 3 expected below.
  const [own] = await getModelMarkups(DRAWINGS, PLAN, { creatorId: ME });
  const text = { content: '@业主甲 一', receiverIds: [504] };
  const first = await addModelMarkupComment(DRAWINGS, PLAN, own.markupId, text);
  const second = await addModelMarkupComment(DRAWINGS, PLAN, own.markupId, { content: '二' });
  await deleteModelMarkupComment(DRAWINGS, PLAN, own.markupId, first?.id ?? 0);
  await closeModelMarkup(DRAWINGS, PLAN, own.markupId);
  const { content } = await getModelMarkupComments(DRAWINGS, PLAN, own.markupId, 0, 15);
  expect(content.map(comment => comment.commentId)).toContain(second?.id);
  const online = counts(await getModelMarkups(DRAWINGS, PLAN, { creatorId: ME }));
  expect(online).toEqual([['卫生', 3, true]]);
  await until(async () => JSON.stringify((await readOffline())[1]) === JSON.stringify(online));
  // A closed markup takes no further comment.
  expect(await refusal(addModelMarkupComment(DRAWINGS, PLAN, own.markupId, { content: 'x' }))).toBe(400);

  await deleteModelMarkup(DRAWINGS, PLAN, own.markupId);
  // No list is loaded after the deletion, so these lengths come from the change to the kept lists
  // alone: all markups fall from 2 to 1, the own ones from 1 to 0, and the one that mentions the
  // user stays.
  await until(async () => JSON.stringify((await readOffline()).map(list => list?.length)) === '[1,0,1]');
});

it('lets only the creator close, delete or withdraw', async () => {
  // The first markup of the whole list is 入口, which somebody else made, as was its first comment.
  const [others] = await getModelMarkups(DRAWINGS, PLAN);
  const { content } = await getModelMarkupComments(DRAWINGS, PLAN, others.markupId, 0, 15);
  const requests = [
    closeModelMarkup(DRAWINGS, PLAN, others.markupId),
    deleteModelMarkup(DRAWINGS, PLAN, others.markupId),
    deleteModelMarkupComment(DRAWINGS, PLAN, others.markupId, content[0].commentId),
  ];
  expect(await Promise.all(requests.map(refusal))).toEqual([403, 403, 403]);
});

it('answers a comment from a message until the comment is gone', async () => {
  const [building] = await getIntegrationModelMarkups(3102, 5);
  const comment = await addIntegrationModelMarkupComment(3102, 5, building.markupId, { content: '请看' });
  const markupCommentId = comment?.id ?? 0;
  await markupCommentCheck({ markupCommentId });
  // A message carries only the comment's id; the answer adds the container, source and project
  // where its markup is found.
  expect((await getMarkupCommentDetail({ markupCommentId })).markupComment).toMatchObject({
    content: '请看',
    containerId: 3102,
    sourceId: 5,
    projectId: 1001,
  });
  expect(await addMarkupCommentReply({ markupCommentId, content: '好' })).toMatchObject({ content: '好' });
  expect(await refusal(markupCommentCheck({ markupCommentId: 1 }))).toBe(404);
});

it('finds people of the project by name or phone', async () => {
  const found = await docMarkupCommentUserSearch(DRAWINGS, '施工');
  expect(found.map(({ userId, name }) => [userId, name])).toEqual([
    [502, '施工甲'],
    [503, '施工乙'],
  ]);
});

it('shows the picture of a markup without a network once it was seen', async () => {
  const [markup] = await getModelMarkups(DRAWINGS, PLAN);
  const offline = async () => {
    storage.setOfflineState(false);
    const address = await getModelMarkupScreenUrl(DRAWINGS, markup.markupId);
    storage.setOfflineState(true);
    return address;
  };
  // Empties the cache first, or a picture left from earlier would answer the first offline
  // question.
  await files.unlink(files.cacheRoot);
  expect(await offline()).toBe('');
  expect((await fetch(await getModelMarkupScreenUrl(DRAWINGS, markup.markupId))).ok).toBe(true);
  // The download runs on after the address was returned, so the file may appear a little later.
  await until(async () => (await offline()).endsWith(`markup_${DRAWINGS}_${markup.markupId}.png`));
  // An address that is already known comes back unchanged.
  expect(await getModelMarkupScreenUrl(DRAWINGS, markup.markupId, 'https://x/1.png')).toBe('https://x/1.png');
});

describe('the kept comments', () => {
  const comments = Array.from({ length: 23 }, (_, index) => ({ commentId: index }));

  // With 23 comments in pages of 15, page 0 holds 15, page 1 the other 8, and page 2 would start
  // at 30 and is empty. The total stays 23 on each.
  it.each([
    [0, 15, false],
    [1, 8, true],
    [2, 0, true],
  ])('are cut into pages: %i', async (page, length, last) => {
    await new MarkupOfflineStore().saveCommentList(12, 34, 7, comments);
    storage.setOfflineState(false);
    const answer = await getModelMarkupComments(12, 34, 7, page, 15);
    expect([answer.content.length, answer.last, answer.totalElements]).toEqual([length, last, 23]);
  });

  it('are not kept by the web build', async () => {
    platform.os = 'web';
    const store = new MarkupOfflineStore();
    await store.saveMarkupList(12, 34, {}, [{ markupId: 1 }]);
    await store.saveCommentList(12, 34, 7, comments);
    expect(await store.isHasRecords()).toBe(false);
  });
});

it('loses no change when two come at once', async () => {
  const store = new MarkupOfflineStore();
  await store.saveMarkupList(12, 34, { receiverId: 7 }, [{ markupId: 1 }]);
  // The key joins file 34, container 12 and receiver 7 behind its prefix. Rows already on phones
  // are found by it, so its form must not change.
  expect(await store.queryRow('key_tome34127')).not.toBeNull();
  await store.saveMarkupList(12, 34, {}, [{ markupId: 1, commentCount: 0 }]);
  // Five separate stores read, raise and write the same row. Without taking turns, some would
  // start from the same count and the sum would stay below 5.
  await Promise.all(Array.from({ length: 5 }, () => new MarkupOfflineStore().addComment(12, 34, 1)));
  expect(await store.getMarkupList(12, 34)).toEqual([{ markupId: 1, commentCount: 5 }]);
});

it.each([[''], [null]])('finds no markups in an answer that is %j', async body => {
  // The fault has no limit on times, so it also meets the two requests after the first.
  await server.control('faults', { path: '/tolvex', status: 200, body });
  expect(await getModelMarkups(DRAWINGS, PLAN)).toEqual([]);
  expect(await getIntegrationModelMarkups(3102, 5)).toEqual([]);
  expect((await getModelMarkupComments(DRAWINGS, PLAN, 9001, 0, 15)).content).toEqual([]);
});
