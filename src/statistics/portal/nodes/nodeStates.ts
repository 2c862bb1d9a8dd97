import type { NodeState, PlanNode } from '@/api/plan';
import { AppTheme } from '@/framework/AppTheme';
import { OPEN_STATES } from '@/services/planNodes/pendingNodes';

export interface NodeMark {
  text: string;
  color: string;
  textColor?: string;
}

export type NodeMarks = Partial<Record<NodeState, NodeMark>>;

/** What became of a step. One that is on its way needs no mark. */
export const RESULT_MARKS: NodeMarks = {
  FINISHED: { text: '按时完成', color: '#0F660D' },
  DELAY_FINISHED: { text: '逾期完成', color: '#0F660D' },
  UNFINISHED: { text: '逾期未完成', color: '#DB0029' },
};

/** A report tells the states apart at a glance. */
export const REPORT_MARKS: NodeMarks = {
  FINISHED: { text: '按时完成', color: '#1D8310' },
  DELAY_FINISHED: { text: '逾期完成', color: '#C57A0B' },
  UNFINISHED: { text: '逾期未完成', color: '#DB0029' },
  // White would be lost on it.
  IN_PROGRESS: { text: '进行中', color: '#28DDD5', textColor: AppTheme.textColor },
};

export const isOpen = ({ state }: PlanNode): boolean => OPEN_STATES.includes(state);
