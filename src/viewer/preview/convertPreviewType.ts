import { PREVIEW_TYPES, type PreviewType } from './PreviewRequest';

const { MODEL, MODEL_DRAWING, DRAWING, RELEVANT_MODEL, RELEVANT_DRAWING, INTEGRATION, DOC, PDF, WORD } =
  PREVIEW_TYPES;

/** What is never a model, though its name may speak of one. */
const DOCUMENTS = /^(xlsx?|pptx?|mpp|txt|jpe?g|png|gif|bmp|mp4)$/;

/** A file's name tells more about it than the place where it was opened. */
export const convertPreviewType = (type: PreviewType, fileName = ''): PreviewType => {
  if (type === INTEGRATION || type === MODEL_DRAWING || !fileName) return type;
  const name = fileName.toLowerCase();
  const extension = name.includes('.') ? name.slice(name.lastIndexOf('.') + 1) : '';
  if (extension.includes('dwg')) return type === RELEVANT_DRAWING ? type : DRAWING;
  if (extension === 'pdf') return PDF;
  if (extension.includes('doc')) return WORD;
  if (!name.includes('rvt') || DOCUMENTS.test(extension)) return DOC;
  return type === RELEVANT_MODEL ? type : MODEL;
};
