/*
 * Shows one step of a building with its site report and lets an authorised user add a photo or
 * complete it. The page holds its own copy of the step, taken from the route when it opens. Each
 * change is also handed to the route's callback, by which the list that opened the page learns of
 * it. Adding a photo returns here, while completing the step closes the page.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { BuildingPlanNode } from '@/api/plan';
import { storage } from '@/core/storage';
import { FormFooter } from '@/forms/FormFooter';
import { leaveForm } from '@/forms/LeaveGuard';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { AppTheme } from '@/framework/AppTheme';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { NodeHead, SiteReportView } from '../nodes/NodeBlocks';
import { NodeTag } from '../nodes/NodeTag';
import { RESULT_MARKS } from '../nodes/nodeStates';
import { completeNode } from './completeNode';

interface Params {
  item: BuildingPlanNode;
  /** The user may report on the step. */
  hasAuthority: boolean;
  /**
   * Has to be called with the changed step after each change; the page that was left behind is not
   * told in another way.
   */
  callback(node: BuildingPlanNode): void;
}

/** A step of a building. Its contractor can add how it looks on site, and complete it. */
class BuildNodeDetailView extends Component<WritingPageProps<Params>, { node: BuildingPlanNode }> {
  /**
   * The route's item is read once. After that the state is what counts, since the params keep the
   * step as it was on opening.
   */
  state = { node: this.props.route.params.item };

  /**
   * Updates both copies, the one on this page and the one behind it. Without the first, the photo
   * button would still be offered after a report was added.
   */
  private onChange = (node: BuildingPlanNode) => {
    this.setState({ node });
    this.props.route.params.callback(node);
  };

  /**
   * Passes the step from the state, so that the photo page starts from the latest version and not
   * from the one in the route.
   */
  private addPhoto = () =>
    storage.pushNext(this.props.navigation, 'BuildNodePicturePage', {
      item: this.state.node,
      isEdit: true,
      callback: this.onChange,
    });

  private complete = () => {
    const { navigation, route, write } = this.props;
    // Runs once the completion went through. The callback comes first, so the list is up to date
    // when the page closes; the state here is not set any more.
    completeNode(write, this.state.node, node => {
      route.params.callback(node);
      leaveForm(navigation);
    });
  };

  render() {
    // Decided by the opener and not worked out again while the page is open. The photo button also
    // needs the step to have neither a description nor a photo so far.
    const { hasAuthority } = this.props.route.params;
    const { node } = this.state;
    const { description, objectId } = node;
    return (
      <View style={styles.page}>
        <ScrollView style={styles.page}>
          <NodeHead node={node} mark={<NodeTag mark={RESULT_MARKS[node.state]} />} />
          <SiteReportView description={description} objectId={objectId} />
          {hasAuthority && !description && !objectId && (
            <ButtonView type="outline" text="现场图片" style={styles.add} onClick={this.addPhoto} />
          )}
        </ScrollView>
        {hasAuthority && (
          <FormFooter>
            <ActionButton text="任务完成" onPress={this.complete} />
          </FormFooter>
        )}
      </View>
    );
  }
}

/**
 * The title stays the name from the route, also when a later answer replaces the step in the
 * state.
 */
export const BuildNodeDetailPage = writingPage<Params>(BuildNodeDetailView, ({ route }) => ({
  title: route.params.item.name,
}));

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  add: { marginTop: 16, marginHorizontal: AppTheme.pageMargin },
});
