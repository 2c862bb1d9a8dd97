import { storage } from '@/core/storage';
import {
  type DocFileItem,
  type FolderQuery,
  getDocsFilesChildrens,
} from '@/services/documents/docsListService';
import type { DocFolder } from './DocFolder';
import { defaultOrder } from './sortOrder';

type Place = Pick<DocFolder, 'containerId' | 'fileId' | 'baseUrl' | 'docType' | 'order'>;

/** What lies in a folder now: others put files there too, while its list stands still. */
export const readFolder = (
  { containerId: versionId, fileId, baseUrl, docType, order = defaultOrder }: Place,
  options: Pick<FolderQuery, 'slient'> = {},
): Promise<DocFileItem[]> =>
  getDocsFilesChildrens({
    project: storage.loadProject(),
    versionId,
    fileId,
    baseUrl,
    docType,
    orderByType: order.orderType,
    order: order.orderDirection,
    ...options,
  });
