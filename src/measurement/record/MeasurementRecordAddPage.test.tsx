/*
 * Runs the record page against a test server and a real store with the thunk middleware, typing
 * through the on-screen keys. Each test opens a work with a single record, presses keys and reads
 * the fields or the result back from the screen.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { applyMiddleware, combineReducers, createStore } from 'redux';
import { thunk } from 'redux-thunk';
import type { MeasurementItemRecord } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { freshServer } from '../../../server/testServer';
import { measurementReducers, openWork } from '../measurementSlices';
import { MeasurementRecordAddPage } from './MeasurementRecordAddPage';

const server = freshServer('supervisor');
/**
 * The page calls `setOptions` as soon as it mounts, so this method has to exist.
 */
const navigation = { setOptions: jest.fn() } as unknown as Navigation;

const openItem = async (record: MeasurementItemRecord) => {
  const store = createStore(combineReducers(measurementReducers), applyMiddleware(thunk));
  store.dispatch(openWork('1', { id: 1, projectId: 1001, author: '501', info: {}, records: [record] }));
  render(
    <Provider store={store}>
      <MeasurementRecordAddPage navigation={navigation} route={{ params: { work: '1' } }} />
    </Provider>,
  );
  // The page shows a loading view until the standard has arrived, so keys can't be pressed before
  // this text is found.
  await screen.findByText('标准说明');
};
const press = (...keys: string[]) => {
  for (const key of keys) fireEvent.press(screen.getByRole('button', { name: key }));
};
const readValue = (title: string) => screen.getByLabelText(title).props.value;

it('an item that is measured again begins with its first point', async () => {
  const measurementRecords = [603, 588].map(value => ({ isOk: null, measureValues: [{ index: 0, value }] }));
  await openItem({ itemId: 1, designValues: [{ value: 600 }], measurementRecords });
  press('6', '0', '1');
  // Typing 601 replaces the first point's 603, while the design value 600 and the second point's
  // 588 stay.
  expect(['设计值', '记录项1', '记录项2'].map(readValue)).toEqual(['600', '601', '588']);
});

it('an item that names no number of points has a result with the first one', async () => {
  const path = '/measurement/measurementItems/2';
  const standard = await server.ask('supervisor', 'GET', path);
  // This has to be set before the page opens, because the page requests the standard on mounting.
  // Only `checkPointCount` differs from the real answer; the page turns its 0 into 1, so the
  // single value 3 completes the item.
  await server.control('faults', {
    path,
    method: 'GET',
    status: 200,
    body: { ...standard, checkPointCount: 0 },
  });
  await openItem({ itemId: 2 });
  // No result may show yet, or finding one after the key press would prove nothing.
  expect(screen.queryByText('合格')).toBeNull();
  press('3');
  expect([readValue('记录项1'), !!screen.queryByText('合格')]).toEqual(['3', true]);
});
