import type { Navigation, RouteParams } from '@/core/Navigation';
import type { Id } from '@/core/types';
import { DocEntry, type FileOption } from '@/services/DocEntry';

/** Where markups lie: on a file, or on the joined models of a building. */
export interface MarkupPlace {
  /** The version. */
  modelVersionId: Id;
  fileId?: Id | null;
  /** The building. */
  sourceId?: Id | null;
  isIntegration?: boolean;
}

type Opening = Pick<FileOption, 'name' | 'versionIndex' | 'integrateId' | 'moduleCode' | 'baseUrl'>;

/** The same with all that it takes to open it, as pages hand it to one another. */
export interface MarkedFile extends MarkupPlace, Opening, RouteParams {
  /** How it is shown: "model", "drawing", "doc" or "integration". */
  type?: string;
}

/** Shows the file as it was seen when the markup was drawn. */
export const openMarkedFile = (navigation: Navigation, file: MarkedFile, xdata?: string): void => {
  const { modelVersionId: containerId, fileId, sourceId, integrateId, versionIndex } = file;
  const { name, moduleCode, baseUrl } = file;
  const place = { containerId, fileId, sourceId, integrateId, versionIndex };
  DocEntry.docFilePreview(navigation, { ...place, name, moduleCode, baseUrl }, xdata);
};
