import type { DocRecord } from '@/api/documents';
import { type DocFileItem, foldersFirst, parseItemData } from './docsListService';

/** What the lists of favourites and of the trash hold. */
export const toBinEntries = (records: unknown, timeOf: (record: DocRecord) => number): DocFileItem[] =>
  Array.isArray(records)
    ? foldersFirst(records.map(record => parseItemData({ ...record, createTime: timeOf(record) })))
    : [];
