import { statisticsRoot } from './boardState';
import { StatisticsFullscreenPage } from './StatisticsFullscreenPage';
import { StatisticsContainer } from './StatisticsTabPage';

export const statisticsPackage = {
  pages: { StatisticsContainer, StatisticsFullscreenPage },
  reducers: { statisticsRoot },
};
