/*
 * Shows steps of the internal plan as rows below a filter header. What can be chosen is loaded
 * first; after that the header reports each change as a whole choice, and the list asks with a
 * query made from it. Until the first change a hint stands in place of the list, so opening the
 * page asks for no steps.
 */
import { Component } from 'react';
import type { InternalNode, InternalNodeFilter } from '@/api/plan';
import { toPeriod } from '@/api/toPeriod';
import { askTwice } from '@/core/askTwice';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { EnterpriseFilterHeader, type PlanChoice, toPlanFilter } from '../filter/EnterpriseFilterHeader';
import { loadDepartments, loadPlanProjects } from '../filter/loadChoices';
import { NodeRow } from '../nodes/NodeRow';
import { REPORT_MARKS } from '../nodes/nodeStates';
import { InternalNodeList } from './InternalNodeList';

/** What the report can be narrowed to: without the departments still to places, days and states. */
const getFilterData = async () => {
  // The two requests differ in weight: if the projects fail, the whole load fails, while failing
  // departments become an empty list.
  const [projects, departments] = await Promise.all([
    loadPlanProjects(),
    askTwice(loadDepartments).catch(() => []),
  ]);
  return { projects, departments };
};

const toQuery = (choice: PlanChoice): InternalNodeFilter => {
  // Taking out the five lists leaves the start and end date for toPeriod. The lists get other
  // names in the query: project 滨江花园 with stage 1001 becomes projectNames ['滨江花园'] and projectIds
  // [1001].
  const { projects, stages, segments, responsibleDepts, status, ...period } = toPlanFilter(choice);
  return {
    projectNames: projects,
    projectIds: stages,
    segmentIds: segments,
    responsibleDepts,
    status,
    ...toPeriod(period),
  };
};

const renderNode = (node: InternalNode) => <NodeRow node={node} marks={REPORT_MARKS} />;

/** The steps of the internal plan that the user asks for. */
export class ReportFormView extends Component<object, { choice?: PlanChoice }> {
  static navigationOptions = { title: '管理报表' };

  state: { choice?: PlanChoice } = {};

  private onFilterChange = (choice: PlanChoice) => this.setState({ choice });

  render() {
    const { choice } = this.state;
    return (
      <Loaded
        followsWrites={false}
        fetchData={getFilterData}
        render={choices => (
          <EnterpriseFilterHeader {...choices} onFilterChange={this.onFilterChange}>
            {choice ? (
              <InternalNodeList isGrouped getQuery={() => toQuery(choice)} renderNode={renderNode} />
            ) : (
              <NoDataView type={NoDataView.TYPE_NO_DATA} text="请先筛选条件" />
            )}
          </EnterpriseFilterHeader>
        )}
      />
    );
  }
}
