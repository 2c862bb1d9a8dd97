import type { MarkupComment } from '@/api/markups';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import type { Attempt, Sent } from '@/forms/Attempt';
import { newRepeatKey } from '@/forms/newRepeatKey';
import { DOC_MODULE_CODE_MAPPING } from '@/framework/constants';
import { hasContent } from '@/services/findOwnRecord';
import { addMarkupCommentReply, getMarkupCommentDetail } from '@/services/markupService';
import type { MarkupPlace } from './MarkedFile';
import { markupCalls } from './markupCalls';

/** The markup that a comment is for. */
export interface MarkupCommentTarget extends MarkupPlace {
  markupId?: Id;
  moduleCode?: string;
  /** What kind of file the markup lies on, as the server calls it. */
  sourceSubtype?: string;
}

export interface NewComment {
  content: string;
  receiverIds: Id[];
  /** The comment that this one answers. */
  markupCommentId?: Id | null;
}

export const SEND_FAILED = '评论发送失败';

const idOf = ({ commentId, id }: MarkupComment): Id => commentId ?? id ?? '';

/**
 * Sends what the user has written. After a lost answer the comment may stand there already: then it stays as it is,
 * or gives way to what the user has made of it since.
 */
export const sendComment = async (
  target: MarkupCommentTarget,
  { markupCommentId, ...text }: NewComment,
  attempt: Attempt,
): Promise<Sent<MarkupComment>> => {
  const { markupId, sourceSubtype } = target;
  const calls = markupCalls(target);
  const moduleCode = DOC_MODULE_CODE_MAPPING[target.moduleCode ?? '']?.webCode;
  const create = async (content: typeof text, repeatKey: string) => {
    const comment = { ...content, moduleCode, repeatKey };
    const place = { sourceSubtype, deptId: storage.loadProject() };
    const data = markupCommentId
      ? await addMarkupCommentReply({ ...comment, markupCommentId })
      : await calls.addComment(markupId ?? 0, { ...comment, ...place });
    if (!data) throw new Error(SEND_FAILED);
    // These calls answer the bare comment.
    return { data, isOutdated: !hasContent(data, { content: content.content }) };
  };
  // Whoever answers a message may know only the comment.
  const findMarkupId = async () =>
    markupId ??
    (await getMarkupCommentDetail({ markupCommentId: markupCommentId ?? 0 })).markup?.markupId ??
    0;
  let newer: MarkupComment | undefined;
  const { record, hasOldContent } = await attempt.send(text, {
    create,
    listNewest: async () => ({ data: (await calls.listComments(await findMarkupId(), 0)).content }),
    async change(older) {
      newer = (await create(text, newRepeatKey())).data;
      // Both are there if that fails, and the user can delete the older one himself.
      await calls.deleteComment(await findMarkupId(), idOf(older)).catch(() => undefined);
    },
  });
  return { record: newer ?? record, hasOldContent };
};
