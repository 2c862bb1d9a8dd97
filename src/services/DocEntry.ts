import type { DocPrivileges } from '@/api/documents';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';

/** A building whose models were joined into one. */
export interface IntegratedBuilding {
  integrateId: Id;
  sourceId: Id;
  name: string;
}

/** A file of the document store, as whoever opens it knows it. */
export interface FileOption {
  containerId?: Id;
  fileId?: Id | null;
  versionIndex?: Id | null;
  name?: string | null;
  /** In bytes. */
  size?: number;
  /** The user's rights on the folder around the file. */
  userPrivilege?: DocPrivileges;
  /** The module that the file belongs to: it decides how the file is shown. */
  moduleCode?: string;
  baseUrl?: string;
  /** The joined models of a building, and the buildings to change to. */
  integrateId?: Id | null;
  sourceId?: Id | null;
  buildingName?: string;
  integrationMapping?: IntegratedBuilding[];
}

export const DocEntry = {
  /** Opens a document, a model, a drawing or an integrated model; `xdata` is the view point of a markup. */
  docFilePreview(navigation: Navigation | null | undefined, file: FileOption = {}, xdata = ''): void {
    const fileOptions = { ...file, xdata };
    storage.pushNext(navigation, 'DocFilePreviewPage', { fileOptions, moduleCode: file.moduleCode });
  },
};
