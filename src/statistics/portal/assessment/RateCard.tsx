/*
 * Draws a card for one completion rate: a bar that can be expanded, with the percentage and its
 * label as the accessory. The card keeps the rate for itself and passes the remaining props on to
 * the bar. A rate that is missing reads as 0%.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Card } from '@/ui/Card';
import { ExpandableBar } from '@/ui/rows/ExpandableBar';

/** How much of a plan was done. */
export const RateFigure = ({ rate }: { rate?: number }) => (
  <View style={styles.figure}>
    <Text style={styles.rate}>{rate ?? 0}%</Text>
    <Text style={styles.label}>完成率</Text>
  </View>
);

/** A completion rate that opens to what is behind it. */
export const RateCard = ({ rate, ...bar }: ComponentProps<typeof ExpandableBar> & { rate?: number }) => (
  <Card style={styles.card}>
    <ExpandableBar {...bar} accessory={() => <RateFigure rate={rate} />} />
  </Card>
);

/**
 * The minimum width keeps a short figure such as 5% in the same column as a longer one, and
 * flex-end lines both up at the right.
 */
const styles = StyleSheet.create({
  card: {
    marginTop: 0,
    marginBottom: 10,
  },
  figure: { minWidth: 48, alignItems: 'flex-end' },
  rate: { fontSize: 16, lineHeight: 22, fontWeight: 'bold', color: AppTheme.textColor },
  label: { fontSize: 12, lineHeight: 17, color: AppTheme.thirdTextColor },
});
