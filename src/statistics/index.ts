import { statisticsRoot } from './boards/boardState';
import { StatisticsFullscreenPage } from './boards/StatisticsFullscreenPage';
import { StatisticsContainer } from './boards/StatisticsTabPage';
import { DesignStatisticsBoard } from './design/DesignStatisticsBoard';
import { designReducers } from './design/designStatistics';

export const statisticsPackage = {
  pages: { DesignStatisticsBoard, StatisticsContainer, StatisticsFullscreenPage },
  reducers: { statisticsRoot, ...designReducers },
};
