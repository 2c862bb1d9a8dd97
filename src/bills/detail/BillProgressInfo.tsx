/*
 * Draws a bill as two cards, the first with its labelled rows and state mark, the second with its
 * history. `kind` supplies the rows, the deadline label and the list rules, while `detail`
 * supplies the data. `toTimeline` merges the inspection and its progress into entries, each drawn
 * by `BillProgressItem`, with a separator before every entry but the first. The delete button
 * needs both an `onDelete` handler and a bill that `isDeletable` accepts, and asks before it calls
 * the handler.
 */
import { StyleSheet, View } from 'react-native';
import type { BillListRow } from '@/core/billTypes';
import { askToDelete } from '@/forms/askToDelete';
import { AppTheme } from '@/framework/AppTheme';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { Card } from '@/ui/Card';
import { SeparatorView } from '@/ui/rows/SeparatorView';
import { toBillEntry } from '../list/billEntry';
import { isDeletable } from '../list/rowActions';
import { StateMark } from '../StateMark';
import { BillProgressItem } from './BillProgressItem';
import type { BodyProps, DetailKind } from './DetailKind';
import { InfoLinkRow } from './InfoLinkRow';
import { toTimeline } from './timeline';

interface Props extends BodyProps {
  kind: DetailKind;
}

/** A bill with its whole history, the newest step first. */
export const BillProgressInfo = ({ kind, detail, onDelete }: Props) => {
  const { inspectionInfo: info, progressInfos } = detail;
  if (!info) return null;
  const { qcState, qcStateShow, stateColor } = toBillEntry(info as BillListRow).value;
  // Rows without a value are dropped before the split, so the state mark always sits beside the
  // first row that has something to show. With values 'A', undefined and 'B', `firstRow` is the
  // 'A' row and `rows` holds only 'B'.
  const [firstRow, ...rows] = kind.rows(info).filter(({ value }) => !!value);
  return (
    <>
      <Card style={styles.rows}>
        <View style={styles.first}>
          <View style={styles.firstRow}>
            <InfoLinkRow {...firstRow} />
          </View>
          <StateMark qcState={qcState} text={qcStateShow} color={stateColor} />
        </View>
        {rows.map(row => (
          <InfoLinkRow key={row.label || row.value} {...row} />
        ))}
      </Card>
      <Card>
        {toTimeline(kind, info, progressInfos).map((entry, index) => (
          <View key={entry.id}>
            {index > 0 && <SeparatorView type="indent" />}
            <BillProgressItem entry={entry} deadlineLabel={kind.deadlineLabel} />
          </View>
        ))}
      </Card>
      {onDelete && isDeletable(kind.list, info) && (
        <ButtonView
          type="quiet"
          text="删除"
          style={styles.delete}
          onClick={() => askToDelete(() => onDelete(info))}
        />
      )}
    </>
  );
};

const styles = StyleSheet.create({
  rows: { paddingVertical: 8, paddingHorizontal: AppTheme.pageMargin },
  first: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center', gap: 8 },
  firstRow: { flex: 1 },
  delete: {
    marginTop: 16,
    marginHorizontal: AppTheme.pageMargin,
  },
});
