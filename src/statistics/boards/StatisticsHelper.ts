import { openStatisticsPage } from '@/platform/statisticsPages';
import { makeSender, toJSON } from '@/ui/webPage/pageBridge';

/** What the page calls to report, with the data that it has. */
const EVENTS = ['filterByCompany', 'jumpToList', 'shareChart', 'loadData', 'fullScreen', 'closeFullScreen'];

const REPORTS = `window.StatisticsNativeEvent = { call: function (action, data) { callMessage(action, data); } };
${toJSON(EVENTS)}.forEach(function (name) {
  StatisticsNativeEvent[name] = function (data) { callMessage(name, data); };
});`;

/** A call that a page without the bridge ignores. */
export const callPage = (name: string, ...values: unknown[]): string =>
  `if (window.StatisticsJsBridge) StatisticsJsBridge.${name}(${values
    .map(value => toJSON(value ?? null))
    .join(',')});`;

const prelude = () => [makeSender(), REPORTS];

/** Opens the pages that draw charts and makes them talk to the app. */
export const StatisticsHelper = {
  loadStatisticsSource: async () => ({ uri: await openStatisticsPage('boards') }),
  loadStatistics2Source: async () => ({ uri: await openStatisticsPage('design') }),
  getLoaderInjectedJS: (): string => [...prelude(), callPage('renderStatistics')].join('\n'),
  getLoaderFullScreenInjectedJS: (chartType: string): string =>
    [...prelude(), callPage('renderStatisticsFullScreen', chartType)].join('\n'),
};
