/*
 * Shows one measured item with its result, its values point by point and its photos. The result
 * comes from the caller or else from `isItemOk`, which works it out from the points and is also
 * used outside this card. With `onEdit` the card leads to measuring, and an item with neither
 * points nor photos then offers to add a record in place of a result.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { MeasurementStandard } from '@/api/measurement';
import { SmallButton } from '@/bills/list/SmallButton';
import type { Judgement, MeasurementItemRecord, MeasurementPoint } from '@/core/measurementTypes';
import { storage } from '@/core/storage';
import { AppTheme, readable } from '@/framework/AppTheme';
import { toMeasurementQualifiedColor } from '@/framework/billStates';
import { Card, CardTitle } from '@/ui/Card';
import { Icon } from '@/ui/icons/icons';
import { NetImagesView } from '@/ui/pictures/NetImagesView';
import { ResultMark } from './ResultMark';

/**
 * A measured 0 stays '0'; only null, undefined and '' become '--'. A point with the values 3 and
 * null therefore reads '3 x --', and one with 1, 2 and 3 has plain gaps between them.
 */
const toText = (value: unknown) =>
  value === null || value === undefined || value === '' ? '--' : String(value);

/** The values of one point, in the colour of its result. */
const MeasurementDataItem = ({ isOk, measureValues }: MeasurementPoint) => (
  <Text
    style={[
      styles.value,
      { backgroundColor: readable(toMeasurementQualifiedColor(isOk)) },
      isOk === false && styles.failed,
    ]}
  >
    {/* Two values are a length and a width. */}
    {measureValues?.map(({ value }) => toText(value)).join(measureValues.length === 2 ? ' x ' : '  ')}
  </Text>
);

/**
 * What decides over an item: its first point that has not passed. Without enough of them there is no result, but other
 * programs can give one without any.
 */
export const isItemOk = ({ isOk, measurementRecords }: MeasurementItemRecord): Judgement => {
  // Some servers leave out what is null.
  if ((isOk ?? null) === null || !measurementRecords?.length) return isOk ?? null;
  // The order of the points matters. True, null, false gives null, because the null comes first;
  // true, false, null gives false. If all are true the item passes, even if its own `isOk` says
  // false, as that value only had to be present to get here.
  const decisive = measurementRecords.find(({ isOk }) => isOk !== true);
  // An undefined result is turned into null, so callers meet a single value for undecided.
  return decisive ? (decisive.isOk ?? null) : true;
};

interface Props {
  record: MeasurementItemRecord;
  /**
   * Overrides the result worked out from the record. Only undefined falls back to `isItemOk`; a
   * null from the caller stays and shows the item as undecided.
   */
  isOk?: Judgement;
  /** Measures the item. */
  onEdit?(): void;
  /** Something was measured and not saved. */
  hasDraft?: boolean;
}

const Data = ({ record }: Props) => {
  // Points and photos may be null or missing. Each part appears only if it has something, so an
  // unmeasured item adds nothing below the heading.
  const points = record.measurementRecords ?? [];
  const files = record.files ?? [];
  // The empty object lets an item without a standard pass; its label then has no unit in brackets.
  const { unit } = (record.standard ?? {}) as MeasurementStandard;
  return (
    <>
      {points.length > 0 && (
        <View style={styles.part}>
          <Text style={styles.label}>{`实测数据${unit ? `(${unit})` : ''}`}</Text>
          <View style={styles.values}>
            {points.map((point, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a point is known by its place.
              <MeasurementDataItem key={index} {...point} />
            ))}
          </View>
        </View>
      )}
      {files.length > 0 && (
        <View style={styles.part}>
          <Text style={styles.label}>现场照片</Text>
          <NetImagesView files={files} style={styles.photos} />
        </View>
      )}
    </>
  );
};

/** An item with what was measured of it. */
export const MeasurementItemCard = ({ record, isOk = isItemOk(record), onEdit, hasDraft }: Props) => {
  const { itemId, itemName = '', measurementRecords, files } = record;
  // Photos alone count as content. With `onEdit` and nothing recorded the add button appears; with
  // `onEdit` and, say, one photo, the result and an arrow; without `onEdit`, the result alone.
  const isEmpty = !measurementRecords?.length && !files?.length;
  // Only the id is handed over; the page that opens fetches the standard by itself.
  const showStandard = () => storage.pushNext(null, 'MeasurementItemDetailPage', { item: { itemId } });
  return (
    <Card style={styles.card} onPress={onEdit}>
      <View style={styles.head}>
        <CardTitle style={styles.name} onPress={onEdit}>
          {itemName}
        </CardTitle>
        <SmallButton icon="icon_benchmark" label={`查看${itemName}的标准`} onPress={showStandard} />
        <View style={styles.fill} />
        {onEdit && isEmpty ? (
          <Pressable role="button" accessibilityLabel={`测量${itemName}`} style={styles.add} onPress={onEdit}>
            <Icon name="icon_module_create_white" size={16} color={AppTheme.primaryColor} />
            <Text style={styles.addText}>添加测量记录</Text>
          </Pressable>
        ) : (
          <ResultMark isOk={isOk} />
        )}
        {onEdit && !isEmpty && <Icon name="icon_arrow_right_gray" size={16} />}
      </View>
      <Data record={record} />
      {hasDraft && <Text style={styles.draft}>有未保存的数据</Text>}
    </Card>
  );
};

/**
 * `fill` takes the width left over in the heading and so pushes the result or the add button to
 * the right edge. `name` may shrink, which keeps a long name from forcing them out.
 */
const styles = StyleSheet.create({
  card: {
    paddingVertical: 4,
    paddingHorizontal: AppTheme.pageMargin,
  },
  head: { minHeight: AppTheme.rowHeight, flexDirection: 'row', alignItems: 'center' },
  name: { flexShrink: 1, fontSize: 16, fontWeight: '600', color: AppTheme.textColor },
  fill: { flex: 1 },
  part: { paddingBottom: 8, gap: 6 },
  label: { fontSize: 14, color: AppTheme.secondTextColor },
  values: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  value: {
    minWidth: 44,
    paddingVertical: 4,
    paddingHorizontal: 10,
    borderRadius: 6,
    overflow: 'hidden',
    fontSize: 15,
    lineHeight: 20,
    textAlign: 'center',
    color: '#FFFFFF',
  },
  // For those who can't tell red from green.
  failed: { fontWeight: '700', textDecorationLine: 'underline' },
  photos: { marginLeft: -5 },
  draft: { paddingBottom: 8, fontSize: 14, color: readable(AppTheme.reviewColor) },
  add: {
    minHeight: AppTheme.touchSize,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
  },
  addText: { fontSize: 15, color: AppTheme.primaryColor },
});
