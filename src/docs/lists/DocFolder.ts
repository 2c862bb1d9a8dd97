import type { DocPrivileges } from '@/api/documents';
import type { RouteParams } from '@/core/Navigation';
import type { Id } from '@/core/types';
import type { DocType } from '@/framework/constants';
import type { DocFileItem } from '@/services/documents/docsListService';
import type { CarryKind } from '../actions/privileges';
import type { SortOrder } from './sortOrder';

/** Files on their way to another folder, which the user is looking for. */
export interface CarriedFiles {
  kind: CarryKind;
  items: DocFileItem[];
  /** The folder where they lie. */
  fromId: Id;
  /** How many folders the user has opened below the root since. */
  steps: number;
}

/** A folder of the document store, as one page hands it to the next. */
export interface DocFolder extends RouteParams {
  title?: string;
  /** The version. */
  containerId: Id;
  fileId: Id;
  rootFileId: Id;
  docType: DocType;
  baseUrl: string;
  moduleCode?: string;
  /** What the user may do in this folder, and in the root. */
  userPrivilege: DocPrivileges;
  rootUserPrivilege: DocPrivileges;
  order?: SortOrder;
  /** A sealed version, which nobody changes. */
  released?: boolean;
  /** Opened from a list that is only for looking. */
  isReadOnly?: boolean;
  /** The page of the root, to which all its folders lead back. */
  hostKey?: string;
  carried?: CarriedFiles;
}
