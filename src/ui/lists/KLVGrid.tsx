/*
 * Lays out items as cells that rise one after the other, in wrapping rows or in a single row that
 * scrolls. Each cell gets its delay from its index. Leaving isn't driven by props: the owner calls
 * `closeView` on the grid, which passes it on to the cells through their refs and returns without
 * waiting for the animations.
 */
import { Component, type ReactElement } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { type CellLook, type GridItem, KLVGridItem } from './KLVGridItem';

interface Props<Item> extends CellLook {
  data: readonly Item[];
  numColumns?: number;
  /** One row that scrolls sideways. */
  horizontal?: boolean;
  /** How long each cell waits for the one before it. */
  delayUnit?: number;
  onPress?(item: Item, index: number): void;
  headerView?: ReactElement;
  footerView?: ReactElement;
  style?: StyleProp<ViewStyle>;
}

const COLUMNS = 4;
const DELAY_MS = 60;

/** Actions as pictures with names, coming in one after the other. */
export class KLVGrid<Item extends GridItem> extends Component<Props<Item>> {
  /**
   * Ordered as in `data`. A cell that unmounts leaves null, hence the `?.` in `closeView`.
   */
  private cells: (KLVGridItem | null)[] = [];

  /** The cells leave, the last one first; the owner closes the sheet 300 to 400 ms later. */
  closeView() {
    const { data, delayUnit = DELAY_MS } = this.props;
    // Four cells at 60 ms get delays of 180, 120, 60 and 0. The slice leaves out places from a
    // formerly longer `data`.
    for (const [index, cell] of this.cells.slice(0, data.length).entries())
      cell?.closeView((data.length - 1 - index) * delayUnit);
  }

  /**
   * Names serve as keys and so must differ within `data`; a renamed item mounts as a new cell and
   * rises again.
   */
  private renderCell = (item: Item, index: number) => {
    const { horizontal, delayUnit = DELAY_MS, animateOffset = 0, numColumns = COLUMNS } = this.props;
    const { itemStyle, iconSize, textStyle, onPress } = this.props;
    return (
      <KLVGridItem
        key={item.name}
        ref={cell => {
          // The function is new at each render, so React first clears the old place with null and
          // then fills the present one, also after a reorder.
          this.cells[index] = cell;
        }}
        item={item}
        index={index}
        delay={index * delayUnit}
        animated={!horizontal}
        animateOffset={animateOffset}
        iconSize={iconSize}
        textStyle={textStyle}
        itemStyle={[!horizontal && { width: `${100 / numColumns}%` }, itemStyle]}
        onPress={() => onPress?.(item, index)}
      />
    );
  };

  render() {
    const { data, horizontal, headerView, footerView, style } = this.props;
    const cells = data.map(this.renderCell);
    // `headerView`, `footerView` and `style` have no effect in this layout.
    if (horizontal)
      return (
        <ScrollView horizontal showsHorizontalScrollIndicator={false}>
          {cells}
        </ScrollView>
      );
    return (
      <View style={style}>
        {headerView}
        <View style={styles.cells}>{cells}</View>
        {footerView}
      </View>
    );
  }
}

const styles = StyleSheet.create({ cells: { flexDirection: 'row', flexWrap: 'wrap' } });
