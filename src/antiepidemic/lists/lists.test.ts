/*
 * Checks the arithmetic of the stock and the requests that the lists send. The lists run against a
 * test server, whose log shows the path that was really asked for. The clock is faked, so that the
 * days in those paths are fixed and a list can be opened on one day and loaded on the next.
 */
import { freshServer } from '../../../server/testServer';
import { startFilter, toDays } from './filters';
import { temperatureCards, temperatureLedger, vehicles } from './peopleKinds';
import type { RecordKind } from './RecordList';
import { sumUp } from './sumUp';
import { inStock, outStock, stocktaking } from './suppliesKinds';

const server = freshServer('owner');
/**
 * Months count from 0, so this is 29 February 2024, and the day after it falls in another month.
 */
const DAY = new Date(2024, 1, 29).getTime();

// It is ten in the morning. The two functions left real are ones that Node's own input and output
// rely on, so requests can still finish.
beforeEach(() => jest.useFakeTimers({ now: DAY + 10 * 3_600_000, doNotFake: ['nextTick', 'setImmediate'] }));
afterEach(() => jest.useRealTimers());

it.each([
  [
    { inventory: 380, consume: -120 },
    { total: 500, issued: 120, left: 380 },
  ],
  [
    { inventory: 6, consume: 0 },
    { total: 6, issued: 0, left: 6 },
  ],
  [
    { inventory: -3, consume: -8 },
    { total: 5, issued: 8, left: -3 },
  ],
])('sums up a stock of %j', (stock, sums) => {
  expect(sumUp({ name: '口罩', unit: '个', ...stock })).toEqual(sums);
});

it('narrows a list to one day, or to none', () => {
  // The end is the day after the last one wanted, so a single day spans two dates.
  expect(toDays(startFilter({ day: DAY }))).toEqual({ startTime: '2024-02-29', endTime: '2024-03-01' });
  expect(toDays(startFilter())).toEqual({});
});

/** The phone at the gate has had its list open since yesterday. */
const open =
  <Row>(kind: RecordKind<Row>) =>
  () => {
    // The filter is made at 23:00 on the 28th and used at 10:00 on the 29th. Had it frozen its
    // days when made, the cards would start on 02-22 instead of 02-23.
    jest.setSystemTime(DAY - 3_600_000);
    const filter = kind.startFilter();
    jest.setSystemTime(DAY + 10 * 3_600_000);
    return kind.load(filter, 0);
  };

it.each([
  [
    'temperature cards',
    open(temperatureCards),
    'body/temperature?startTime=2024-02-23&endTime=2024-03-01&page=0&size=10&sort=updateTime,desc',
  ],
  ['the ledger', open(temperatureLedger), 'body/temperature?page=0&size=20&sort=updateTime,desc'],
  ['vehicles', open(vehicles), 'vehicle/registration?page=0&size=20&sort=updateTime,desc'],
  [
    'stock-ins',
    open(inStock),
    'supply?page=0&size=20&sort=id,desc&inStorage=true&startTime=2024-02-22&endTime=2024-03-01',
  ],
  [
    'issues',
    open(outStock),
    'supply?page=0&size=20&sort=id,desc&inStorage=false&startTime=2024-02-22&endTime=2024-03-01',
  ],
  ['the stock', open(stocktaking), 'supply/statistics?endTime=2024-03-01'],
])('shows the days up to today of %s', async (_name, load, path) => {
  await load();
  const log = await server.control('log');
  // The load has been awaited, so its request is the last in the log.
  expect(log.at(-1).path).toBe(`/health/1001/antiepidemic/${path}`);
});
