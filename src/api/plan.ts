/*
 * Builds the requests for project plans: internal tasks, the steps of buildings, weekly reports
 * and garages. Filters become query text and changes go out as JSON bodies, while paths used by
 * both a read and a write come from one helper so that they stay alike. Periods come in two forms:
 * the plan statistics take milliseconds and convert them through toPeriod, the other calls pass
 * startTime and endTime on as they are. Nothing is stored here; ids read from one answer are
 * handed by the caller to the next call.
 */
import { requestJSON } from '@/core/http';
import { toQuery } from '@/core/toQuery';
import type { AttachmentRef, Id } from '@/core/types';
import { requestList, requestPage } from './requestList';
import { repeatable, sendJSON } from './sendJSON';
import { toPeriod } from './toPeriod';

const STATISTICS = '/halcyra-statistics';
const WEEKLY = `${STATISTICS}/weekly/report`;

export interface PlanFilter {
  /** Both in milliseconds; the last day counts. */
  startDate?: number;
  /**
   * Goes out as the day after it: 31 May 2024 becomes endTime=2024-06-01.
   */
  endDate?: number;
  /** Names of projects. */
  projects?: string[];
  /** Ids of project stages. */
  stages?: Id[];
  segments?: Id[];
}

/**
 * Sent without conversion, so the caller has to supply the form the server expects, such as the
 * day text 2026-03-02. In a weekly report the end is the first day after the week.
 */
interface Period {
  startTime?: Id;
  endTime?: Id;
}

export interface NodeFilter extends Period {
  page?: number;
  size?: number;
}

/**
 * Each list is sent as one parameter with commas between its values.
 */
export interface InternalNodeFilter extends NodeFilter {
  projectNames?: string[];
  projectIds?: Id[];
  segmentIds?: Id[];
  responsibleDepts?: Id[];
  status?: NodeState[];
  roleId?: Id;
}

export interface NodeFeedback {
  reason: 'OWNER_DEPT_UNFINISHED' | 'UPSTREAM_DEPT_UNFINISHED';
  reasonDescription: string;
  /** A day text. */
  predictFinishDate: string;
}

/**
 * Open tasks are those IN_PROGRESS or UNFINISHED; completing a task takes it out of both.
 */
export type NodeState = 'IN_PROGRESS' | 'FINISHED' | 'DELAY_FINISHED' | 'UNFINISHED';

/** A dated step of a plan. Days are times in milliseconds. */
export interface PlanNode {
  id: Id;
  name: string;
  state: NodeState;
  projectId: Id;
  projectName?: string;
  projectStageName?: string;
  segmentId: Id;
  segmentName?: string;
  responsibleUserName?: string;
  plannedEndDate?: number;
  actualEndDate?: number;
}

/** A step of the internal plan, for which a department answers. */
export interface InternalNode extends PlanNode {
  responsibleDeptId: Id;
  actualScore?: number;
  attachmentDescription?: string;
  files?: AttachmentRef[] | null;
  /**
   * Any part may be missing, so check each field before showing it.
   */
  uncompletedFeedback?: Partial<NodeFeedback> | null;
}

/** A step in the making of a building, for which the segment's contractor answers. */
export interface BuildingPlanNode extends PlanNode {
  /** The step that it is a part of. */
  pid?: Id | null;
  pname?: string;
  buildingId: Id;
  buildingName?: string;
  /** Of the photo from the site. */
  objectId?: string | null;
  files?: AttachmentRef[] | null;
  description?: string | null;
}

/** What the plan statistics can be narrowed to. */
export interface PlanProject {
  projectName: string;
  stages: { id: Id; name: string; segments?: { id: Id; name: string }[] | null }[];
}

export interface GarageProps {
  files: AttachmentRef[];
  constructionProcess: { name: string; description: string }[];
}

interface InProject {
  projectId: Id;
}

/**
 * [11, 12] becomes "11,12", and a missing list becomes an empty text, for which toQuery writes no
 * parameter. Values must not contain a comma themselves, since the commas between them are not
 * encoded.
 */
const joined = (values: Id[] = []) => values.join(',');

/**
 * Names the two fields, so anything else left in a rest object stays out of the query.
 */
const periodQuery = ({ startTime, endTime }: Period) => toQuery({ startTime, endTime });

/** What the filter of the plan statistics offers to choose from, in the server's own form. */
export const statisticPlanTasksFilter = () => requestJSON<unknown>('/plan/statistic/planTasks/filter');

