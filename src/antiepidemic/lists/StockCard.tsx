/*
 * Draws numbers of supplies: the signed amount of a single movement, and a card with what was
 * issued and what is left of an article. A movement of 50 reads +50 and one of -20 reads -20; the
 * colour follows the same test, so 0 has no plus and looks like an issue. The sums of the card
 * come from sumUp, which the stock table uses too.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { SupplyStock } from '@/api/antiepidemic';
import { AppTheme, readable } from '@/framework/AppTheme';
import { Card } from '@/ui/Card';
import { sumUp } from './sumUp';

/** What came in has a plus; what was issued has its own sign. */
export const StockMark = ({ count }: { count: number }) => (
  <Text style={[styles.mark, { color: readable(count > 0 ? AppTheme.closedColor : AppTheme.reviewColor) }]}>
    {count > 0 ? `+${count}` : count}
  </Text>
);

/**
 * One half of the card; both halves have the same flex, so the figures stay centred whatever their
 * length.
 */
const Figure = ({ count, caption, color }: { count: number; caption: string; color: string }) => (
  <View style={styles.half}>
    <Text style={[styles.figure, { color: readable(color) }]}>{count}</Text>
    <Text style={styles.caption}>{caption}</Text>
  </View>
);

/** How much of an article is there. */
export const StockCard = ({ stock }: { stock: SupplyStock }) => {
  // An inventory of 380 with a consume of -120 gives 120 issued and 380 left: the inventory is
  // already what remains, and nothing is subtracted from it here.
  const { issued, left } = sumUp(stock);
  return (
    <Card style={styles.card}>
      <Text style={styles.name}>{stock.name}</Text>
      <View style={styles.halves}>
        <Figure count={issued} caption={`已领用 (${stock.unit})`} color={AppTheme.textColor} />
        <Figure count={left} caption={`剩余 (${stock.unit})`} color="#FFB622" />
      </View>
    </Card>
  );
};

const styles = StyleSheet.create({
  mark: { fontSize: 20, fontWeight: 'bold' },
  card: {
    padding: 12,
  },
  name: { fontSize: 16, lineHeight: 23, fontWeight: 'bold', color: AppTheme.textColor },
  halves: { marginTop: 8, flexDirection: 'row' },
  half: { flex: 1, alignItems: 'center' },
  figure: { fontSize: 26, lineHeight: 34, fontWeight: 'bold' },
  caption: { fontSize: 13, lineHeight: 18, color: AppTheme.thirdTextColor },
});
