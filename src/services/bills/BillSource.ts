import type { BillCalls } from '@/api/billCalls';
import type { BillWrites, InspectionDetail } from '@/core/billTypes';
import type { RequestOptions } from '@/core/http';
import type { DownloadedBill } from '@/offline/bills/BillKeeper';
import type { BillOfflineStore } from '@/offline/bills/BillOfflineStore';
import type { BillSyncType } from '@/offline/SyncRecordTable';

type Reads =
  | 'getAll'
  | 'getDetail'
  | 'getRepairInfo'
  | 'getReviewInfo'
  | 'search'
  | 'getInspectionAndPracticeSummary'
  | 'rectificationAssignment';

/** Steps that are kept for later. */
type StagedWrites = 'createSaveRepair' | 'createSaveReview' | 'editSaveReview';

/** Only quality and safety have bills of a good practice. */
export type ServiceCalls = BillWrites &
  Pick<BillCalls, Reads | StagedWrites> &
  Partial<Pick<BillCalls, 'getPracticeDetail'>>;

/** Where the bills of one kind lie. */
export interface BillSource {
  /** In the sync list. */
  syncType: BillSyncType;
  calls: ServiceCalls;
  /** The same calls, each with the given options. */
  callsWith(options: RequestOptions): ServiceCalls;
  /** The steps of a bill that the server keeps as not yet submitted, where they can be gone on with offline. */
  readStaged?(detail: InspectionDetail, calls: ServiceCalls): Promise<Partial<DownloadedBill>>;
  /** Made anew for each use, on the tables that are current then. */
  openStore(): BillOfflineStore;
}
