import { findFileKind } from '@/services/documents/findFileKind';
import { PREVIEW_TYPES, type PreviewType } from './PreviewRequest';

const { MODEL_DRAWING, INTEGRATION } = PREVIEW_TYPES;

/** A file's name tells more about it than the place where it was opened. */
export const convertPreviewType = (type: PreviewType, fileName = ''): PreviewType => {
  if (type === INTEGRATION || type === MODEL_DRAWING || !fileName) return type;
  const kind = findFileKind(fileName);
  return type === `relevant_${kind}` ? type : kind;
};
