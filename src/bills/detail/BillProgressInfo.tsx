import { StyleSheet, View } from 'react-native';
import type { BillListRow } from '@/core/billTypes';
import { AppTheme } from '@/framework/AppTheme';
import { ButtonView } from '@/ui/ButtonView';
import { SeparatorView } from '@/ui/SeparatorView';
import { askToDelete } from '../askToDelete';
import { toBillEntry } from '../list/billEntry';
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
  const { inspectionType = '', qcState } = info;
  const [firstRow, ...rows] = kind.rows(info);
  return (
    <>
      <View style={[styles.card, styles.rows]}>
        <View style={styles.first}>
          <InfoLinkRow {...firstRow} />
          <StateMark qcState={qcState} text={toBillEntry(info as BillListRow).value.qcStateShow} />
        </View>
        {rows.map(row => (
          <InfoLinkRow key={row.label || row.value} {...row} />
        ))}
      </View>
      <View style={styles.card}>
        {toTimeline(kind, info, progressInfos).map((entry, index) => (
          <View key={entry.id}>
            {index > 0 && <SeparatorView type="indent" />}
            <BillProgressItem entry={entry} deadlineLabel={kind.deadlineLabel} />
          </View>
        ))}
      </View>
      {onDelete && kind.list.mayDelete(inspectionType, qcState) && (
        <ButtonView
          type="white"
          text="删除"
          style={styles.delete}
          onClick={() => askToDelete(() => onDelete(info))}
        />
      )}
    </>
  );
};

const styles = StyleSheet.create({
  card: {
    marginTop: 10,
    marginHorizontal: AppTheme.pageMargin,
    borderRadius: AppTheme.cardRadius,
    overflow: 'hidden',
    backgroundColor: AppTheme.cardColor,
  },
  rows: { paddingVertical: 8, paddingHorizontal: AppTheme.pageMargin },
  first: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center', gap: 8 },
  delete: {
    marginTop: 16,
    marginHorizontal: AppTheme.pageMargin,
    borderWidth: 1,
    borderColor: AppTheme.placeholderColor,
    boxShadow: 'none',
  },
});
