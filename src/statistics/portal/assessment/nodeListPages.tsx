/*
 * Builds the two pages that list the steps behind a completion rate, one for a department in a
 * segment and one for a role. What differs between them is a small description: how the route's
 * params become a title, a query and, if wanted, some lines over the list. A shared view turns
 * that description into a node list, and the factory attaches the title as navigation options.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { InternalNode, InternalNodeFilter, PlanFilter } from '@/api/plan';
import { toPeriod } from '@/api/toPeriod';
import type { Page } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { InternalNodeList } from '../internal/InternalNodeList';
import { NodeRow } from '../nodes/NodeRow';
import { nameSegment } from '../nodes/nodeGroups';
import { RESULT_MARKS } from '../nodes/nodeStates';
import type { DeptCompletion, PlacedSegment, RoleCompletion } from './assessState';

type DepartmentParams = DeptCompletion & PlacedSegment & { filterInfo: PlanFilter };
type RoleParams = RoleCompletion & { filterInfo: PlanFilter };

/**
 * Whoever adds a kind decides with the optional method between two layouts: with head lines the
 * list is flat, without them it is grouped.
 */
interface Kind<Params> {
  toTitle(params: Params): string | undefined;
  toQuery(params: Params): InternalNodeFilter;
  /** Stands over a list of one place; others are grouped by it. */
  toHeadLines?(params: Params): string[];
}

const renderNode = (node: InternalNode) => <NodeRow showsScore node={node} marks={RESULT_MARKS} />;

/**
 * The text of a line is also its key, so the lines of one head have to differ from each other.
 */
const renderLines = (lines: string[]) => (
  <View style={styles.head}>
    {lines.map(line => (
      <Text key={line} style={styles.line}>
        {line}
      </Text>
    ))}
  </View>
);

interface Props<Params> {
  route: { params: Params };
}

/**
 * The period comes from the filter for both kinds and is spread last, so it wins over a field of
 * the same name from toQuery. The query is built anew at each call of getQuery.
 */
const NodeListView = <Params extends { filterInfo: PlanFilter }>({
  route: { params },
  kind: { toQuery, toHeadLines },
}: Props<Params> & { kind: Kind<Params> }) => (
  <InternalNodeList
    getQuery={() => ({ ...toQuery(params), ...toPeriod(params.filterInfo) })}
    renderNode={renderNode}
    isGrouped={!toHeadLines}
    showsPerson
    renderHeader={toHeadLines && (() => renderLines(toHeadLines(params)))}
  />
);

/** The steps behind a completion rate. */
const nodeListPage = <Params extends { filterInfo: PlanFilter }>(kind: Kind<Params>): Page =>
  Object.assign((props: Props<Params>) => <NodeListView {...props} kind={kind} />, {
    // A function of the route, because the title is the name of the department or role that was
    // opened.
    navigationOptions: ({ route }: Props<Params>) => ({ title: kind.toTitle(route.params) }),
  });

export const DepartmentNodeListPage = nodeListPage<DepartmentParams>({
  toTitle: ({ responsibleDeptName }) => responsibleDeptName,
  // The row that was tapped stands for one department in one segment, so the query narrows to
  // single values and the filter adds no more than its period.
  toQuery: ({ projectName = '', projectId, segmentId, responsibleDeptId }) => ({
    projectNames: [projectName],
    projectIds: [projectId],
    segmentIds: [segmentId],
    responsibleDepts: [responsibleDeptId],
  }),
  // What remains after filterInfo is taken out holds the project and segment names that
  // nameSegment works with.
  toHeadLines: ({ filterInfo, ...place }) => [
    `标段: ${nameSegment(place)}`,
    `日期: ${formatUnixtimestampSimple(filterInfo.startDate)}_${formatUnixtimestampSimple(filterInfo.endDate)}`,
  ],
});

export const DevelopmentNodeListPage = nodeListPage<RoleParams>({
  toTitle: ({ responderTitle }) => responderTitle,
  // A role can span several segments, so the places come from the filter: stages [1001] goes out
  // as projectIds [1001]. A part of the filter that is not set stays undefined.
  toQuery: ({ roleId, filterInfo: { projects, stages, segments } }) => ({
    projectNames: projects,
    projectIds: stages,
    segmentIds: segments,
    roleId,
  }),
});

const styles = StyleSheet.create({
  head: { paddingVertical: 12, paddingHorizontal: AppTheme.pageMargin + 4, gap: 2 },
  line: { fontSize: 14, lineHeight: 21, color: AppTheme.secondTextColor },
});
