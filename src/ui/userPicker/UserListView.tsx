/*
 * Loads the units of a project with their people, lets the user search and tick them, and returns
 * the choice through the callback in the route's request. The store supplies `depts`, from which
 * people are read and searched, and `data`, the sections as the list shows them. The choice lives
 * in this component's state as a set of keys, and until the first change the `selected` flags of
 * the loaded entries count instead. The header buttons are drawn by the navigator, so they have to
 * be set again when what they depend on changes.
 */
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { BarItems } from '../bars/BarItems';
import { LoadErrorView, type RowInfo } from '../lists/listParts';
import type { Section } from '../lists/paging';
import { SectionListViewBase } from '../lists/SectionListViewBase';
import { SearchView } from '../search/SearchView';
import { LoadingView } from '../states/LoadingView';
import { NoDataView } from '../states/NoDataView';
import { type ListOptions, type MemberItem, type PickedUser, searchMembers } from './memberLists';
import { UserRow } from './UserRow';
import { UserSectionHeader } from './UserSectionHeader';
import type { expandCollapseSection, UserListState } from './userList';

export interface UserPickerRequest extends Partial<ListOptions> {
  title?: string;
  /** The kinds of unit to load; all of them when not given. */
  userTypes?: string[] | null;
  selectedUsers: (Partial<PickedUser> & { userId: string | number })[];
  /** Called once, before the picker closes. */
  onUserSelected(users: UserPickerRequest['selectedUsers']): void;
}

interface Props extends UserListState {
  navigation: Navigation;
  route: { params: { item: UserPickerRequest } };
  fetchData(userTypes: UserPickerRequest['userTypes'], options: ListOptions): Promise<void>;
  expandCollapseSection: typeof expandCollapseSection;
}

interface State {
  keyword: string;
  /** Keys of the chosen entries; nothing until the first tap. */
  chosen: ReadonlySet<string> | null;
}

/**
 * Returns a new set and leaves the old one as it was, so state that still holds the old set isn't
 * changed. A key that is present goes, one that is absent joins at the end.
 */
const toggle = (keys: ReadonlySet<string>, key: string): ReadonlySet<string> =>
  new Set(keys.has(key) ? [...keys].filter(known => known !== key) : [...keys, key]);

/** Lets the user choose people of the project, and hands them to whoever opened the page. */
export class UserListView extends Component<Props, State> {
  state: State = { keyword: '', chosen: null };

  private get request(): UserPickerRequest {
    return this.props.route.params.item;
  }

  /**
   * Reads `depts` and not `data`, where a collapsed section has no rows, so people who are folded
   * away still count as chosen.
   */
  private get members(): MemberItem[] {
    return this.props.depts.flatMap(dept => dept.childrens);
  }

  componentDidMount() {
    const { navigation } = this.props;
    navigation.setOptions({
      headerLeft: () => (
        <View style={styles.bar}>
          <BarItems navigation={navigation} />
          {!this.request.single && <BarItems.LeftBarItem text="全选" onPress={this.chooseAll} />}
        </View>
      ),
    });
    this.showConfirm();
    this.load();
  }

  /**
   * The confirm button depends on whether the list is shown, so a change of the loading flag has
   * to be passed on to the header.
   */
  componentDidUpdate({ isLoading }: Props) {
    if (isLoading !== this.props.isLoading) this.showConfirm();
  }

  /** Of one person there has to be somebody; of several, nobody is an answer too. */
  private showConfirm = () =>
    this.props.navigation.setOptions({
      headerRight: () => (
        <BarItems>
          <BarItems.RightBarItem
            text="确定"
            disabled={!this.isListShown || (this.request.single && !this.state.chosen)}
            onPress={this.confirm}
          />
        </BarItems>
      ),
    });

  private load = () => {
    const { userTypes, selectedUsers, single = false, filter, section = false } = this.request;
    this.props.fetchData(userTypes, { selectedUsers, single, filter, section });
  };

  private get isListShown(): boolean {
    return !this.props.isLoading && !this.props.error;
  }

  /**
   * An empty set differs from null here: it means that all were unticked, and the loaded
   * `selected` flags no longer count.
   */
  private isChosen = ({ key, value }: MemberItem) => this.state.chosen?.has(key) ?? value.selected;

  private press(item: MemberItem) {
    // For several people the first tap starts from what is ticked now. With A and B selected on
    // load, a tap on B stores just A. For one person the tap replaces the choice, and a second tap
    // on the same row keeps it.
    const chosen = this.request.single
      ? new Set([item.key])
      : toggle(new Set(this.members.filter(this.isChosen).map(({ key }) => key)), item.key);
    // The header is set in the callback because `showConfirm` leads to a read of
    // `this.state.chosen`, which isn't updated before then.
    this.setState({ chosen }, this.showConfirm);
  }

  private chooseAll = () => {
    // The header needs no update here, as this button is offered only when several may be chosen,
    // and then confirming doesn't depend on `chosen`.
    if (this.isListShown) this.setState({ chosen: new Set(this.members.map(({ key }) => key)) });
  };

  private confirm = () => {
    const { selectedUsers, onUserSelected } = this.request;
    const chosen = this.members.filter(this.isChosen).map(({ value }) => ({ ...value, selected: true }));
    // Without any change the caller gets a copy of its own `selectedUsers`, including those who
    // aren't in the loaded list. After a change the answer is built from the loaded members alone.
    onUserSelected(this.state.chosen ? chosen : [...selectedUsers]);
    storage.goBack(this.props.navigation);
  };

  private get sections(): Section<MemberItem>[] {
    const { data, depts } = this.props;
    // Without a keyword the store's own array is passed on, and the section headers rely on that
    // to find their section by identity.
    if (!this.state.keyword) return data;
    const found = searchMembers(depts, this.state.keyword);
    return found.length > 0 ? [{ key: 'search', data: found }] : [];
  }

  private renderItem = ({ item }: RowInfo<MemberItem>) => (
    <UserRow user={item.value} isChosen={this.isChosen(item)} onPress={() => this.press(item)} />
  );

  private renderSectionHeader = ({ section }: { section: Section<MemberItem> }) => {
    const { data, depts } = this.props;
    // `data` and `depts` run in parallel, so the position of a section also finds its unit. The
    // section of search hits isn't in `data`, which gives -1, no unit and therefore no header.
    const index = data.indexOf(section);
    if (!this.request.section || !depts[index]) return null;
    return (
      <UserSectionHeader
        unit={depts[index]}
        isExpanded={section.data.length > 0}
        onPress={() => this.props.expandCollapseSection(data, depts, index)}
      />
    );
  };

  render() {
    const { isLoading, error } = this.props;
    const { keyword, chosen } = this.state;
    if (error) return <LoadErrorView error={error} onPress={this.load} />;
    if (isLoading) return <LoadingView />;
    return (
      <View style={styles.page}>
        <SearchView
          placeholder="请输入用户名称或者手机号码"
          onChangeText={text => this.setState({ keyword: text })}
        />
        <SectionListViewBase<MemberItem>
          dataArray={this.sections}
          extraData={chosen}
          hasMore={false}
          renderItemView={this.renderItem}
          renderKeyExtractor={item => item.key}
          renderSectionHeaderView={this.renderSectionHeader}
          renderEmptyView={() => <NoDataView text={keyword ? '未找到匹配的数据' : '暂无数据'} />}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  bar: { flexDirection: 'row', alignItems: 'center' },
});
