import { getMembersList as requestMembersList } from '@/api/admin';
import * as api from '@/api/markups';
import type { Id } from '@/core/types';
import { DirManager } from '@/offline/DirManager';
import { ImageDownloader } from '@/offline/ImageDownloader';
import { MarkupOfflineStore } from '@/offline/MarkupOfflineStore';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { files } from '@/platform/files';

export interface Outcome {
  success: boolean;
  message: string;
}

const toOutcome = (answer: unknown): Outcome => ({ success: !!answer, message: '' });

/** Keeps the lists on the phone in step with the server. What fails there is put right by the next load. */
const mirror = (change: (store: MarkupOfflineStore) => Promise<void>): void => {
  if (OfflineStateUtil.isOnLine()) change(new MarkupOfflineStore()).catch(() => undefined);
};

const toComment = (answer?: { data: api.MarkupComment | null }): api.MarkupComment | null =>
  answer?.data?.id ? answer.data : null;

export const getModelMarkups = async (
  containerId: Id,
  fileId: Id,
  filter: api.MarkupFilter = {},
): Promise<api.ModelMarkup[]> => {
  const list = OfflineStateUtil.isOnLine()
    ? (await api.getModelMarkups(containerId, fileId, filter)).data
    : await new MarkupOfflineStore().getMarkupList<api.ModelMarkup>(containerId, fileId, filter);
  return list ?? [];
};

export const getModelMarkupInfo = async (containerId: Id, markupId: Id): Promise<api.ModelMarkup | null> =>
  (await api.getModelMarkupInfo(containerId, markupId)).data;

/** The address of the markup's picture, or an empty text. */
export const getModelMarkupScreenUrl = async (containerId: Id, markupId: Id): Promise<string> => {
  if (OfflineStateUtil.isOnLine()) {
    const url = (await api.getModelMarkupScreenUrl(containerId, markupId)).data?.data ?? '';
    if (url) new ImageDownloader().downloadMarkupImg(url, containerId, markupId);
    return url;
  }
  const path = new DirManager().getMarkupImagePath(containerId, markupId);
  return (await files.exists(path)) ? files.address(path) : '';
};

export const deleteModelMarkup = async (containerId: Id, fileId: Id, markupId: Id): Promise<Outcome> => {
  const answer = await api.deleteModelMarkup(containerId, fileId, markupId);
  mirror(store => store.deleteMarkup(containerId, fileId, markupId));
  return toOutcome(answer);
};

export const closeModelMarkup = async (containerId: Id, fileId: Id, markupId: Id): Promise<Outcome> => {
  const answer = await api.closeModelMarkup(containerId, fileId, markupId);
  mirror(store => store.closeMarkup(containerId, fileId, markupId));
  return toOutcome(answer);
};

const EMPTY_PAGE: api.CommentPage = { content: [], last: true, totalElements: 0 };

export const getModelMarkupComments = async (
  containerId: Id,
  fileId: Id,
  markupId: Id,
  page: number,
  size: number,
): Promise<api.CommentPage> => {
  if (!OfflineStateUtil.isOnLine()) {
    return new MarkupOfflineStore().getCommentList<api.MarkupComment>(
      containerId,
      fileId,
      markupId,
      page,
      size,
    );
  }
  return (await api.getModelMarkupComments(containerId, fileId, markupId, page, size)).data ?? EMPTY_PAGE;
};

/** Nothing when the server did not take the comment. */
export const addModelMarkupComment = async (
  containerId: Id,
  fileId: Id,
  markupId: Id,
  text: api.CommentText,
): Promise<api.MarkupComment | null> => {
  const comment = toComment(await api.addModelMarkupComment(containerId, fileId, markupId, text));
  if (comment) mirror(store => store.addComment(containerId, fileId, markupId));
  return comment;
};

export const deleteModelMarkupComment = async (
  containerId: Id,
  fileId: Id,
  markupId: Id,
  commentId: Id,
): Promise<Outcome> => {
  const answer = await api.deleteModelMarkupComment(containerId, fileId, markupId, commentId);
  mirror(store => store.deleteComment(containerId, fileId, markupId));
  return toOutcome(answer);
};

export const getIntegrationModelMarkups = async (
  containerId: Id,
  sourceId: Id,
  filter: api.MarkupFilter = {},
): Promise<api.ModelMarkup[]> =>
  (await api.getIntegrationModelMarkups(containerId, sourceId, filter)).data ?? [];

export const deleteIntegrationModelMarkup = async (containerId: Id, markupId: Id): Promise<Outcome> =>
  toOutcome(await api.deleteIntegrationModelMarkup(containerId, markupId));

export const closeIntegrationModelMarkup = async (containerId: Id, markupId: Id): Promise<Outcome> =>
  toOutcome(await api.closeIntegrationModelMarkup(containerId, markupId));

export const getIntegrationModelMarkupComments = async (
  containerId: Id,
  markupId: Id,
  page: number,
  size: number,
): Promise<api.CommentPage> =>
  (await api.getIntegrationModelMarkupComments(containerId, markupId, page, size)).data ?? EMPTY_PAGE;

export const addIntegrationModelMarkupComment = async (
  containerId: Id,
  sourceId: Id,
  markupId: Id,
  text: api.CommentText,
): Promise<api.MarkupComment | null> =>
  toComment(await api.addIntegrationModelMarkupComment(containerId, sourceId, markupId, text));

export const deleteIntegrationModelMarkupComment = async (
  containerId: Id,
  markupId: Id,
  commentId: Id,
): Promise<Outcome> =>
  toOutcome(await api.deleteIntegrationModelMarkupComment(containerId, markupId, commentId));

/** Without its comment when that was deleted. */
export const getMarkupCommentDetail = async (comment: {
  markupCommentId: Id;
}): Promise<api.MarkupCommentDetail> => (await api.getMarkupCommentDetail(comment)).data ?? {};

/** Fails when the user may no longer reply. */
export const markupCommentCheck = async (comment: { markupCommentId: Id }): Promise<Outcome> =>
  toOutcome(await api.markupCommentCheck(comment));

export const addMarkupCommentReply = async (reply: api.CommentReply): Promise<api.MarkupComment | null> =>
  toComment(await api.addMarkupCommentReply(reply));

export const docMarkupCommentUserSearch = async (
  containerId: Id,
  keywords: string,
): Promise<api.MarkupMember[]> => (await api.docMarkupCommentUserSearch(containerId, keywords)).data ?? [];

export const getMembersList = async (deptId: Id) => (await requestMembersList(deptId)).data ?? [];
