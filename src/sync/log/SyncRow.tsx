/*
 * Draws a log record as a card: an icon by its type, title and second line, and a mark in the
 * colour of its state, with a spinner while the manager has it under way. Children go below the
 * row in the same card, which is how `FailureCard` adds its reason and buttons.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { StateMark } from '@/bills/StateMark';
import { AppTheme } from '@/framework/AppTheme';
import { UNSENT } from '@/framework/states';
import { SYNC_DONE, SYNC_FAILED, SYNC_WAITING, type SyncTaskRecord } from '@/offline/SyncRecordTable';
import { OfflineSyncManager } from '@/services/replay/OfflineSyncManager';
import { Card } from '@/ui/Card';
import { Icon, type IconName } from '@/ui/icons/icons';

/**
 * Other types fall back to the quality icon in the row: `quality` itself isn't listed and gets it
 * that way.
 */
const ICONS: Record<string, IconName | undefined> = {
  Security: 'icon_downloading_equipment',
  equipment: 'icon_downloading_equipment',
};

/**
 * Keyed by the stored state, which is also the text of the mark. A record without a state gets an
 * empty text and no colour.
 */
const COLORS: Record<string, string | undefined> = {
  [SYNC_WAITING]: UNSENT.color,
  [SYNC_DONE]: AppTheme.closedColor,
  [SYNC_FAILED]: AppTheme.todoColor,
};

/** One record of the log: what it is about, when it was written, and how far it has come. */
export const SyncRow = ({ record, children }: { record: SyncTaskRecord; children?: ReactNode }) => (
  <Card>
    <View style={styles.row}>
      <Icon name={ICONS[record.type] ?? 'icon_downloading_quality'} size={28} />
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.title}>
          {record.title || '未命名单据'}
        </Text>
        <Text style={styles.time}>{record.subTitle}</Text>
      </View>
      {OfflineSyncManager.isUnderWay(record) && (
        <ActivityIndicator accessibilityLabel="同步中" color={AppTheme.primaryColor} />
      )}
      <StateMark text={record.state ?? ''} color={COLORS[record.state ?? '']} />
    </View>
    {children}
  </Card>
);

const styles = StyleSheet.create({
  row: { minHeight: 68, padding: 12, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 3 },
  title: { fontSize: 16, lineHeight: 22, color: AppTheme.textColor },
  time: { fontSize: 13, lineHeight: 18, color: AppTheme.thirdTextColor },
});
