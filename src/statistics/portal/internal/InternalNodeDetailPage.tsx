/*
 * Shows one step of the internal plan as the route brings it: its head, the site report with the
 * first attached file, and the feedback once that names a reason.
 */
import { ScrollView, StyleSheet } from 'react-native';
import type { InternalNode } from '@/api/plan';
import { AppTheme } from '@/framework/AppTheme';
import { NodeHead, SiteReportView } from '../nodes/NodeBlocks';
import { OverdueMark } from '../nodes/NodeLines';
import { FeedbackBlock } from './FeedbackBlock';

interface Props {
  /**
   * The parameters are the step itself, whereas NodeReasonPage expects it under item;
   * InternalNodePage opens the two accordingly.
   */
  route: { params: InternalNode };
}

const InternalNodeDetailView = ({ route: { params: node } }: Props) => (
  <ScrollView style={styles.page}>
    <NodeHead node={node} mark={<OverdueMark node={node} />} />
    <SiteReportView description={node.attachmentDescription} objectId={node.files?.[0]?.objectId} />
    {node.uncompletedFeedback?.reason && <FeedbackBlock feedback={node.uncompletedFeedback} />}
  </ScrollView>
);

/** A step of the internal plan: when it was due, how it ended or why it has not. */
export const InternalNodeDetailPage = Object.assign(InternalNodeDetailView, {
  navigationOptions: ({ route }: Props) => ({ title: route.params.name }),
});

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: AppTheme.pageColor } });
