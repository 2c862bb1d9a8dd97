/*
 * Draws one entry of a bill's history: who acted and when, then the description, photos and facts
 * that belong to it. `BillProgressItem` stacks `Person` on `StepContent`, and both are exported so
 * that they can also be used apart. All data comes in through the entry, and parts without content
 * are left out instead of leaving gaps.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { BillFile } from '@/core/billTypes';
import { AppTheme, tint } from '@/framework/AppTheme';
import { useColumnSize } from '@/framework/column';
import { STATUS_CLOSED, STATUS_NOT_ACCEPTED } from '@/framework/constants';
import { formatUnixtimestamp, formatUnixtimestampSimple } from '@/framework/formatTime';
import { Icon } from '@/ui/icons/icons';
import { NetImagesView } from '@/ui/pictures/NetImagesView';
import { StateMark } from '../StateMark';
import type { TimelineEntry } from './DetailKind';
import { InfoLinkRow } from './InfoLinkRow';

/**
 * Only these two statuses get a mark behind the time. The type admits undefined because any other
 * status finds no entry here, and `Person` then draws no mark.
 */
const ENDS: Record<string, { text: string; color: string } | undefined> = {
  [STATUS_CLOSED]: { text: '问题关闭', color: AppTheme.closedColor },
  [STATUS_NOT_ACCEPTED]: { text: '问题退回', color: AppTheme.todoColor },
};

/** Who took a step, and when. */
export const Person = ({ handlerName, handlerTitle, commitTime, billType, status = '' }: TimelineEntry) => (
  <View style={styles.person}>
    <View style={styles.avatar}>
      <Icon name="icon_user" size={20} color={AppTheme.primaryColor} weight="fill" />
    </View>
    <View style={styles.fill}>
      <Text style={styles.name}>{handlerTitle ? `${handlerName}-${handlerTitle}` : handlerName}</Text>
      <View style={styles.outcome}>
        <Text style={styles.time}>{formatUnixtimestamp(commitTime)}</Text>
        {ENDS[status] && <StateMark {...ENDS[status]} />}
      </View>
    </View>
    <Text style={styles.type}>{billType}</Text>
  </View>
);

/** One photo stands alone and large; several share a row. */
const Photos = ({ files }: { files: BillFile[] }) => {
  // The side follows the column's width, so three squares fit in a row: a column of 360 gives (360
  // - 60) / 3 = 100 for each.
  const side = (useColumnSize().width - 60) / 3;
  // A single photo has a fixed portrait size that does not depend on the column.
  const size = files.length === 1 ? { width: 174, height: 232 } : { width: side, height: side };
  return <NetImagesView files={files} style={styles.photos} containerStyle={size} imageStyle={size} />;
};

interface Props {
  entry: TimelineEntry;
  deadlineLabel: string;
}

/** What somebody found or did, and until when it has to be mended. */
export const StepContent = ({ entry, deadlineLabel }: Props) => {
  const { description, files, flawLevel, lastRectificationDate } = entry;
  // Facts without a value are filtered out here, so an entry with no `flawLevel` has no row for
  // it. When none remain, the wrapping view is left out too, because as an empty child it would
  // still take up one more `gap` of the item.
  const facts = [
    { label: '隐患程度：', value: flawLevel },
    { label: deadlineLabel, value: formatUnixtimestampSimple(lastRectificationDate) },
  ].filter(({ value }) => value);
  // The `!!` turns an empty description or a length of 0 into false, which React skips. A bare 0
  // would be rendered as text outside a `Text`, which React Native does not allow.
  return (
    <>
      {!!description && <Text style={styles.description}>{description}</Text>}
      {!!files?.length && <Photos files={files} />}
      {facts.length > 0 && (
        <View>
          {facts.map(fact => (
            <InfoLinkRow key={fact.label} {...fact} />
          ))}
        </View>
      )}
    </>
  );
};

/** A step of a bill. */
export const BillProgressItem = (props: Props) => (
  <View style={styles.item}>
    <Person {...props.entry} />
    <StepContent {...props} />
  </View>
);

/**
 * The avatar's radius is half its side of 40, which makes it a circle. `fill` takes the width
 * between avatar and type label, and `outcome` wraps so that a mark that does not fit moves below
 * the time.
 */
const styles = StyleSheet.create({
  item: { padding: AppTheme.pageMargin, gap: 8 },
  person: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  avatar: {
    width: 40,
    height: 40,
    borderRadius: 20,
    justifyContent: 'center',
    alignItems: 'center',
    backgroundColor: tint(AppTheme.primaryColor, 0.1),
  },
  fill: { flex: 1 },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: AppTheme.textColor },
  outcome: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
  time: { fontSize: 13, lineHeight: 18, color: AppTheme.secondTextColor },
  type: {
    paddingVertical: 4,
    paddingHorizontal: 12,
    borderRadius: 13,
    overflow: 'hidden',
    fontSize: 13,
    lineHeight: 18,
    color: AppTheme.secondTextColor,
    backgroundColor: AppTheme.lineColor,
  },
  description: { fontSize: 16, lineHeight: 24, color: AppTheme.textColor },
  photos: { gap: 6 },
});
