/*
 * Lists the pending steps of all buildings, 20 at a time, grouped by building. Each page of steps
 * is held back until the rights, people and segments that its rows depend on have been asked for.
 */
import { getBuildNodes } from '@/api/plan';
import { storage } from '@/core/storage';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { pendingUntil } from '@/services/planNodes/pendingNodes';
import { getModuleAuthTargets } from '@/services/rights';
import { BuildNodeList } from './BuildNodeList';
import { getAllCompanyAndPersons, getBuildContractorCode, getProjectSegments } from './contractors';

const PAGE_SIZE = 20;
const MODULE = 'Domvale_Project_Build_Node_For_Mobile';

/** With the steps comes what decides who may report on them. */
const fetchData = async (page: number) => {
  const { data } = await getBuildNodes({ endTime: pendingUntil(), page, size: PAGE_SIZE });
  const nodes = data.content ?? [];
  // Awaited before the requests below, because whether their failure is thrown or passed over
  // depends on the user's rights.
  await getModuleAuthTargets(storage.enterprise, MODULE);
  // Many steps share a project: 20 steps from 2 projects lead to 2 rounds of requests, not 20.
  const projectIds = [...new Set(nodes.map(({ projectId }) => projectId))];
  await Promise.all(projectIds.flatMap(id => [getAllCompanyAndPersons(id), getProjectSegments(id, nodes)]));
  return data;
};

const BuildNodeView = ({ write }: WritingPageProps) => (
  <BuildNodeList isGrouped fetchData={fetchData} toContractorCode={getBuildContractorCode} write={write} />
);

/** What is overdue or soon due at all buildings. */
export const BuildNodePage = writingPage(BuildNodeView, { title: '待办楼栋节点' });
