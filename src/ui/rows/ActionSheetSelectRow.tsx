import { Component } from 'react';
import { ActionSheetSelectView } from './ActionSheetSelectView';
import type { Separator } from './SeparatorView';

interface Props<Item> {
  title: string;
  dataList?: readonly Item[];
  /** The choice at first, or from now on: -1 for none, the first entry when not given. */
  selectIndex?: number;
  /** The list has been loaded: an empty one stays empty. */
  initial?: boolean;
  showStar?: boolean;
  showRequired?: boolean;
  /** A tap on a row that cannot be changed only tells so, with no item. */
  editable?: boolean;
  getItemName?(item: Item): string;
  selectCallback?(item?: Item): void;
  topSeparator?: Separator;
  bottomSeparator?: Separator;
}

/** A form row that picks one item of a list and keeps the choice itself. */
export class ActionSheetSelectRow<Item> extends Component<Props<Item>, { selectIndex: number }> {
  state = { selectIndex: this.props.selectIndex ?? 0 };

  componentDidUpdate(previous: Props<Item>) {
    const { selectIndex = 0 } = this.props;
    if (selectIndex !== (previous.selectIndex ?? 0)) this.setState({ selectIndex });
  }

  getSelectedData(): Item | undefined {
    return this.props.dataList?.[this.state.selectIndex];
  }

  private onSelected = (item: Item, list: readonly Item[]) => {
    this.props.selectCallback?.(item);
    this.setState({ selectIndex: list.indexOf(item) });
  };

  render() {
    const { editable = true, selectCallback, ...props } = this.props;
    return (
      <ActionSheetSelectView
        {...props}
        selectIndex={this.state.selectIndex}
        selectCallback={this.onSelected}
        onPress={editable ? undefined : () => selectCallback?.()}
      />
    );
  }
}
