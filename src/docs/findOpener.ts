import { findPageByKey } from '@/core/findPage';
import type { Navigation } from '@/core/Navigation';
import { DocEntry, type FileOption } from '@/services/DocEntry';

/** Opens files by the preview page, in an app that has one. */
export const findOpener = (navigation: Navigation): ((file: FileOption) => void) | undefined =>
  findPageByKey('DocFilePreviewPage') && (file => DocEntry.docFilePreview(navigation, file));
