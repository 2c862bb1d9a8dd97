/*
 * Fills the page with chart cards on the app's orders, which arrive as calls on
 * window.StatisticsJsBridge. A render call empties the page and sets the screen mode; data or load
 * notices then reach a card through cardOf, which makes it on first mention. The list of
 * supporters is shared by the cards and outlives a render.
 */
import type { StatisticsChartData, Supporter } from '@/statistics/boards/chartLoaders';
import { bringSender } from '../shared/bringSender';
import { ChartCard, type LoadNotice } from './ChartCard';
import { chartTypes } from './chartTypes';

const view = document.getElementById('view') as HTMLElement;
const cards = new Map<string, ChartCard>();
let supporters: Supporter[] = [];
let isFull = false;

const ORDER = Object.keys(chartTypes);

/** Cards come with the first word about their charts, and stand in the order of the table. */
const cardOf = (chartType: string): ChartCard | undefined => {
  // A type outside the table gets no card, so callers must expect undefined.
  if (!cards.has(chartType) && Object.hasOwn(chartTypes, chartType)) {
    const card = new ChartCard(chartType, isFull);
    card.setCompanies(supporters);
    cards.set(chartType, card);
    // Appending a box that is already on the page moves it, so the boxes end up in table order
    // however late a card comes.
    view.append(...ORDER.flatMap(type => cards.get(type)?.box ?? []));
  }
  return cards.get(chartType);
};

const start = (isFullScreen: boolean) => {
  isFull = isFullScreen;
  document.body.classList.toggle('full', isFull);
  cards.clear();
  view.replaceChildren();
};

bringSender();

/** What the app calls. */
Object.assign(window, {
  StatisticsJsBridge: {
    renderStatistics: () => start(false),
    renderStatisticsFullScreen(chartType: string) {
      start(true);
      cardOf(chartType);
    },
    setStatisticsData: (record: StatisticsChartData | null) =>
      record && cardOf(record.chartType)?.show(record),
    setSupporters(list: Supporter[] | null) {
      supporters = list ?? [];
      for (const card of cards.values()) card.setCompanies(supporters);
    },
    setLoads(loads: Record<string, LoadNotice>) {
      for (const [chartType, load] of Object.entries(loads)) cardOf(chartType)?.setLoad(load);
    },
    setHideTip() {
      for (const card of cards.values()) card.hideTip();
    },
  },
});
