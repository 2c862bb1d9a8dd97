import type { Dispatch } from 'redux';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { QC_STATE_FILTER } from '@/framework/constants';
import {
  type BoardState,
  dispatchError,
  dispatchLoading,
  type StatisticsRoot,
  setStatisticsData,
  setSupporters,
} from './boardState';
import type { Board } from './boards';
import {
  type ChartQuery,
  getSupporters,
  loadSingleChartData,
  type StatisticsChartData,
} from './chartLoaders';
import { type ChartPick, toListFilter } from './toListFilter';

type GetState = () => { statisticsRoot: StatisticsRoot };

/** What a page's header chooses for all charts of a board. */
export type BoardFilter = Pick<ChartQuery, 'startDate' | 'endDate' | 'inspectionType'>;

/** A chart as it is stored; nothing for one that has not been loaded. */
export const readChart = (state: BoardState, chartType: string): StatisticsChartData | undefined => {
  const text = state[chartType];
  return typeof text === 'string' ? JSON.parse(text) : undefined;
};

/** Only the newest load of a chart counts, and none once the page was left. */
export const loadSingleStatisticsData =
  (board: Board, query: ChartQuery) =>
  async (dispatch: Dispatch, getState: GetState): Promise<void> => {
    const { chartType } = query;
    dispatch(dispatchLoading(query));
    const result = await loadSingleChartData(board, query);
    if (getState().statisticsRoot[board.slice].loads[chartType]?.query !== query) return;
    dispatch(
      result.success
        ? setStatisticsData(board, chartType, result.data)
        : dispatchError(result.data, chartType),
    );
  };

/** All charts at once; each keeps the unit that was chosen for it. */
export const loadAllStatisticsData =
  (board: Board, filter: BoardFilter) =>
  async (dispatch: Dispatch, getState: GetState): Promise<void> => {
    const state = getState().statisticsRoot[board.slice];
    await Promise.all(
      Object.keys(board.charts).map(chartType => {
        const constructionCompanyId = state.loads[chartType]?.query.constructionCompanyId ?? null;
        const query = { ...filter, chartType, constructionCompanyId };
        return loadSingleStatisticsData(board, query)(dispatch, getState);
      }),
    );
  };

export const loadSupporters =
  (board: Board) =>
  async (dispatch: Dispatch): Promise<void> => {
    const projectId = storage.loadProject();
    const result = await getSupporters();
    if (projectId !== storage.loadProject()) return;
    dispatch(result.success ? setSupporters(board, result.data) : dispatchError(result.data, 'supporters'));
  };

/** The chart for one unit, or once more as it was asked for last. */
export const reloadChart =
  (board: Board, chartType: string, change: { constructionCompanyId?: Id } = {}) =>
  async (dispatch: Dispatch, getState: GetState): Promise<void> => {
    const { loads, supporters } = getState().statisticsRoot[board.slice];
    if (!loads[chartType]) return;
    if (!supporters) loadSupporters(board)(dispatch);
    await loadSingleStatisticsData(board, { ...loads[chartType].query, ...change })(dispatch, getState);
  };

/** Opens the bills that an element of a chart has counted. */
export const jumpToList = (board: Board, navigation: Navigation, pick: ChartPick): void => {
  const query = { filter: toListFilter(board, pick), qcState: QC_STATE_FILTER };
  storage.pushNext(navigation, board.listPage, board.toListParams(query));
};
