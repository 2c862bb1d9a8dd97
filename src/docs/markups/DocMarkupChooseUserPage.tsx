/*
 * Loads the members of one unit and lets the user tick some or all of them. The choice lives in
 * this page's state until it is confirmed; then it goes to the callback from the route, and this
 * page closes along with the one below. Rows and the bar at the bottom both read the same choice,
 * so a change in one shows in the other.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { MarkupMember } from '@/api/markups';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { getMembersList } from '@/services/markupService';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { Icon } from '@/ui/icons/icons';
import { QuickSelectListView } from '@/ui/lists/QuickSelectListView';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { UserRow } from '@/ui/userPicker/UserRow';
import type { MentionRequest } from './DocMarkupUserSearchPage';
import { isAmong, toggleUser } from './toggleUser';

interface Props {
  navigation: Navigation;
  route: { params: MentionRequest & { deptId: Id } };
}

/**
 * The list is told the heights of rows and headers beforehand. A change to how a row looks has to
 * be matched here, or positions reckoned from these numbers no longer fit.
 */
const ROW_HEIGHT = 68;
const SECTION_HEIGHT = 30;

/** The members of a unit, of whom some are to be mentioned. */
export class DocMarkupChooseUserPage extends Component<Props, { chosen: MarkupMember[] }> {
  static navigationOptions = { title: '选择用户' };

  /**
   * Nothing is written outside this page before the confirm button, so going back drops the
   * choice.
   */
  state: { chosen: MarkupMember[] } = { chosen: [] };

  /**
   * Works from the latest state rather than from this.state, so that two quick presses don't
   * overwrite each other.
   */
  private toggle = (user: MarkupMember) =>
    this.setState(({ chosen }) => ({ chosen: toggleUser(chosen, user) }));

  /** Closes the list of units too. */
  private complete = () => {
    const { navigation, route } = this.props;
    // The callback runs before the pages close. It gets an empty array if nobody was ticked.
    route.params.onSelected(this.state.chosen);
    // The two pages are this one and the list of units, which must lie directly below.
    storage.pop(navigation, 2);
  };

  private renderBar(users: MarkupMember[]) {
    // The choice is filled from this very list, so comparing the counts is enough: 3 chosen of 3
    // ticks the box, and pressing it then clears them; with 2 of 3, a press chooses everybody.
    const hasAll = this.state.chosen.length === users.length;
    return (
      <View style={styles.bar}>
        <Pressable
          role="checkbox"
          aria-checked={hasAll}
          style={styles.all}
          onPress={() => this.setState({ chosen: hasAll ? [] : users })}
        >
          <Icon name={hasAll ? 'icon_doc_checked' : 'icon_downloading_unselected_gray'} size={22} />
          <Text style={styles.text}>全选</Text>
        </Pressable>
        <ButtonView text="确定" style={styles.button} onClick={this.complete} />
      </View>
    );
  }

  private renderUsers = (users: MarkupMember[]) => {
    // Returning here leaves out the bar too. Otherwise 0 chosen of 0 members would show as
    // everybody chosen.
    if (users.length === 0) return <NoDataView text="暂无数据" />;
    return (
      <>
        <QuickSelectListView<MarkupMember>
          data={users}
          getSectionKey={({ name }) => name}
          rowHeight={ROW_HEIGHT}
          sectionHeight={SECTION_HEIGHT}
          keyExtractor={({ userId }) => String(userId)}
          renderSectionHeader={({ section }) => <Text style={styles.letter}>{section.key}</Text>}
          renderItem={({ item }) => (
            <UserRow
              user={item}
              isChosen={isAmong(this.state.chosen, item)}
              onPress={() => this.toggle(item)}
            />
          )}
        />
        {this.renderBar(users)}
      </>
    );
  };

  render() {
    // The unit comes with the route, while the chosen people are kept apart from the loaded
    // members.
    const { deptId } = this.props.route.params;
    return (
      <View style={styles.page}>
        <Loaded
          followsWrites={false}
          fetchData={() => getMembersList(deptId) as Promise<MarkupMember[]>}
          render={this.renderUsers}
        />
      </View>
    );
  }
}

/**
 * The letter's height and line height use the same constant that the list is given, so header and
 * reckoning stay equal.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  letter: {
    height: SECTION_HEIGHT,
    paddingHorizontal: AppTheme.pageMargin + 4,
    fontSize: 13,
    lineHeight: SECTION_HEIGHT,
    color: AppTheme.thirdTextColor,
  },
  bar: {
    paddingVertical: 8,
    paddingHorizontal: AppTheme.pageMargin,
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignItems: 'center',
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
    backgroundColor: AppTheme.cardColor,
  },
  all: {
    minHeight: AppTheme.touchSize,
    paddingRight: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  text: { fontSize: 16, color: AppTheme.textColor },
  button: { minWidth: 120 },
});
