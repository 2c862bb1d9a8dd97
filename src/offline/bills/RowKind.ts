import type { InspectionInfo } from '@/core/billTypes';
import type { BillSyncType } from '../SyncRecordTable';

/** What the row of a bill needs to know of its kind. */
export interface RowKind {
  type: BillSyncType;
  /** Ids by which a list is narrowed, blanks between them. */
  getCheckpointId(info: InspectionInfo): string;
}
