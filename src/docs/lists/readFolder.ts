import type { RequestOptions } from '@/core/http';
import { storage } from '@/core/storage';
import { type DocFileItem, getFolderContent } from '@/services/documents/docsListService';
import type { DocFolder } from './DocFolder';
import { defaultOrder } from './sortOrder';

type Place = Pick<DocFolder, 'containerId' | 'fileId' | 'baseUrl' | 'docType' | 'order'>;

/**
 * What lies in a folder now: others put files there too, while its list stands still. Also what its list doesn't
 * show, which has its name all the same.
 */
export const readFolder = (
  { containerId: versionId, fileId, baseUrl, docType, order = defaultOrder }: Place,
  options?: RequestOptions,
): Promise<DocFileItem[]> =>
  getFolderContent(
    {
      project: storage.loadProject(),
      versionId,
      fileId,
      baseUrl,
      docType,
      orderByType: order.orderType,
      order: order.orderDirection,
    },
    options,
  );
