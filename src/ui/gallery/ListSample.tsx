import { Component } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { DateGroupHeaderView } from '../DateGroupHeaderView';
import { PagedDataListBase } from '../PagedDataListBase';

const ROWS = 5000;
const PAGE_SIZE = 20;
const DAY_SIZE = 7;

const fetchData = async (page: number) => {
  await new Promise(done => setTimeout(done, 60));
  const first = page * PAGE_SIZE;
  const content = Array.from({ length: PAGE_SIZE }, (_, index) => ({ id: first + index }));
  return { content, last: first + PAGE_SIZE >= ROWS };
};

/** A list of 5,000 records, loaded page by page. */
export class ListSample extends Component {
  private renderItem = ({ item }: { item: { id: number } }) => (
    <View style={styles.card}>
      <Text style={styles.title}>第 {item.id + 1} 条</Text>
      <Text style={styles.text}>3层东侧楼梯间墙面裂缝，长约40厘米，需灌浆处理后复查</Text>
    </View>
  );

  render() {
    return (
      <PagedDataListBase
        fetchData={fetchData}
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
