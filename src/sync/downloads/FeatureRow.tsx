/*
 * Draws the row of one record type with two press areas side by side, one to open what is stored
 * and one to fetch more. It keeps no state: the parent passes the newest batch and both handlers.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import type { OfflineDownloadBatch } from '@/services/billDownloads/OfflineDownloadBatch';
import { Icon, ModuleIcon } from '@/ui/icons/icons';
import type { DownloadFeature } from './DownloadFeature';

interface Props {
  /**
   * Its name is also part of both accessibility labels, since the visible 缓存 alone would not tell
   * which type the button belongs to.
   */
  feature: DownloadFeature;
  /** The newest download. */
  last?: OfflineDownloadBatch;
  /**
   * Neither handler is guarded here. The parent checks for the network in onDownload and lets
   * onOpen through without one.
   */
  onOpen(): void;
  onDownload(): void;
}

/** One type of records: a tap shows what is on the device, the button brings more. */
export const FeatureRow = ({ feature, last, onOpen, onDownload }: Props) => (
  <View style={styles.row}>
    <Pressable
      role="button"
      accessibilityLabel={`${feature.name}缓存记录`}
      style={({ pressed }) => [styles.main, pressed && styles.pressed]}
      onPress={onOpen}
    >
      <ModuleIcon name={feature.icon} />
      <View style={styles.texts}>
        <Text style={styles.name}>{feature.name}</Text>
        <Text numberOfLines={1} style={styles.last}>
          {last ? `上次缓存 ${last.downloadTime}，${last.size}条` : '尚未缓存'}
        </Text>
      </View>
    </Pressable>
    <Pressable
      role="button"
      accessibilityLabel={`缓存${feature.name}`}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
      onPress={onDownload}
    >
      <Icon name="icon_download" size={20} />
      <Text style={styles.label}>缓存</Text>
    </Pressable>
  </View>
);

/**
 * The main part takes the spare width, and its last line is cut to a single line, so a long text
 * does not push the button out of the row.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 76,
    // The first line of a group hides under its edge.
    marginTop: -StyleSheet.hairlineWidth,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
  main: { flex: 1, minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12 },
  pressed: { opacity: 0.6 },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: 16, lineHeight: 23, color: AppTheme.textColor },
  last: { fontSize: 13, lineHeight: 19, color: AppTheme.thirdTextColor },
  button: {
    minHeight: AppTheme.touchSize,
    paddingHorizontal: 10,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
  },
  label: { fontSize: 15, color: AppTheme.primaryColor },
});
