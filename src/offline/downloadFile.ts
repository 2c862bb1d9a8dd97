import type { DownloadOptions } from '@/platform/DownloadOptions';
import { type Download, files } from '@/platform/files';

interface Expected {
  /** How many bytes the file has, where that is known. */
  size?: number;
  isPicture?: boolean;
  /** When the connection is lost, the next try goes on with what has come so far. */
  keepsHalf?: boolean;
}

const isPage = (contentType: string) => contentType.includes('text/html');

/** Some stores name no type, or the one for any bytes. */
const canBePicture = (contentType: string) => /^(image\/|$)|octet-stream/.test(contentType);

/** A network with a sign-in page, or a proxy, answers with a page of its own in place of the file. */
const findFault = (to: string, result: Awaited<Download['promise']>, { size, isPicture }: Expected) => {
  const { statusCode, contentType, bytesWritten } = result;
  if (statusCode < 200 || statusCode >= 300) return String(statusCode);
  if (isPicture && !canBePicture(contentType)) return contentType;
  if (isPage(contentType) && !/\.x?html?$/i.test(to)) return contentType;
  return size && size !== bytesWritten ? `${bytesWritten}/${size}` : null;
};

const finish = async (to: string, partial: string, download: Download, expected: Expected) => {
  let hasAnswer = false;
  try {
    const result = await download.promise;
    hasAnswer = true;
    const fault = findFault(to, result, expected);
    if (fault) throw new Error(`下载失败（${fault}）`);
    await files.unlink(to);
    await files.move(partial, to);
    return result;
  } catch (error) {
    if (hasAnswer || !expected.keepsHalf) await files.unlink(partial);
    throw error;
  }
};

/** Where a file lies until it is complete. */
export const partialOf = (path: string): string => `${path}.part`;

/** The file appears under its name only when it is complete, so whatever exists can be relied on. */
export const downloadFile = ({
  size,
  isPicture,
  keepsHalf,
  ...options
}: DownloadOptions & Expected): Download => {
  const partial = partialOf(options.to);
  const download = files.download({ ...options, to: partial, goesOn: keepsHalf });
  const promise = finish(options.to, partial, download, { size, isPicture, keepsHalf });
  return { jobId: download.jobId, promise };
};
