/*
 * Lets the user tick several items and hands them over together on OK. A tap replaces the `chosen`
 * array in the state, and the new render makes ChoiceList ask again which rows are ticked.
 */
import { Component } from 'react';
import { ChoiceList } from './ChoiceList';
import { SheetHeader } from './SheetHeader';

interface Props<Item> {
  title: string;
  items: readonly Item[];
  selected: readonly Item[];
  equal(one: Item, other: Item): boolean;
  getItemText(item: Item): string;
  onCancel(): void;
  onOk(selected: Item[]): void;
}

/** Works on a copy; the caller's choice changes only through `onOk`. */
export class MultipleChoice<Item> extends Component<Props<Item>, { chosen: Item[] }> {
  state = { chosen: [...this.props.selected] };

  /**
   * Compares through the caller's `equal`, so a selected item may be a different object from the
   * one in the list.
   */
  private isChosen = (item: Item) => this.state.chosen.some(chosen => this.props.equal(chosen, item));

  /**
   * Unticking removes all entries equal to the item; ticking appends it. With [A, B], two taps on
   * A give [B] and then [B, A]. Selected items that are not in the list remain and are returned
   * too.
   */
  private flip = (item: Item) => {
    const { equal } = this.props;
    const others = this.state.chosen.filter(chosen => !equal(chosen, item));
    this.setState({ chosen: this.isChosen(item) ? others : [...others, item] });
  };

  render() {
    const { title, items, getItemText, onCancel, onOk } = this.props;
    return (
      <>
        <SheetHeader title={title} onCancel={onCancel} onOk={() => onOk(this.state.chosen)} />
        <ChoiceList
          items={items}
          getItemText={getItemText}
          isChosen={item => this.isChosen(item)}
          onPress={this.flip}
        />
      </>
    );
  }
}
