/*
 * Draws the head of a section and, below it, the list that `fetchData` brings. `Loaded` runs the
 * fetch and hands over the items, which go through `renderItem` one by one; an empty list shows a
 * short notice instead. Each section has a `Loaded` of its own, so a slow list doesn't hold up the
 * others.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName } from '@/ui/icons/icons';
import { Loaded } from '@/ui/states/Loaded';

interface Props<Item> {
  icon: IconName;
  title: string;
  /** Which it covers, where those are not the chosen ones. */
  days?: string;
  fetchData(): Promise<Item[]>;
  /**
   * The result goes straight into an array of children and gets no key here, so the caller has to
   * set one.
   */
  renderItem(item: Item): ReactNode;
}

/** One of the lists of the weekly report, which load side by side. */
export const WeeklySectionFrame = <Item,>({ icon, title, days, fetchData, renderItem }: Props<Item>) => (
  <View style={styles.section}>
    <View style={styles.head}>
      <Icon name={icon} size={20} weight="duotone" color={AppTheme.primaryColor} />
      <Text style={styles.title}>{title}</Text>
      <Text style={styles.days}>{days}</Text>
    </View>
    <Loaded
      isPart
      fetchData={fetchData}
      render={items =>
        items.length > 0 ? items.map(renderItem) : <Text style={styles.empty}>暂无数据</Text>
      }
    />
  </View>
);

const styles = StyleSheet.create({
  section: { paddingTop: 18 },
  head: { marginHorizontal: AppTheme.pageMargin + 4, flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { fontSize: 16, lineHeight: 23, fontWeight: 'bold', color: AppTheme.textColor },
  days: { fontSize: 13, color: AppTheme.secondTextColor },
  empty: { padding: 16, fontSize: 14, textAlign: 'center', color: AppTheme.thirdTextColor },
});
