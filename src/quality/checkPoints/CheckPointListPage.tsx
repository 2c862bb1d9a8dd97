/*
 * Draws the project's check points as a tree of folders that open and close in place. CheckPoints
 * supplies the tree, listTreeRows turns it and the set of open folders into flat rows, and
 * renderRow draws each as a folder or as a check point. A tap on a folder changes the set, from
 * which the rows are worked out anew.
 */
import { Component } from 'react';
import { PointRow } from '@/bills/list/PointRow';
import type { Id } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { isQualityCreate } from '@/services/rights';
import type { RowInfo } from '@/ui/lists/listParts';
import { PagedFlatListView } from '@/ui/lists/PagedFlatListView';
import { CheckPoints } from './CheckPoints';
import { type CheckPointTree, listTreeRows, type TreeRow, toParams } from './checkPointTree';
import { FolderRow, indent } from './FolderRow';

interface Props {
  navigation: Navigation;
}

interface State {
  open: ReadonlySet<Id>;
}

/** What the project inspects, as a tree; from a check point the way leads to its bills, standards and a new bill. */
export class CheckPointListPage extends Component<Props, State> {
  static navigationOptions = { title: '质检项目' };

  state: State = { open: new Set() };

  /**
   * Makes a new set and leaves the old one untouched. With 1 and 2 open, a tap on 1 leaves 2, and
   * a tap on 3 gives 1, 2, 3. Closing a folder removes its own id only, so folders inside it stay
   * in the set.
   */
  private toggle = (id: Id) =>
    this.setState(({ open }) => ({
      open: new Set(open.has(id) ? [...open].filter(known => known !== id) : [...open, id]),
    }));

  private renderRow = ({ item }: RowInfo<TreeRow>) => {
    const { node } = item;
    if (item.isFolder) return <FolderRow {...item} onPress={() => this.toggle(node.id)} />;
    // Returns a handler, so nothing is opened while the row is drawn.
    const open = (page: RouteName) => () => storage.pushNext(this.props.navigation, page, toParams(node));
    return (
      <PointRow
        name={node.name}
        standardsLabel={`${node.name}质检标准`}
        createLabel={`新建${node.name}质检单`}
        canCreate={isQualityCreate()}
        style={indent(item.level)}
        onPress={open('QualityMainPage')}
        onStandards={open('QualityStandardsPage')}
        onCreate={open('NewPage')}
      />
    );
  };

  private renderTree(tree: CheckPointTree) {
    return (
      <PagedFlatListView<TreeRow>
        dataArray={listTreeRows(tree, this.state.open)}
        renderKeyExtractor={({ node }) => String(node.id)}
        renderItemView={this.renderRow}
      />
    );
  }

  render() {
    // A new function each time: with the same one, nothing would seem to have changed.
    return <CheckPoints render={tree => this.renderTree(tree)} />;
  }
}
