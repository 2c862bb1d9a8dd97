/*
 * Heads the entry of one item with its name and current result, and below them the passing
 * standard with a button that opens the explanation sheet. It holds no state and judges nothing.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { MeasurementItemDetail } from '@/api/measurement';
import type { Judgement } from '@/core/measurementTypes';
import { AppTheme } from '@/framework/AppTheme';
import { ResultMark } from '../detail/ResultMark';
import { toStandardText } from '../judge/toStandardText';
import { MeasurementStandardSheet } from './MeasurementStandardSheet';

interface Props {
  /**
   * The name, the standard's text and the sheet all read this one object, so they can't disagree
   * about the item.
   */
  item: MeasurementItemDetail;
  /**
   * Handed to `ResultMark` as it is; the mark changes when the parent passes another judgement.
   */
  isOk: Judgement;
}

/** What is being measured, what passes, and whether it does so far. */
export const ItemHead = ({ item, isOk }: Props) => (
  <View style={styles.head}>
    <View style={styles.line}>
      <Text numberOfLines={2} style={styles.name}>
        {item.name}
      </Text>
      <ResultMark isOk={isOk} />
    </View>
    <View style={styles.line}>
      <Text style={styles.standard}>{`合格标准：${toStandardText(item).trim()}`}</Text>
      <Pressable role="button" style={styles.explain} onPress={() => MeasurementStandardSheet.show(item)}>
        <Text style={styles.explainText}>标准说明</Text>
      </Pressable>
    </View>
  </View>
);

/**
 * `name` and `standard` take the width left over, which keeps the mark and the button at the right
 * edge.
 */
const styles = StyleSheet.create({
  head: {
    paddingTop: 12,
    paddingHorizontal: AppTheme.pageMargin + 4,
    backgroundColor: AppTheme.cardColor,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  name: { flex: 1, fontSize: 18, fontWeight: 'bold', color: AppTheme.textColor },
  standard: { flex: 1, fontSize: 15, color: AppTheme.secondTextColor },
  explain: { minHeight: AppTheme.touchSize, justifyContent: 'center' },
  explainText: { fontSize: 15, color: AppTheme.primaryColor },
});
