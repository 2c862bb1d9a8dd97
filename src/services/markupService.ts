/*
 * Serves markups, their comments and their pictures from the server, and for model markups also
 * from the phone when there is no network. Online, each loaded list and each change that the
 * server has accepted is passed on to the offline store through mirror, in the background.
 * Offline, the reads of lists and comments take those copies and fail if nothing was kept, so that
 * "not kept" is never shown as "none". Integration markups have no such copy and go to the server
 * in either mode.
 */
import { getMembersList as requestMembersList } from '@/api/admin';
import * as api from '@/api/markups';
import type { Id } from '@/core/types';
import { DirManager } from '@/offline/DirManager';
import { ImageDownloader } from '@/offline/ImageDownloader';
import { MarkupOfflineStore } from '@/offline/MarkupOfflineStore';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { files } from '@/platform/files';
import { requireCached } from './basicData/NotCached';

export {
  closeIntegrationModelMarkup,
  deleteIntegrationModelMarkup,
  deleteIntegrationModelMarkupComment,
  markupCommentCheck,
} from '@/api/markups';

/** Keeps the lists on the phone in step with the server. What fails there is put right by the next load. */
const mirror = (change: (store: MarkupOfflineStore) => Promise<void>): void => {
  // Nobody waits for the write, so a caller may have its result before the store has changed, and
  // a failure there never reaches it.
  if (OfflineStateUtil.isOnLine()) change(new MarkupOfflineStore()).catch(() => undefined);
};

/**
 * An answer without an id counts as a comment that was not taken; callers then get null and the
 * kept count stays as it is.
 */
const toComment = (answer?: { data: api.MarkupComment | null }): api.MarkupComment | null =>
  answer?.data?.id ? answer.data : null;

export const getModelMarkups = async (
  containerId: Id,
  fileId: Id,
  filter: api.MarkupFilter = {},
): Promise<api.ModelMarkup[]> => {
  if (!OfflineStateUtil.isOnLine()) {
    // The filter goes along because each filter has its own kept list. A kept list that is empty
    // is a valid answer; only a missing one is an error.
    return requireCached(await new MarkupOfflineStore().getMarkupList(containerId, fileId, filter), '批注');
  }
  const list = (await api.getModelMarkups(containerId, fileId, filter)).data || [];
  // An empty list is saved too, which lets offline reading tell "none" from "never loaded".
  mirror(store => store.saveMarkupList(containerId, fileId, filter, list));
  return list;
};

/**
 * Passes null on and has no kept copy to fall back on.
 */
export const getModelMarkupInfo = async (containerId: Id, markupId: Id): Promise<api.ModelMarkup | null> =>
  (await api.getModelMarkupInfo(containerId, markupId)).data;

/** The address of the markup's picture, or an empty text. Some servers tell it with the markup: that is `known`. */
export const getModelMarkupScreenUrl = async (containerId: Id, markupId: Id, known = ''): Promise<string> => {
  if (OfflineStateUtil.isOnLine()) {
    // A known address saves the request.
    const url = known || ((await api.getModelMarkupScreenUrl(containerId, markupId)).data?.data ?? '');
    // Not awaited: the address is returned at once, while the picture is fetched for later use
    // offline.
    if (url) new ImageDownloader().downloadMarkupImg(url, containerId, markupId);
    return url;
  }
  const path = new DirManager().getMarkupImagePath(containerId, markupId);
  // Offline a missing picture gives an empty text and not an error, unlike a missing list.
  return (await files.exists(path)) ? files.address(path) : '';
};

export const deleteModelMarkup = async (containerId: Id, fileId: Id, markupId: Id): Promise<void> => {
  // The server comes first: if it refuses, this throws and the kept lists stay untouched. Closing
  // and deleting a comment follow the same order.
  await api.deleteModelMarkup(containerId, fileId, markupId);
  mirror(store => store.deleteMarkup(containerId, fileId, markupId));
};

export const closeModelMarkup = async (containerId: Id, fileId: Id, markupId: Id): Promise<void> => {
  await api.closeModelMarkup(containerId, fileId, markupId);
  mirror(store => store.closeMarkup(containerId, fileId, markupId));
};

