/*
 * Draws one project of the assessment as a card with its completion rate, followed by a row for
 * each segment. Pressing a row hands the segment up to the owner, which decides where to go. The
 * component holds no state of its own.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { linesFor } from '@/framework/linesFor';
import { Icon } from '@/ui/icons/icons';
import type { PlacedSegment, ProjectCompletion, SegmentCompletion } from './assessState';
import { RateCard, RateFigure } from './RateCard';

interface Props {
  item: ProjectCompletion;
  /**
   * The segment arrives with the name and id of its project added, since a segment row by itself
   * is drawn without them.
   */
  onTitleAction(segment: PlacedSegment): void;
}

/**
 * The names take up the free width, which keeps the rate and the arrow at the right edge.
 */
const SegmentRow = ({ segment, onPress }: { segment: SegmentCompletion; onPress(): void }) => (
  <Pressable
    role="button"
    style={({ pressed }) => [styles.segment, pressed && styles.pressed]}
    onPress={onPress}
  >
    <View style={styles.names}>
      <Text numberOfLines={linesFor(2)} style={styles.name}>
        {segment.segmentName}
      </Text>
      <Text numberOfLines={linesFor(2)} style={styles.stage}>
        {segment.projectStageName}
      </Text>
    </View>
    <RateFigure rate={segment.segmentFinishedRate} />
    <Icon name="icon_arrow_right_gray" size={16} />
  </Pressable>
);

/** How a project kept its plan, and below it each of its segments. */
export const AssessListItem = ({ item, onTitleAction }: Props) => {
  // Spread after the segment's own fields below, so the project's values win should a segment
  // carry the same keys.
  const { projectName, projectId } = item;
  return (
    <RateCard
      expand
      title={
        <View style={styles.project}>
          <Icon name="icon_project_under_construction" size={22} />
          <Text numberOfLines={linesFor(2)} style={styles.projectName}>
            {projectName}
          </Text>
        </View>
      }
      rate={item.projectFinishedRate}
    >
      {item.segments?.map(segment => (
        <SegmentRow
          key={segment.segmentId}
          segment={segment}
          onPress={() => onTitleAction({ ...segment, projectName, projectId })}
        />
      ))}
    </RateCard>
  );
};

/**
 * The row's height is a minimum, so long names can make it grow. At normal font scale, single
 * lines need 22 + 19 + 16 = 57 and get 60, while two lines each need 44 + 38 + 16 = 98.
 */
const styles = StyleSheet.create({
  project: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  projectName: {
    flexShrink: 1,
    fontSize: 16,
    lineHeight: 23,
    fontWeight: 'bold',
    color: AppTheme.textColor,
  },
  segment: {
    minHeight: 60,
    paddingVertical: 8,
    paddingLeft: 42,
    paddingRight: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
  pressed: { backgroundColor: AppTheme.pageColor },
  names: { flex: 1 },
  name: { fontSize: 15, lineHeight: 22, color: AppTheme.textColor },
  stage: { fontSize: 13, lineHeight: 19, color: AppTheme.thirdTextColor },
});
