import { requestJSON } from '@/core/http';
import { toQuery } from '@/core/toQuery';
import type { Id, MembershipId } from '@/core/types';
import { requestList } from './requestList';
import { repeatable, sendJSON } from './sendJSON';

/** A note drawn on a file, or on the integrated model of a building. */
export interface ModelMarkup {
  markupId: Id;
  creatorId: MembershipId;
  creatorName: string;
  createTime: number;
  description: string;
  /** The view point, as the viewer wrote it. */
  xdata?: string;
  closed: boolean;
  commentCount: number;
  screenshot?: { uri: string };
  state?: number;
  [field: string]: unknown;
}

export interface MarkupComment {
  /** In the answer of a create or reply. */
  id?: Id;
  /** In lists. */
  commentId: Id;
  content: string;
  creatorId: MembershipId;
  creatorName: string;
  createTime: number;
  [field: string]: unknown;
}

export interface CommentPage {
  content: MarkupComment[];
  last: boolean;
  totalElements: number;
}

export interface MarkupCommentDetail {
  markupComment?: MarkupComment;
  markup?: ModelMarkup;
}

export interface MarkupMember {
  userId: MembershipId;
  name: string;
  phone?: string;
}

/** Whose markups: those that a user made, or those that mention him. */
export interface MarkupFilter {
  /** The project's id. */
  deptId?: Id | null;
  creatorId?: MembershipId | null;
  receiverId?: MembershipId | null;
}

export interface CommentText {
  content: string;
  /** The project's id. */
  deptId?: Id;
  /** The users whom the text mentions. */
  receiverIds?: Id[];
  sourceSubtype?: string;
  moduleCode?: string;
  /** Kept by the caller over retries, so that a lost answer does not lead to a second comment. */
  repeatKey?: string;
}

const onFile = (container: Id, fileId: Id) => `/tolvex/doc/containers/${container}/files/${fileId}/markups`;
const onIntegration = (container: Id) => `/tolvex/model/containers/${container}/markups`;

const requestMarkup = (path: string) => requestJSON<ModelMarkup | null>(path);

const requestComments = (path: string, page?: number | null, size?: number) =>
  requestJSON<CommentPage | null>(`${path}/comments${toQuery({ page, size: size || null })}`);

export const getModelMarkups = (
  container: Id,
  fileId: Id,
  { deptId, creatorId, receiverId }: MarkupFilter = {},
) => requestList<ModelMarkup>(onFile(container, fileId) + toQuery({ deptId, creatorId, receiverId }));

export const getModelMarkupDetail = (container: Id, fileId: Id, markupId: Id) =>
  requestMarkup(`${onFile(container, fileId)}/${markupId}`);

export const closeModelMarkup = (container: Id, fileId: Id, markupId: Id) =>
  sendJSON('PUT', `${onFile(container, fileId)}/${markupId}`);

export const deleteModelMarkup = (container: Id, fileId: Id, markupId: Id) =>
  sendJSON('DELETE', `${onFile(container, fileId)}/${markupId}`);

export const getModelMarkupComments = (
  container: Id,
  fileId: Id,
  markupId: Id,
  page?: number | null,
  size?: number,
) => requestComments(`${onFile(container, fileId)}/${markupId}`, page, size);

export const addModelMarkupComment = (
  container: Id,
  fileId: Id,
  markupId: Id,
  { content, deptId, receiverIds = [], sourceSubtype = 'model', moduleCode, repeatKey }: CommentText,
) =>
  sendJSON<MarkupComment | null>(
    'POST',
    `${onFile(container, fileId)}/${markupId}/comments`,
    { content, deptId, receiverIds, sourceSubtype, moduleCode },
    { ...repeatable(repeatKey), syncKey: 'addModelMarkupComment' },
  );

export const deleteModelMarkupComment = (container: Id, fileId: Id, markupId: Id, commentId: Id) =>
  sendJSON('DELETE', `${onFile(container, fileId)}/${markupId}/comments/${commentId}`);

export const getIntegrationModelMarkups = (
  container: Id,
  sourceId: Id,
  { deptId, creatorId, receiverId }: MarkupFilter = {},
) => {
  const query = toQuery({ deptId, sourceId, creatorId, receiverId });
  return requestList<ModelMarkup>(onIntegration(container) + query);
};

export const getIntegrationModelMarkupDetail = (container: Id, markupId: Id) =>
  requestMarkup(`${onIntegration(container)}/${markupId}`);

export const closeIntegrationModelMarkup = (container: Id, markupId: Id) =>
  sendJSON('PUT', `${onIntegration(container)}/${markupId}`);

export const deleteIntegrationModelMarkup = (container: Id, markupId: Id) =>
  sendJSON('DELETE', `${onIntegration(container)}/${markupId}`);

export const getIntegrationModelMarkupComments = (
  container: Id,
  markupId: Id,
  page?: number | null,
  size?: number,
) => requestComments(`${onIntegration(container)}/${markupId}`, page, size);

export const addIntegrationModelMarkupComment = (
  container: Id,
  sourceId: Id,
  markupId: Id,
  {
    content,
    deptId,
    receiverIds = [],
    sourceSubtype = 'integrating.model',
    moduleCode,
    repeatKey,
  }: CommentText,
) =>
  sendJSON<MarkupComment | null>(
    'POST',
    `${onIntegration(container)}/${markupId}/comments`,
    { content, deptId, receiverIds, sourceId, sourceSubtype, moduleCode },
    { ...repeatable(repeatKey), syncKey: 'addIntegrationModelMarkupComment' },
  );

export const deleteIntegrationModelMarkupComment = (container: Id, markupId: Id, commentId: Id) =>
  sendJSON('DELETE', `${onIntegration(container)}/${markupId}/comments/${commentId}`);

export const getModelMarkupInfo = (container: Id, markupId: Id) =>
  requestMarkup(`/tolvex/containers/${container}/markups/${markupId}`);

export const getModelMarkupScreenUrl = (container: Id, markupId: Id) =>
  requestJSON<{ data?: string } | null>(`/tolvex/containers/${container}/markups/${markupId}/screenshotUrl`);

export const getMarkupCommentDetail = ({ markupCommentId }: { markupCommentId: Id }) =>
  requestJSON<MarkupCommentDetail | null>(`/tolvex/markups/comments/${markupCommentId}`);

export interface CommentReply
  extends Pick<CommentText, 'content' | 'receiverIds' | 'moduleCode' | 'repeatKey'> {
  markupCommentId: Id;
}

export const addMarkupCommentReply = ({
  markupCommentId,
  content,
  receiverIds = [],
  moduleCode,
  repeatKey,
}: CommentReply) =>
  sendJSON<MarkupComment | null>(
    'POST',
    `/tolvex/markups/comments/${markupCommentId}/reply`,
    { content, receiverIds, moduleCode },
    repeatable(repeatKey),
  );

/** Fails when the user may not reply; with status 404 when the comment is gone. */
export const markupCommentCheck = ({ markupCommentId }: { markupCommentId: Id }) =>
  requestJSON(`/tolvex/markups/comments/${markupCommentId}/reply/check`, { syncKey: 'markupCommentCheck' });

export const docMarkupCommentUserSearch = (container: Id, keywords: string) =>
  requestList<MarkupMember>(
    `/tolvex/doc/containers/${container}/directs/members?keywords=${encodeURIComponent(keywords)}&isKlvAccont=false`,
  );