/**
 * One shared object for all empty answers, so callers must not add to its content. Its last is
 * true, which tells a caller that there are no further pages.
 */
const EMPTY_PAGE: api.CommentPage = { content: [], last: true, totalElements: 0 };

/**
 * Pages count from 0. Pages loaded online are not kept here; that takes a call of
 * keepModelMarkupComments with everything loaded so far.
 */
export const getModelMarkupComments = async (
  containerId: Id,
  fileId: Id,
  markupId: Id,
  page: number,
  size: number,
): Promise<api.CommentPage> => {
  if (!OfflineStateUtil.isOnLine()) {
    const kept = new MarkupOfflineStore().getCommentList<api.MarkupComment>(
      containerId,
      fileId,
      markupId,
      page,
      size,
    );
    return requireCached(await kept, '评论');
  }
  return (await api.getModelMarkupComments(containerId, fileId, markupId, page, size)).data || EMPTY_PAGE;
};

/** For reading without a network: all comments that were loaded so far. */
export const keepModelMarkupComments = (
  containerId: Id,
  fileId: Id,
  markupId: Id,
  comments: api.MarkupComment[],
): void => mirror(store => store.saveCommentList(containerId, fileId, markupId, comments));

/** Nothing when the server did not take the comment. */
export const addModelMarkupComment = async (
  containerId: Id,
  fileId: Id,
  markupId: Id,
  text: api.CommentText,
): Promise<api.MarkupComment | null> => {
  const comment = toComment(await api.addModelMarkupComment(containerId, fileId, markupId, text));
  // Only the markup is named, not the comment: the comment lists on the phone are saved
  // separately.
  if (comment) mirror(store => store.addComment(containerId, fileId, markupId));
  return comment;
};

export const deleteModelMarkupComment = async (
  containerId: Id,
  fileId: Id,
  markupId: Id,
  commentId: Id,
): Promise<void> => {
  await api.deleteModelMarkupComment(containerId, fileId, markupId, commentId);
  mirror(store => store.deleteComment(containerId, fileId, markupId));
};

/**
 * Needs the network, as nothing is mirrored: a failed request rejects, and only an answer without
 * a list becomes an empty one.
 */
export const getIntegrationModelMarkups = async (
  containerId: Id,
  sourceId: Id,
  filter: api.MarkupFilter = {},
): Promise<api.ModelMarkup[]> =>
  (await api.getIntegrationModelMarkups(containerId, sourceId, filter)).data || [];

export const getIntegrationModelMarkupComments = async (
  containerId: Id,
  markupId: Id,
  page: number,
  size: number,
): Promise<api.CommentPage> =>
  (await api.getIntegrationModelMarkupComments(containerId, markupId, page, size)).data || EMPTY_PAGE;

/**
 * Nothing is passed to mirror here, since integration markups have no kept list whose count could
 * be raised.
 */
export const addIntegrationModelMarkupComment = async (
  containerId: Id,
  sourceId: Id,
  markupId: Id,
  text: api.CommentText,
): Promise<api.MarkupComment | null> =>
  toComment(await api.addIntegrationModelMarkupComment(containerId, sourceId, markupId, text));

/** Without its comment when that was deleted. */
export const getMarkupCommentDetail = async (comment: {
  markupCommentId: Id;
}): Promise<api.MarkupCommentDetail> => (await api.getMarkupCommentDetail(comment)).data || {};

/**
 * A reply is judged like a new comment, by its id, but no kept count is raised for it.
 */
export const addMarkupCommentReply = async (reply: api.CommentReply): Promise<api.MarkupComment | null> =>
  toComment(await api.addMarkupCommentReply(reply));

export const docMarkupCommentUserSearch = async (
  containerId: Id,
  keywords: string,
): Promise<api.MarkupMember[]> => (await api.docMarkupCommentUserSearch(containerId, keywords)).data || [];

export const getMembersList = async (deptId: Id) => (await requestMembersList(deptId)).data || [];
