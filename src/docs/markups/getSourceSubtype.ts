/*
 * Derives the server's name for a file's kind from its module code, and for documents also from
 * the ending: "Plan.DWG" gives "doc.drawn", a missing name "document".
 */
import { convertOpenType } from '../preview/convertOpenType';

const SUBTYPES = {
  model: 'model',
  drawing: 'drawn',
  integration: 'integrating.model',
  doc: 'document',
};

/** What the server calls a file that carries markups. */
export const getSourceSubtype = (moduleCode?: string, fileName?: string | null): string => {
  const type = convertOpenType(moduleCode);
  if (type === 'doc' && /\.rvt$/i.test(fileName ?? '')) return 'doc.model';
  if (type === 'doc' && /\.dwg$/i.test(fileName ?? '')) return 'doc.drawn';
  return SUBTYPES[type];
};
