import type { DocRecord } from '@/api/documents';
import { formatUnixtimestamp } from '@/framework/formatTime';
import { foldersFirst } from './docsListService';

/** What the lists of favourites and of the trash show of a file. */
export interface DocBinEntry
  extends Pick<
    DocRecord,
    'fileId' | 'name' | 'folder' | 'parentId' | 'creatorId' | 'creatorName' | 'createTime'
  > {
  createTimeShow: string;
}

export const toBinEntries = (records: unknown, timeOf: (record: DocRecord) => number): DocBinEntry[] => {
  if (!Array.isArray(records)) return [];
  return foldersFirst(
    records.map(record => {
      const { fileId, name, folder, parentId, creatorId, creatorName } = record;
      const createTime = timeOf(record);
      const createTimeShow = formatUnixtimestamp(createTime);
      return { fileId, name, folder, parentId, creatorId, creatorName, createTime, createTimeShow };
    }),
  );
};
