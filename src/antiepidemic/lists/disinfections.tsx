/*
 * Describes the list of disinfections for RecordList: which days it starts with, how a page is
 * loaded and how a record becomes a card. Pressing a card opens the detail page with the record
 * that the list already holds.
 */
import { StyleSheet } from 'react-native';
import { type DisinfectionRecord, getDisinfectionSterilizationAll } from '@/api/antiepidemic';
import { storage } from '@/core/storage';
import type { AttachmentRef, Id } from '@/core/types';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { lastDays } from '@/ui/filters/filterPanels';
import { NetImagesView } from '@/ui/pictures/NetImagesView';
import { startFilter, withinDays } from './filters';
import { RecordCard } from './RecordCard';
import type { RecordKind } from './RecordList';

export type StoredDisinfection = DisinfectionRecord & { id: Id; files: AttachmentRef[] };

/**
 * Rows are drawn without a navigation at hand, hence the null. The whole record goes along, not
 * just its id.
 */
const open = (info: StoredDisinfection) =>
  storage.pushNext(null, 'DisinfectionSterilizationDetailPage', { info });

export const disinfections: RecordKind<StoredDisinfection> = {
  startFilter: () => startFilter({ range: lastDays('近7天', 7) }),
  filters: [withinDays],
  // Only the range of the shared filter is used. The project is read at each load.
  load: ({ range }, page) =>
    getDisinfectionSterilizationAll(storage.loadProject(), page, 20, {
      startDate: range.start,
      endDate: range.end,
    }),
  keyOf: ({ id }) => id,
  emptyText: '暂无消杀记录',
  // With files missing or empty the comparison is false, and no pictures are drawn.
  renderRow: record => (
    <RecordCard
      icon="icon_main_antiepidemic_ds"
      title={record.areaName}
      lines={[
        `消杀时间：${formatUnixtimestampSimple(record.disinfectTime)}`,
        `操作人：${record.operatorName}`,
      ]}
      onPress={() => open(record)}
    >
      {record.files?.length > 0 && <NetImagesView files={record.files} style={styles.photos} />}
    </RecordCard>
  ),
};

const styles = StyleSheet.create({ photos: { paddingHorizontal: 7, paddingBottom: 7 } });
