/*
 * Shows one check: the names and the day in a head line, the ticked items through
 * ProcedureCheckCard, and the note if there is one. It keeps no state; without expand, a list of
 * more than three items starts cut.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { ProcedureRecord } from '@/core/inspectionFormTypes';
import { AppTheme } from '@/framework/AppTheme';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { ProcedureCheckCard } from './ProcedureCheckCard';

interface Props {
  /**
   * checkUsers must be an array, as it is mapped without a test, and several names are joined by
   * "、". An empty or missing description drops its whole row, label included.
   */
  record: ProcedureRecord;
  /** Shows all that was ticked at once. */
  expand?: boolean;
}

/** One check: when, by whom, of what, and what was found. */
export const RecordInfo = ({ record, expand }: Props) => (
  <View style={styles.record}>
    <View style={styles.head}>
      <Text style={styles.users}>{record.checkUsers.map(({ userName }) => userName).join('、')}</Text>
      <Text style={styles.date}>{formatUnixtimestampSimple(record.checkDate)}</Text>
    </View>
    <ProcedureCheckCard title="检查内容" dataArray={record.checkedProcedureItems} expand={expand} />
    {!!record.description && (
      <View style={styles.note}>
        <Text style={styles.label}>检查记录</Text>
        <Text style={styles.description}>{record.description}</Text>
      </View>
    )}
  </View>
);

/**
 * The label here and the title in ProcedureCheckCard share a minimum width of 64 and a gap of 8,
 * so both texts start in one column.
 */
const styles = StyleSheet.create({
  record: { gap: 8 },
  head: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  users: { flex: 1, fontSize: 15, lineHeight: 22, fontWeight: '600', color: AppTheme.textColor },
  date: { fontSize: 13, color: AppTheme.thirdTextColor },
  note: { flexDirection: 'row', gap: 8 },
  label: { minWidth: 64, fontSize: 15, lineHeight: 22, color: AppTheme.thirdTextColor },
  description: { flex: 1, fontSize: 15, lineHeight: 22, color: AppTheme.textColor },
});
