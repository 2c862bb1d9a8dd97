/*
 * Describes what a row or tile draws: a file, its container and optional handlers.
 */
import type { Id } from '@/core/types';
import type { DocFileItem } from '@/services/documents/docsListService';

export interface EntryHandlers {
  onPress?(): void;
  onSelect?(): void;
  onMore?(): void;
}

export interface Entry extends EntryHandlers {
  item: DocFileItem;
  selected?: boolean;
  containerId: Id;
}
