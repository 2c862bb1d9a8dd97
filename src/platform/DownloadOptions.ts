export interface DownloadOptions {
  url: string;
  to: string;
  /** Progress is told at every so many percent of the content. */
  everyPercent: number;
  /** Goes on with what is there already, where the system and the server can do that. */
  goesOn?: boolean;
  begin?(start: { jobId: number; contentLength: number }): void;
  progress?(state: { bytesWritten: number; contentLength: number }): void;
}
