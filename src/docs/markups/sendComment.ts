import type { MarkupComment } from '@/api/markups';
import { readWhole } from '@/api/requestList';
import { hasContent } from '@/core/hasContent';
import type { OwnFields } from '@/core/ownFields';
import { serverNow } from '@/core/serverFacts';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import type { Attempt, Sent } from '@/forms/Attempt';
import { newRepeatKey } from '@/forms/newRepeatKey';
import { DOC_MODULE_CODE_MAPPING } from '@/framework/constants';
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

/** Nobody is told to whom a comment went. */
const OWN_FIELDS = ['content'] as const satisfies OwnFields<NewComment>;

const MOST_COMMENTS = 200;

export const SEND_FAILED = '评论发送失败';

/** For modules that only the server knows: what is marked tells where it is kept. */
const KEEPERS: Record<string, string | undefined> = {
  model: 'Domvale_Model_Document',
  'integrating.model': 'Domvale_Model_Document',
  drawn: 'Domvale_Model_Drawing',
};

const serverCodeOf = ({ moduleCode = '', isIntegration, sourceSubtype = '' }: MarkupCommentTarget) =>
  DOC_MODULE_CODE_MAPPING[moduleCode]?.webCode ??
  KEEPERS[isIntegration ? 'integrating.model' : sourceSubtype] ??
  'Domvale_Document';

/** Some servers answer the id alone. */
const complete = (comment: Partial<MarkupComment>, content: string): MarkupComment => ({
  commentId: comment.id ?? '',
  creatorId: storage.loadTenant(),
  creatorName: storage.loadUserInfo().accountInfo?.name ?? '',
  createTime: serverNow(),
  content,
  ...comment,
});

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
  const moduleCode = serverCodeOf(target);
  const create = async (content: typeof text, repeatKey: string) => {
    const comment = { ...content, moduleCode, repeatKey };
    const place = { sourceSubtype, deptId: storage.loadProject() };
    const data = markupCommentId
      ? await addMarkupCommentReply({ ...comment, markupCommentId })
      : await calls.addComment(markupId ?? 0, { ...comment, ...place });
    if (!data) throw new Error(SEND_FAILED);
    // These calls answer the bare comment: it is an earlier one if it says what only an earlier try has said.
    const says = (one: object) => hasContent(data, one, OWN_FIELDS);
    const isOutdated = !says(content) && !!attempt.openTry?.contents.some(says);
    return { data: complete(data, content.content), isOutdated };
  };
  // Whoever answers a message may know only the comment.
  const findMarkupId = async () =>
    markupId ??
    (await getMarkupCommentDetail({ markupCommentId: markupCommentId ?? 0 })).markup?.markupId ??
    0;
  let newer: MarkupComment | undefined;
  const { record, hasOldContent } = await attempt.send(text, {
    create,
    listNewest: async () => {
      const id = await findMarkupId();
      const load = async (page: number) => {
        const { content, ...rest } = await calls.listComments(id, page);
        return { data: { ...rest, content: content ?? [] } };
      };
      // Nothing says in which order they come.
      const { data } = await readWhole(load, 0, MOST_COMMENTS);
      return { data: data.content.map(comment => ({ ...comment, id: idOf(comment) })) };
    },
    own: OWN_FIELDS,
    async change(older) {
      newer = (await create(text, newRepeatKey())).data;
      // Both are there if that fails, and the user can delete the older one himself.
      await calls.deleteComment(await findMarkupId(), idOf(older)).catch(() => undefined);
    },
  });
  return { record: newer ?? record, hasOldContent };
};
