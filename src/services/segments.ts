import * as api from '@/api/projectBasics';
import type { Answer } from '@/core/http';
import type { Segment } from '@/core/types';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { InspectionFormCache } from '@/offline/inspectionForms/InspectionFormCache';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';

type Segments = Promise<Answer<Segment[]> | null>;

const getDownloadedSegments = async (projectId: string | number): Segments => {
  const answer = await new BasicDataCache().getMaxmumSegments();
  if (answer) return answer;
  // The download of inspection forms keeps a list of its own.
  const data = await new InspectionFormCache().getMaximumSegments(projectId);
  return data && { data };
};

/** The segments of a project; offline those of the current one, or null before the first download. */
export const getMaximumSegments = (projectId: string | number): Segments =>
  OfflineStateUtil.isOnLine() ? api.getMaximumSegments(projectId) : getDownloadedSegments(projectId);

/** Those by which inspection forms are listed. Whoever goes offline with a check still finds it after a restart. */
export const getFormSegments = async (projectId: string | number): Segments => {
  const answer = await getMaximumSegments(projectId);
  if (answer?.data && OfflineStateUtil.isOnLine() && platform.os !== 'web')
    new InspectionFormCache().saveMaximumSegments(projectId, answer.data).catch(() => undefined);
  return answer;
};
