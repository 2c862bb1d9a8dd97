/*
 * Lays out items as chips of equal width that wrap into rows, and reports the one that was tapped.
 * It keeps no selection: each render asks `isSelected` about every item, so a chip changes its
 * look when the owner renders the grid again with a new answer.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme, readable, tint } from '@/framework/AppTheme';

interface Props<Item> {
  data: readonly Item[];
  /**
   * Each cell is 100 / numColumns percent wide: with 3 about 33.33%, so the fourth item starts a
   * new row.
   */
  numColumns?: number;
  isSelected?(item: Item): boolean;
  /**
   * Also serves as the React key, so two items of a grid must not share a text.
   */
  getItemText(item: Item): string;
  onItemSelected?(item: Item): void;
}

/** Texts in a grid of which some are marked as chosen. */
export const SelectableGridView = <Item,>(props: Props<Item>) => {
  const { data, numColumns = 3, isSelected, getItemText, onItemSelected } = props;
  return (
    <View style={styles.grid}>
      {data.map(item => {
        const text = getItemText(item);
        const isChosen = isSelected?.(item);
        return (
          <View key={text} style={[styles.cell, { width: `${100 / numColumns}%` }]}>
            <Pressable
              role="button"
              aria-selected={isChosen}
              style={[styles.chip, isChosen && styles.chosen]}
              onPress={() => onItemSelected?.(item)}
            >
              <Text style={[styles.text, isChosen && styles.chosenText]}>{text}</Text>
            </Pressable>
          </View>
        );
      })}
    </View>
  );
};

/**
 * The grid's margin of -4 cancels the cells' padding at the outer edges and leaves 8 between
 * neighbours. The transparent border keeps a chip's size the same when it is chosen.
 */
const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
  cell: { padding: 4 },
  chip: {
    flexGrow: 1,
    minHeight: AppTheme.touchSize,
    paddingHorizontal: 8,
    paddingVertical: 6,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: AppTheme.buttonRadius,
    justifyContent: 'center',
    alignItems: 'center',
    backgroundColor: AppTheme.pageColor,
  },
  chosen: { borderColor: AppTheme.primaryColor, backgroundColor: tint(AppTheme.primaryColor) },
  text: { fontSize: 14, lineHeight: 20, textAlign: 'center', color: AppTheme.textColor },
  chosenText: { color: readable(AppTheme.primaryColor) },
});
