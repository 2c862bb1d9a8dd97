import type { Id } from '@/core/types';
import { files } from '@/platform/files';
import { DirManager, type DocRevision } from './DirManager';
import { downloadFile } from './downloadFile';

export interface DownloadProgress {
  progress: number;
  total: number;
  jobId: number;
  /** Only the first report has it. */
  isBegin?: boolean;
}

export interface DownloadedDocument extends DownloadProgress {
  path: string;
}

export interface DownloadOptions {
  onProgress?(state: DownloadProgress): void;
  /** Its owner may cancel it at any time. */
  item?: { isCancel?: boolean };
  /** Fixed beforehand by whoever waits for something first: the user may switch the project meanwhile. */
  path?: string;
  /** How many bytes the file has. */
  size?: number;
}

const REPORT_PERCENT = 2;

const jobs = new Map<string, { jobId: number; ended: Promise<unknown> }>();

const run = async (
  url: string,
  path: string,
  { onProgress, item, size }: DownloadOptions,
): Promise<DownloadedDocument> => {
  const report = (state: DownloadProgress) => {
    if (item?.isCancel) files.stopDownload(state.jobId);
    else onProgress?.(state);
  };
  const { jobId, promise } = downloadFile({
    url,
    to: path,
    size,
    everyPercent: REPORT_PERCENT,
    begin: ({ jobId, contentLength }) => report({ progress: 0, total: contentLength, jobId, isBegin: true }),
    progress: ({ bytesWritten, contentLength }) =>
      report({ progress: bytesWritten, total: contentLength, jobId }),
  });
  jobs.set(path, { jobId, ended: promise.catch(() => undefined) });
  try {
    const { bytesWritten } = await promise;
    const result = { progress: bytesWritten, total: bytesWritten, jobId };
    report(result);
    return { ...result, path };
  } finally {
    jobs.delete(path);
  }
};

/** Documents that the user keeps on the phone. */
export class DownloadUtil {
  static async download(
    url: string,
    fileId: Id,
    fileName?: string,
    options: DownloadOptions = {},
  ): Promise<DownloadedDocument> {
    const path = options.path ?? new DirManager().getDocumentPathById(fileId, fileName);
    // A stopped download still clears its half file away, which must not hit the next one.
    while (jobs.has(path)) await jobs.get(path)?.ended;
    if (options.item?.isCancel) throw new Error('canceled!');
    try {
      const result = await run(url, path, options);
      if (!options.item?.isCancel) return result;
    } catch (error) {
      if (!options.item?.isCancel) throw error;
    }
    throw new Error('canceled!');
  }

  static stopDownload(fileId: Id, fileName?: string): void {
    const job = jobs.get(new DirManager().getDocumentPathById(fileId, fileName));
    if (job) files.stopDownload(job.jobId);
  }

  static stopDownloadJobId(jobId: unknown): void {
    if (DownloadUtil.isNumber(jobId)) files.stopDownload(jobId);
  }

  static isNumber(value: unknown): value is number {
    return typeof value === 'number' && !Number.isNaN(value);
  }

  static async isFileExist(fileId: Id, fileName?: string, revision?: DocRevision): Promise<string | null> {
    const path = new DirManager().getDocumentPathById(fileId, fileName, revision);
    return (await files.exists(path)) ? path : null;
  }
}
