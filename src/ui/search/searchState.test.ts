/*
 * Runs the search actions against a test server and feeds what they dispatch through the real
 * reducer, so the checks read the resulting state. That state lives on from test to test, while
 * storage and the login are set up anew before each.
 */
import { storage } from '@/core/storage';
import { loadAuthoritys } from '@/services/rights';
import { sharedServer } from '../../../server/testServer';
import { search, searchBimFile, searchReducer } from './searchState';

const server = sharedServer();

/**
 * No case matches the empty type, so this yields the initial state.
 */
let state = searchReducer(undefined, { type: '' });
const dispatch = (action: Parameters<typeof searchReducer>[1]) => {
  state = searchReducer(state, action);
  return action;
};

beforeEach(async () => {
  storage.resetData();
  await server.enter('supervisor');
});

it('tells where it could not look from where nothing was found', async () => {
  await loadAuthoritys(1001);
  const path = '/account/authTargets?scope=1001&moduleCode=Domvale_Integration_Quality_Manage';
  // While the rights can't be loaded, a total of 0 must come with an error; once the fault is
  // lifted, the same keywords bring hits and clear it.
  await server.control('faults', { path, status: 500 });
  await search('裂缝')(dispatch as never);
  expect([state.totalQuality, !!state.error]).toEqual([0, true]);
  await server.control('faults', []);
  await search('裂缝')(dispatch as never);
  expect([state.totalQuality > 0, state.error]).toEqual([true, null]);
});

it('shows found files without the marks of the server, and keeps them when a search fails', async () => {
  const path = '/model/1001/docs/versions/3102/files/search';
  const body = [{ fileId: 1, name: "1#楼<span class='highlight-search'>结构</span>.rvt" }];
  // The first call gets the marked name, the second the 500, so the list checked below must have
  // outlived the failure.
  await server.control('faults', [
    { path, body, times: 1 },
    { path, status: 500, times: 1 },
  ]);
  await searchBimFile(3102, '结构', 'rvt', true)(dispatch as never);
  await searchBimFile(3102, '结构', 'rvt', true)(dispatch as never);
  expect(state.bimFiles).toEqual([{ fileId: 1, name: '1#楼结构.rvt' }]);
});
