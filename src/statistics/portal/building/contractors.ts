import type { BuildingPlanNode } from '@/api/plan';
import { getCompaniesList, getPersonList, getProjectInfo } from '@/api/projectBasics';
import { type Answer, isRefusal } from '@/core/http';
import { isMe } from '@/core/isMe';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { isBuildNodeModifyAll } from '@/services/rights';
import { isOpen } from '../nodes/nodeStates';

interface Company {
  code?: string;
  coperationId: Id;
}

const CONSTRUCTION_UNIT = 'SGDW';

/** Parted, or segment 11 of project 1 would be segment 1 of project 11. */
const keyOf = (projectId: Id, id: Id) => `${projectId}_${id}`;

/**
 * What cannot be loaded stays as it was known. Where nothing is, somebody who may report on steps would see no way to do
 * it, and no reason.
 */
const orKnown = async <Data>(request: Promise<Answer<Data>>, isKnown: boolean): Promise<Data | undefined> => {
  try {
    return (await request).data;
  } catch (error) {
    if (!isKnown && isBuildNodeModifyAll() && !isRefusal(error)) throw error;
  }
};

/** Notes who works for the units that build a project. */
export const getAllCompanyAndPersons = async (projectId: Id): Promise<void> => {
  const isKnown = storage.getCompanies(projectId).length > 0;
  const companies = await orKnown(getCompaniesList(projectId, CONSTRUCTION_UNIT), isKnown);
  if (!companies?.length) return;
  storage.saveCompanies(projectId, companies);
  const loadPersons = async ({ coperationId }: Company) => {
    const key = keyOf(projectId, coperationId);
    const isKnown = storage.getCompanyPersons(key).length > 0;
    const persons = await orKnown(getPersonList(projectId, coperationId), isKnown);
    if (persons?.length) storage.saveCompanyPersons(key, persons);
  };
  await Promise.all((companies as Company[]).map(loadPersons));
};

export const getBuildContractorCode = ({ projectId, segmentId }: BuildingPlanNode): string | undefined =>
  storage.getSegmentAndConstrutorCode(keyOf(projectId, segmentId));

/** Notes which unit builds each segment of a project, as far as these steps need it. */
export const getProjectSegments = async (projectId: Id, nodes: BuildingPlanNode[] = []): Promise<void> => {
  const isKnown = nodes.every(
    node => !isSameId(node.projectId, projectId) || getBuildContractorCode(node) !== undefined,
  );
  const project = await orKnown(getProjectInfo(projectId), isKnown);
  for (const { id, contractorCode } of (project?.segments ?? []) as {
    id: Id;
    contractorCode?: string;
  }[]) {
    const key = keyOf(projectId, id);
    const code = contractorCode ?? '';
    // Each write saves all that the app remembers.
    if (storage.getSegmentAndConstrutorCode(key) !== code) storage.saveSegmentAndConstrutorCode(key, code);
  }
};

/** Whether the user works for the unit of that code in a project. */
const isBelongToContractor = (projectId: Id, contractorCode?: string): boolean => {
  const company = (storage.getCompanies(projectId) as Company[]).find(({ code }) => code === contractorCode);
  if (!company) return false;
  const persons = storage.getCompanyPersons(keyOf(projectId, company.coperationId)) as { userId: Id }[];
  return persons.some(({ userId }) => isMe(userId));
};

/** Whether the user may report on a step of a building. */
export const hasAuthority = (node: BuildingPlanNode, contractorCode?: string): boolean =>
  isOpen(node) && isBuildNodeModifyAll() && isBelongToContractor(node.projectId, contractorCode);
