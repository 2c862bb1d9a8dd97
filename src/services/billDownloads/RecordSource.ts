import type { CacheRun } from '../basicData/CacheRun';
import type { BatchParams } from './OfflineDownloadBatch';

/** Brings the records of a batch to the tables of the project that was current when it was opened. */
export interface RecordSource<Entry = unknown> {
  /** What there is to fetch; null when not even the place to look for it exists. */
  list(): Promise<Entry[] | null>;
  /** Answers how many of its photos did not come. */
  keep(entry: Entry): Promise<number>;
  /** Reads again what else is here and may have changed, once all that was chosen has come. */
  renewOthers?(): Promise<unknown>;
}

export type OpenSource = (run: CacheRun, params: BatchParams) => RecordSource;
