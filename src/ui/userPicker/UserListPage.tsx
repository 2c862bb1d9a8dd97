/*
 * Connects the user list to its reducer's state and its two actions, and attaches the navigation
 * options to the connected component. The title comes from the picker request in the route.
 */
import { connect } from 'react-redux';
import { UserListView, type UserPickerRequest } from './UserListView';
import { expandCollapseSection, fetchData, type UserListState } from './userList';

const mapState = ({ userListReducer }: { userListReducer: UserListState }) => userListReducer;

interface Props {
  route: { params: { item: UserPickerRequest } };
}

export const UserListPage = Object.assign(
  connect(mapState, { fetchData, expandCollapseSection })(UserListView),
  {
    navigationOptions: ({ route }: Props) => ({ title: route.params.item.title ?? '人员' }),
  },
);
