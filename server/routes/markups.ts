/*
 * Serves markups on files and integrated models, with their comments. One set of endpoints is
 * registered under two base paths, and a few more address a markup or a comment directly. Before a
 * markup or comment is answered or changed, openTree is called for its container. Closing a
 * markup, and removing a markup or a comment, is further limited by requireCreator.
 */
import type { Account, Membership } from '../auth';
import { findVersion, openTree } from '../documents/access';
import type { Markup, MarkupComment } from '../documents/Markup';
import {
  addComment,
  commentsOf,
  describeComment,
  describeMarkup,
  findMarkup,
  listMarkups,
  removeMarkup,
  requireCreator,
} from '../documents/markups';
import { signAddress } from '../objects';
import { refuse } from '../refuse';
import { type Call, type Router, toPage } from '../routing';

const ON_FILES = '/tolvex/doc/containers/:container/files/:file/markups';
const ON_INTEGRATIONS = '/tolvex/model/containers/:container/markups';
const COMMENT = '/tolvex/markups/comments/:comment';

/**
 * The lookup gets the id of the version that openTree opened, which ties the markup to the
 * container in the path.
 */
const openMarkup = (call: Call) => {
  const { version } = openTree(call);
  return findMarkup(call.records, call.params.markup, version.id);
};

/**
 * Says which markups to list: those of the file in the path, else those of the sourceId in the
 * query. With neither, fileId is present but undefined, which a match over the object's keys can
 * treat as a condition, unlike a missing key.
 */
const placeOf = (call: Call): Partial<Markup> => {
  const containerId = openTree(call).version.id;
  if (call.params.file) return { containerId, fileId: Number(call.params.file) };
  const sourceId = call.query.get('sourceId');
  return sourceId ? { containerId, sourceId: Number(sourceId) } : { containerId, fileId: undefined };
};

/**
 * The direct comment paths name no container, so it is taken from the comment's markup. openTree
 * must run before the return, as nothing else here checks that the caller may view it.
 */
const findComment = (call: Call) => {
  const comment = call.records.of<MarkupComment>('markupComments').get(call.params.comment);
  if (!comment) return refuse(404, '评论不存在或已被删除');
  const markup = findMarkup(call.records, comment.markupId);
  openTree(call, 'view', markup.containerId);
  return { comment, markup };
};

const addMarkupRoutes = ({ records, get, put, post, delete: remove }: Router, base: string) => {
  const one = `${base}/:markup`;
  get(base, call =>
    listMarkups(records, placeOf(call), call.query).map(markup => describeMarkup(records, markup)),
  );
  get(one, call => describeMarkup(records, openMarkup(call)));
  put(one, call => {
    const markup = openMarkup(call);
    requireCreator(call.caller, markup);
    // Closing is the only change that this endpoint makes; the body is not read.
    records.of<Markup>('markups').update(markup.id, { closed: true });
  });
  remove(one, call => {
    const markup = openMarkup(call);
    requireCreator(call.caller, markup);
    removeMarkup(records, markup);
  });
  get(`${one}/comments`, call =>
    toPage(commentsOf(records, openMarkup(call).id).map(describeComment), call.query),
  );
  post(`${one}/comments`, call => addComment(records, call.caller, openMarkup(call), call.body));
  remove(`${one}/comments/:comment`, call => {
    const { comment } = findComment(call);
    requireCreator(call.caller, comment);
    records.of('markupComments').remove(comment.id);
  });
};

/** Whom a comment may mention: everybody in the project. */
const listMembers = (call: Call) => {
  const { records, caller, params, query } = call;
  openTree(call);
  // The container in the path leads to the project whose members are wanted.
  const { projectId } = findVersion(records, params.container);
  const keywords = query.get('keywords') ?? '';
  return records
    .of<Membership>('memberships')
    .list()
    .filter(({ tenantId, projectIds }) => tenantId === caller.tenantId && projectIds.includes(projectId))
    .map(({ id, accountId }) => {
      // A membership without an account gives empty texts, so the search below doesn't fail on it.
      // The search has to follow this step because name and phone are kept in the account.
      const account = records.of<Account>('accounts').get(accountId);
      return { id, userId: id, name: account?.name ?? '', phone: account?.phone ?? '' };
    })
    .filter(({ name, phone }) => name.includes(keywords) || phone.includes(keywords));
};

export const markupRoutes = (router: Router): void => {
  const { records, get, post } = router;
  // Only this base has a file in its path; under the other, placeOf goes by the sourceId in the
  // query.
  addMarkupRoutes(router, ON_FILES);
  addMarkupRoutes(router, ON_INTEGRATIONS);
  get('/tolvex/containers/:container/markups/:markup', call => describeMarkup(records, openMarkup(call)));
  get('/tolvex/containers/:container/markups/:markup/screenshotUrl', call => {
    const { picture } = openMarkup(call);
    // A markup without a picture answers an empty address, not an error.
    return { data: picture ? signAddress(call.request, picture, 'markup.png') : '' };
  });
  get(COMMENT, call => {
    const { comment, markup } = findComment(call);
    const { containerId, sourceId, fileId } = markup;
    const { projectId } = findVersion(records, containerId);
    // A markup on a file has its fileId answered as the sourceId, so the client finds the place in
    // one field for either kind.
    const place = { containerId, sourceId: sourceId ?? fileId, projectId };
    return {
      markupComment: { ...describeComment(comment), ...place },
      markup: describeMarkup(records, markup),
    };
  });
  get(`${COMMENT}/reply/check`, call => {
    // An open markup gives an empty answer; only a closed one is refused.
    if (findComment(call).markup.closed) refuse(400, '批注已关闭');
  });
  post(`${COMMENT}/reply`, call => {
    const { comment, markup } = findComment(call);
    const { sourceSubtype } = comment;
    // The subtype of the comment replied to comes last, so it overrides one sent in the body.
    return addComment(records, call.caller, markup, { ...call.body, sourceSubtype });
  });
  get('/tolvex/doc/containers/:container/directs/members', listMembers);
};
