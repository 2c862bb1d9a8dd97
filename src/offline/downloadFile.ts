import { type Download, type DownloadOptions, files } from '@/platform/files';

const finish = async (to: string, partial: string, download: Download) => {
  try {
    const result = await download.promise;
    const { statusCode } = result;
    if (statusCode < 200 || statusCode >= 300) throw new Error(`下载失败（${statusCode}）`);
    await files.unlink(to);
    await files.move(partial, to);
    return result;
  } catch (error) {
    await files.unlink(partial);
    throw error;
  }
};

/** Where a file lies until it is complete. */
export const partialOf = (path: string): string => `${path}.part`;

/** The file appears under its name only when it is complete, so whatever exists can be relied on. */
export const downloadFile = (options: DownloadOptions): Download => {
  const partial = partialOf(options.to);
  const download = files.download({ ...options, to: partial });
  return { jobId: download.jobId, promise: finish(options.to, partial, download) };
};
