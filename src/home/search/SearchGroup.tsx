/*
 * Draws one titled block of search results with the row component that a feature registers under a
 * key, and a button to the feature's own search page. Looking up row and page by key means this
 * code imports neither. The caller keeps the navigation and gets the page's name back through
 * `onMore`.
 */
import type { ComponentType } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { findPageByKey, findViewByKey } from '@/core/findPage';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';

interface Props {
  title: string;
  /** The feature's own row, and its page that finds all of them. */
  row: string;
  page: RouteName;
  keywords: string;
  records: { id?: string | number; updateTime?: number }[];
  /**
   * How many were found in all. With 3 records and a total of 10 the button appears; with a total
   * of 3 it does not.
   */
  total: number;
  onMore(page: RouteName): void;
}

/** The first records of one kind that were found. */
export const SearchGroup = ({ title, row, page, keywords, records, total, onMore }: Props) => {
  const Row: ComponentType<{ record: object; keywords: string }> | undefined = findViewByKey(row);
  // An unknown row key hides the whole group, title included, just as an empty list does.
  if (!Row || records.length === 0) return null;
  return (
    <View>
      <Text style={styles.title}>{title}</Text>
      {records.map(record => (
        // A changed record may have another picture.
        <Row key={`${record.id}-${record.updateTime}`} record={record} keywords={keywords} />
      ))}
      {records.length < total && findPageByKey(page) && (
        <Pressable
          role="button"
          accessibilityLabel={`查看更多${title}`}
          style={({ pressed }) => [styles.more, pressed && styles.pressed]}
          onPress={() => onMore(page)}
        >
          <View style={styles.line} />
          <Text style={styles.moreText}>查看更多</Text>
          <Icon name="icon_drawer_arrow_down" size={14} />
          <View style={styles.line} />
        </Pressable>
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  title: {
    paddingTop: 14,
    paddingBottom: 10,
    paddingHorizontal: 20,
    fontSize: 14,
    lineHeight: 20,
    color: AppTheme.secondTextColor,
  },
  more: {
    minHeight: AppTheme.touchSize,
    paddingHorizontal: 20,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
  },
  pressed: { opacity: 0.5 },
  moreText: { marginLeft: 6, fontSize: 14, color: AppTheme.thirdTextColor },
  line: { flex: 1, height: StyleSheet.hairlineWidth, backgroundColor: '#DDE2E9' },
});
