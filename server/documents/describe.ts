/*
 * Turns stored entries into the shape the app reads and puts lists of them in order. Length,
 * digest, index and time come from the last item of revisions, with defaults where that list is
 * empty. Sorting works on the raw entries but shares timeOf with describe, so the order by time
 * agrees with the createTime that is shown.
 */
import type { Caller } from '../auth';
import type { Stored } from '../records';
import { mayDelete, mayEdit, type PrivilegeSet, privilegesOf } from './access';
import type { DocEntry, DocumentTree } from './DocumentTree';

export interface DescribedEntry extends Omit<DocEntry, 'revisions' | 'isTrashed'> {
  workspaceId: number;
  versionIndex: number;
  length: number;
  digest?: string;
  userPrivilege?: PrivilegeSet;
}

/** A file is as old as its newest revision, whatever has been done to its name or place since. */
const timeOf = ({ createTime, revisions }: DocEntry) => revisions.at(-1)?.createTime ?? createTime;

/** An entry as the app reads it, with what the caller may do to it. */
export const describe = (tree: DocumentTree, entry: Stored<DocEntry>, caller?: Caller): DescribedEntry => {
  const { id: _id, revisions, isTrashed: _isTrashed, ...shown } = entry;
  const newest = revisions.at(-1);
  // The spread brings the rights in the version as a whole; update and delete must come after it,
  // as they replace two of them with the answer for this entry.
  return {
    ...shown,
    createTime: timeOf(entry),
    workspaceId: entry.containerId,
    versionIndex: newest?.versionIndex ?? 1,
    length: newest?.length ?? 0,
    digest: newest?.object,
    ...(caller && {
      userPrivilege: {
        ...privilegesOf(caller, tree.version),
        update: mayEdit(caller, tree, entry),
        delete: mayDelete(caller, tree, entry),
      },
    }),
  };
};

/**
 * Runs of digits compare as numbers, so 图2 comes before 图10.
 */
const byChineseName = new Intl.Collator('zh-CN', { numeric: true });

export const sortEntries = <Entry extends DocEntry>(entries: Entry[], query: URLSearchParams): Entry[] => {
  const direction = query.get('order') === 'desc' ? -1 : 1;
  const compare: Record<string, (one: Entry, other: Entry) => number> = {
    time: (one, other) => timeOf(one) - timeOf(other),
    NAME_CHN: (one, other) => byChineseName.compare(one.name, other.name),
  };
  // Without a known orderByType the entries keep their given order, and desc has no effect.
  const chosen = compare[query.get('orderByType') ?? ''];
  return chosen ? [...entries].sort((one, other) => direction * chosen(one, other)) : entries;
};
