import type { AttachmentRef } from './attachments';
import { DAY_MS, startOfDay } from './period';

export type NodeState = 'IN_PROGRESS' | 'FINISHED' | 'DELAY_FINISHED' | 'UNFINISHED';

interface PlanNode {
  name: string;
  plannedEndDate: number;
  actualEndDate?: number;
  updateTime: number;
  segmentId: number;
  responsibleUserName: string;
}

/** A task that a department has in a project's plan. */
export interface PlanTask extends PlanNode {
  responsibleDeptId: number;
  roleId: number;
  responderTitle: string;
  attachmentDescription?: string;
  files?: AttachmentRef[];
  uncompletedFeedback?: { reason: string; reasonDescription: string; predictFinishDate: string };
}

/** A step in the making of a building; steps can hang under others. */
export interface BuildingNode extends PlanNode {
  pid?: number;
  buildingId: number;
  objectId?: string;
  description?: string;
}

/** The planned day still counts as in time. */
export const stateOf = ({ plannedEndDate, actualEndDate }: PlanNode): NodeState => {
  const isLate = (actualEndDate ?? Date.now()) >= startOfDay(plannedEndDate) + DAY_MS;
  if (actualEndDate !== undefined) return isLate ? 'DELAY_FINISHED' : 'FINISHED';
  return isLate ? 'UNFINISHED' : 'IN_PROGRESS';
};

export const isDone = ({ actualEndDate }: PlanNode): boolean => actualEndDate !== undefined;

/** In percent. */
export const completionRate = (nodes: PlanNode[]): number =>
  nodes.length > 0 ? Math.round((nodes.filter(isDone).length / nodes.length) * 100) : 0;
