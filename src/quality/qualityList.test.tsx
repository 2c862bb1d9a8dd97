/*
 * Runs the shared bill list with the quality kind against a test server and a real redux store,
 * and checks paging, tab changes, failures and offline mode. A test fills the server through
 * begin, mounts the list with open, and then compares what the list component was given with the
 * requests that the server logged. The counts of requests matter as much as the texts, since they
 * show when the list asked for nothing. The server and the device storage are shared by the tests,
 * so begin has to come first.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { applyMiddleware, combineReducers, createStore, type Reducer } from 'redux';
import { thunk } from 'redux-thunk';
import { BillList } from '@/bills/list/BillList';
import type { BillEntry } from '@/bills/list/billEntry';
import { billListReducer } from '@/bills/list/listState';
import { storage } from '@/core/storage';
import { updateData, updateDataReducer } from '@/core/updateData';
import { createSaveInspection } from '@/services/qualityService';
import type { Section } from '@/ui/lists/paging';
import { SectionListViewBase } from '@/ui/lists/SectionListViewBase';
import { sharedServer } from '../../server/testServer';
import { qualityList } from './qualityList';

const server = sharedServer();
const LIST = '/quality/1001/qualityInventory/all';
/**
 * The text has no time zone, so this is noon in local time, and the day headings come out the same
 * wherever the test runs.
 */
const NOON = new Date('2024-05-16T12:00').getTime();
const HOUR = 3_600_000;

/**
 * A higher index means an older bill, one hour per step: 0 to 12 reach from noon back to midnight
 * of the 16th, the next 24 fill the 15th, and of 45 bills 8 are left for the 14th.
 */
const makeBill = (index: number, qcState = 'unrectified') => ({
  inspectionType: 'inspection',
  description: `单据${index}`,
  qcState,
  creatorId: 501,
  updateTime: NOON - index * HOUR,
  files: [],
});

const makeStore = () =>
  createStore(
    combineReducers({
      updateData: updateDataReducer as Reducer,
      qualityList: billListReducer(qualityList) as Reducer,
    }),
    applyMiddleware(thunk),
  );

type ListProps = Omit<Parameters<typeof BillList>[0], 'kind'>;

/**
 * Passing in an earlier store mounts a new list over the old state; show redraws the mounted list
 * with other props, as a change of tab does.
 */
const open = (store = makeStore()) => {
  const draw = (props: ListProps) => (
    <Provider store={store}>
      <BillList kind={qualityList} {...props} />
    </Provider>
  );
  const list = render(draw({}));
  return { store, show: (props: ListProps) => list.rerender(draw(props)), close: () => list.unmount() };
};

/**
 * Read from the props and not from the drawn rows, so bills that a long list has not rendered yet
 * are counted too.
 */
const sections = (): Section<BillEntry>[] => screen.UNSAFE_getByType(SectionListViewBase).props.dataArray;
const texts = () => sections().flatMap(({ data }) => data.map(({ value }) => value.description));
/** What the list asked for, once it has been quiet for a moment. */
const requests = (quietMs = 0): Promise<string[]> =>
  act(async () => {
    // This is a real wait, and it runs inside act so that state changes arriving meanwhile are
    // applied before the log is read.
    await new Promise(done => setTimeout(done, quietMs));
    const log: { path: string }[] = await server.control('log');
    return log.map(({ path }) => path).filter(path => path.startsWith(LIST));
  });

const begin = async (qualityBills: object[]) => {
  await server.control('reset', { qualityBills });
  storage.resetData();
  await server.enter('supervisor');
};

it('loads page after page, each bill once, under the days of their last change', async () => {
  await begin(Array.from({ length: 45 }, (_, index) => makeBill(index)));
  const { store } = open();
  await waitFor(() => expect(texts()).toHaveLength(20));
  // The last 45 stands for reaching the end once more when everything is loaded: the list must not
  // grow.
  for (const length of [40, 45, 45]) {
    act(() => screen.UNSAFE_getByType(SectionListViewBase).props.onEndReached());
    await waitFor(() => expect(texts()).toHaveLength(length));
  }
  expect(sections().map(({ key, data }) => [key, data.length])).toEqual([
    ['2024-05-16', 13],
    ['2024-05-15', 24],
    ['2024-05-14', 8],
  ]);
  expect(new Set(texts()).size).toBe(45);

  // After a write the list is as long as before, so that the user keeps his place in it.
  act(() => void store.dispatch(updateData()));
  const asked = await requests(300);
  // Three pages of 20, 20 and 5 bills plus one refresh make four, so the last onEndReached asked
  // for nothing. The refresh covers 45 bills in whole pages of 20, hence size 60.
  expect(asked).toHaveLength(4);
  expect(asked[3]).toContain('page=0&size=60');
  expect(texts()).toHaveLength(45);
});

it('drops the late answer of another tab', async () => {
  await begin([makeBill(1), makeBill(2, 'staged')]);
  // Only the first answer is held back. The wait of 100 ms lets that request go out before the tab
  // changes, and the later 800 ms outlast its delay, so a wrongly accepted answer would show.
  await server.control('faults', { path: LIST, delayMs: 600, times: 1 });
  const { show } = open();
  await requests(100);
  show({ qcState: 'staged' });
  await waitFor(() => expect(texts()).toEqual(['单据2']));
  expect(await requests(800)).toHaveLength(2);
  expect(texts()).toEqual(['单据2']);
});

it('tells of a failure, tries again on a tap, and shows what it knows when it is opened again', async () => {
  await begin([makeBill(1)]);
  await server.control('faults', { path: LIST, status: 500, times: 1 });
  const { store, close } = open();
  fireEvent.press(await screen.findByText('加载失败'));
  await waitFor(() => expect(texts()).toEqual(['单据1']));
  close();
  open(store);
  // There is no waiting here on purpose: the bills must come from the store at once. The third
  // request is the refresh that follows, after the failed one and the retry.
  expect(texts()).toEqual(['单据1']);
  expect(await requests(300)).toHaveLength(3);
});

it('asks nobody for a filter that was not chosen, and in offline mode only the device', async () => {
  await begin([]);
  // The flag is false for offline and true for online.
  storage.setOfflineState(false);
  await createSaveInspection(1001, 'inspection', { description: '离线单据' }, 'key');
  const { show } = open();
  await screen.findByText('离线单据');
  screen.getByText('待提交');
  show({ qcState: 'staged' });
  await screen.findByText('离线单据');
  storage.setOfflineState(true);
  // The list is online again here, so the empty log shows that a filter state without a filter
  // sends no request at all.
  show({ qcState: 'filter' });
  await screen.findByText('暂无数据');
  expect(await requests()).toEqual([]);
});
