/*
 * Supplies the search pages with their data: the options of the form, the tree of buildings to
 * pick from, and the search itself. Stages and dictionaries are reshaped into ConditionOption, so
 * one kind of row can show them all. Trees and results both pass through groupByProject, which
 * gives the pages the same outer structure.
 */
import {
  getBaiscTypeDict,
  getCompletionStandardDict,
  getDeliveryStandardDict,
  getProjectTypeItems,
} from '@/api/dictionaries';
import * as plan from '@/api/plan';
import type { Answer } from '@/core/http';
import type { Building, DictItem, Id } from '@/core/types';
import { groupRows } from '@/ui/lists/paging';
import { type Contractor, groupByProject, loadStages, type Stage } from '../loadStages';
import type { ConditionOption, ListName } from './conditions';

/** A building that the search found. */
export interface RetrievedBuilding extends Building, Contractor {
  projectId: Id;
  projectName: string;
  projectStageName: string;
  segmentName?: string;
  currentBuildingPlanNodeInfo?: { name: string };
}

/** Entries of a dictionary need not have ids. */
const toOptions = ({ data }: Answer<DictItem[]>): ConditionOption[] =>
  (data ?? []).map(({ code, name }) => ({ id: code, code, newTitle: name }));

/** Each contractor once, though he works on many segments. */
export const toConstructors = (stages: Stage[]): ConditionOption[] => {
  // Setting a key again replaces the value but keeps its place in the Map, so the order is that of
  // first occurrence and the id that of the last. Segments without a coperationCorpId are skipped,
  // as the option would have no id to search by.
  const byCode = new Map<string | undefined, ConditionOption>();
  for (const { contractorCode, contractorName, coperationCorpId } of stages.flatMap(
    ({ segments }) => segments ?? [],
  )) {
    if (coperationCorpId)
      byCode.set(contractorCode, { id: coperationCorpId, newTitle: contractorName ?? '' });
  }
  return [...byCode.values()];
};

export type ConditionLists = Partial<Record<ListName, ConditionOption[]>>;

export const getAllConditions = async (): Promise<ConditionLists> => {
  // The requests succeed or fail together: one failure leaves the form without any lists.
  const [stages, ...dictionaries] = await Promise.all([
    loadStages(),
    getProjectTypeItems(),
    getDeliveryStandardDict(),
    getCompletionStandardDict(),
    getBaiscTypeDict(),
  ]);
  // The dictionaries are matched by position, so these names must stay in the order of the
  // requests above.
  const [projectTypes, deliveryStandards, completionStandards, buildingBasicTypes] =
    dictionaries.map(toOptions);
  return {
    constructionDeptIds: toConstructors(stages),
    projectTypes,
    deliveryStandards,
    completionStandards,
    buildingBasicTypes,
  };
};

/** Every building that can be chosen, in its segment, stage and project. */
export const getAllBuildings = async () => groupByProject(await loadStages());

/** The buildings that meet the conditions, by project and stage. */
export const searchBuildings = async (conditions: object) => {
  const { data } = await plan.searchBuildings(conditions);
  const found = (data ?? []) as RetrievedBuilding[];
  // Found buildings are grouped twice, by project and then by stage name within each project. An
  // answer without data gives an empty list, which the page shows as no result.
  return groupByProject(found).map(({ key, data: ofProject }) => ({
    key,
    stages: groupRows(ofProject, ({ projectStageName }) => projectStageName),
  }));
};
