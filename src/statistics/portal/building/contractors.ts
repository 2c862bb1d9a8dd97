import type { BuildingPlanNode } from '@/api/plan';
import { getCompaniesList, getPersonList, getProjectInfo } from '@/api/projectBasics';
import { isMe } from '@/core/isMe';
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

/** Notes who works for the units that build a project. What cannot be loaded stays as it was known. */
export const getAllCompanyAndPersons = async (projectId: Id): Promise<void> => {
  const companies = (await getCompaniesList(projectId, CONSTRUCTION_UNIT).catch(() => null))?.data;
  if (!companies?.length) return;
  storage.saveCompanies(projectId, companies);
  const loadPersons = async ({ coperationId }: Company) => {
    const persons = (await getPersonList(projectId, coperationId).catch(() => null))?.data;
    if (persons?.length) storage.saveCompanyPersons(keyOf(projectId, coperationId), persons);
  };
  await Promise.all((companies as Company[]).map(loadPersons));
};

/** Notes which unit builds each segment of a project. */
export const getProjectSegments = async (projectId: Id): Promise<void> => {
  const project = (await getProjectInfo(projectId).catch(() => null))?.data;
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

export const getBuildContractorCode = ({ projectId, segmentId }: BuildingPlanNode): string | undefined =>
  storage.getSegmentAndConstrutorCode(keyOf(projectId, segmentId));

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
