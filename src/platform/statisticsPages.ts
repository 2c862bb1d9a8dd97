import { openBundledPage } from './openBundledPage';

const PAGES = {
  boards: require('../../pages/dist/statisticslib/index.html'),
  design: require('../../pages/dist/statisticslib2/index.html'),
};

export type StatisticsPage = keyof typeof PAGES;

/** Where the page that draws a kind of charts can be opened. */
export const openStatisticsPage = (name: StatisticsPage): Promise<string> => openBundledPage(PAGES[name]);
