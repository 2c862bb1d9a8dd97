/*
 * Draws the lines that cards, rows and page heads of a step share: icon and name, the overdue
 * mark, and the two dates. The title takes its mark as children, so the caller decides what
 * follows the name.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { PlanNode } from '@/api/plan';
import { AppTheme, readable } from '@/framework/AppTheme';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { CardTitle } from '@/ui/Card';
import { Icon } from '@/ui/icons/icons';

interface TitleProps {
  name: string;
  /**
   * Goes on to the title text as it is; a row that takes the tap itself, such as NodeRow, leaves
   * it out.
   */
  onPress?(): void;
  children?: ReactNode;
}

/** The name of a step, and behind it what became of it. */
export const NodeTitle = ({ name, onPress, children }: TitleProps) => (
  <View style={styles.title}>
    <Icon name="icon_plan_node_leading" size={20} />
    <CardTitle style={styles.name} onPress={onPress}>
      {name}
    </CardTitle>
    {children}
  </View>
);

/**
 * Goes by the state alone and compares no dates, so a step that was finished late gets nothing
 * here.
 */
export const OverdueMark = ({ node }: { node: PlanNode }) =>
  node.state === 'UNFINISHED' ? (
    <View style={styles.overdue}>
      <Icon name="icon_plan_node_overdue" size={16} />
      <Text style={styles.overdueText}>已逾期</Text>
    </View>
  ) : null;

const DateLine = ({ label, time }: { label: string; time?: number }) => (
  <View style={styles.line}>
    <Icon name="icon_time_black" size={14} />
    <Text style={styles.date}>
      {label}：{formatUnixtimestampSimple(time)}
    </Text>
  </View>
);

/**
 * Both lines are drawn even when a date is missing; the formatter is then given undefined.
 */
export const NodeDates = ({ node }: { node: PlanNode }) => (
  <View style={styles.dates}>
    <DateLine label="计划完成日期" time={node.plannedEndDate} />
    <DateLine label="实际完成日期" time={node.actualEndDate} />
  </View>
);

/**
 * The name may shrink, so a long one gives way to the mark behind it instead of pushing it out of
 * the row.
 */
const styles = StyleSheet.create({
  title: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, fontSize: 16, lineHeight: 23, color: AppTheme.textColor },
  overdue: { flexDirection: 'row', alignItems: 'center', gap: 3 },
  overdueText: { fontSize: 13, color: readable('#EF4968') },
  dates: { flex: 1, gap: 4 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  date: { flex: 1, fontSize: 14, lineHeight: 21, color: AppTheme.secondTextColor },
});
