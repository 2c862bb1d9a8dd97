import type { RequestError } from '@/core/http';
import { isForUser } from '@/core/isForUser';
import { Retry } from '@/core/Retry';
import { DownloadingRecordTable } from '@/offline/DownloadingRecordTable';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { BatchDownload } from './BatchDownload';
import type { BatchType, OfflineDownloadBatch } from './OfflineDownloadBatch';
import { BATCH_TYPES } from './recordTypes';

/** An interrupted download goes on by itself, a failed one waits for the user. */
export type DownloadState = 'running' | 'paused' | 'interrupted' | 'failed';

/** The last run of each batch since the app started, by the batch's key. */
const runs = new Map<string, BatchDownload>();

const findRun = ({ params }: OfflineDownloadBatch): BatchDownload | undefined => {
  const run = runs.get(params.downloadKey);
  return run?.isRunning ? run : undefined;
};

export const stateOf = (batch: OfflineDownloadBatch): DownloadState => {
  if (findRun(batch)) return 'running';
  if (batch.progress === null) return 'paused';
  return batch.errMsg ? 'failed' : 'interrupted';
};

/** The downloads of the current project that have not come to their end, the newest first. */
export const getDownloads = async (): Promise<OfflineDownloadBatch[]> => {
  const rows = await new DownloadingRecordTable().getAllRecords();
  return rows
    .map((row): OfflineDownloadBatch => JSON.parse(row.value))
    .filter(({ type }) => BATCH_TYPES.includes(type))
    .map(batch => findRun(batch)?.batch ?? batch);
};

const LONGEST_RETRY_MS = 5 * 60_000;
const retry = new Retry(() => resumeDownloads().catch(() => undefined), undefined, LONGEST_RETRY_MS);

let isFollowing = false;

/** The event comes whenever the network does. */
const followNetwork = () => {
  if (isFollowing) return;
  isFollowing = true;
  deviceEvents.on('mainRefresh', () => retry.now());
};

/**
 * Begins a download, or goes on with one, from the first record on. Answers whether anything matches its
 * conditions; the download itself then goes on in the background.
 */
export const download = async (batch: OfflineDownloadBatch): Promise<boolean> => {
  if (findRun(batch)) return true;
  followNetwork();
  // A new one doesn't wait as long as one that never gets its answer.
  if (!runs.has(batch.params.downloadKey)) retry.renew();
  const run = new BatchDownload(batch);
  runs.set(batch.params.downloadKey, run);
  const isFound = run.start();
  run.settled.then(() => run.isInterrupted && retry.later());
  return isFound;
};

export const pauseDownload = async (batch: OfflineDownloadBatch): Promise<void> => findRun(batch)?.pause();

export const stopDownload = (batch: OfflineDownloadBatch): Promise<void> =>
  findRun(batch)?.stop() ?? new DownloadingRecordTable().deleteRecord(batch.params.downloadKey);

/** Goes on with what an end of the app or of the network has interrupted in the current project. */
export const resumeDownloads = async ({ withPaused = false } = {}): Promise<void> => {
  if (!OfflineStateUtil.isOnLine()) return;
  const states: DownloadState[] = withPaused ? ['interrupted', 'paused'] : ['interrupted'];
  const waiting = (await getDownloads()).filter(batch => states.includes(stateOf(batch)));
  await Promise.all(waiting.map(batch => download(batch).catch(() => undefined)));
};

/** For those of one type that are on their way while the records on this device are cleared: theirs have gone too. */
export const restartDownloads = async (type: BatchType): Promise<void> => {
  const own = [...runs.values()].filter(run => run.isRunning && run.isOfCurrentProject());
  for (const run of own.filter(({ batch }) => batch.type === type)) {
    await run.pause();
    download(run.batch).catch(() => undefined);
  }
};

/** Ends when none of the current project's downloads writes anything more. */
export const stopDownloads = async (): Promise<void> => {
  retry.stop();
  const own = [...runs.values()].filter(run => run.isOfCurrentProject());
  for (const run of own) if (run.isRunning) await run.stop();
  await Promise.all(own.map(run => run.settled));
};

/** In words for the user. */
export const describeProblem = (error: unknown): string => {
  const { OffNetWork, response, message } = error as RequestError;
  if (OffNetWork) return '网络不畅，请稍后重试';
  return response && isForUser(message) ? message : '缓存失败，请稍后重试';
};
