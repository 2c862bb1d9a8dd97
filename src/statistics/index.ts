/*
 * Gathers the pages and reducers of the statistics into one object under the names they are
 * registered by.
 */
import { statisticsRoot } from './boards/boardState';
import { StatisticsContainer } from './boards/StatisticsContainer';
import { StatisticsFullscreenPage } from './boards/StatisticsFullscreenPage';
import { DesignStatisticsBoard } from './design/DesignStatisticsBoard';
import { designReducers } from './design/designStatistics';

export const statisticsPackage = {
  pages: {
    // Each page is wrapped in a function, so looking at the package doesn't yet hand out the
    // component.
    DesignStatisticsBoard: () => DesignStatisticsBoard,
    StatisticsContainer: () => StatisticsContainer,
    StatisticsFullscreenPage: () => StatisticsFullscreenPage,
  },
  reducers: { statisticsRoot, ...designReducers },
};
