/*
 * Ties a page to one board: `connectBoard` feeds it the board's slice and the load actions, and
 * `makeHandlers` turns messages from a chart's web page into those actions, a jump to the list of
 * bills, or sharing. The handlers read the props anew at each message, so they can be made once
 * and still see the newest state.
 */
import type { ComponentType } from 'react';
import { connect } from 'react-redux';
import { DateUtil } from '@/core/DateUtil';
import type { Navigation } from '@/core/Navigation';
import type { Id } from '@/core/types';
import type { UpdateDataState } from '@/core/updateData';
import { toQcStateShow } from '@/framework/billStates';
import { QC_STATE_DELAYED } from '@/framework/constants';
import {
  type BoardFilter,
  jumpToList,
  loadAllStatisticsData,
  loadSupporters,
  readChart,
  reloadChart,
} from './boardActions';
import type { BoardState, StatisticsRoot } from './boardState';
import type { Board } from './boards';
import type { ChartHandlers } from './ChartWebView';
import { share } from './share/chartShare';

interface OwnProps {
  board: Board;
  navigation: Navigation;
}

/** What a page gets that shows charts of a board. */
export interface BoardPageProps extends OwnProps {
  statisticsData: BoardState;
  /** Counts the writes of the whole app. */
  updateIndex: number;
  /**
   * Bound to dispatch by connect, like the next two; the promises of the thunks are hidden by the
   * void type.
   */
  loadAllStatisticsData(board: Board, filter: BoardFilter): void;
  loadSupporters(board: Board): void;
  reloadChart(board: Board, chartType: string, change?: { constructionCompanyId?: Id }): void;
}

interface RootState {
  statisticsRoot: StatisticsRoot;
  updateData: UpdateDataState;
}

/**
 * The board passed to the page picks the slice, so one connected page can serve either board.
 */
const mapState = ({ statisticsRoot, updateData }: RootState, { board }: OwnProps) => ({
  statisticsData: statisticsRoot[board.slice],
  updateIndex: updateData.updateIndex,
});

export const connectBoard = <More extends object>(page: ComponentType<BoardPageProps & More>) =>
  connect(mapState, { loadAllStatisticsData, loadSupporters, reloadChart })(
    page as ComponentType<BoardPageProps>,
  ) as unknown as ComponentType<OwnProps & More>;

const toDay = (time: number) => DateUtil.formatDate(time, 'yyyy-MM-dd');

/** What the messages do wherever a chart shows. A chart that has never come has nothing behind it. */
export const makeHandlers = (getProps: () => BoardPageProps): ChartHandlers => ({
  filterByCompany: ({ chartType, constructionCompanyId }) => {
    const { board, reloadChart: reload } = getProps();
    // Replaces the unit kept in the chart's last query, even by undefined; period and inspection
    // type stay.
    reload(board, chartType, { constructionCompanyId });
  },
  loadData: ({ chartType }) => {
    const { board, reloadChart: reload } = getProps();
    reload(board, chartType);
  },
  jumpToList: pick => {
    const { board, navigation, statisticsData } = getProps();
    // The bills must match the chart on screen, so period and type come from the stored chart, not
    // from the newest query, which may still be running.
    const chart = readChart(statisticsData, pick.chartType);
    if (!chart) return;
    const { inspectionType, startDate, endDate, data } = chart;
    // This is the imported action; a property name in an object literal does not shadow it. The
    // stored values follow the pick and so win over its own.
    jumpToList(board, navigation, {
      ...pick,
      inspectionType,
      startDate: toDay(startDate),
      endDate: toDay(endDate),
      hasLate: Object.values(data ?? {}).some(entry => entry?.name === toQcStateShow(QC_STATE_DELAYED)),
    });
  },
  shareChart: share,
});
