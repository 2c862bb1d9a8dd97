/*
 * Draws a scrolling list of rows in which the chosen ones carry a tick and the action colour. It
 * holds no selection: each row asks `isChosen` when it is drawn, and a tap goes back to the
 * caller, who decides whether that answers the question or flips a mark.
 */
import { FlatList, Pressable, StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '../icons/icons';

interface Props<Item> {
  items: readonly Item[];
  getItemText(item: Item, index: number): string;
  /**
   * Gets the index as well, so a caller can mark a position and tell two equal items apart.
   */
  isChosen(item: Item, index: number): boolean;
  onPress(item: Item, index: number): void;
}

interface RowProps {
  text: string;
  isSelected: boolean;
  onPress(): void;
}

export const ChoiceRow = ({ text, isSelected, onPress }: RowProps) => (
  <Pressable
    role="button"
    aria-selected={isSelected}
    style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    onPress={onPress}
  >
    <Text style={[styles.text, isSelected && styles.selected]}>{text}</Text>
    {isSelected && <Icon name="icon_choose_list_selected" size={20} />}
  </Pressable>
);

/**
 * The comma in `<Item,>` keeps TSX from reading the type parameter as an opening tag. Rows are
 * keyed by position, so items need no id and duplicates do no harm.
 */
export const ChoiceList = <Item,>({ items, getItemText, isChosen, onPress }: Props<Item>) => (
  <FlatList
    data={items}
    keyExtractor={(_item, index) => String(index)}
    // The rows look at more than their own item: at what is chosen, too.
    extraData={isChosen}
    renderItem={({ item, index }) => (
      <ChoiceRow
        text={getItemText(item, index)}
        isSelected={isChosen(item, index)}
        onPress={() => onPress(item, index)}
      />
    )}
  />
);

const styles = StyleSheet.create({
  row: {
    minHeight: AppTheme.rowHeight,
    paddingHorizontal: 16,
    paddingVertical: 10,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    backgroundColor: AppTheme.cardColor,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: AppTheme.lineColor,
  },
  pressed: { backgroundColor: AppTheme.pageColor },
  text: { flex: 1, fontSize: 16, lineHeight: 23, color: AppTheme.textColor },
  selected: { color: AppTheme.labelTextActionColor },
});
