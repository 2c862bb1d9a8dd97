/*
 * Shows the feedback on an unfinished step: the reason by its name, the explanation and the
 * expected date. NodeReasonPage draws its choices from the same REASONS, so the form and this
 * block use the same names.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { NodeFeedback } from '@/api/plan';
import { AppTheme } from '@/framework/AppTheme';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { KLVListRow } from '@/ui/rows/KLVListRow';

/** Why a step is not finished. */
export const REASONS: { code: NodeFeedback['reason']; name: string }[] = [
  { code: 'OWNER_DEPT_UNFINISHED', name: '本部门原因未完成' },
  { code: 'UPSTREAM_DEPT_UNFINISHED', name: '受上游部门原因未完成' },
];

/**
 * A missing or unknown code gets the name of the first entry, so the order of REASONS matters:
 * undefined gives 本部门原因未完成.
 */
const nameReason = (reason?: string) => (REASONS.find(({ code }) => code === reason) ?? REASONS[0]).name;

/** What a department has told about a step that it could not finish. */
export const FeedbackBlock = ({ feedback }: { feedback: Partial<NodeFeedback> }) => (
  <KLVListRow style={styles.block}>
    <Text style={styles.text}>未完成原因：{nameReason(feedback.reason)}</Text>
    <View>
      <Text style={styles.text}>原因说明：</Text>
      <Text style={styles.text}>{feedback.reasonDescription}</Text>
    </View>
    <Text style={styles.text}>预计完成时间：{formatUnixtimestampSimple(feedback.predictFinishDate)}</Text>
  </KLVListRow>
);

const styles = StyleSheet.create({
  block: { padding: AppTheme.pageMargin, gap: 8 },
  text: { fontSize: 15, lineHeight: 23, color: AppTheme.textColor },
});
