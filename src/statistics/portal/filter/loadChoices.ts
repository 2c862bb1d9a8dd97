import { type PlanProject, statisticPlanTasksFilter, statisticPlanTasksResponsibleDepts } from '@/api/plan';
import { isRefusal } from '@/core/http';
import type { Id } from '@/core/types';
import { groupByProject, listStages } from '../../reports/loadStages';

interface Named {
  id: Id;
  name: string;
}

const isNamed = (one: Partial<Named> | null) => typeof one?.name === 'string' && one.id !== undefined;

const areNamed = (list: unknown): list is Named[] => Array.isArray(list) && list.every(isNamed);

const isProject = (one: Partial<PlanProject> | null) =>
  typeof one?.projectName === 'string' &&
  areNamed(one.stages) &&
  one.stages.every(({ segments }: PlanProject['stages'][number]) => areNamed(segments ?? []));

const areProjects = (answer: unknown): answer is PlanProject[] =>
  Array.isArray(answer) && answer.every(isProject);

const askForProjects = async () => {
  try {
    return (await statisticPlanTasksFilter()).data;
  } catch (error) {
    if (isRefusal(error)) return null;
    throw error;
  }
};

/**
 * What the statistics can be narrowed to. Servers have forms of their own for it; where we don't know it, or may not
 * ask for it, the user still chooses among his stages.
 */
export const loadPlanProjects = async (): Promise<PlanProject[]> => {
  const data = await askForProjects();
  if (areProjects(data)) return data;
  return groupByProject(await listStages()).map(({ key, data: stages }) => ({
    projectName: key,
    stages: stages.map(({ id, name }) => ({ id, name })),
  }));
};

/** None where we don't know the server's form. */
export const loadDepartments = async (): Promise<Named[]> => {
  const { data } = await statisticPlanTasksResponsibleDepts();
  return areNamed(data) ? data : [];
};
