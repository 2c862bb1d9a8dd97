import type { Id } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';

type From = Navigation | null;

/** Opens the pages that several features lead to; without a navigation, above the home page. */
export const BimFileEntry = {
  /** `createType` is `CREATE_TYPE_RECTIFY` or `CREATE_TYPE_REVIEW`. */
  showNewReviewPage(navigation: From, qualityCheckListId: Id, createType: number): void {
    storage.pushNext(navigation, 'NewReviewPage', { qualityCheckListId, createType });
  },
  /** For a step that could not be sent. */
  toNewReviewPage(navigation: From, qualityCheckListId: Id, createType: number): void {
    storage.pushNext(navigation, 'NewReviewPage', { qualityCheckListId, createType, fromFail: true });
  },
};
