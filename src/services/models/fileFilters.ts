import { isSameId } from '@/core/isSameId';
import type { Id, Segment } from '@/core/types';
import type { ModelFile } from '@/offline/models/ModelFile';

type Entries<File> = File[] | null | undefined;

/** Folders before files. */
export const sortData = <Row extends { value: Pick<ModelFile, 'folder'> }>(rows: Row[]): Row[] =>
  [...rows].sort((one, other) => Number(!!other.value.folder) - Number(!!one.value.folder));

/** What lies directly in a folder; 0 stands for the root. */
export const filterByFileId = <File extends ModelFile>(folderId: Id, entries: Entries<File>): File[] =>
  (entries ?? []).filter(({ parentId }) => isSameId(parentId, folderId));

export const filterBySpecial = <File extends ModelFile>(code: string, entries: Entries<File>): File[] =>
  (entries ?? []).filter(({ specialtyCode }) => ['all', '0', ''].includes(code) || specialtyCode === code);

/** The files of a building, or else of all buildings of a segment. */
export const filterByBuilding = <File extends ModelFile>(
  buildingId: Id | null | undefined,
  entries: Entries<File>,
  segment?: Partial<Segment> | null,
): File[] => {
  if (!buildingId && !segment?.id) return entries ?? [];
  const wanted = buildingId ? [String(buildingId)] : (segment?.buildingIds ?? '').split(',');
  return (entries ?? []).filter(file => wanted.includes(String(file.buildingId)));
};
