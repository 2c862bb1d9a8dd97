/*
 * Shows all entries until a search is made, then the result of `onSearch` in their place. Typing
 * only stores the keyword; `search` hands it to the owner and puts the answer into the state.
 * Emptying the field brings the whole list back.
 */
import { Component, type ReactElement } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { SearchView } from '../search/SearchView';
import { listTuning, type RowInfo } from './listParts';

interface Props<Item> {
  dataList?: Item[];
  /** The entries that match; the owner decides how. */
  onSearch?(keyword: string): Item[];
  renderItem(info: RowInfo<Item>): ReactElement | null;
  /**
   * Without it, found entries look like all others.
   */
  renderSearchItem?(info: RowInfo<Item>): ReactElement | null;
  keyExtractor?(item: Item, index: number): string;
  /**
   * Without it the state serves, so a new result draws the rows again.
   */
  extraData?: unknown;
  placeholder?: string;
}

/** A list under a search field; the result takes its place once the search key is pressed. */
export class SimpleSearchList<Item> extends Component<Props<Item>, { result: Item[] | null }> {
  state: { result: Item[] | null } = { result: null };
  /**
   * Kept out of the state, since typing changes nothing on the screen.
   */
  private keyword = '';

  private onChangeText = (keyword: string) => {
    this.keyword = keyword;
    // Any other text leaves the earlier result standing until the next search.
    if (!keyword) this.setState({ result: null });
  };

  private search = () => {
    const { dataList, onSearch } = this.props;
    // An answer of nothing becomes an empty array, because null in the state means that no search
    // was made.
    if (dataList && onSearch && this.keyword) this.setState({ result: onSearch(this.keyword) ?? [] });
  };

  render() {
    const { dataList, renderItem, renderSearchItem = renderItem, keyExtractor, extraData } = this.props;
    // Null shows `dataList`, an empty array the text that nothing was found, and other arrays the
    // matches.
    const { result } = this.state;
    return (
      <View style={styles.page}>
        <SearchView
          placeholder={this.props.placeholder}
          onSearch={this.search}
          onChangeText={this.onChangeText}
        />
        {result?.length === 0 ? (
          <Text style={styles.nothing}>未搜索到相关结果</Text>
        ) : (
          <FlatList
            {...listTuning}
            data={result ?? dataList}
            renderItem={result ? renderSearchItem : renderItem}
            keyExtractor={keyExtractor}
            extraData={extraData ?? this.state}
            keyboardShouldPersistTaps="handled"
          />
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  nothing: { marginTop: 48, fontSize: 15, color: AppTheme.thirdTextColor, textAlign: 'center' },
});
