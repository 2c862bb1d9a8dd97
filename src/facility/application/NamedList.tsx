/*
 * Draws a searchable list of named entries, or a notice when there are none. The search keeps the
 * entries whose name contains the keyword, with upper and lower case told apart, and an empty
 * keyword matches all of them.
 */
import { StyleSheet, Text } from 'react-native';
import type { Id } from '@/core/billTypes';
import { AppTheme } from '@/framework/AppTheme';
import { SimpleSearchList } from '@/ui/lists/SimpleSearchList';
import { CardRow } from '@/ui/rows/CardRow';
import { NoDataView } from '@/ui/states/NoDataView';

/**
 * The id as a string is the key of the row, so within one list the ids must differ as strings too:
 * 2 and '2' would collide.
 */
interface Named {
  id: Id;
  name: string;
}

interface Props<Entry extends Named> {
  entries: Entry[];
  /** Tells entries of one name apart. */
  getDetail?(entry: Entry): string;
  onPress(entry: Entry): void;
}

/** Entries to choose from, which can be searched by name. */
export const NamedList = <Entry extends Named>({ entries, getDetail, onPress }: Props<Entry>) =>
  entries.length === 0 ? (
    <NoDataView text="暂无数据" />
  ) : (
    <SimpleSearchList
      placeholder="名称"
      dataList={entries}
      onSearch={keyword => entries.filter(({ name }) => name.includes(keyword))}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => (
        <CardRow onPress={() => onPress(item)}>
          <Text style={styles.name}>{item.name}</Text>
          <Text style={styles.detail}>{getDetail?.(item)}</Text>
        </CardRow>
      )}
    />
  );

/**
 * The name takes up to 70% of the row without shrinking; the detail wraps in what is left.
 */
const styles = StyleSheet.create({
  name: { flexShrink: 0, maxWidth: '70%', fontSize: 16, lineHeight: 23, color: AppTheme.textColor },
  detail: {
    flex: 1,
    fontSize: 13,
    lineHeight: 19,
    textAlign: 'right',
    color: AppTheme.thirdTextColor,
  },
});
