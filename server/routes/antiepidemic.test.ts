/*
 * Registers a visit and reads it back, to check that the stored time falls on the day that was
 * entered, from Los Angeles to Sydney.
 */
import { freshServer } from '../testServer';

const server = freshServer();
const PATH = '/health/1001/antiepidemic/visitor/registration';

it('shows the day of a visit as the same day on phones anywhere', async () => {
  const visit = { visitorName: '访客乙', temperature: '36.5', visitDate: '2026-05-15' };
  await server.ask('owner', 'POST', PATH, visit);
  const period = 'startTime=2026-05-15&endTime=2026-05-16';
  const { content } = await server.ask('owner', 'GET', `${PATH}?${period}`);
  const zones = ['Asia/Shanghai', 'Asia/Dubai', 'Australia/Sydney', 'Europe/London', 'America/Los_Angeles'];
  // The Swedish locale writes dates as 2026-05-15, the form in which the day was sent.
  const toDay = (timeZone: string) => new Date(content[0].visitDate).toLocaleDateString('sv', { timeZone });
  expect(zones.map(toDay)).toEqual(zones.map(() => visit.visitDate));
});
