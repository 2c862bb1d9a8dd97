/*
 * Shows the name of a model above its tabs, or a loading view until there are tabs. They are made
 * at once if the builder already has its data, otherwise after its loaded promise. The active tab
 * is also kept on the builder, so a later panel for the same builder starts with it.
 */
import { Component } from 'react';
import { StyleSheet } from 'react-native';
import { SegmentedTabView, type Sheet } from '@/ui/bars/SegmentedTabView';
import { LoadingView } from '@/ui/states/LoadingView';
import { PanelTitle } from './PanelTitle';
import type { TreeBuilder } from './TreeBuilder';

interface Props {
  builder: TreeBuilder;
  /** Asked once the data of the model is there. */
  makeTabs(): Sheet[];
}

interface State {
  tabs: Sheet[] | null;
  active: number;
}

/** What a model consists of. It opens as the user left it. */
export class ModelTreePanel extends Component<Props, State> {
  state: State = {
    tabs: this.props.builder.treeData && this.props.makeTabs(),
    active: this.props.builder.tabIndex,
  };
  /**
   * The wait for loaded can't be cancelled, so this tells componentDidMount not to set state after
   * the panel has gone.
   */
  private isClosed = false;

  async componentDidMount() {
    if (this.state.tabs) return;
    await this.props.builder.loaded;
    if (!this.isClosed) this.setState({ tabs: this.props.makeTabs() });
  }

  componentWillUnmount() {
    this.isClosed = true;
  }

  private onChange = (active: number) => {
    // The state serves this panel, the builder the next one.
    this.props.builder.tabIndex = active;
    this.setState({ active });
  };

  render() {
    const { tabs, active } = this.state;
    return (
      <>
        <PanelTitle text={this.props.builder.name} />
        {tabs ? (
          <SegmentedTabView
            sheets={tabs}
            activeIndex={active}
            onChange={this.onChange}
            barStyle={styles.tabs}
          />
        ) : (
          <LoadingView type="simple" />
        )}
      </>
    );
  }
}

const styles = StyleSheet.create({
  tabs: { borderBottomWidth: 1, borderBottomColor: '#E9E9E9' },
});
