/*
 * Holds what both boards know about their charts: the newest load of each, the charts that arrived
 * as JSON texts, and the construction units. A load begins with `dispatchLoading` and ends with
 * `setStatisticsData` or `dispatchError`; the entry in `loads` carries the query through all
 * three. Loading and error actions are shared by both boards, so each reducer picks out its own by
 * the chart type.
 */
import type { Reducer } from 'redux';
import { combine } from '@/core/combine';
import { type Board, qualityBoard, safetyBoard } from './boards';
import type { ChartQuery, Supporter } from './chartLoaders';

export const STATISTICS_MODULE = 'statistics';

/** The newest load of a chart. */
interface ChartLoad {
  /**
   * Kept as the very object that was dispatched: the loader compares it by reference to tell
   * whether its answer is still wanted. A copy made here would make every answer look outdated.
   */
  query: ChartQuery;
  state: 'running' | 'done' | 'failed';
  /** Why there is no chart. */
  failure?: string;
}

/**
 * Chart texts lie beside the named fields, so no chart type may be called like one of them, such
 * as "loads" or "message".
 */
export interface BoardState {
  message: { tag: string; message: string; id: number };
  /** Counts the charts that have arrived. */
  updateChartIndex: number;
  /** The chart that arrived last. */
  chartType?: string;
  loads: Record<string, ChartLoad>;
  supporters?: Supporter[];
  /** Each chart as a text, by its type. */
  [chartType: string]: unknown;
}

export interface StatisticsRoot {
  qualityStatistics: BoardState;
  safetyStatistics: BoardState;
}

export const ACTION_TYPES = {
  ACTION_STATISTICS_LOADING: 'ACTION_STATISTICS_LOADING',
  ACTION_STATISTICS_SET_QUALITY_DATA: 'ACTION_STATISTICS_SET_QUALITY_DATA',
  ACTION_STATISTICS_SET_SAFETY_DATA: 'ACTION_STATISTICS_SET_SAFETY_DATA',
  ACTION_STATISTICS_QUALITY_SUPPORTERS: 'ACTION_STATISTICS_QUALITY_SUPPORTERS',
  ACTION_STATISTICS_SAFETY_SUPPORTERS: 'ACTION_STATISTICS_SAFETY_SUPPORTERS',
  ACTION_STATISTICS_ERROR: 'ACTION_STATISTICS_ERROR',
} as const;

const typesOf = ({ type }: Board) =>
  type === 'quality'
    ? {
        setData: ACTION_TYPES.ACTION_STATISTICS_SET_QUALITY_DATA,
        setSupporters: ACTION_TYPES.ACTION_STATISTICS_QUALITY_SUPPORTERS,
      }
    : {
        setData: ACTION_TYPES.ACTION_STATISTICS_SET_SAFETY_DATA,
        setSupporters: ACTION_TYPES.ACTION_STATISTICS_SAFETY_SUPPORTERS,
      };

export const dispatchLoading = (query: ChartQuery) => ({
  type: ACTION_TYPES.ACTION_STATISTICS_LOADING,
  query,
});

export const setStatisticsData = (board: Board, chartType: string, text: string) => ({
  type: typesOf(board).setData,
  statisticsData: { [chartType]: text },
  chartType,
});

export const setSupporters = (board: Board, supporters: Supporter[]) => ({
  type: typesOf(board).setSupporters,
  supporters,
});

/** `tag` is the chart that did not come. */
export const dispatchError = (message: string, tag: string) => ({
  type: ACTION_TYPES.ACTION_STATISTICS_ERROR,
  message: { message, tag },
});

const initialState: BoardState = {
  message: { tag: '', message: '', id: 0 },
  updateChartIndex: 0,
  loads: {},
};

/**
 * Changes only the state of the load and keeps its query, which a later reload starts from.
 * Without an entry for the chart the loads stay as they are.
 */
const endLoad = ({ loads }: BoardState, chartType: string, end: Omit<ChartLoad, 'query'>) =>
  loads[chartType] ? { ...loads, [chartType]: { ...loads[chartType], ...end } } : loads;

const boardReducer = (board: Board): Reducer<BoardState> => {
  const { setData, setSupporters: setUnits } = typesOf(board);
  // Own keys only. The tag "supporters", used when the units fail to load, is no chart, so that
  // error leaves the state untouched.
  const isOwn = (chartType: string) => Object.hasOwn(board.charts, chartType);
  return (state = initialState, action) => {
    switch (action.type) {
      case ACTION_TYPES.ACTION_STATISTICS_LOADING: {
        const query = action.query as ChartQuery;
        if (!isOwn(query.chartType)) return state;
        // A new entry drops the failure of the load before. The chart's text stays in the state,
        // so the former chart can still be read while the new one is on its way.
        return { ...state, loads: { ...state.loads, [query.chartType]: { query, state: 'running' } } };
      }
      case setData: {
        const chartType = action.chartType as string;
        // The named fields come after the spread text and win over it. Counting up shows an
        // arrival even if the same chart comes twice with equal text.
        return {
          ...state,
          ...(action.statisticsData as object),
          chartType,
          updateChartIndex: state.updateChartIndex + 1,
          loads: endLoad(state, chartType, { state: 'done' }),
        };
      }
      case setUnits:
        return { ...state, supporters: action.supporters as Supporter[] };
      case ACTION_TYPES.ACTION_STATISTICS_ERROR: {
        const { message, tag } = action.message as { message: string; tag: string };
        return isOwn(tag)
          ? { ...state, loads: endLoad(state, tag, { state: 'failed', failure: message }) }
          : state;
      }
      default:
        return state;
    }
  };
};

export const statisticsRoot = combine(
  {
    [qualityBoard.slice]: boardReducer(qualityBoard) as Reducer,
    [safetyBoard.slice]: boardReducer(safetyBoard) as Reducer,
  },
  STATISTICS_MODULE,
);
