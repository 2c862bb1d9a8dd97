import { getDocFileSingedUrl as requestSignedUrl } from '@/api/documents';
import type { Id } from '@/core/types';
import { DirManager } from '@/offline/DirManager';
import { type DownloadedDocument, DownloadUtil } from '@/offline/DownloadUtil';
import { NO_ADDRESS, requireAll, type TransferFollower } from './docUploadService';

export interface DocDownloadRequest extends TransferFollower<number> {
  containerId?: Id;
  fileId?: Id;
  /** The saved copy keeps its extension. */
  name: string;
}

const getDocFileSingedUrl = async (containerId?: Id, fileId?: Id): Promise<string> => {
  requireAll(containerId, fileId);
  const url = (await requestSignedUrl(containerId as Id, fileId as Id)).data?.signedURL;
  if (!url) throw new Error(NO_ADDRESS);
  return url;
};

export const docDownloadFile = async (request: DocDownloadRequest): Promise<DownloadedDocument> => {
  const { containerId, fileId = '', name, onStart, onProgress, item } = request;
  const path = new DirManager().getDocumentPathById(fileId, name);
  const url = await getDocFileSingedUrl(containerId, fileId);
  return DownloadUtil.download(url, fileId, name, {
    path,
    item,
    onProgress({ isBegin, progress, total, jobId }) {
      if (isBegin) onStart?.(total, jobId);
      else onProgress?.(progress, total, jobId);
    },
  });
};

export const cancelDownload = DownloadUtil.stopDownloadJobId;
export const isFileExist = DownloadUtil.isFileExist;
