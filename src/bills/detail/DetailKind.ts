import type { InspectionInfo, ProgressInfo } from '@/core/billTypes';
import type { ListKind } from '../list/ListKind';
import type { LoadFailure } from './describeLoadFailure';

/** A labelled line about the bill. */
export interface InfoRow {
  label: string;
  value?: string;
  /** Opens what explains the value. */
  onInfo?(): void;
}

/** A rectification or a review, or the inspection with which the bill began. */
export type TimelineEntry = Pick<
  ProgressInfo,
  'handlerName' | 'handlerTitle' | 'commitTime' | 'description' | 'files' | 'lastRectificationDate'
> & {
  id: string;
  billType: string;
  flawLevel?: string;
};

/** What differs between the kinds of bills once they are under way. */
export interface DetailKind {
  /** Who may do what with a bill, and where the next step leads, is the same as in the lists. */
  list: ListKind;
  /** The key of the slice that holds the bill on the screen. */
  slice: string;
  /** In the order of `TYPE_INSPECTION`. */
  typeNames: readonly string[];
  describeLoadFailure(error: unknown): Promise<LoadFailure>;

  rows(info: InspectionInfo): InfoRow[];
  /** What the inspection's own entry tells beside its author, photos and deadline. */
  firstEntry(info: InspectionInfo): Pick<TimelineEntry, 'billType' | 'description' | 'flawLevel'>;
  deadlineLabel: string;
  /** What a review sends when no deadline was picked. */
  noDeadline: '' | null;
}
