/*
 * Feeds the general user picker with the units and members of a project and hands the chosen
 * member keys back. The lists are derived from the props into state, where folding can change
 * them. On confirmation the picked users are merged with those chosen before.
 */
import { Component } from 'react';
import type { Id } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import type { MemberItem, MemberLists } from '@/ui/userPicker/memberLists';
import { UserListView, type UserPickerRequest } from '@/ui/userPicker/UserListView';
import { expandCollapseSection } from '@/ui/userPicker/userList';
import type { ChooseUserState, PageState } from './createState';
import { toMemberKey } from './members';

interface Props extends ChooseUserState {
  navigation: Navigation;
  pageState: PageState;
  fetchDeptsAndUsers(): Promise<void>;
  selectedComplete(keys: string[]): void;
}

interface State extends MemberLists {
  deptList?: Id[] | null;
}

const toItem = ({ users, notificationUsers }: Props, key: string): MemberItem => {
  const user = users[key];
  return { key, value: { ...user, userName: user.name, selected: notificationUsers.includes(key) } };
};

/**
 * Builds two views of the same members: `depts` keeps the whole units, `data` holds the sections
 * that are shown. Units whose id is not in `depts` are left out.
 */
const toLists = (props: Props): MemberLists => {
  const depts = (props.deptList ?? []).flatMap(id => {
    const unit = props.depts?.[id];
    return unit ? { ...unit, childrens: unit.coperationRoles.map(key => toItem(props, key)) } : [];
  });
  return { depts, data: depts.map(({ deptId, childrens }) => ({ key: String(deptId), data: childrens })) };
};

/** The people to whom a bill is copied, chosen by their units. */
export class ChooseUserPageView extends Component<Props, State> {
  state: State = { depts: [], data: [] };

  static getDerivedStateFromProps(props: Props, state: State): State | null {
    // Compares by reference: a new `deptList` rebuilds both lists and undoes the folding, while
    // other changes of the props leave them alone.
    return props.deptList === state.deptList ? null : { deptList: props.deptList, ...toLists(props) };
  }

  private get request(): UserPickerRequest {
    const { notificationUsers, selectedComplete } = this.props;
    return {
      section: true,
      selectedUsers: notificationUsers.map(key => toItem(this.props, key).value),
      onUserSelected: users => {
        const chosen = users.map(user => toMemberKey({ ...user, deptId: user.deptId as Id }));
        // Taken from `depts`, because folding replaces only `data`; the members of a folded unit
        // still count as offered.
        const offered = this.state.depts.flatMap(({ childrens }) => childrens.map(({ key }) => key));
        // Who is not on this page was not taken away by it.
        const kept = notificationUsers.filter(key => chosen.includes(key) || !offered.includes(key));
        // If a, b and x were chosen, x is not offered, and the user confirms b and c, then b and x
        // are kept and the result is b, x, c. The set removes the second b.
        selectedComplete([...new Set([...kept, ...chosen])]);
      },
    };
  }

  /**
   * Runs the action creator without a store: the sections of a finished fold go into this
   * component's state.
   */
  private fold: typeof expandCollapseSection = (...args) => {
    const action = expandCollapseSection(...args);
    if (action.type === 'USER_LIST_DONE') this.setState({ data: action.data });
    return action;
  };

  render() {
    const { navigation, pageState, fetchDeptsAndUsers } = this.props;
    const { depts, data } = this.state;
    return (
      <UserListView
        navigation={navigation}
        route={{ params: { item: this.request } }}
        depts={depts}
        data={data}
        isLoading={pageState.loading}
        error={pageState.error ? new Error(pageState.message) : null}
        isSuccessed={!pageState.loading && !pageState.error}
        actionType=""
        fetchData={fetchDeptsAndUsers}
        expandCollapseSection={this.fold}
      />
    );
  }
}
