/*
 * Holds the way from the store to a drawn tree of check points. Mounting asks for the list, and
 * the render function of the caller gets the tree once the store's list belongs to the current
 * project.
 */
import { Component, type ReactNode } from 'react';
import { connect } from 'react-redux';
import { storage } from '@/core/storage';
import { LoadErrorView } from '@/ui/lists/listParts';
import { LoadingView } from '@/ui/states/LoadingView';
import { type CheckPointListState, getCheckPoints } from './checkPointList';
import { CheckPointTree } from './checkPointTree';

interface OwnProps {
  render(tree: CheckPointTree): ReactNode;
}

interface Props extends OwnProps, CheckPointListState {
  getCheckPoints(): void;
}

class CheckPointsView extends Component<Props> {
  /**
   * Must stand before tree, which is built from it.
   */
  private nodes = this.props.allNode;
  private tree = new CheckPointTree(this.nodes);

  componentDidMount() {
    this.props.getCheckPoints();
  }

  /**
   * Builds a new tree only when the store holds another array, not at each render.
   */
  private getTree(): CheckPointTree {
    const { allNode } = this.props;
    if (this.nodes !== allNode) this.tree = new CheckPointTree(allNode);
    this.nodes = allNode;
    return this.tree;
  }

  render() {
    const { projectId, error, render } = this.props;
    // The project is compared first, so a list of another project is not drawn, and an error does
    // not hide a list that fits.
    if (projectId === storage.loadProject()) return render(this.getTree());
    return error ? <LoadErrorView error={error} onPress={this.props.getCheckPoints} /> : <LoadingView />;
  }
}

const mapState = ({ checkPointList }: { checkPointList: CheckPointListState }) => checkPointList;

/** Loads the project's check points for whoever draws them. */
export const CheckPoints = connect(mapState, { getCheckPoints })(CheckPointsView);
