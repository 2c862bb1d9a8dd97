import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { DocFileItem } from '@/services/documents/docsListService';
import type { DocFolder } from './DocFolder';
import type { DocStore } from './DocStore';

/** What a view of a folder gets from its page. */
export interface FolderViewProps {
  navigation: Navigation;
  /** The page in the stack. */
  pageKey: string;
  folder: DocFolder;
  store: DocStore;
}

/** Opens another folder of the same version on a page of its own. */
export const openFolder = (
  { navigation, pageKey, folder, store }: FolderViewProps,
  other: Partial<DocFolder>,
): void => {
  const { hostKey = pageKey } = folder;
  storage.pushNext(navigation, store.page, { ...folder, hostKey, carried: undefined, ...other });
};

export const toFolder = ({ name: title, fileId, userPrivilege }: DocFileItem): Partial<DocFolder> => ({
  title,
  fileId,
  userPrivilege: userPrivilege ?? {},
});
