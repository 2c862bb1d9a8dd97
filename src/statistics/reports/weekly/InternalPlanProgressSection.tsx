/*
 * Lists the segments of the internal plan with a card for each task that belongs to them.
 * `getInternalSegmentsList` returns the segments with their tasks already in `children`, so the
 * cards are drawn without further requests. A tap on a card opens the task's detail page, with the
 * fields of the task as its parameters.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { InternalNode } from '@/api/plan';
import { storage } from '@/core/storage';
import { AppTheme, readable } from '@/framework/AppTheme';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { PictureView } from '@/ui/pictures/PictureView';
import { thumbnailSources } from '@/ui/pictures/pictureSources';
import { nameSegment, ReportFillSection } from './ReportFillSection';
import { WeeklySectionFrame } from './WeeklySectionFrame';
import { getInternalSegmentsList, type ReportQuery } from './weeklyReportService';

/**
 * The mark for a late task depends on the state 'UNFINISHED' alone; the dates are shown but not
 * compared. It is a text nested in the name, so it flows on after the last word, and its leading
 * spaces stand in a string because JSX would trim them. The page gets a shallow copy of the task.
 */
const NodeCard = ({ node }: { node: InternalNode }) => {
  // A task may come without `files`. Then, as with an empty list, `picture` is undefined and the
  // card consists of its texts.
  const [picture] = node.files ?? [];
  return (
    <Pressable
      role="button"
      style={({ pressed }) => [styles.card, pressed && { backgroundColor: AppTheme.lineColor }]}
      onPress={() => storage.pushNext(null, 'InternalNodeDetailPage', { ...node })}
    >
      <View style={styles.texts}>
        <Text style={styles.name}>
          {node.name}
          {node.state === 'UNFINISHED' && <Text style={styles.late}>{'  已逾期'}</Text>}
        </Text>
        <Text style={styles.day}>计划完成日期：{formatUnixtimestampSimple(node.plannedEndDate)}</Text>
        <Text style={styles.day}>实际完成日期：{formatUnixtimestampSimple(node.actualEndDate)}</Text>
      </View>
      {picture && (
        <PictureView key={picture.objectId} sources={thumbnailSources(picture)} style={styles.picture} />
      )}
    </Pressable>
  );
};

/** The tasks of the internal plan that changed in the week. */
export const InternalPlanProgressSection = ({ query, days }: { query: ReportQuery; days?: string }) => (
  <WeeklySectionFrame
    icon="icon_main_internal_plan"
    title="内控计划进展情况"
    days={days}
    fetchData={() => getInternalSegmentsList(query)}
    renderItem={segment => (
      <ReportFillSection key={segment.id} title={nameSegment(segment)}>
        {segment.children.map(node => (
          <NodeCard key={node.id} node={node} />
        ))}
      </ReportFillSection>
    )}
  />
);

/**
 * `texts` takes the width that the picture leaves, so a long name wraps instead of pushing the
 * picture out.
 */
const styles = StyleSheet.create({
  card: {
    padding: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderRadius: AppTheme.buttonRadius,
    backgroundColor: AppTheme.pageColor,
  },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: 15, lineHeight: 22, color: AppTheme.textColor },
  late: { fontSize: 13, color: readable('#EF4968') },
  day: { fontSize: 13, lineHeight: 19, color: AppTheme.secondTextColor },
  picture: { width: 54, height: 54, borderRadius: 8 },
});
