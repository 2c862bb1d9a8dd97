/*
 * Draws the trees of a model in one scroll view, where a tap opens a folder or hides a part. The
 * builder owns what is open and hidden; the component's state holds only the key map that it draws
 * from. A tap goes to the builder first, which puts a new map in place of its old one, and
 * `follow` then copies that map into the state so that React draws again.
 */
import { Component } from 'react';
import { ScrollView, View } from 'react-native';
import {
  getMapOpenStatus,
  getMapSelectStatus,
  isAll,
  type OpenKey,
  type SelectKey,
  type TreeKeyMap,
  type TreeNode,
} from './modelTreeKeyMap';
import type { TreeBuilder } from './TreeBuilder';
import { TreeSelectRow } from './TreeSelectRow';
import { rowStyles } from './treeRowParts';

/** One way to sort the same model. */
export interface TreeBranch {
  /** The row above the nodes; without one they stand at the top. */
  root?: { id: string; name: string };
  nodes: TreeNode[];
  selectKey: SelectKey;
  openKey: OpenKey;
  /**
   * Called as a plain function, so it can't use `this`. It gets the current map, so a tap in one
   * branch can take another away.
   */
  isOffered?(map: TreeKeyMap): boolean;
}

interface Props {
  builder: TreeBuilder;
  branches: TreeBranch[];
}

/**
 * `conditionOf` has no condition for these types, so their marks can't be tapped and follow the
 * category above.
 */
const FIXED_TYPES = ['family', 'familyType'];

/** Shows and hides parts of a model. */
export class SelectTree extends Component<Props, { keyMap: TreeKeyMap }> {
  /**
   * Starting from the builder's map lets a panel that is mounted again show what was hidden
   * before.
   */
  state = { keyMap: this.props.builder.keyMap };

  private follow = () => this.setState({ keyMap: this.props.builder.keyMap });

  private renderNode(branch: TreeBranch, node: TreeNode, isRoot = false) {
    const { builder } = this.props;
    const { keyMap } = this.state;
    const { selectKey, openKey } = branch;
    const { uId, name, type = '', items = [] } = node;
    const isOpen = getMapOpenStatus(uId, openKey, keyMap);
    // A node without children reads its own entry, so it is 0 or 2; a folder is counted from its
    // leaves instead.
    const ownShare = getMapSelectStatus(uId, selectKey, keyMap) ? 2 : 0;
    return (
      <View key={uId}>
        <TreeSelectRow
          text={name}
          isFolder={isRoot || items.length > 0}
          isOpen={isOpen}
          share={items.length > 0 ? isAll(selectKey, items, keyMap) : ownShare}
          isFixed={FIXED_TYPES.includes(type)}
          onOpen={isNowOpen => {
            builder.open(isNowOpen, uId, openKey);
            this.follow();
          }}
          onSelect={isShown => {
            builder.select(isShown, { id: uId, item: isRoot ? undefined : node, childs: items }, selectKey);
            this.follow();
          }}
        />
        {isOpen && items.length > 0 && (
          <View style={rowStyles.inside}>{items.map(item => this.renderNode(branch, item))}</View>
        )}
      </View>
    );
  }

  private renderBranch = (branch: TreeBranch) => {
    const { root, nodes } = branch;
    return root
      ? this.renderNode(branch, { uId: root.id, name: root.name, items: nodes }, true)
      : nodes.map(node => this.renderNode(branch, node));
  };

  render() {
    const offered = this.props.branches.filter(({ isOffered }) => !isOffered || isOffered(this.state.keyMap));
    return <ScrollView>{offered.map(this.renderBranch)}</ScrollView>;
  }
}
