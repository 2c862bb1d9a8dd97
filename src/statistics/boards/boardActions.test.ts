/*
 * Runs the board's load actions on a real redux store against a test server, and checks both the
 * requests that arrive and the state that is left. Each test gets a fresh store, dispatches
 * through `run`, then reads the server's log with `asked` or the slice with `board`. Faults set on
 * the server delay or break single answers, so the order of those calls and the loads matters.
 */
import { applyMiddleware, combineReducers, createStore } from 'redux';
import { thunk } from 'redux-thunk';
import { dispatchModuleReset } from '@/core/combine';
import { freshServer } from '../../../server/testServer';
import { loadAllStatisticsData, loadSingleStatisticsData, readChart, reloadChart } from './boardActions';
import { type BoardState, STATISTICS_MODULE, statisticsRoot } from './boardState';
import { CHART_QUALITY_TPYE, qualityBoard } from './boards';

const server = freshServer('owner');
const TREND = CHART_QUALITY_TPYE.QUALITY_FLAW_TREND;
const COMPANIES = CHART_QUALITY_TPYE.QUALITY_CONSTRUCTION_COMPANY_DISTRIBUTION;
const MARCH = { startDate: '2024-03-01', endDate: '2024-03-07', inspectionType: '' };
const APRIL = { startDate: '2024-04-01', endDate: '2024-04-07', inspectionType: 'inspection' };

const openStore = () => createStore(combineReducers({ statisticsRoot }), applyMiddleware(thunk));
let store: ReturnType<typeof openStore>;
// biome-ignore lint/suspicious/noExplicitAny: the plain store knows no thunks.
const run = (action: any): Promise<void> => store.dispatch(action);
const board = (): BoardState => store.getState().statisticsRoot.qualityStatistics;

/**
 * The query strings of the logged requests whose path contains the text, in the order of the log.
 * A request without "?" would come back whole, since indexOf gives -1 and the slice then starts at
 * 0.
 */
const asked = async (path: string): Promise<string[]> =>
  (await server.control('log'))
    .map((entry: { path: string }) => entry.path)
    .filter((known: string) => known.includes(path))
    .map((known: string) => known.slice(known.indexOf('?') + 1));

beforeEach(() => {
  store = openStore();
});

it('loads a chart with what it was asked for', async () => {
  await run(
    loadSingleStatisticsData(qualityBoard, { ...MARCH, chartType: TREND, constructionCompanyId: '0' }),
  );
  // Neither the unit "0" nor the empty inspection type is sent, as both mean no restriction.
  expect(await asked('flawTrend')).toEqual(['startDate=2024-03-01&endDate=2024-03-07']);
  const chart = readChart(board(), TREND);
  // Months count from 0 in Date, so 2 is March; the stored days are local midnights.
  expect(chart).toMatchObject({
    chartType: TREND,
    constructionCompanyId: '0',
    statisticsType: 'quality',
    startDate: new Date(2024, 2, 1).getTime(),
    endDate: new Date(2024, 2, 7).getTime(),
  });
  expect(chart?.data).toHaveLength(7);
  // The empty type becomes undefined before the chart is stored, and JSON.stringify leaves such
  // fields out.
  expect(chart).not.toHaveProperty('inspectionType');
  expect(board().updateChartIndex).toBe(1);
});

it('keeps the unit of each chart when the period changes, and sends it only where it counts', async () => {
  await run(loadAllStatisticsData(qualityBoard, MARCH));
  await run(reloadChart(qualityBoard, TREND, { constructionCompanyId: '2' }));
  await run(reloadChart(qualityBoard, COMPANIES, { constructionCompanyId: '2' }));
  // Empties the log, so that only the April requests are counted below. The store is kept, and
  // with it the unit chosen for each chart.
  await server.control('reset', {});
  await server.enter('owner');
  await run(loadAllStatisticsData(qualityBoard, APRIL));
  const april = 'startDate=2024-04-01&endDate=2024-04-07&inspectionType=inspection';
  expect(await asked('flawTrend')).toEqual([`${april}&constructionCompanyId=2`]);
  expect(await asked('flawStatus')).toEqual([april]);
  // The unit 2 was chosen for this chart too, but it compares all units, so the request goes out
  // without it.
  expect(await asked('constructionCompanyDistribution')).toEqual([april]);
});

it('drops what an older load answers, and whatever comes after the page was left', async () => {
  // Only the first matching request is held back for 300 ms; the second one is answered at once.
  await server.control('faults', { path: '/quality/1001/stats/flawTrend', delayMs: 300, times: 1 });
  const slow = run(loadSingleStatisticsData(qualityBoard, { ...MARCH, chartType: TREND }));
  // Gives the first request time to reach the server and take the delay, with about 200 ms of it
  // still to run when the second starts.
  await new Promise(resolve => setTimeout(resolve, 100));
  await run(loadSingleStatisticsData(qualityBoard, { ...APRIL, chartType: TREND }));
  await slow;
  expect(readChart(board(), TREND)?.inspectionType).toBe('inspection');
  const late = run(reloadChart(qualityBoard, TREND));
  // Not awaited: the reset has to hit the store while the reload is still under way.
  run(dispatchModuleReset(STATISTICS_MODULE));
  await late;
  expect(board()).toMatchObject({ updateChartIndex: 0, loads: {} });
  expect(readChart(board(), TREND)).toBeUndefined();
});

it.each([
  ['the server fails', TREND, { status: 500 }, '获取问题趋势失败'],
  ['there is no data', COMPANIES, { status: 200, body: null }, '获取责任单位分布图失败'],
])('tells why a chart has not come when %s', async (_name, chartType, fault, failure) => {
  await server.control('faults', { path: '/quality/1001/stats/', ...fault, times: 1 });
  await run(loadSingleStatisticsData(qualityBoard, { ...MARCH, chartType }));
  expect(board().loads[chartType]).toMatchObject({ state: 'failed', failure });
  // The failed load still holds its query, so the reload needs no period; the single fault is used
  // up by then.
  await run(reloadChart(qualityBoard, chartType));
  expect(board().loads[chartType].state).toBe('done');
});
