/*
 * Stores, finds, lists and removes markups and their comments on behalf of callers that pass in
 * the records. Comments lie in a collection of their own and point to their markup by markupId, so
 * counting, searching and removing them all go through commentsOf. A new comment is also announced
 * to the users it mentions. Removal checks no rights itself; requireCreator is a separate step.
 */
import type { Caller } from '../auth';
import type { Records, Stored } from '../records';
import { refuse } from '../refuse';
import type { Id } from './DocumentTree';
import type { Markup, MarkupComment } from './Markup';
import { tellMentioned } from './mentions';

/**
 * Newest first; of two comments from the same millisecond the one with the higher id leads, so the
 * order is stable.
 */
export const commentsOf = (records: Records, markupId: number): Stored<MarkupComment>[] =>
  records
    .of<MarkupComment>('markupComments')
    .list()
    .filter(comment => comment.markupId === markupId)
    .sort((one, other) => other.createTime - one.createTime || other.id - one.id);

/**
 * The key of the picture is held back, and the id goes out as markupId. The count reads the
 * comments anew for each markup.
 */
export const describeMarkup = (records: Records, { id, picture: _picture, ...markup }: Stored<Markup>) => ({
  ...markup,
  markupId: id,
  state: markup.closed ? 1 : 0,
  commentCount: commentsOf(records, id).length,
});

export const describeComment = ({ id, markupId: _markupId, ...comment }: Stored<MarkupComment>) => ({
  ...comment,
  id,
  commentId: id,
});

/**
 * With a containerId the markup must lie in that container. One that lies elsewhere gets the same
 * 404 as one that does not exist.
 */
export const findMarkup = (records: Records, id: Id, containerId?: number): Stored<Markup> => {
  const markup = records.of<Markup>('markups').get(id);
  const isThere = markup && (containerId === undefined || markup.containerId === containerId);
  return isThere ? markup : refuse(404, '批注不存在或已被删除');
};

const isFor = (records: Records, markup: Stored<Markup>, receiverId: string) =>
  commentsOf(records, markup.id).some(({ receiverIds }) => receiverIds.includes(Number(receiverId)));

/** Newest first; by their creator, or by a user whom a comment mentions. */
export const listMarkups = (
  records: Records,
  place: Partial<Markup>,
  query: URLSearchParams,
): Stored<Markup>[] => {
  const creatorId = query.get('creatorId');
  const receiverId = query.get('receiverId');
  // Each field named in place must match exactly, even one given as undefined, which matches only
  // markups without it; an empty place matches all. The receiver is tested last, so comments are
  // read only for markups that passed the other filters.
  return records
    .of<Markup>('markups')
    .list()
    .filter(markup => Object.entries(place).every(([name, value]) => markup[name as keyof Markup] === value))
    .filter(markup => !creatorId || markup.creatorId === Number(creatorId))
    .filter(markup => !receiverId || isFor(records, markup, receiverId))
    .sort((one, other) => other.createTime - one.createTime);
};

export const requireCreator = (caller: Caller, record: { creatorId: number }): void => {
  if (record.creatorId !== caller.id) refuse(403, '只有创建人可以操作');
};

export interface CommentText {
  content?: string;
  receiverIds?: Id[];
  sourceSubtype?: string;
  moduleCode?: string;
}

export const addComment = (records: Records, caller: Caller, markup: Stored<Markup>, text: CommentText) => {
  if (markup.closed) refuse(400, '批注已关闭');
  // Blank text is refused, but what is stored keeps its outer spaces.
  if (!text.content?.trim()) refuse(400, '评论内容不能为空');
  const comment = records.of<MarkupComment>('markupComments').insert({
    markupId: markup.id,
    content: String(text.content),
    creatorId: caller.id,
    creatorName: caller.name,
    createTime: Date.now(),
    receiverIds: (text.receiverIds ?? []).map(Number),
    sourceSubtype: text.sourceSubtype ?? 'model',
    moduleCode: text.moduleCode,
  });
  // Comes after the insert, since the message carries the id of the stored comment.
  tellMentioned(records, markup, comment);
  return describeComment(comment);
};

export const removeMarkup = (records: Records, markup: Stored<Markup>): void => {
  // The list is a filtered copy, so removing records does not disturb the loop.
  for (const { id } of commentsOf(records, markup.id)) records.of('markupComments').remove(id);
  records.of('markups').remove(markup.id);
};
