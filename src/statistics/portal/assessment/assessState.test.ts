/*
 * Runs the thunk and the reducer in a real store against the test server. Two loads first compete,
 * then one fails under the same filter, and a last one fails under another filter.
 */
import { applyMiddleware, combineReducers, legacy_createStore } from 'redux';
import { thunk } from 'redux-thunk';
import { freshServer } from '../../../../server/testServer';
import { type AssessRoot, assessReducers, fetchData } from './assessState';

const server = freshServer('owner');

// The steps build on each other: the later checks need the figures and choices that the first pair
// of loads left in the store.
it('ends with the figures of the newest filter, and keeps them when the next load fails, but not under another filter', async () => {
  const store = legacy_createStore(combineReducers(assessReducers), {}, applyMiddleware(thunk));
  // biome-ignore lint/suspicious/noExplicitAny: the store takes thunks.
  const load = (stages: number[]): Promise<void> => (store.dispatch as any)(fetchData({ stages }));
  const assess = () => (store.getState() as unknown as AssessRoot).assessReducer;
  // Holds one answer back by 300 ms, so that the load for 1001, though begun first, can end after
  // the one for 1002.
  await server.control('faults', { path: '/plan/statistic/planTasks/dept', delayMs: 300, times: 1 });
  await Promise.all([load([1001]), load([1002])]);
  expect(assess().data.dept?.map(({ segments }) => segments?.map(({ segmentId }) => segmentId))).toEqual([
    [11],
  ]);
  expect(assess().data.filter).toHaveLength(1);
  await server.control('faults', { path: '/plan/statistic/planTasks/title', status: 500 });
  await load([1002]);
  expect(assess()).toMatchObject({ isLoading: false, error: { response: { status: 500 } } });
  expect(assess().data.title).not.toHaveLength(0);
  // The fault is still set, so this load brings no figures either. The filter differs from the
  // last one, and the choices alone remain.
  await load([1001]);
  expect(Object.keys(assess().data)).toEqual(['filter']);
});
