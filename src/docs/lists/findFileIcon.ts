/*
 * Finds the icon for a file name or a bare extension, with a general one for what the table lacks.
 */
import type { IconName } from '@/ui/icons/icons';

const ICONS: Record<string, IconName | undefined> = {
  bbq: 'icon_doc_file_bbq',
  dwg: 'icon_doc_file_dwg',
  xls: 'icon_doc_file_excel',
  xlsx: 'icon_doc_file_excel',
  mpp: 'icon_doc_file_mpp',
  pdf: 'icon_doc_file_pdf',
  ppt: 'icon_doc_file_ppt',
  pptx: 'icon_doc_file_ppt',
  ret: 'icon_doc_file_ret',
  rte: 'icon_doc_file_rte',
  rfa: 'icon_doc_file_rfa',
  rvt: 'icon_doc_file_rvt',
  txt: 'icon_doc_file_txt',
  doc: 'icon_doc_file_word',
  docx: 'icon_doc_file_word',
  jpg: 'icon_doc_file_pic',
  jpeg: 'icon_doc_file_pic',
  png: 'icon_doc_file_pic',
  gif: 'icon_doc_file_pic',
  bmp: 'icon_doc_file_pic',
  mp4: 'icon_doc_file_video',
  video: 'icon_doc_file_video',
  ifc: 'icon_doc_file_ifc',
  folder: 'icon_blueprint_file',
};

/** By a file's name, or by its extension alone. */
export const findFileIcon = (name = ''): IconName => {
  // Without a dot lastIndexOf gives -1, so the slice starts at 0 and 'pdf' stays whole;
  // 'Plan.V2.DWG' gives 'dwg'.
  const extension = name.slice(name.lastIndexOf('.') + 1).toLowerCase();
  // Inherited keys are kept out: 'constructor' would otherwise find a function.
  return (Object.hasOwn(ICONS, extension) && ICONS[extension]) || 'icon_doc_file_other';
};
