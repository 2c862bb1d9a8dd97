import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';

/** The list of all uploads and downloads. */
export const openTransfers = (navigation: Navigation): void =>
  storage.pushNext(navigation, 'DocListViewTrans', { title: '传输列表' });
