/*
 * Checks the rate of timely repairs through the server's own path, with one bill in the records,
 * so that the rate depends on that bill alone.
 */
import { DAY_MS } from '../period';
import { freshServer } from '../testServer';

const server = freshServer();

/**
 * All times are counted back from one moment, so the cases don't age.
 */
const now = Date.now();
const repair = { billType: '整改', commitTime: now - 4 * DAY_MS };
const refusal = { billType: '复查', commitTime: now - 3 * DAY_MS };

it.each([
  ['was repaired in time', { qcState: 'unreviewed', steps: [repair] }, 100],
  ['was repaired in time, which the review refused', { qcState: 'delayed', steps: [repair, refusal] }, 0],
  ['still has time', { qcState: 'unrectified', lastRectificationDate: now + DAY_MS }, null],
])('rates a unit whose defect %s', async (_name, bill, rate) => {
  const place = { constructionCompanyId: 2, constructionCompanyName: '施工公司甲' };
  await server.control('reset', { bills: [{ id: 9100, updateTime: now - 5 * DAY_MS, ...place, ...bill }] });
  const path = '/quality/1001/stats/timelyCompletionRateDistribution';
  const day = (time: number) => new Date(time).toISOString().slice(0, 10);
  // The period reaches from nine days ago to today, which is included.
  const period = `startDate=${day(now - 9 * DAY_MS)}&endDate=${day(now)}`;
  expect(await server.ask('owner', 'GET', `${path}?${period}`)).toMatchObject([{ rate }]);
});
