import type { ReactElement } from 'react';
import type { DocPrivileges } from '@/api/documents';
import type { Navigation } from '@/core/Navigation';
import type { MenuEntry } from '@/ui/bars/showMenu';
import type { DocFolder } from './DocFolder';

/** In what the stores of documents differ. */
export interface DocStore {
  /** The route of their folders. */
  page: RouteName;
  /** Deleted files are gone for good: there is no trash. */
  purges: boolean;
  processUserPrivilege(rights: DocPrivileges, folder: DocFolder): DocPrivileges;
  /** Entries of the header's menu after those that every folder has. */
  extendMenuItems(navigation: Navigation, folder: DocFolder): MenuEntry[];
  /** Large pictures in two columns in place of rows. */
  hasTiles(folder: DocFolder): boolean;
  renderEmptyView(folder: DocFolder): ReactElement;
}
