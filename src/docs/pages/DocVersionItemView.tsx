/*
 * Draws one version as a row and nothing more: taps and the choice are up to whoever puts it in a
 * list.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { DocVersion } from '@/api/documents';
import { AppTheme, readable, tint } from '@/framework/AppTheme';
import { formatUnixtimestamp } from '@/framework/formatTime';
import { Icon } from '@/ui/icons/icons';

interface Props {
  item: DocVersion;
  /**
   * Changes the colour of the name alone.
   */
  selected?: boolean;
}

/** A version by name, time and whether it is sealed. */
export const DocVersionItemView = ({ item, selected = false }: Props) => (
  <View style={styles.item}>
    <Icon name="icon_doc_version" size={30} />
    <View style={styles.texts}>
      <View style={styles.line}>
        <Text style={[styles.name, selected && styles.selected]}>{item.versionName}</Text>
        {item.released && <Text style={styles.badge}>封版</Text>}
      </View>
      <Text style={styles.time}>{formatUnixtimestamp(item.updateTime)}</Text>
    </View>
  </View>
);

/**
 * A long name shrinks and wraps while the badge keeps its width, so the mark stays whole beside
 * it. The badge needs overflow hidden, as iOS does not round the background of a text without it.
 * The row has a least height instead of a fixed one and can grow with its lines.
 */
const styles = StyleSheet.create({
  item: { flex: 1, minHeight: 66, paddingVertical: 10, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 3 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, fontSize: 16, lineHeight: 22, color: AppTheme.textColor },
  selected: { color: AppTheme.labelTextActionColor },
  badge: {
    flexShrink: 0,
    paddingHorizontal: 6,
    borderRadius: 4,
    overflow: 'hidden',
    fontSize: 11,
    lineHeight: 18,
    color: readable(AppTheme.closedColor),
    backgroundColor: tint(AppTheme.closedColor),
  },
  time: { fontSize: 13, lineHeight: 18, color: AppTheme.thirdTextColor },
});
