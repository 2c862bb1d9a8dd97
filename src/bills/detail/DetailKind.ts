import type { ComponentType } from 'react';
import type { InspectionDetail, InspectionInfo, ProgressInfo } from '@/core/billTypes';
import type { LoadFailure } from '@/forms/describeLoadFailure';
import type { ListKind } from '../list/ListKind';

/** A labelled line about the bill. */
export interface InfoRow {
  label: string;
  value?: string;
  /** Opens what explains the value. */
  onInfo?(): void;
  /** Opens the value itself. */
  onOpen?(): void;
}

/** A rectification or a review, or the inspection with which the bill began. */
export type TimelineEntry = Pick<
  ProgressInfo,
  'handlerName' | 'handlerTitle' | 'commitTime' | 'description' | 'files' | 'lastRectificationDate'
> & {
  id: string;
  billType: string;
  flawLevel?: string;
  /** How a review has ended. */
  status?: string;
};

/** What the pages need on which any kind of bill is followed to its end. */
interface Pages {
  /** Who may do what with a bill, and where the next step leads, is the same as in the lists. */
  list: ListKind;
  /** The key of the slice that holds the bill on the screen. */
  slice: string;
  /** In the order of `TYPE_INSPECTION`. */
  typeNames: readonly string[];
  describeLoadFailure(error: unknown): Promise<LoadFailure>;
  /** What a review sends when no deadline was picked. */
  noDeadline: '' | null;
  /** How long the user is told that he picked nobody to hand the rectification to. */
  noAssigneeSeconds: number;
  /** Steps are sent from the header of their form, which asks before it gives up what was put in. */
  headerForm?: HeaderForm;
}

interface HeaderForm {
  reviewTitle: string;
  /** The deadline that a review begins with. */
  startDate(): number;
  /** What keeps a review from being sent, beside its deadline. */
  checkReview(description: string): string | null;
}

/** What differs between the kinds of inspections once they are under way. */
export interface DetailKind extends Pages {
  Body?: undefined;
  rows(info: InspectionInfo): InfoRow[];
  /** What the inspection's own entry tells beside its author, photos and deadline. */
  firstEntry(info: InspectionInfo): Pick<TimelineEntry, 'billType' | 'description' | 'flawLevel'>;
  deadlineLabel: string;
}

export interface BodyProps {
  detail: InspectionDetail;
  /** Only where the bill can be deleted. */
  onDelete?(info: InspectionInfo): void;
}

/** An inspection, or a bill that shows itself and its history in a way of its own. */
export type FollowedKind = DetailKind | (Pages & { Body: ComponentType<BodyProps> });
