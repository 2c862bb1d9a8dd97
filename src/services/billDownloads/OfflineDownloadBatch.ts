import type { BillName, InventoryFilter } from '@/core/billTypes';

/** Stored batches name safety bills like this. */
export type BillBatchType = Exclude<BillName, 'safety'> | 'security';
export type BatchType = BillBatchType | 'inspectionForms';

/** What the download needs to ask the server. The day of `endDate` no longer belongs to the period. */
export interface BatchParams {
  /** Of the batch's rows and of the event that follows its progress: its `key` as a text. */
  downloadKey: string;
  startDate?: string;
  endDate?: string;
  filter?: InventoryFilter;
  /** In place of the filter, where bills are asked for by their states alone. */
  qcStates?: string[];
}

/** One download of bills or forms, with the conditions that the user chose. */
export interface OfflineDownloadBatch {
  /** The moment in which it was asked for. */
  key: number;
  time: number;
  type: BatchType;
  title: string;
  subTitle: string;
  timeText: string;
  downloadTime: string;
  startTime?: number;
  endTime?: number;
  qcState?: string[];
  typeText?: string[];
  sourceText?: string[];
  params: BatchParams;
  /** How many records were found. */
  size: number;
  /** Records dealt with so far; null while the download is paused. */
  progress: number | null;
  total: number;
  /** Photos that did not come. */
  missingPhotos?: number;
  /** Why it ended before its time, where trying again by itself would not help. */
  errMsg?: string;
}
