/*
 * Draws a row of coloured dots with their texts over the top left corner of a model. The texts
 * serve as keys, so they must differ within one legend.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

/** What the colours on a model mean; taps go through to the model. */
export const ColorLegend = ({ entries }: { entries: { text: string; color: string }[] }) => (
  <View style={styles.box}>
    {entries.map(({ text, color }) => (
      <View key={text} style={styles.entry}>
        <View style={[styles.dot, { backgroundColor: color }]} />
        <Text style={styles.text}>{text}</Text>
      </View>
    ))}
  </View>
);

/**
 * Absolute placing keeps the legend from taking room from the model. A radius of 5 on a dot of 10
 * makes it a circle.
 */
const styles = StyleSheet.create({
  box: {
    position: 'absolute',
    top: AppTheme.pageMargin,
    left: AppTheme.pageMargin,
    paddingHorizontal: 12,
    flexDirection: 'row',
    gap: 16,
    borderRadius: 16,
    backgroundColor: AppTheme.cardColor,
    pointerEvents: 'none',
  },
  entry: { height: 32, flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 10, height: 10, borderRadius: 5 },
  text: { fontSize: 14, color: AppTheme.secondTextColor },
});
