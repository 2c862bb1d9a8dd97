import { getMaximumSegments } from '@/api/projectBasics';
import { basicDataKeys as keys } from '@/offline/basicDataKeys';
import type { CacheRun } from './CacheRun';

export const segmentsOfflineDownload = (run: CacheRun): Promise<unknown> =>
  run.keep(keys.segments(run.projectId), '标段', () => getMaximumSegments(run.projectId));
