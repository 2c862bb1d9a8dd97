/*
 * Gives BillOfflineStore the quality kind: its table, row and change functions.
 */
import { BillOfflineStore } from './BillOfflineStore';
import { QUALITY_BILLS } from './StoredKind';

export class QualityOfflineStore extends BillOfflineStore {
  constructor() {
    super(QUALITY_BILLS);
  }
}
