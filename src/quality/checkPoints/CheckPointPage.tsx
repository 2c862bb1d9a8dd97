import { Component } from 'react';
import { isSameId } from '@/core/isSameId';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { RowInfo } from '@/ui/lists/listParts';
import { PagedFlatListView } from '@/ui/lists/PagedFlatListView';
import { Breadcrumb } from './Breadcrumb';
import { CheckPoints } from './CheckPoints';
import { type CheckPoint, type CheckPointTree, toParams } from './checkPointTree';
import { PickerRow } from './PickerRow';

interface Props {
  navigation: Navigation;
  route: {
    params: {
      /** What was picked so far, if anything. */
      selectedCheckPoint?: Partial<CheckPoint>;
      callback?(checkPoint: CheckPoint): void;
    };
  };
}

interface State {
  /** The folders on the way to the level that shows. */
  path: CheckPoint[];
}

/** Lets the user go down to a check point and hands it to whoever opened the page. */
export class CheckPointPage extends Component<Props, State> {
  static navigationOptions = { title: '质检项目' };

  state: State = { path: [] };

  private pick(node: CheckPoint) {
    const { navigation, route } = this.props;
    if (!route.params.callback) return;
    route.params.callback(node);
    storage.goBack(navigation);
  }

  private renderLevel(tree: CheckPointTree) {
    const { navigation, route } = this.props;
    const { path } = this.state;
    const selectedId = route.params.selectedCheckPoint?.id;
    const renderRow = ({ item }: RowInfo<CheckPoint>) => {
      const isFolder = tree.isFolder(item);
      return (
        <PickerRow
          name={item.name}
          isFolder={isFolder}
          isSelected={!isFolder && isSameId(item.id, selectedId)}
          onPress={() => (isFolder ? this.setState({ path: [...path, item] }) : this.pick(item))}
          onStandards={() => storage.pushNext(navigation, 'QualityStandardsPage', toParams(item))}
        />
      );
    };
    return (
      <PagedFlatListView<CheckPoint>
        // Each level begins at its top.
        key={path.length}
        dataArray={tree.childrenOf(path.at(-1))}
        extraData={path}
        renderListHeader={() => (
          <Breadcrumb
            names={path.map(({ name }) => name)}
            onPress={index => this.setState({ path: path.slice(0, index) })}
          />
        )}
        renderKeyExtractor={({ id }) => String(id)}
        renderItemView={renderRow}
      />
    );
  }

  render() {
    // A new function each time: with the same one, nothing would seem to have changed.
    return <CheckPoints render={tree => this.renderLevel(tree)} />;
  }
}
