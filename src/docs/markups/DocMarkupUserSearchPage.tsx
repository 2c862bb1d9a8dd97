/*
 * Lets the user search for people by name, tick some of them and hand them back to the page that
 * asked. Typed text is only noted until a search is started, which moves it into the state and
 * mounts a loader for that keyword. Rows toggle people in the chosen list, and the header button
 * passes that list to the callback from the route. While nothing has been searched for, a row
 * leads to choosing by unit instead.
 */
import { Component } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import type { MarkupMember } from '@/api/markups';
import type { Navigation, RouteParams } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { docMarkupCommentUserSearch } from '@/services/markupService';
import { BarItems } from '@/ui/bars/BarItems';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SearchView } from '@/ui/search/SearchView';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { UserRow } from '@/ui/userPicker/UserRow';
import type { KnownUser } from './mentions';
import { isAmong, toggleUser } from './toggleUser';

/** What the pages for choosing people hand to one another. */
export interface MentionRequest extends RouteParams {
  /** The version whose readers can be mentioned. */
  modelVersionId: Id;
  /**
   * Called with the whole choice, which may be empty, just before the page goes back.
   */
  onSelected(users: KnownUser[]): void;
}

interface Props {
  navigation: Navigation;
  route: { params: MentionRequest };
}

interface State {
  /** As it was searched for last. */
  keyword: string;
  /**
   * Belongs to the current search: the next one empties it.
   */
  chosen: MarkupMember[];
}

/** Finds the people whom a comment is to mention. */
export class DocMarkupUserSearchPage extends Component<Props, State> {
  static navigationOptions = { title: '选择用户' };

  state: State = { keyword: '', chosen: [] };
  /**
   * Kept out of the state, so typing renders nothing and doesn't start a search.
   */
  private typed = '';

  componentDidMount() {
    this.props.navigation.setOptions({
      headerRight: () => (
        <BarItems>
          <BarItems.RightBarItem text="确定" onPress={this.complete} />
        </BarItems>
      ),
    });
  }

  private onSearch = () => {
    // An empty field leaves the last result standing. Searching again for the same word clears the
    // choice, but the loader's key stays the same, so it isn't mounted anew.
    if (this.typed) this.setState({ keyword: this.typed, chosen: [] });
  };

  private complete = () => {
    const { navigation, route } = this.props;
    // The callback runs before the page is left, so the caller has the people when it shows again.
    route.params.onSelected(this.state.chosen);
    storage.goBack(navigation);
  };

  /** In its place, so that the way back leads to the comment from there too. */
  private chooseByUnit = () => {
    const { navigation, route } = this.props;
    // Only the request is passed on. People ticked here are not taken along.
    storage.replaceNext(navigation, 'DocMarkupChooseDeptPage', route.params);
  };

  /**
   * The rows read the choice from the state while the data stays the same array, so without
   * extraData the list wouldn't redraw a row when it is ticked.
   */
  private renderUsers = (users: MarkupMember[]) => (
    <FlatList
      data={users}
      extraData={this.state.chosen}
      keyboardShouldPersistTaps="handled"
      keyExtractor={({ userId }) => String(userId)}
      ListEmptyComponent={<NoDataView text="未搜索到相关人员" />}
      renderItem={({ item }) => (
        <UserRow
          user={item}
          isChosen={isAmong(this.state.chosen, item)}
          onPress={() => this.setState(({ chosen }) => ({ chosen: toggleUser(chosen, item) }))}
        />
      )}
    />
  );

  render() {
    // The keyword is also the loader's key: going from one word to another mounts a new loader, so
    // results of the old word aren't shown under the new one.
    const { keyword } = this.state;
    const { modelVersionId } = this.props.route.params;
    return (
      <View style={styles.page}>
        <SearchView
          placeholder="请输入用户名称"
          onSearch={this.onSearch}
          onChangeText={text => {
            this.typed = text;
          }}
        />
        {keyword ? (
          <Loaded
            key={keyword}
            followsWrites={false}
            fetchData={() => docMarkupCommentUserSearch(modelVersionId, keyword)}
            render={this.renderUsers}
          />
        ) : (
          <KLVListRow>
            <KLVListRow.Item title="按单位选择" onPress={this.chooseByUnit} />
          </KLVListRow>
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
});
