/*
 * Checks which date a form carries when the clock moves or the form is opened again. Fake timers
 * drive the phone's time, and the server time follows from it; each test starts at NIGHT with the
 * server a day further on.
 */
import { keepInput } from '@/core/keptInputs';
import { learnServerFacts, serverNow } from '@/core/serverFacts';
import { storage } from '@/core/storage';
import { KeptForm } from './KeptForm';

const DAY_MS = 86_400_000;
const NIGHT = new Date(2027, 0, 5, 20).getTime();

const openForm = () => new KeptForm<{ name: string }>('VisitorAddPage');

beforeEach(() => {
  jest.useFakeTimers({ now: NIGHT });
  // The phone's clock is a day behind.
  learnServerFacts({ headers: new Headers({ date: new Date(NIGHT + DAY_MS).toUTCString() }) });
  storage.saveLoginToken('T', '7');
});
afterEach(() => jest.useRealTimers());

it('dates a form with today when a clock that was a day ahead has been put back', () => {
  learnServerFacts({ headers: new Headers({ date: new Date(NIGHT - DAY_MS).toUTCString() }) });
  // Taking the old lead of one day off the corrected clock would land two days before NIGHT, below
  // the bound.
  jest.setSystemTime(NIGHT - DAY_MS);
  expect(openForm().moment).toBeGreaterThan(NIGHT - DAY_MS - 60_000);
});

// The last column is how far the date moves overnight: by a day, or by 0 where a try without an
// answer still pins it.
it.each([
  ['was never sent', undefined, DAY_MS],
  ['was sent without an answer', new Error('no answer'), 0],
  ['was refused', Object.assign(new Error('refused'), { response: { status: 400 } }), DAY_MS],
])('dates a form that %s when it comes back on the next day', async (_how, failure, passed) => {
  const form = openForm();
  const opened = serverNow();
  const content = { name: '访客' };
  const create = () => Promise.reject(failure);
  const listNewest = async () => ({ data: [] });
  if (failure) await form.attempt.send(content, { create, listNewest, own: ['name'] }).catch(() => undefined);
  // Still the same day, so the opening time stands to the millisecond.
  jest.setSystemTime(NIGHT + 1000);
  expect(form.moment).toBe(opened);
  keepInput({ readInput: () => form.keepState(content) });
  jest.setSystemTime(NIGHT + DAY_MS);
  // It may also have stayed open.
  expect([openForm().moment, form.moment]).toEqual([opened + passed, opened + passed]);
});
