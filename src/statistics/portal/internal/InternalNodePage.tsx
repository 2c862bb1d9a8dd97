/*
 * Lists steps of the internal plan as cards: the open ones of the user's departments, or those of
 * one segment when the route brings it. The departments are loaded before the list is drawn,
 * because they go into the query and also decide which cards can be acted on. Completing runs
 * through a store action, and the page notes each completed step in its state so that the button
 * goes away even while the list shows older data.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';
import { connect } from 'react-redux';
import type { InternalNode, InternalNodeFilter } from '@/api/plan';
import { CardBar } from '@/bills/list/CardFrame';
import { isSameId } from '@/core/isSameId';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { AppTheme, readable } from '@/framework/AppTheme';
import { loadOwnDepartmentIds } from '@/services/planNodes/departmentCache';
import { OPEN_STATES, pendingUntil } from '@/services/planNodes/pendingNodes';
import { getModuleAuthTargets, isInternalNodeModifyAll } from '@/services/rights';
import { Icon } from '@/ui/icons/icons';
import { Loaded } from '@/ui/states/Loaded';
import { CompleteButton } from '../nodes/CompleteButton';
import { NodeCard } from '../nodes/NodeCard';
import { OverdueMark } from '../nodes/NodeLines';
import { isOpen } from '../nodes/nodeStates';
import { completeInternalNode } from './completeInternalNode';
import { InternalNodeList } from './InternalNodeList';

const MODULE = 'Domvale_Project_Internal_Node_For_Mobile';

/** One segment, as the user's projects open it; a menu may send a text, which means nothing here. */
interface SegmentData {
  segmentData: { id: Id; projectId?: Id };
  projectData: { id: Id; projectName: string };
}

interface Props {
  navigation: Navigation;
  route: { params?: { data?: string | SegmentData } };
  completeInternalNode(node: InternalNode, onDone: () => void): void;
}

/**
 * The departments narrow the query only when no segment is given; the steps of a segment come
 * whoever answers for them.
 */
const toQuery = (data: string | SegmentData | undefined, ownDepartments: Id[]): InternalNodeFilter => {
  if (typeof data !== 'object')
    return { endTime: pendingUntil(), status: OPEN_STATES, responsibleDepts: ownDepartments };
  const { segmentData, projectData } = data;
  // The projectId of the segment goes before the id of the project: a segment with projectId 1001
  // in a project with id 5 asks for [1001], and one without it asks for [5]. No state or end date
  // is set, so finished steps are asked for as well.
  return {
    segmentIds: [segmentData.id],
    projectIds: [segmentData.projectId ?? projectData.id],
    projectNames: [projectData.projectName],
  };
};

const FeedbackLink = ({ hasReason, onPress }: { hasReason: boolean; onPress(): void }) => {
  // Red while no reason has been given, grey afterwards; the link can be pressed in both cases.
  const color = hasReason ? '#AAAAAA' : '#FF0000';
  return (
    <Pressable role="button" style={styles.link} onPress={onPress}>
      <Icon name="icon_plan_node_feedback" size={18} color={color} />
      <Text style={[styles.linkText, { color: readable(color) }]}>未完成反馈</Text>
    </Pressable>
  );
};

/** What the plan asks of the user's departments soon, or all that it asks in one segment. */
class InternalNodeView extends Component<Props, { completed: InternalNode[] }> {
  /** Those that the list still shows as it has read them. */
  state: { completed: InternalNode[] } = { completed: [] };

  private fetchDepartments = async () => {
    const { enterprise } = storage;
    // The rights are loaded for their effect alone, as the answer is dropped. They are awaited
    // because isInternalNodeModifyAll is called without waiting while the cards are drawn. If
    // either request fails, the whole load fails.
    const [own] = await Promise.all([loadOwnDepartmentIds(), getModuleAuthTargets(enterprise, MODULE)]);
    return own;
  };

  private open = (page: RouteName, params: object) =>
    storage.pushNext(this.props.navigation, page, { ...params });

  /**
   * The step is added through an updater, so two completions that end close together are both
   * kept. renderActions looks for the same object in this list, so a step that the list has read
   * anew is judged by its own state again.
   */
  private complete = (node: InternalNode) =>
    this.props.completeInternalNode(node, () =>
      this.setState(({ completed }) => ({ completed: [...completed, node] })),
    );

  /** Whoever was late because of others can say so afterwards, too. */
  private renderActions = (node: InternalNode) => (
    <CardBar>
      {isOpen(node) && !this.state.completed.includes(node) && (
        <CompleteButton onPress={() => this.complete(node)} />
      )}
      <FeedbackLink
        hasReason={!!node.uncompletedFeedback?.reason}
        onPress={() => this.open('NodeReasonPage', { item: node })}
      />
    </CardBar>
  );

  private renderNode = (node: InternalNode, ownDepartments: Id[]) => {
    // This check matters for the list of a segment, which can hold steps of other departments:
    // their cards get neither the actions nor a press on the photo.
    const isOwn = ownDepartments.some(id => isSameId(id, node.responsibleDeptId));
    const mayModify = isOwn && isInternalNodeModifyAll();
    // The photo page opens for a finished step too, but with isEdit false.
    const openPhoto = () => this.open('NodePicturePage', { item: node, isEdit: isOpen(node) });
    return (
      <NodeCard
        node={node}
        objectId={node.files?.[0]?.objectId}
        mark={<OverdueMark node={node} />}
        onPress={() => this.open('InternalNodeDetailPage', node)}
        onPressPhoto={mayModify ? openPhoto : undefined}
      >
        {mayModify && this.renderActions(node)}
      </NodeCard>
    );
  };

  render() {
    const data = this.props.route.params?.data;
    return (
      <Loaded
        followsWrites={false}
        fetchData={this.fetchDepartments}
        render={own => (
          <InternalNodeList
            isGrouped
            getQuery={() => toQuery(data, own)}
            renderNode={node => this.renderNode(node, own)}
          />
        )}
      />
    );
  }
}

/**
 * The options are set on the connected component, since that is the one registered as a page. With
 * null as its first argument, connect does not subscribe to the store and only hands in the action
 * bound to dispatch.
 */
export const InternalNodePage = Object.assign(connect(null, { completeInternalNode })(InternalNodeView), {
  navigationOptions: ({ route }: Props) => ({
    title: route.params?.data ? '内控节点列表' : '待办内控节点',
  }),
});

const styles = StyleSheet.create({
  link: {
    minHeight: AppTheme.touchSize,
    paddingHorizontal: 6,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
  },
  linkText: { fontSize: 14 },
});
