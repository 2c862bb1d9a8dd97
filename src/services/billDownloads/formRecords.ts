/*
 * Lists a project's inspection forms segment by segment and stores the detail of each one on the
 * device. Listing also reads the procedure items and the segments, and both go to the cache after
 * the last request has been answered. The forms it returns are handed to `keep` one at a time.
 */
import * as api from '@/api/inspectionForms';
import { getMaximumSegments } from '@/api/projectBasics';
import type { InspectionForm } from '@/core/inspectionFormTypes';
import type { Segment } from '@/core/types';
import { InspectionFormCache } from '@/offline/inspectionForms/InspectionFormCache';
import { InspectionFormOfflineStore } from '@/offline/inspectionForms/InspectionFormOfflineStore';
import type { CacheRun } from '../basicData/CacheRun';
import type { RecordSource } from './RecordSource';

/** The inspection forms of every segment, and what new ones are made from. */
export const formRecords = (run: CacheRun): RecordSource<InspectionForm> => {
  const store = new InspectionFormOfflineStore();
  const cache = new InspectionFormCache();
  const { projectId } = run;
  // Each form is stamped with the segment it was asked for, because `keep` gets nothing but the
  // form and needs both fields for the stored record.
  const listSegment = async ({ id, name }: Segment): Promise<InspectionForm[]> => {
    const { data } = await run.ask(() => api.getInspectionForms(projectId, id));
    return (data ?? []).map(form => ({ ...form, segmentId: id, segmentName: name }));
  };
  return {
    list: async () => {
      const procedures = (await run.ask(() => api.getInspectionFormProcedureItems(projectId))).data ?? [];
      const segments = (await run.ask(() => getMaximumSegments(projectId))).data ?? [];
      const forms = await Promise.all(segments.map(listSegment));
      // Only now: a list that could not be had must not take the place of an older one.
      await cache.saveInspectionFormProcedureItems(projectId, procedures);
      await cache.saveMaximumSegments(projectId, segments);
      // Null stands for a project without segments, an empty array for segments without forms.
      return segments.length > 0 ? forms.flat() : null;
    },
    keep: async form => {
      const { data } = await run.ask(() => api.getInspectionFormDetail(projectId, form.id));
      const { segmentId, segmentName } = form;
      // The segment fields come last, so that fields of the same name in the detail can't replace
      // those from the list.
      if (data) await store.saveDownloaded({ ...form, ...data, segmentId, segmentName });
      return 0;
    },
  };
};
