import type { DownloadOptions } from './DownloadOptions';

/** Tells the progress of a download at every so many percent; of an unknown length there are none. */
export const percentSteps = ({ everyPercent, progress }: DownloadOptions) => {
  let next = everyPercent;
  return (bytesWritten: number, contentLength: number): void => {
    if (!contentLength || (bytesWritten / contentLength) * 100 < next) return;
    next += everyPercent;
    progress?.({ bytesWritten, contentLength });
  };
};
