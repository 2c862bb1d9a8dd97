import { getProjectInfo, getProjectsSimple } from '@/api/projectBasics';
import type { Building, Id, ProjectInfo, Segment } from '@/core/types';
import { groupRows, type Section } from '@/ui/lists/paging';

export interface Contractor {
  contractorCode?: string;
  contractorName?: string;
  coperationCorpId?: Id;
}

export interface StageSegment extends Segment, Contractor {
  buildings?: Building[];
}

/** What the server calls a project is one of its stages; the project itself is only a name that stages share. */
export interface Stage extends ProjectInfo {
  projectName: string;
  segments?: StageSegment[];
}

/** The stages that the user may see, of one state or of all. */
export const listStages = async (stateCode?: string): Promise<Stage[]> =>
  ((await getProjectsSimple(stateCode)).data ?? []) as Stage[];

/** Each stage with its segments and their buildings. */
export const loadStages = async (): Promise<Stage[]> => {
  const stages = await listStages();
  const answers = await Promise.all(stages.map(({ id }) => getProjectInfo(id)));
  return answers.flatMap(({ data }) => (data ? [data as Stage] : []));
};

export const groupByProject = <Row extends { projectName: string }>(rows: Row[]): Section<Row>[] =>
  groupRows(rows, ({ projectName }) => projectName);
