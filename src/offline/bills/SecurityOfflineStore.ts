import { SAFETY_BILLS } from './BillKind';
import { BillOfflineStore } from './BillOfflineStore';

export class SecurityOfflineStore extends BillOfflineStore {
  constructor() {
    super(SAFETY_BILLS);
  }
}
