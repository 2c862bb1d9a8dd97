/*
 * Gives BillOfflineStore the safety kind: its table, row and change functions.
 */
import { BillOfflineStore } from './BillOfflineStore';
import { SAFETY_BILLS } from './StoredKind';

export class SecurityOfflineStore extends BillOfflineStore {
  constructor() {
    super(SAFETY_BILLS);
  }
}
