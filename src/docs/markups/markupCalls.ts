import type { CommentPage, CommentText, MarkupComment, MarkupFilter, ModelMarkup } from '@/api/markups';
import type { Id } from '@/core/types';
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

const onFile = (container: Id, file: Id): MarkupCalls => ({
  list: filter => getModelMarkups(container, file, filter),
  close: markupId => closeModelMarkup(container, file, markupId),
  delete: markupId => deleteModelMarkup(container, file, markupId),
  listComments: (markupId, page) => getModelMarkupComments(container, file, markupId, page, PAGE_SIZE),
  keepComments: (markupId, comments) => keepModelMarkupComments(container, file, markupId, comments),
  addComment: (markupId, text) => addModelMarkupComment(container, file, markupId, text),
  deleteComment: (markupId, commentId) => deleteModelMarkupComment(container, file, markupId, commentId),
});

const onBuilding = (container: Id, building: Id): MarkupCalls => ({
  list: filter => getIntegrationModelMarkups(container, building, filter),
  close: markupId => closeIntegrationModelMarkup(container, markupId),
  delete: markupId => deleteIntegrationModelMarkup(container, markupId),
  listComments: (markupId, page) => getIntegrationModelMarkupComments(container, markupId, page, PAGE_SIZE),
  addComment: (markupId, text) => addIntegrationModelMarkupComment(container, building, markupId, text),
  deleteComment: (markupId, commentId) => deleteIntegrationModelMarkupComment(container, markupId, commentId),
});

/** What the server does with the markups of one place. */
export const markupCalls = ({ modelVersionId, fileId, sourceId, isIntegration }: MarkupPlace): MarkupCalls =>
  isIntegration ? onBuilding(modelVersionId, sourceId ?? 0) : onFile(modelVersionId, fileId ?? 0);
