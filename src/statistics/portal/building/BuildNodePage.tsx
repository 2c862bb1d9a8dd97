import { getBuildNodes } from '@/api/plan';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { pendingUntil } from '@/services/planNodes/pendingNodes';
import { BuildNodeList } from './BuildNodeList';
import { getAllCompanyAndPersons, getBuildContractorCode, getProjectSegments } from './contractors';

const PAGE_SIZE = 20;

/** With the steps comes what decides who may report on them. */
const fetchData = async (page: number) => {
  const { data } = await getBuildNodes({ endTime: pendingUntil(), page, size: PAGE_SIZE });
  const projectIds = [...new Set((data.content ?? []).map(({ projectId }) => projectId))];
  await Promise.all(projectIds.flatMap(id => [getAllCompanyAndPersons(id), getProjectSegments(id)]));
  return data;
};

const BuildNodeView = ({ write }: WritingPageProps) => (
  <BuildNodeList isGrouped fetchData={fetchData} toContractorCode={getBuildContractorCode} write={write} />
);

/** What is overdue or soon due at all buildings. */
export const BuildNodePage = writingPage(BuildNodeView, { title: '待办楼栋节点' });
