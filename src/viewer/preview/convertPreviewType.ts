import { PREVIEW_TYPES, type PreviewType } from './PreviewRequest';

const { MODEL, MODEL_DRAWING, DRAWING, RELEVANT_MODEL, RELEVANT_DRAWING, INTEGRATION, DOC, PDF, WORD } =
  PREVIEW_TYPES;

/** A document or an archive may speak of a model; the copies of one end in a number. */
const isModel = (name: string, extension: string): boolean =>
  extension.includes('rvt') || (name.includes('rvt') && !/^[a-z]/.test(extension));

/** A file's name tells more about it than the place where it was opened. */
export const convertPreviewType = (type: PreviewType, fileName = ''): PreviewType => {
  if (type === INTEGRATION || type === MODEL_DRAWING || !fileName) return type;
  const name = fileName.toLowerCase();
  const extension = name.includes('.') ? name.slice(name.lastIndexOf('.') + 1) : '';
  if (extension.includes('dwg')) return type === RELEVANT_DRAWING ? type : DRAWING;
  if (extension === 'pdf') return PDF;
  if (extension.includes('doc')) return WORD;
  if (!isModel(name, extension)) return DOC;
  return type === RELEVANT_MODEL ? type : MODEL;
};