/**
 * The kind is part of the path: 'dept' asks for deptStatistics. The stages of the filter travel as
 * projectIds.
 */
export const statisticPlanTasksStatistics = (kind: 'dept' | 'title', filter: PlanFilter = {}) =>
  requestJSON(
    `/plan/statistic/planTasks/${kind}Statistics${toQuery({
      ...toPeriod(filter),
      projectNames: joined(filter.projects),
      projectIds: joined(filter.stages),
      segmentIds: joined(filter.segments),
    })}`,
  );

export const statisticPlanTasksResponsibleDepts = () =>
  requestJSON<unknown>('/plan/statistic/planTasks/responsibleDepts');

/**
 * Only a missing page or size gets its default, because ?? keeps a page of 0. The order is fixed,
 * latest planned end first, and the times skip the conversion that the statistics use.
 */
export const getInternalNodes = (filter: InternalNodeFilter = {}) =>
  requestPage<InternalNode>(
    `/plan/statistic/planTasks/taskNodeInfo${toQuery({
      page: filter.page ?? 0,
      size: filter.size ?? 20,
      sort: 'plannedEndDate,desc',
      projectNames: joined(filter.projectNames),
      projectIds: joined(filter.projectIds),
      segmentIds: joined(filter.segmentIds),
      responsibleDepts: joined(filter.responsibleDepts),
      status: joined(filter.status),
      startTime: filter.startTime,
      endTime: filter.endTime,
      roleId: filter.roleId,
    })}`,
  );

/**
 * Saves the description and files only; completing the task is the separate commitInternalNode.
 */
export const updateInternalNode = (
  projectId: Id,
  taskId: Id,
  body: { attachmentDescription: string; files: AttachmentRef[] },
) => sendJSON('POST', `/plan/${projectId}/plans/tasks/${taskId}`, body);

/**
 * Needs no body, and answers with the task, including feedback given earlier.
 */
export const commitInternalNode = (projectId: Id, taskId: Id) =>
  sendJSON('PUT', `/plan/${projectId}/plans/tasks/completed/${taskId}`);

export const nodeFeedback = (projectId: Id, taskId: Id, feedback: NodeFeedback) =>
  sendJSON('PUT', `/plan/${projectId}/plans/uncompleted/feedback/${taskId}`, feedback);

export const getMilestones = ({ projectId, buildingId }: InProject & { buildingId: Id }) =>
  requestJSON(`/plan/${projectId}/building/${buildingId}/milestones`);

export const getBuildCurrentNode = (_projectId: Id, buildingId: Id) =>
  requestJSON(`${STATISTICS}/statistics/building/${buildingId}/current/nodes`);

/**
 * The times are passed on unconverted, and the steps changed last come first.
 */
export const getBuildNodes = ({ page = 0, size = 20, startTime, endTime }: NodeFilter = {}) =>
  requestPage<BuildingPlanNode>(
    `${STATISTICS}/buildingPlan/undo/nodes${toQuery({ page, size, sort: 'updateTime,desc', startTime, endTime })}`,
  );

export const getProjectCompleteTime = (projectId: Id, buildingId: Id) =>
  requestJSON(`${STATISTICS}/buildingPlan/dept/${projectId}/building/${buildingId}/complete/time`);

/**
 * Listing and updating both start from here; the update adds the id of the step.
 */
const buildNodesPath = (projectId: Id, buildingId: Id) =>
  `${STATISTICS}/buildingPlan/${projectId}/buildings/${buildingId}/nodes`;

export const getAllBuildNotes = (projectId: Id, buildingId: Id) =>
  requestList<BuildingPlanNode>(`${buildNodesPath(projectId, buildingId)}?withIgnores=false`);

/**
 * props is the whole body, so a caller spreads the step it has read and overrides what changes.
 * Once a step is reported as finished, a further report answers with the first one unchanged.
 */
export const updateBuildNode = ({
  projectId,
  buildingId,
  nodeId,
  props,
}: InProject & { buildingId: Id; nodeId: Id; props: object }) =>
  sendJSON<BuildingPlanNode>('PUT', `${buildNodesPath(projectId, buildingId)}/${nodeId}`, props);

export const searchBuildings = (conditions: object) =>
  sendJSON('POST', `${STATISTICS}/statistics/building/multiconditions/query/buildings`, conditions);

