/*
 * Gives callers one set of markup calls, whether the markups lie on a file or on the joined models
 * of a building. The place decides which of two tables of service functions is used, with its ids
 * already filled in and 0 for a missing file or building. The result is then wrapped so that
 * closing and deleting come with a check of whether they have been done already. Listing, reading
 * and adding comments go through unwrapped.
 */
import type { CommentPage, CommentText, MarkupComment, MarkupFilter, ModelMarkup } from '@/api/markups';
import type { RequestError } from '@/core/http';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { sendUnlessDone } from '@/forms/sendUnlessDone';
import {
  addIntegrationModelMarkupComment,
  addModelMarkupComment,
  closeIntegrationModelMarkup,
  closeModelMarkup,
  deleteIntegrationModelMarkup,
  deleteIntegrationModelMarkupComment,
  deleteModelMarkup,
  deleteModelMarkupComment,
  getIntegrationModelMarkupComments,
  getIntegrationModelMarkups,
  getMarkupCommentDetail,
  getModelMarkupComments,
  getModelMarkups,
  keepModelMarkupComments,
} from '@/services/markupService';
import type { MarkupPlace } from './MarkedFile';

const PAGE_SIZE = 15;

interface MarkupCalls {
  list(filter: MarkupFilter): Promise<ModelMarkup[]>;
  close(markupId: Id): Promise<unknown>;
  delete(markupId: Id): Promise<unknown>;
  listComments(markupId: Id, page: number): Promise<CommentPage>;
  /** For reading without a network. */
  keepComments?(markupId: Id, comments: MarkupComment[]): void;
  addComment(markupId: Id, text: CommentText): Promise<MarkupComment | null>;
  deleteComment(markupId: Id, commentId: Id): Promise<unknown>;
}

/**
 * Each call needs container and file, and comments can be kept here for reading offline.
 */
const onFile = (container: Id, file: Id): MarkupCalls => ({
  list: filter => getModelMarkups(container, file, filter),
  close: markupId => closeModelMarkup(container, file, markupId),
  delete: markupId => deleteModelMarkup(container, file, markupId),
  listComments: (markupId, page) => getModelMarkupComments(container, file, markupId, page, PAGE_SIZE),
  keepComments: (markupId, comments) => keepModelMarkupComments(container, file, markupId, comments),
  addComment: (markupId, text) => addModelMarkupComment(container, file, markupId, text),
  deleteComment: (markupId, commentId) => deleteModelMarkupComment(container, file, markupId, commentId),
});

/**
 * The building is needed only to list markups and to add a comment. The other calls find the
 * markup by container and id. There is no keepComments, so callers must allow for its absence.
 */
const onBuilding = (container: Id, building: Id): MarkupCalls => ({
  list: filter => getIntegrationModelMarkups(container, building, filter),
  close: markupId => closeIntegrationModelMarkup(container, markupId),
  delete: markupId => deleteIntegrationModelMarkup(container, markupId),
  listComments: (markupId, page) => getIntegrationModelMarkupComments(container, markupId, page, PAGE_SIZE),
  addComment: (markupId, text) => addIntegrationModelMarkupComment(container, building, markupId, text),
  deleteComment: (markupId, commentId) => deleteIntegrationModelMarkupComment(container, markupId, commentId),
});

/**
 * True if the server answers without a comment or with 404. Other failures, such as a 500 or no
 * response at all, give false, so they don't pass for a deletion.
 */
const isCommentGone = (markupCommentId: Id): Promise<boolean> =>
  getMarkupCommentDetail({ markupCommentId }).then(
    ({ markupComment }) => !markupComment,
    ({ response }: RequestError) => response?.status === 404,
  );

/** Where an answer got lost, the server is asked what has become of the markup. */
const withLook = (calls: MarkupCalls): MarkupCalls => {
  // Lists with the project alone, without creator or receiver, so that a markup is found whoever
  // made it. If the listing fails, the rejection goes on to the check that asked.
  const find = async (id: Id) =>
    (await calls.list({ deptId: storage.loadProject() })).find(({ markupId }) => isSameId(markupId, id));
  return {
    ...calls,
    // A markup that isn't in the list counts as not closed.
    close: id =>
      sendUnlessDone(
        () => calls.close(id),
        async () => !!(await find(id))?.closed,
      ),
    // Here absence from the list is itself the proof, so this check takes an empty answer as done.
    delete: id =>
      sendUnlessDone(
        () => calls.delete(id),
        async () => !(await find(id)),
      ),
    // Both must hold: the markup is still listed and the comment is gone. The first shows that the
    // server does know its markups at the moment.
    deleteComment: (id, commentId) =>
      sendUnlessDone(
        () => calls.deleteComment(id, commentId),
        // While a part of the server is away, its gateway knows no markup either.
        async () => !!(await find(id)) && (await isCommentGone(commentId)),
      ),
  };
};

/** What the server does with the markups of one place. */
export const markupCalls = ({ modelVersionId, fileId, sourceId, isIntegration }: MarkupPlace): MarkupCalls =>
  withLook(isIntegration ? onBuilding(modelVersionId, sourceId ?? 0) : onFile(modelVersionId, fileId ?? 0));
