/*
 * Shows rows in groups that can be folded, and keeps its place between openings. The builder holds
 * what must outlast the component: which groups are open, which row was clicked and how far the
 * list was scrolled, the first and last of these under openKey. Scrolling writes the distance to
 * the builder, and the first layout reads it back.
 */
import { Component, createRef } from 'react';
import { Pressable, ScrollView, Text, View } from 'react-native';
import { Icon } from '@/ui/icons/icons';
import { NoDataView } from '@/ui/states/NoDataView';
import { getMapOpenStatus, type OpenKey, type TreeKeyMap } from './modelTreeKeyMap';
import type { TreeBuilder } from './TreeBuilder';
import { FolderIcon, rowStyles } from './treeRowParts';

export interface GroupRow {
  id: string;
  name: string;
  onPress(): void;
}

/** Rows under the floor or file that they belong to; without a name they stand at the top. */
interface RowGroup {
  id: string;
  name?: string;
  rows: GroupRow[];
}

interface Props {
  builder: TreeBuilder;
  openKey: OpenKey;
  /** Missing when they could not be loaded. */
  groups?: RowGroup[];
}

/** Leads to the rooms, spaces and drawings of a model; the row tapped last is marked. */
export class GroupList extends Component<Props, { keyMap: TreeKeyMap }> {
  /**
   * A copy of the builder's map whose purpose is to redraw the list; it has to be set again after
   * each change made through the builder.
   */
  state = { keyMap: this.props.builder.keyMap };
  private scrollView = createRef<ScrollView>();
  /**
   * Opening or closing a group changes the content size as well, and without this flag each such
   * change would scroll the list again.
   */
  private isInPlace = false;

  private takePlace = () => {
    if (this.isInPlace) return;
    this.isInPlace = true;
    const { builder, openKey } = this.props;
    // Runs from onContentSizeChange because a list without its content has nothing to scroll to
    // yet. It jumps without animation, so the list seems never to have moved.
    this.scrollView.current?.scrollTo({ y: builder.getDistanceMap(openKey), animated: false });
  };

  private renderRow = ({ id, name, onPress }: GroupRow) => {
    const isMarked = this.props.builder.isClicked(id);
    return (
      <Pressable key={id} role="button" style={[rowStyles.row, rowStyles.padded]} onPress={onPress}>
        <Text numberOfLines={1} style={[rowStyles.text, isMarked && rowStyles.marked]}>
          {name}
        </Text>
        {isMarked && <Icon name="icon_choose_list_selected" size={18} />}
      </Pressable>
    );
  };

  private renderGroup = ({ id, name, rows }: RowGroup) => {
    // Only a missing name leaves out the heading, and such rows can't be folded away.
    if (name === undefined) return rows.map(this.renderRow);
    const { builder, openKey } = this.props;
    const isOpen = getMapOpenStatus(id, openKey, this.state.keyMap);
    const toggle = () => {
      // The builder has to change first, since the next line copies its map into the state.
      builder.open(!isOpen, id, openKey);
      this.setState({ keyMap: builder.keyMap });
    };
    return (
      <View key={id}>
        <Pressable role="button" aria-expanded={isOpen} style={rowStyles.row} onPress={toggle}>
          <FolderIcon isOpen={isOpen} />
          <Text numberOfLines={1} style={rowStyles.text}>
            {name}
          </Text>
        </Pressable>
        {isOpen && <View style={rowStyles.inside}>{rows.map(this.renderRow)}</View>}
      </View>
    );
  };

  render() {
    const { builder, openKey, groups } = this.props;
    if (!groups) return <NoDataView text="加载失败" />;
    // Groups without rows lose their heading too: of two floors where one has no rooms, only the
    // other is listed. Missing groups were handled above as a failed load, which is a different
    // message from having no data.
    const filled = groups.filter(({ rows }) => rows.length > 0);
    if (filled.length === 0) return <NoDataView text="暂无数据" />;
    return (
      <ScrollView
        ref={this.scrollView}
        scrollEventThrottle={100}
        onContentSizeChange={this.takePlace}
        onScroll={({ nativeEvent }) => builder.changeDistanceMap(openKey, nativeEvent.contentOffset.y)}
      >
        {filled.map(this.renderGroup)}
      </ScrollView>
    );
  }
}
