/*
 * Sends the receivers of a markup comment a message that links to the place of the markup. A
 * markup knows only its container, so tenant, project and kind are taken from that version, and a
 * missing version is refused before anything is sent.
 */
import { sendMessage } from '../messages';
import type { Records, Stored } from '../records';
import { findVersion } from './access';
import type { DocKind } from './DocumentTree';
import type { Markup, MarkupComment } from './Markup';

/**
 * Used as the source of the link where the comment brings no moduleCode.
 */
const MODULES: Record<DocKind, string> = {
  doc: 'Domvale_Document_For_Mobile',
  model: 'Domvale_Construction_Model_For_Mobile',
  drawing: 'Domvale_Construction_Drawing_For_Mobile',
};

/** Whoever a comment mentions finds it in the message centre. */
export const tellMentioned = (records: Records, markup: Markup, comment: Stored<MarkupComment>): void => {
  // In the link a sourceId goes before the fileId, so a note on an integrated model leads to its
  // building and a note on a single file to that file.
  const { containerId, sourceId, fileId } = markup;
  const { tenantId, projectId, kind } = findVersion(records, containerId);
  const { creatorId: id, creatorName: name, receiverIds, content, sourceSubtype, moduleCode } = comment;
  sendMessage(records, { tenantId, projectId }, { id, name }, receiverIds, {
    messageType: 'MARK_UP',
    text: content,
    targetId: comment.id,
    targetType: 'markupComment',
    link: {
      params: {
        source: moduleCode ?? MODULES[kind],
        viewerType: sourceSubtype,
        containerId,
        sourceId: sourceId ?? fileId,
        projectId,
      },
    },
    sendTime: comment.createTime,
  });
};