/** Both times are always sent, an open one empty. */
const fixedPeriod = ({ startTime = '', endTime = '' }: Period) =>
  `?startTime=${startTime}&endTime=${endTime}`;

/**
 * Uses the fixed form of the period: without times the query still reads ?startTime=&endTime=.
 */
export const getInternalSegmentsList = ({ projectId, ...period }: InProject & Period) =>
  requestJSON(`${WEEKLY}/project/${projectId}/plan/task/updated/segments${fixedPeriod(period)}`);

/**
 * The ids are taken out for the path, and the rest holds the times for the query.
 */
export const getInternalNodesList = ({
  projectId,
  segmentId,
  ...period
}: InProject & Period & { segmentId: Id }) =>
  requestJSON(`${WEEKLY}/project/${projectId}/segment/${segmentId}/plan/tasks${periodQuery(period)}`);

export const getDeptSegmentsList = ({ projectId, ...period }: InProject & Period) =>
  requestJSON(`${WEEKLY}/project/${projectId}/building/node/update/segments${periodQuery(period)}`);

export const getDeptNodesList = ({
  projectId,
  segmentId,
  ...period
}: InProject & Period & { segmentId: Id }) =>
  requestJSON(`${WEEKLY}/project/${projectId}/segment/${segmentId}/building/nodes${periodQuery(period)}`);

/**
 * Segment and period together name one set of pictures, so a read with the same values finds what
 * was written.
 */
const picturesPath = (segmentId: Id, period: Period) =>
  `${WEEKLY}/segment/${segmentId}/building/plan/present/pictures${periodQuery(period)}`;

export const getDeptSegmentPicture = ({ segmentId, ...period }: Period & { segmentId: Id }) =>
  requestJSON<{ files: AttachmentRef[] | null }>(picturesPath(segmentId, period));

/**
 * The body is the bare list of files, whereas the read wraps it in an object. The period stays in
 * the query here too.
 */
export const updateDeptSegmentPicture = ({
  segmentId,
  files,
  ...period
}: Period & { segmentId: Id; files: AttachmentRef[] }) =>
  sendJSON('POST', picturesPath(segmentId, period), files);

/**
 * Lists the departments even when they haven't filed; their description is then missing.
 */
export const getDeptsList = ({ projectId, ...period }: InProject & Period) =>
  requestJSON(`${WEEKLY}/project/${projectId}/plan/task/responsible/depts${periodQuery(period)}`);

/**
 * Here the period belongs to the body and not to the query. The description must not be empty, or
 * the server answers 400. The repeatKey is kept apart from the report because it goes into the
 * request options.
 */
export const reportCommit = (
  {
    projectId,
    responsibleDeptId,
    startTime,
    endTime,
    description,
  }: InProject & Period & { responsibleDeptId: Id; description: string },
  repeatKey?: string,
) =>
  sendJSON(
    'POST',
    `${WEEKLY}/project/${projectId}/responsible/depts/${responsibleDeptId}`,
    { startTime, endTime, description },
    repeatable(repeatKey),
  );

const garagesPath = (projectId: Id) => `${STATISTICS}/statistics/project/${projectId}/garages`;

/**
 * The answer can be null, and then there is no id to update. Otherwise its id is the garageId for
 * updateGarageInfo.
 */
export const getGarageInfo = ({ projectId }: InProject) =>
  requestJSON<(GarageProps & { id: Id }) | null>(garagesPath(projectId));

/**
 * Posts to the address that getGarageInfo reads; the answer adds the id that later updates need.
 */
export const commitGarageInfo = (
  { projectId, props }: InProject & { props: GarageProps },
  repeatKey?: string,
) => sendJSON<GarageProps & { id: Id }>('POST', garagesPath(projectId), props, repeatable(repeatKey));

/**
 * Addresses one existing entry by its id and takes no repeatKey, unlike the POST above.
 */
export const updateGarageInfo = ({
  projectId,
  garageId,
  props,
}: InProject & { garageId: Id; props: GarageProps }) =>
  sendJSON('PUT', `${garagesPath(projectId)}/${garageId}`, props);

/**
 * An open start or end is sent as an empty value and not left out, as for getInternalSegmentsList.
 */
export const getOperationList = ({ projectId, ...period }: InProject & Period) =>
  requestJSON(`${STATISTICS}/statistics/project/${projectId}/operation${fixedPeriod(period)}`);
