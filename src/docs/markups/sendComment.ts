import type { MarkupComment } from '@/api/markups';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { Attempt } from '@/forms/Attempt';
import { DOC_MODULE_CODE_MAPPING } from '@/framework/constants';
import { addMarkupCommentReply } from '@/services/markupService';
import type { MarkupPlace } from './MarkedFile';
import { markupCalls } from './markupCalls';

/** The markup that a comment is for. */
export interface MarkupCommentTarget extends MarkupPlace {
  markupId?: Id;
  moduleCode?: string;
  /** What kind of file the markup lies on, as the server calls it. */
  sourceSubtype?: string;
}

interface NewComment {
  content: string;
  receiverIds: Id[];
  /** The comment that this one answers. */
  markupCommentId?: Id | null;
}

export const SEND_FAILED = '评论发送失败';

let attempt = new Attempt();

/** Sent again after a lost answer, also from another page, a comment still appears once. */
export const sendComment = async (
  target: MarkupCommentTarget,
  { markupCommentId, ...text }: NewComment,
): Promise<MarkupComment> => {
  const { markupId = 0, sourceSubtype } = target;
  const moduleCode = DOC_MODULE_CODE_MAPPING[target.moduleCode ?? '']?.webCode;
  const repeatKey = attempt.keyFor([markupId, markupCommentId, text]);
  const comment = { ...text, moduleCode, repeatKey };
  const sent = markupCommentId
    ? await addMarkupCommentReply({ ...comment, markupCommentId })
    : await markupCalls(target).addComment(markupId, {
        ...comment,
        sourceSubtype,
        deptId: storage.loadProject(),
      });
  if (!sent) throw new Error(SEND_FAILED);
  attempt = new Attempt();
  return sent;
};
