/*
 * Shows the completion rate of a department or a role on a card, with the node counts behind it.
 * The name works as a link and calls `onPressName`, while the layout of the card itself is left to
 * `RateCard`.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import type { DeptCompletion, RoleCompletion } from './assessState';
import { RateCard } from './RateCard';

interface Props {
  /** Of a department or a role; tapped, it leads to the steps behind the rate. */
  name?: string;
  rate?: number;
  counts: DeptCompletion | RoleCompletion;
  onPressName(): void;
}

/**
 * The key `responsibleDeptId` tells a department from a role, even if its value is undefined. A
 * department gets four figures and a role three. Counts may be missing here and are shown as 0.
 */
const listFigures = (counts: DeptCompletion | RoleCompletion): [label: string, count?: number][] => [
  ['计划节点数', counts.taskNumber],
  ['按时完成数', counts.finishedNumber],
  ['逾期完成数', counts.delayFinishedNumber],
  ...('responsibleDeptId' in counts
    ? [['上游影响滞后', counts.upsteamDeptReasonNumber] as [string, number?]]
    : []),
];

/** A completion rate that opens to the counts behind it. */
export const CompletionRateCard = ({ name, rate, counts, onPressName }: Props) => (
  <RateCard
    title={
      <Pressable role="link" style={styles.target} onPress={onPressName}>
        <Text style={styles.name}>{name || '运营'}</Text>
      </Pressable>
    }
    rate={rate}
    childrenStyle={styles.figures}
  >
    {listFigures(counts).map(([label, count]) => (
      <View key={label} style={styles.figure}>
        <Text style={styles.count}>{count ?? 0}</Text>
        <Text style={styles.label}>{label}</Text>
      </View>
    ))}
  </RateCard>
);

/**
 * `alignSelf` keeps the link as narrow as the name instead of stretching it across the title. The
 * figures share the row equally, a quarter each for a department and a third for a role.
 */
const styles = StyleSheet.create({
  target: { minHeight: AppTheme.touchSize, alignSelf: 'flex-start', justifyContent: 'center' },
  name: { fontSize: 16, lineHeight: 23, color: AppTheme.primaryColor },
  figures: {
    paddingVertical: 12,
    flexDirection: 'row',
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
  figure: { flex: 1, alignItems: 'center' },
  count: { fontSize: 18, lineHeight: 25, fontWeight: 'bold', color: AppTheme.textColor },
  label: { fontSize: 12, lineHeight: 18, color: AppTheme.secondTextColor },
});
