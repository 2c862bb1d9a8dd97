/*
 * Makes numbered records on demand and shows them in the paged list or, if the route asks for it,
 * in a plain `FlatList`. Both draw the same cards through `renderItem`, so a difference between
 * them comes from the lists.
 */
import { Component } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { DateGroupHeaderView } from '../lists/DateGroupHeaderView';
import { PagedDataListBase } from '../lists/PagedDataListBase';

const ROWS = 5000;
const DAY_SIZE = 7;
const ANSWER_MS = 60;

/**
 * The last page can be short: with 30 to a page, page 166 begins at 4,980 and gets 20 rows. From
 * 5,000 on the result is empty, since `Array.from` takes a negative length as 0.
 */
const makeRows = (first: number, count: number) =>
  Array.from({ length: Math.min(count, ROWS - first) }, (_, index) => ({ id: first + index }));

interface Props {
  /** The toolkit's own list with all rows at once, to compare with. */
  route: { params?: { pageSize?: number; isPlain?: boolean } };
}

/** A list of 5,000 records that is loaded page by page. */
export class ListSample extends Component<Props> {
  private fetchData = async (page: number) => {
    const { pageSize = 20 } = this.props.route.params ?? {};
    await new Promise(done => setTimeout(done, ANSWER_MS));
    // Pages count from 0: with 20 to a page, page 249 ends at 250 × 20 = 5,000 and is the last.
    return { content: makeRows(page * pageSize, pageSize), last: (page + 1) * pageSize >= ROWS };
  };

  private renderItem = ({ item }: { item: { id: number } }) => (
    <View style={styles.card}>
      <Text style={styles.title}>第 {item.id + 1} 条</Text>
      <Text style={styles.text}>3层东侧楼梯间墙面裂缝，长约40厘米，需灌浆处理后复查</Text>
    </View>
  );

  render() {
    if (this.props.route.params?.isPlain) {
      return (
        <FlatList
          data={makeRows(0, ROWS)}
          keyExtractor={({ id }) => String(id)}
          renderItem={this.renderItem}
        />
      );
    }
    // Ids 0 to 6 stand under 第1天, and id 7 begins 第2天.
    return (
      <PagedDataListBase
        fetchData={this.fetchData}
        keyOf={({ id }) => id}
        sectionOf={({ id }) => `第${Math.floor(id / DAY_SIZE) + 1}天`}
        renderSectionHeaderView={({ section }) => <DateGroupHeaderView text={section.key} />}
        renderItemView={this.renderItem}
      />
    );
  }
}

const styles = StyleSheet.create({
  card: {
    marginHorizontal: AppTheme.pageMargin,
    marginBottom: 10,
    padding: 12,
    gap: 6,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  title: { fontSize: 13, color: AppTheme.thirdTextColor },
  text: { fontSize: 16, lineHeight: 23, color: AppTheme.textColor },
});
