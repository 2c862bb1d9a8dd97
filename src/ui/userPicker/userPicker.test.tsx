/*
 * Opens the picker page against the test server and checks whom it hands back. `openPicker`
 * renders the page in `Shell`, which also draws the header buttons, because the confirming button
 * is among what the page asks its navigation to show. The tests then tap by visible text and
 * compare user ids. The last test leaves the page out and drives `fetchData` on a store directly.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Component, type ReactElement } from 'react';
import { Provider } from 'react-redux';
import { applyMiddleware, combineReducers, createStore, type Reducer } from 'redux';
import { thunk } from 'redux-thunk';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { sharedServer } from '../../../server/testServer';
import { UserListPage } from './UserListPage';
import type { UserPickerRequest } from './UserListView';
import { fetchData, userListReducer } from './userList';

const server = sharedServer();
const SELF = 501;
const CONTRACTOR = 502;
const VIEWER = 503;
const OWNER = 504;

beforeEach(async () => {
  // The reset comes first; the other way round it would wipe whatever the sign-in had stored.
  storage.resetData();
  await server.enter('supervisor');
});

const makeStore = () =>
  createStore(combineReducers({ userListReducer: userListReducer as Reducer }), applyMiddleware(thunk));

interface Header {
  headerLeft?(): ReactElement;
  headerRight?(): ReactElement;
}

/** Shows the page with the header that it asks for. */
class Shell extends Component<{ item: UserPickerRequest; goBack(): void }, Header> {
  state: Header = {};
  private navigation = {
    goBack: this.props.goBack,
    // Keeping the options in state renders `Shell` again, so the header buttons follow the page's
    // latest choice.
    setOptions: (options: Header) => this.setState(options),
  } as unknown as Navigation;

  render() {
    return (
      <>
        {this.state.headerLeft?.()}
        {this.state.headerRight?.()}
        <UserListPage navigation={this.navigation} route={{ params: { item: this.props.item } }} />
      </>
    );
  }
}

const openPicker = async (request: Partial<UserPickerRequest>) => {
  // One entry for each call of `onUserSelected`, so comparing with `[expected]` also shows that it
  // was called just once.
  const answers: unknown[][] = [];
  const goBack = jest.fn();
  const item: UserPickerRequest = {
    selectedUsers: [],
    onUserSelected: users => answers.push(users.map(({ userId }) => userId)),
    ...request,
  };
  render(
    <Provider store={makeStore()}>
      <Shell item={item} goBack={goBack} />
    </Provider>,
  );
  // The search field is awaited so that taps do not come before the page is ready.
  await screen.findByPlaceholderText('请输入用户名称或者手机号码');
  return { answers, goBack };
};

const selected = (...userIds: number[]) => userIds.map(userId => ({ userId }));

// The answer follows the list and not the taps: the owner is tapped before the user, yet the
// result is 501, 504. The id 77 is not among the four that "everybody" answers, but stays chosen
// because the request named it. In the section case the first tap unfolds the unit, as its members
// are hidden while none of them is chosen.
it.each<[string, Partial<UserPickerRequest>, string[], number[]]>([
  ['several, the user first', {}, ['业主甲', '监理甲'], [SELF, OWNER]],
  ['several, one taken back', { selectedUsers: selected(CONTRACTOR, OWNER) }, ['施工甲'], [OWNER]],
  ['everybody', {}, ['全选'], [SELF, CONTRACTOR, VIEWER, OWNER]],
  ['nobody any more', { selectedUsers: selected(OWNER) }, ['业主甲'], []],
  ['whom the request named, without a tap', { selectedUsers: selected(OWNER, 77) }, [], [OWNER, 77]],
  ['one, the last tapped', { single: true }, ['施工甲', '业主甲'], [OWNER]],
  ['members of unfolded units', { section: true, userTypes: ['SGDW'] }, ['施工公司甲', '施工乙'], [VIEWER]],
  [
    'who passes the filter',
    { filter: ({ userId }) => userId !== SELF },
    ['全选'],
    [CONTRACTOR, VIEWER, OWNER],
  ],
])('answers %s', async (_, request, taps, expected) => {
  const { answers, goBack } = await openPicker(request);
  for (const text of taps) fireEvent.press(screen.getByText(text));
  fireEvent.press(screen.getByText('确定'));
  expect(answers).toEqual([expected]);
  expect(goBack).toHaveBeenCalledTimes(1);
});

it('leaves out who is assigned already when one is to be chosen, and waits until one is', async () => {
  const { goBack } = await openPicker({ single: true, selectedUsers: selected(CONTRACTOR) });
  fireEvent.press(screen.getByText('确定'));
  expect(goBack).not.toHaveBeenCalled();
  expect(screen.queryByText('施工甲')).toBeNull();
  expect(screen.queryByText('全选')).toBeNull();
});

it('asks the server for people whom the phone has not kept, in offline mode too', async () => {
  // `false` is the value that puts the app into offline mode.
  storage.setOfflineState(false);
  await openPicker({ single: true, userTypes: ['JLDW'] });
  expect(screen.getByText('监理甲')).toBeTruthy();
});

// No unit is unfolded here, so the hits come from folded ones. "0008" is found in a phone number.
// "(" is no valid pattern, so it is searched for as a plain character and matches nobody.
it.each([
  ['0008', ['施工甲']],
  ['施工', ['施工甲', '施工乙']],
  ['(', []],
])('finds %s', async (keyword, names) => {
  await openPicker({ section: true });
  fireEvent.changeText(screen.getByPlaceholderText('请输入用户名称或者手机号码'), keyword);
  expect(screen.queryAllByRole('checkbox').map(row => row.props.accessibilityLabel)).toEqual(names);
  expect(screen.queryByText('未找到匹配的数据') !== null).toBe(names.length === 0);
});

it('drops the late answer of an earlier opening', async () => {
  const store = makeStore();
  // With `section` there is one entry in `depts` for each unit. The flat list has a single entry
  // whatever the answer, so it could not tell the two requests apart.
  const options = { selectedUsers: [], single: true, section: true };
  // Only the first request is held back, by 300 ms, so the second one is answered before it.
  await server.control('faults', { method: 'GET', path: '/pmbasic/', delayMs: 300, times: 1 });
  const early = store.dispatch(fetchData(['SGDW'], options) as never) as Promise<void>;
  await store.dispatch(fetchData(['NBDW'], options) as never);
  // Without this wait the check would run before the late answer had a chance to overwrite the
  // list.
  await early;
  expect(store.getState().userListReducer.depts).toHaveLength(1);
});
