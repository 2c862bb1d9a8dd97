import { NavigationContext } from '@react-navigation/native';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { ComponentProps, ReactNode } from 'react';
import { Text } from 'react-native';
import { isBlindTap, isTapEcho } from '@/platform/tapEcho';
import { PagedDataListBase, type PagedDataListProps } from './PagedDataListBase';

interface Row {
  id: string;
}

/**
 * With this flag the error is shown as a network failure, whose button reads differently from that
 * of other failures.
 */
const NO_NETWORK = Object.assign(new Error('数据获取失败'), { OffNetWork: true });

const openList = async (props: Partial<PagedDataListProps<Row>>, isFocused = true) => {
  // The list reads nothing but `isFocused` from the navigation, so the rest is left out and the
  // type is forced.
  const navigation = { isFocused: () => isFocused } as ComponentProps<typeof NavigationContext>['value'];
  const wrapper = ({ children }: { children: ReactNode }) => (
    <NavigationContext.Provider value={navigation}>{children}</NavigationContext.Provider>
  );
  // Each answer is the last page, so no next page adds to the count. A test that passes its own
  // `fetchData` replaces this one.
  const fetchData = jest.fn(async (page: number) => ({ content: [{ id: `${page}a` }], last: true }));
  const draw = (changes: Partial<PagedDataListProps<Row>> = {}) => (
    <PagedDataListBase<Row>
      fetchData={fetchData}
      keyOf={row => row.id}
      renderItemView={({ item }) => <Text>{item.id}</Text>}
      {...props}
      {...changes}
    />
  );
  const list = render(draw(), { wrapper });
  // Lets the promise of the request settle, so that the rows are drawn before the test goes on.
  await act(async () => undefined);
  const change = async (changes: Partial<PagedDataListProps<Row>>) => {
    // The changes lie over the first properties, which stay otherwise: a list opened with
    // `isActive: false` and changed by `{}` is still hidden.
    list.rerender(draw(changes));
    await act(async () => undefined);
  };
  return { fetchData, change };
};

it.each<[string, Partial<PagedDataListProps<Row>>, Partial<PagedDataListProps<Row>>, number]>([
  ['loads once', {}, {}, 1],
  ['loads again after a write', { updateIndex: 1 }, { updateIndex: 2 }, 2],
  ['loads again for another filter', { query: 'a' }, { query: 'b' }, 2],
  ['waits while it is hidden', { isActive: false }, {}, 0],
  ['catches up when it shows', { isActive: false, updateIndex: 1 }, { isActive: true, updateIndex: 3 }, 1],
])('%s', async (_, first, next, requests) => {
  const { fetchData, change } = await openList(first);
  await change(next);
  expect(fetchData).toHaveBeenCalledTimes(requests);
});

it.each([
  ['has not seen the new rows under it', true, 100],
  ['does not touch a list below its form', false, 300],
])('knows that a thumb %s', async (_, isFocused, x) => {
  const { change } = await openList({ updateIndex: 1 }, isFocused);
  isTapEcho({ x, y: 100, time: 0 });
  // The write brings a new array of rows between the two taps. In front, this counts as a changed
  // screen and makes the second tap blind; under a form it does not.
  await change({ updateIndex: 2 });
  isTapEcho({ x, y: 100, time: 600 });
  expect(isBlindTap()).toBe(isFocused);
});

it.each([
  ['the network', NO_NETWORK, '刷新'],
  ['anything else', Object.assign(new Error('数据获取失败'), { response: { status: 500 } }), '加载失败'],
])('offers another try after a failure of %s', async (_, error, button) => {
  // The first request takes the failure, the second one the row.
  const answers = [Promise.reject(error), Promise.resolve({ content: [{ id: 'a' }], last: true })];
  await openList({ fetchData: () => answers.shift() as Promise<{ content: Row[] }> });
  await act(async () => fireEvent.press(screen.getByText(button)));
  expect(screen.getByText('a')).toBeTruthy();
});

it('says that a right is missing, which no second try would mend', async () => {
  const error = Object.assign(new Error('您没有浏览权限'), { response: { status: 403 } });
  await openList({ fetchData: () => Promise.reject(error) });
  expect(screen.getByText('您没有浏览权限')).toBeTruthy();
  expect(screen.queryByText('刷新')).toBeNull();
});

it('heads the rows with their sections', async () => {
  await openList({
    fetchData: async () => ({ content: ['a1', 'b1', 'a2'].map(id => ({ id })), last: true }),
    sectionOf: row => row.id[0],
    renderSectionHeaderView: ({ section }) => <Text>{section.key}</Text>,
  });
  // The third row joins the first under "a", so the order on the screen differs from that of the
  // answer.
  expect(screen.getAllByText(/./).map(text => text.props.children)).toEqual(['a', 'a1', 'a2', 'b', 'b1']);
});
