/*
 * Brings one document into the folders of its project and removes it again. The metadata gives the
 * revision and size, a second question gives the signed address, and only then does the transfer
 * start. Saving and removing build the path from the same parts, so whoever removes a copy must
 * still know its container and revision.
 */
import { getDocsFilesMeta, getDocFileSingedUrl as requestSignedUrl } from '@/api/documents';
import type { Asker } from '@/core/http';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import type { DirManager, DocRevision } from '@/offline/DirManager';
import { DownloadUtil } from '@/offline/DownloadUtil';
import { files } from '@/platform/files';
import { NO_ADDRESS, requireAll, type TransferFollower } from './docUploadService';

export interface DocDownloadRequest extends TransferFollower<number> {
  containerId?: Id;
  fileId?: Id;
  /** The saved copy keeps its extension. */
  name: string;
  projectId?: Id;
  baseUrl?: string;
  /** Those of the file's project, which need not be the current one. */
  folders: DirManager;
}

interface DocCopy {
  path: string;
  size: number;
  /**
   * The revision that was fetched; without it the copy's path can't be built again.
   */
  versionIndex: Id;
}

const getDocFileSingedUrl = async (containerId: Id, fileId: Id, asker?: Asker): Promise<string> => {
  const url = (await requestSignedUrl(containerId, fileId, { asker })).data?.signedURL;
  if (!url) throw new Error(NO_ADDRESS);
  return url;
};

/** Fetches the newest revision, whichever the user saw in the list when he chose the file. */
export const docDownloadFile = async (request: DocDownloadRequest): Promise<DocCopy> => {
  // A missing id becomes 0, which `requireAll` refuses before anything is sent.
  const { containerId = 0, fileId = 0, name, baseUrl, folders, asker, onStart, onProgress, item } = request;
  const { projectId = storage.loadProject() } = request;
  requireAll(containerId, fileId);
  const { data } = await getDocsFilesMeta(projectId, containerId, fileId, baseUrl, null, { asker });
  const { versionIndex } = data;
  const size = Number(data.length);
  const url = await getDocFileSingedUrl(containerId, fileId, asker);
  const { path } = await DownloadUtil.download(url, fileId, name, {
    path: folders.getDocumentPathById(fileId, name, { containerId, versionIndex }),
    size,
    item,
    // The downloader reports through one callback. The call marked `isBegin` goes to `onStart`
    // alone, with the total and the job id; the others count as progress.
    onProgress({ isBegin, progress, total, jobId }) {
      if (isBegin) onStart?.(total, jobId);
      else onProgress?.(progress, total, jobId);
    },
  });
  return { path, size, versionIndex };
};

/**
 * Takes the job id that `onStart` and `onProgress` hand out.
 */
export const cancelDownload = DownloadUtil.stopDownloadJobId;
export const isFileExist = DownloadUtil.isFileExist;

/** What cannot be deleted only takes space. */
export const removeCopy = (
  file: DocRevision & { fileId: Id; name?: string },
  folders: DirManager,
): Promise<void> =>
  files.unlink(folders.getDocumentPathById(file.fileId, file.name, file)).catch(() => undefined);
