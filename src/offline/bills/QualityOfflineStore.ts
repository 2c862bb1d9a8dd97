import { QUALITY_BILLS } from './BillKind';
import { BillOfflineStore } from './BillOfflineStore';

export class QualityOfflineStore extends BillOfflineStore {
  constructor() {
    super(QUALITY_BILLS);
  }
}
