import { getBuildNodes, getInternalNodes, type NodeState } from '@/api/plan';
import { askTwice } from '@/core/askTwice';
import { DateUtil } from '@/core/DateUtil';
import { cacheDepts, getOwnDepartmentIds } from './departmentCache';

const DAYS_AHEAD = 8;
const COUNT_ONLY = { page: 0, size: 1 };

export const OPEN_STATES: NodeState[] = ['IN_PROGRESS', 'UNFINISHED'];

/** Steps are pending when they are overdue or due within a week. */
export const pendingUntil = (): string => DateUtil.getDay(DAYS_AHEAD);

/** How many steps of the internal plan wait for the user's departments. */
export const getInternalNodesNum = async (): Promise<number> => {
  const responsibleDepts = getOwnDepartmentIds(await cacheDepts());
  const query = { endTime: pendingUntil(), status: OPEN_STATES, responsibleDepts, ...COUNT_ONLY };
  return (await askTwice(() => getInternalNodes(query))).data?.totalElements ?? 0;
};

/** How many steps of buildings are pending. */
export const getBuildNodesNum = async (): Promise<number> => {
  const query = { endTime: pendingUntil(), ...COUNT_ONLY };
  return (await askTwice(() => getBuildNodes(query))).data?.totalElements ?? 0;
};
