import { Component } from 'react';
import {
  type InternalNode,
  type InternalNodeFilter,
  statisticPlanTasksFilter,
  statisticPlanTasksResponsibleDepts,
} from '@/api/plan';
import { toPeriod } from '@/api/toPeriod';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { EnterpriseFilterHeader, type NodeReportFilter } from '../filter/EnterpriseFilterHeader';
import { NodeRow } from '../nodes/NodeRow';
import { REPORT_MARKS } from '../nodes/nodeStates';
import { InternalNodeList } from './InternalNodeList';

/** What the report can be narrowed to. */
const getFilterData = async () => {
  const [projects, departments] = await Promise.all([
    statisticPlanTasksFilter(),
    statisticPlanTasksResponsibleDepts(),
  ]);
  return { projects: projects.data ?? [], departments: departments.data ?? [] };
};

const toQuery = ({ projects, stages, segments, ...filter }: NodeReportFilter): InternalNodeFilter => ({
  projectNames: projects,
  projectIds: stages,
  segmentIds: segments,
  responsibleDepts: filter.responsibleDepts,
  status: filter.status,
  ...toPeriod(filter),
});

const renderNode = (node: InternalNode) => <NodeRow node={node} marks={REPORT_MARKS} />;

/** The steps of the internal plan that the user asks for. */
export class ReportFormView extends Component<object, { query?: InternalNodeFilter }> {
  static navigationOptions = { title: '管理报表' };

  state: { query?: InternalNodeFilter } = {};

  private onFilterChange = (filter: NodeReportFilter) => this.setState({ query: toQuery(filter) });

  render() {
    const { query } = this.state;
    return (
      <Loaded
        followsWrites={false}
        fetchData={getFilterData}
        render={choices => (
          <EnterpriseFilterHeader {...choices} onFilterChange={this.onFilterChange}>
            {query ? (
              <InternalNodeList isGrouped query={query} renderNode={renderNode} />
            ) : (
              <NoDataView type={NoDataView.TYPE_NO_DATA} text="请先筛选条件" />
            )}
          </EnterpriseFilterHeader>
        )}
      />
    );
  }
}
