/*
 * Fetches and changes what the sections of the weekly report show. The loaders of segments first
 * get the list and then, side by side, the details of each segment. `getDeptsList` gets the
 * entries and the user's own departments together and leaves the rest to `groupReports`, which
 * makes no requests and can be tested by itself. Replacing a photo is a sequence of upload, check
 * and write, whose order matters.
 */
import type { PickedFile } from '@/api/attachment';
import type { BuildingPlanNode, InternalNode } from '@/api/plan';
import * as plan from '@/api/plan';
import { DateUtil } from '@/core/DateUtil';
import type { Answer } from '@/core/http';
import { isSameId } from '@/core/isSameId';
import type { AttachmentRef, Id } from '@/core/types';
import { sendUnlessDone } from '@/forms/sendUnlessDone';
import { loadOwnDepartmentIds } from '@/services/planNodes/departmentCache';
import { uploadFirst } from '../uploadFirst';

/** A stage and days: the first, and the one after the last. */
export interface ReportQuery {
  projectId: Id;
  startTime: string;
  endTime: string;
}

interface ReportSegment<Node> {
  id: Id;
  name: string;
  contractorName?: string;
  /** What happened to its plan in the period. */
  children: Node[];
}

export type BuildingSegment = ReportSegment<BuildingPlanNode> & { files: AttachmentRef[] };

interface DeptReport {
  id: Id;
  description: string;
  fillInTime: number;
  startTime: number;
}

/**
 * The fields of a report are optional because an entry may stand for the department alone; `id`
 * tells the two apart.
 */
interface ReportOfDept extends Partial<DeptReport> {
  responsibleDeptId: Id;
  responsibleDeptName: string;
}

export interface DeptGroup {
  responsibleDeptId: Id;
  responsibleDeptName: string;
  children: DeptReport[];
  /** The user may file the department's report for the week. */
  hasReport: boolean;
}

/**
 * Only an answer without data becomes an empty list. A failed request still rejects, so it isn't
 * taken for a week in which nothing happened.
 */
const listOf = async <Item>(answer: Promise<Answer<Item[]>>): Promise<Item[]> => (await answer).data ?? [];

export const getInternalSegmentsList = async (query: ReportQuery): Promise<ReportSegment<InternalNode>[]> => {
  const segments = await listOf<ReportSegment<InternalNode>>(plan.getInternalSegmentsList(query));
  // The result keeps the order of the segments, whichever answer comes first. If one request
  // fails, the whole list fails.
  return Promise.all(
    segments.map(async segment => ({
      ...segment,
      children: await listOf<InternalNode>(plan.getInternalNodesList({ ...query, segmentId: segment.id })),
    })),
  );
};

export const getDeptSegmentsList = async (query: ReportQuery): Promise<BuildingSegment[]> => {
  const segments = await listOf<BuildingSegment>(plan.getDeptSegmentsList(query));
  return Promise.all(
    segments.map(async segment => {
      const ofSegment = { ...query, segmentId: segment.id };
      const [children, pictures] = await Promise.all([
        listOf<BuildingPlanNode>(plan.getDeptNodesList(ofSegment)),
        plan.getDeptSegmentPicture(ofSegment),
      ]);
      // The fetched steps and photos come after the spread, so they win over fields of the same
      // name in the segment.
      return { ...segment, children, files: pictures.data?.files ?? [] };
    }),
  );
};

/** Takes the place of the one photo that the report shows, if the user has seen that one. The others stay. */
export const updateDeptSegmentPicture = async (
  { projectId, startTime, endTime }: ReportQuery,
  { id: segmentId, files: [seen] }: Pick<BuildingSegment, 'id' | 'files'>,
  photo: PickedFile,
) => {
  const place = { startTime, endTime, segmentId };
  // The upload comes before the photos are read, so that its duration doesn't lie between the
  // check and the write.
  const [uploaded] = await uploadFirst([photo], projectId);
  const readPhotos = async () => (await plan.getDeptSegmentPicture(place)).data?.files ?? [];
  const [shown, ...others] = await readPhotos();
  // Where the user saw no photo and none is stored, both ids are undefined and the first photo
  // goes through. If photo 5 was seen and 6 now stands first, nothing is overwritten.
  if (shown?.objectId !== seen?.objectId) throw new Error('现场照片刚被更换，请核对');
  // The second function reads the photos again and tells whether the new one already stands first,
  // which means that the write has taken effect.
  return sendUnlessDone(
    () => plan.updateDeptSegmentPicture({ ...place, files: [uploaded, ...others] }),
    async () => (await readPhotos())[0]?.objectId === uploaded.objectId,
  );
};

/** A department without a report comes as an entry without an id. */
export const groupReports = (
  entries: ReportOfDept[],
  weekStart: string,
  isMember: (deptId: Id) => boolean,
): DeptGroup[] => {
  const groups: DeptGroup[] = [];
  for (const entry of entries) {
    const { responsibleDeptId, responsibleDeptName } = entry;
    // Ids are compared by `isSameId`, not as keys of a map, and the groups keep the order in which
    // the departments first appear.
    let group = groups.find(known => isSameId(known.responsibleDeptId, responsibleDeptId));
    // A member may file until a report of the week is found: below, `hasReport` is only ever
    // turned off.
    if (!group) {
      group = {
        responsibleDeptId,
        responsibleDeptName,
        children: [],
        hasReport: isMember(responsibleDeptId),
      };
      groups.push(group);
    }
    // This has to come after the group is made, or departments without a report would vanish from
    // the list.
    if (!entry.id) continue;
    group.children.push(entry as DeptReport);
    // With a week from '2024-05-11', a report that starts on that day ends the right to file,
    // while one from '2024-05-04' is listed and changes nothing. A report without a start counts
    // as 1970 and so doesn't match.
    if (DateUtil.formatDate(entry.startTime ?? 0, 'yyyy-MM-dd') === weekStart) group.hasReport = false;
  }
  return groups;
};

export const getDeptsList = async (weekStart: string, query: ReportQuery): Promise<DeptGroup[]> => {
  const [entries, ownIds] = await Promise.all([
    listOf<ReportOfDept>(plan.getDeptsList(query)),
    loadOwnDepartmentIds(),
  ]);
  return groupReports(entries, weekStart, id => ownIds.some(own => isSameId(own, id)));
};
