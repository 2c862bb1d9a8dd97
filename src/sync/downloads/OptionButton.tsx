/*
 * Draws choices as a wrapping grid of equal cells, each with a button that shows whether its value
 * is among the chosen ones. No choice is remembered here: a tap hands the value up, and the
 * colours change once the parent passes a new list.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { linesFor } from '@/framework/linesFor';
import type { Option } from './DownloadFeature';

interface Props {
  text: string;
  isChosen: boolean;
  onPress(): void;
}

export const OptionButton = ({ text, isChosen, onPress }: Props) => (
  <Pressable
    role="button"
    aria-selected={isChosen}
    style={[styles.button, isChosen && styles.chosen]}
    onPress={onPress}
  >
    <Text numberOfLines={linesFor(1)} style={[styles.text, isChosen && styles.chosenText]}>
      {text}
    </Text>
  </Pressable>
);

interface ListProps {
  options: Option[];
  columns: number;
  chosen: string[];
  onPress(value: string): void;
}

/**
 * Three columns give cells of about 33.33%, so a fourth option wraps. The values serve as keys and
 * must differ within a list.
 */
export const OptionGrid = ({ options, columns, chosen, onPress }: ListProps) => (
  <View style={styles.grid}>
    {options.map(({ text, value }) => (
      <View key={value} style={[styles.cell, { width: `${100 / columns}%` }]}>
        <OptionButton text={text} isChosen={chosen.includes(value)} onPress={() => onPress(value)} />
      </View>
    ))}
  </View>
);

/**
 * The margin of -4 cancels the cells' padding at the outer edges, while 8 points stay between
 * neighbours.
 */
const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
  cell: { padding: 4, flexDirection: 'row' },
  button: {
    flex: 1,
    minHeight: AppTheme.touchSize,
    paddingHorizontal: 4,
    borderRadius: AppTheme.buttonRadius,
    justifyContent: 'center',
    alignItems: 'center',
    backgroundColor: AppTheme.pageColor,
  },
  chosen: { backgroundColor: AppTheme.primaryColor },
  text: { fontSize: 14, lineHeight: 20, color: AppTheme.textColor },
  chosenText: { color: '#FFFFFF' },
});
