import type { ComponentType } from 'react';
import type { BillListRow, Id, InventoryFilter } from '@/core/billTypes';
import type { SearchType } from '@/core/SearchHistory';
import type { BillKind } from '../kinds';
import type { BillEntry } from './billEntry';

/** What the bills of a list belong to: a check point of quality or a hazard item of safety. */
export interface Checkpoint {
  id?: Id;
  name?: string;
}

export interface StateTab {
  name: string;
  state: string;
}

export interface CardProps {
  kind: ListKind;
  entry: BillEntry;
  onSubmit(bill: BillListRow): void;
  onDelete(bill: BillListRow): void;
}

/** What differs between the kinds of bills in lists, cards and searches. */
export interface ListKind extends BillKind {
  /** The key of the lists' slice. */
  slice: string;
  atCheckpoint(checkpoint: Checkpoint): InventoryFilter;
  /**
   * Tells the user itself why a bill cannot be submitted, and answers whether it was. With `submitAnyway` it may ask
   * him first.
   */
  submitFromList(id: Id, inspectionType: string, submitAnyway?: () => void): Promise<boolean>;

  /** Marks the bills that are not about a defect, by their type. */
  flags: Record<string, string | undefined>;
  title: string;
  searchPage: RouteName;

  historyType: SearchType;
  searchHint: string;

  /** In place of the tabs of an inspection. */
  tabs?: readonly StateTab[];
  /** In place of a photo with a description. */
  Card?: ComponentType<CardProps>;
  /** In place of a search that shows its first page only. */
  showsAllFound?: boolean;
  /** In place of the bare notice that there is nothing. */
  describeEmpty?(): string;
}
