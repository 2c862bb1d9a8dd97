/*
 * Runs the common cycle of a search page: the typed text is trimmed, remembered in the history and
 * handed to the results. Keywords from the route, the search key and a tapped history row all go
 * through `search`. `isHistoryShown` switches between the two views: focus on the bar brings up
 * the history, a search puts it away. Until the first search `count` is 0 and no results are
 * rendered.
 */
import { Component, createRef, type ReactNode } from 'react';
import { Keyboard, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { SearchHistory, type SearchType } from '@/core/SearchHistory';
import { storage } from '@/core/storage';
import { SearchBar } from './SearchBar';
import { SearchHeader } from './SearchHeader';
import { TranslateView } from './TranslateView';

export interface SearchPageProps {
  navigation: Navigation;
  /** Opened with keywords, the page searches at once. */
  route: { params?: { keywords?: string } };
}

export interface Search {
  keywords: string;
  /** Moves with every search, also for the same keywords. */
  count: number;
}

interface Props extends SearchPageProps {
  placeholder?: string;
  /** Under which the keywords of the page are remembered. */
  historyType: SearchType;
  onSearch?(keywords: string): void;
  /**
   * Runs on every render after the first search, also while the results are hidden and text is
   * being typed. A changed `count` tells a new search from a mere render.
   */
  renderResults(search: Search): ReactNode;
}

interface State extends Search {
  /**
   * What stands in the bar; it may already differ from `keywords`, which were last searched for.
   */
  text: string;
  isHistoryShown: boolean;
  history: string[];
}

/** What all search pages share: the bar, the earlier keywords, and room for what was found. */
export class BaseSearchPage extends Component<Props, State> {
  static navigationOptions = { headerShown: false };

  state: State = {
    text: this.props.route.params?.keywords ?? '',
    keywords: '',
    count: 0,
    isHistoryShown: true,
    history: SearchHistory.loadSearchHistory(this.props.historyType),
  };

  private bar = createRef<SearchBar>();

  componentDidMount() {
    // Without keywords in the route this is an empty text, and `search` leaves the history open.
    this.search(this.state.text);
  }

  /** Not earlier: browsers scroll a page sideways to a field that has the focus. */
  private onBarShown = () => {
    // After a search from the route the focus would call `onFocus` and lay the history over the
    // results.
    if (this.state.count === 0) this.bar.current?.focus();
  };

  private search = (text: string) => {
    const keywords = text.trim();
    // Blank input changes nothing: the count, the history and the shown results stay as they are.
    if (!keywords) return;
    // Takes the focus from the bar, too, so that the next tap on it calls `onFocus` again and
    // brings back the history.
    Keyboard.dismiss();
    // `text` is set as well, so that a tapped history row appears in the bar. For ' abc ' the bar
    // keeps the spaces, while 'abc' is searched for and remembered.
    this.setState(({ count }) => ({
      text,
      keywords,
      count: count + 1,
      isHistoryShown: false,
      history: SearchHistory.saveHistory(keywords, this.props.historyType),
    }));
    this.props.onSearch?.(keywords);
  };

  /**
   * With `handled` a row takes the tap while the keyboard is open; otherwise the first tap would
   * just close the keyboard. The texts are the keys, so the history must not hold one twice.
   */
  private renderHistory() {
    return (
      <ScrollView style={styles.fill} keyboardShouldPersistTaps="handled">
        {this.state.history.map(text => (
          <Pressable key={text} role="button" style={styles.row} onPress={() => this.search(text)}>
            <Text numberOfLines={1} style={styles.rowText}>
              {text}
            </Text>
          </Pressable>
        ))}
      </ScrollView>
    );
  }

  render() {
    const { navigation, placeholder = '搜索', renderResults } = this.props;
    const { text, keywords, count, isHistoryShown } = this.state;
    return (
      <View style={styles.page}>
        <SearchHeader>
          <TranslateView onEnd={this.onBarShown}>
            <SearchBar
              ref={this.bar}
              text={text}
              placeholder={placeholder}
              onChangeText={changed => this.setState({ text: changed })}
              onSubmit={() => this.search(text)}
              onFocus={() => this.setState({ isHistoryShown: true })}
              onCancel={() => storage.goBack(navigation)}
            />
          </TranslateView>
        </SearchHeader>
        {isHistoryShown && this.renderHistory()}
        {/* Hidden, not closed, while the next keywords are typed. */}
        <View style={isHistoryShown ? styles.hidden : styles.fill}>
          {count > 0 && renderResults({ keywords, count })}
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#F9F9F9' },
  fill: { flex: 1 },
  hidden: { display: 'none' },
  row: {
    minHeight: 52,
    paddingHorizontal: 20,
    justifyContent: 'center',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: '#E6E6E6',
    backgroundColor: '#FFFFFF',
  },
  rowText: { fontSize: 16, color: '#000000' },
});
