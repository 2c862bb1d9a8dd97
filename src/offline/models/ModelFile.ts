import { isSameId } from '@/core/isSameId';
import type { Id } from '@/core/types';

/** An entry of a version's file tree: a model, a drawing or a folder of them. */
export interface ModelFile {
  fileId: Id;
  /** "0" for entries at the root, whose real parent is then in `pId`. */
  parentId?: Id;
  pId?: Id;
  folder?: boolean;
  name: string;
  /** The file's current revision; revisions count from 1. */
  versionIndex: number;
  /** The version that the tree belongs to. */
  workspaceId?: Id;
  convertStatus?: string;
  buildingId?: Id;
  specialtyCode?: string;
}

/** Each revision of a file has a package of its own, and with it a key, a row and a folder. */
export const packageKey = (fileId: Id, versionId: Id, versionIndex: number): string =>
  `${fileId}_${versionId}_${versionIndex}`;

/** From the current revision down to the first. */
export const revisionsOf = ({ versionIndex }: Pick<ModelFile, 'versionIndex'>): number[] =>
  Array.from({ length: Math.max(Number(versionIndex) || 0, 0) }, (_, index) => Number(versionIndex) - index);

export const childrenOf = <File extends ModelFile>(folderId: Id, list: File[]): File[] =>
  list.filter(
    ({ parentId, pId }) =>
      isSameId(parentId, folderId) || (isSameId(parentId, '0') && isSameId(pId, folderId)),
  );

/** The files below a folder at any depth, its own first. */
export const filesUnder = <File extends ModelFile>(folderId: Id, list: File[]): File[] => {
  const children = list.filter(entry => isSameId(entry.parentId, folderId));
  const [folders, files] = [true, false].map(folder => children.filter(entry => !!entry.folder === folder));
  return [...files, ...folders.flatMap(folder => filesUnder(folder.fileId, list))];
};
