/*
 * Fetches the segments of the run's project with one request and files the answer under that
 * project's key.
 */
import { getMaximumSegments } from '@/api/projectBasics';
import { basicDataKeys as keys } from '@/offline/basicDataKeys';
import type { CacheRun } from './CacheRun';

export const SEGMENTS = '标段';

export const segmentsOfflineDownload = (run: CacheRun): Promise<unknown> =>
  run.keep(keys.segments(run.projectId), SEGMENTS, () => getMaximumSegments(run.projectId));
