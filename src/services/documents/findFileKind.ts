/** A document or an archive may speak of a model; the copies of one end in a number. */
const isModel = (name: string, extension: string): boolean =>
  extension.includes('rvt') || (name.includes('rvt') && !/^[a-z]/.test(extension));

/** By its name. Only models and drawings can be taken along. */
export const findFileKind = (fileName: string): 'model' | 'drawing' | 'pdf' | 'word' | 'doc' => {
  const name = fileName.toLowerCase();
  const extension = name.includes('.') ? name.slice(name.lastIndexOf('.') + 1) : '';
  if (extension.includes('dwg')) return 'drawing';
  if (extension === 'pdf') return 'pdf';
  if (extension.includes('doc')) return 'word';
  return isModel(name, extension) ? 'model' : 'doc';
};
