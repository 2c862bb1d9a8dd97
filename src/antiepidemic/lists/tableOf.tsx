/*
 * Turns a list of columns into the two functions with which a record list draws its head and its
 * rows. The result is meant to be spread into a RecordKind, whose renderHead and renderRow it
 * fills. Head and rows read the same columns and share the row style, so their cells line up
 * without any measuring.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme, readable, tint } from '@/framework/AppTheme';

/**
 * The width is a flex share, so only the proportion to the other columns counts: 3 beside 1.5 is
 * twice as wide.
 */
interface Column<Row> {
  /**
   * Also the React key of the cell, so titles within a table have to differ.
   */
  title: string;
  /** Its share of the width. */
  width: number;
  toText(row: Row): string | number;
  /** For what has to catch the eye. */
  toColor?(row: Row): string | undefined;
}

interface Props<Row> {
  columns: readonly Column<Row>[];
}

const TableHead = <Row,>({ columns }: Props<Row>) => (
  <View style={[styles.row, styles.head]}>
    {columns.map(({ title, width }) => (
      <Text key={title} style={[styles.cell, styles.title, { flex: width }]}>
        {title}
      </Text>
    ))}
  </View>
);

/**
 * A colour missing from the column, or undefined for this row, falls back to the text colour.
 */
const TableRow = <Row,>({ columns, row }: Props<Row> & { row: Row }) => (
  <View style={styles.row}>
    {columns.map(({ title, width, toText, toColor }) => (
      <Text
        key={title}
        style={[styles.cell, { flex: width, color: readable(toColor?.(row) ?? AppTheme.textColor) }]}
      >
        {toText(row)}
      </Text>
    ))}
  </View>
);

/** Draws records as the rows of a table. */
export const tableOf = <Row,>(columns: Column<Row>[]) => ({
  renderHead: () => <TableHead columns={columns} />,
  renderRow: (row: Row) => <TableRow columns={columns} row={row} />,
});

/**
 * The head is drawn with row and head together; the later style wins, so it keeps padding and gap
 * but has its own height and background.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: AppTheme.rowHeight,
    paddingVertical: 10,
    paddingHorizontal: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    backgroundColor: AppTheme.cardColor,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: AppTheme.lineColor,
  },
  head: { minHeight: AppTheme.touchSize, backgroundColor: tint(AppTheme.primaryColor) },
  cell: { fontSize: 14, lineHeight: 20 },
  title: { fontSize: 13, color: readable(AppTheme.primaryColor) },
});
