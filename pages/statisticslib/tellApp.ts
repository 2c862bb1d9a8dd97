import type { ChartHandlers } from '@/statistics/boards/ChartWebView';

type Events = { [Name in keyof ChartHandlers]-?: NonNullable<ChartHandlers[Name]> };

/** The app sets the receiver once the page has loaded. */
export const tellApp = <Name extends keyof Events>(name: Name, data: Parameters<Events[Name]>[0]): void => {
  const events = (window as { StatisticsNativeEvent?: Record<string, (data: unknown) => void> })
    .StatisticsNativeEvent;
  events?.[name](data);
};
