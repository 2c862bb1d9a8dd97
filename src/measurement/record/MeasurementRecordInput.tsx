/*
 * Draws the sheet of an item as a card: the design value, if the item has one, then a head with
 * the button for a new point, then the points. It holds no state. `sheet` and `active` come from
 * the parent, and an edit goes back through `onChange` with the field it belongs to, so a new
 * value shows only once the parent passes a new sheet. Each row also reports its position when it
 * is laid out.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { MeasurementItemDetail } from '@/api/measurement';
import { AppTheme } from '@/framework/AppTheme';
import { Card } from '@/ui/Card';
import { isBoolean } from '../judge/measurementJudge';
import { BooleanValueInput } from './BooleanValueInput';
import { DesignAverageInput } from './DesignAverageInput';
import { MeasurementValueInput } from './MeasurementValueInput';
import {
  DESIGN_FIELD,
  type Field,
  hasDesignValue,
  isSameField,
  judgeRow,
  type PointSheet,
} from './pointSheet';

interface Props {
  item: MeasurementItemDetail;
  sheet: PointSheet;
  active: Field;
  onChange(field: Field, text: string): void;
  onFocus(field: Field): void;
  /** The user is done with a field. */
  onNext(): void;
  onAdd(): void;
  /** Told where each row lies, so that the page can show the one that is filled. */
  onRowLayout(row: number, top: number): void;
}

/** The points of an item, each with the input that its way of judging needs. */
export const MeasurementRecordInput = (props: Props) => {
  const { item, sheet, active, onRowLayout } = props;
  const { code } = item.judgeType;
  const { unit } = item.standard ?? {};

  const renderValue = (field: Field, title: string, isOk: boolean | null, text: string) => (
    <MeasurementValueInput
      key={field.position}
      title={title}
      text={text}
      isOk={isOk}
      isActive={isSameField(field, active)}
      style={styles.field}
      onChangeText={typed => props.onChange(field, typed)}
      onFocus={() => props.onFocus(field)}
      onSubmit={props.onNext}
    />
  );

  // There are three cases: a boolean item gets a choice written to position 0, a row with one
  // value gets a single input, and any other row gets one input per value inside
  // `DesignAverageInput`. Titles count from 1: row 1, position 0 of a longer row reads 记录项2-1.
  const renderPoint = (values: string[], row: number) => {
    const title = `记录项${row + 1}`;
    const isOk = judgeRow(item, sheet, values);
    if (isBoolean(code)) {
      const choose = (text: string) => props.onChange({ row, position: 0 }, text);
      return <BooleanValueInput title={title} text={values[0]} onChangeText={choose} />;
    }
    if (values.length === 1) return renderValue({ row, position: 0 }, title, isOk, values[0]);
    return (
      <DesignAverageInput title={title} values={values} isOk={isOk}>
        {values.map((text, position) =>
          renderValue({ row, position }, `${title}-${position + 1}`, isOk, text),
        )}
      </DesignAverageInput>
    );
  };

  // The first row decides for all: single values stand two to a line, anything else takes the full
  // width. Without rows the optional access gives undefined, so this is false.
  const isHalf = !isBoolean(code) && sheet.rows[0]?.length === 1;
  return (
    <Card style={styles.card}>
      {hasDesignValue(item) && (
        <View style={styles.design}>{renderValue(DESIGN_FIELD, '设计值', null, sheet.design)}</View>
      )}
      <View style={styles.head}>
        <Text style={styles.title}>{`测量记录项${unit ? `（${unit}）` : ''}`}</Text>
        <Pressable role="button" style={styles.add} onPress={props.onAdd}>
          <Text style={styles.addText}>+新增</Text>
        </Pressable>
      </View>
      <View style={styles.points}>
        {sheet.rows.map((values, row) => (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: a point is known by its place.
            key={row}
            style={isHalf ? styles.half : styles.whole}
            onLayout={({ nativeEvent }) => onRowLayout(row, nativeEvent.layout.y)}
          >
            {renderPoint(values, row)}
          </View>
        ))}
      </View>
    </Card>
  );
};

/**
 * The space between two half cells comes from their padding, 4 + 4 = 8 like `rowGap`; a column gap
 * on top of twice 50% would make them wrap. The margin of -4 lets the outer cells line up with the
 * head.
 */
const styles = StyleSheet.create({
  card: {
    padding: AppTheme.pageMargin,
    paddingTop: 4,
  },
  design: { paddingTop: 8, flexDirection: 'row' },
  field: { flex: 1 },
  head: {
    minHeight: AppTheme.touchSize,
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignItems: 'center',
  },
  title: { fontSize: 15, color: AppTheme.secondTextColor },
  add: { minHeight: AppTheme.touchSize, paddingLeft: 16, justifyContent: 'center' },
  addText: { fontSize: 15, color: AppTheme.primaryColor },
  points: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 8, marginHorizontal: -4 },
  half: { width: '50%', paddingHorizontal: 4, flexDirection: 'row' },
  whole: { width: '100%', paddingHorizontal: 4, flexDirection: 'row' },
});
