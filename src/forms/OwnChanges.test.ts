/*
 * Runs OwnChanges.over() against a given newest record and checks what it returns for sending.
 * Several tests call it twice on one instance: the first call leaves behind what was tried, and
 * the second compares that with the newest record before it looks for the user's changes.
 */
import { BILL_FIELDS } from '@/core/billTypes';
import { OwnChanges } from './OwnChanges';

const BEGIN = { name: '一标段', short: '', buildings: [5, 6] as number[], order: 1 };
type Segment = Omit<typeof BEGIN, 'order'> & { order: number | string };

// The user's changes to BEGIN, the colleague's, and what is sent on top of BEGIN. In the list case
// the user drops 6 and adds 7 while the colleague adds 8, which gives [5, 7, 8].
it.each<[string, Partial<Segment>, Partial<Segment>, Partial<Segment> | 'both']>([
  [
    'a colleague has changed another field',
    { name: '甲' },
    { short: '乙', buildings: [5] },
    { name: '甲', short: '乙', buildings: [5] },
  ],
  [
    'a colleague has changed the same list',
    { buildings: [5, 7] },
    { buildings: [5, 6, 8] },
    { buildings: [5, 7, 8] },
  ],
  ['a colleague has changed the same field', { name: '甲' }, { name: '乙' }, 'both'],
  ['both have made the same of it', { name: '甲' }, { name: '甲' }, { name: '甲' }],
  ['a number came back as a text', { order: '1' }, { order: 2 }, { order: 2 }],
  ['nobody has changed anything', {}, {}, {}],
])('%s', async (_name, mine, others, sent) => {
  const own = new OwnChanges<Segment>(BEGIN);
  const send = () => own.over({ ...BEGIN, ...mine }, async () => ({ ...BEGIN, ...others }));
  if (sent !== 'both') return expect(await send()).toEqual({ ...BEGIN, ...sent });
  await expect(send()).rejects.toThrow('刚被他人改过');
  // The failed call has moved the starting value to the colleague's 乙, so the same 甲 is now a
  // plain change and wins.
  expect(await send()).toEqual({ ...BEGIN, ...others, ...mine });
});

it.each(['一标段', '乙'])('goes on from an earlier try that had arrived, to "%s"', async name => {
  const own = new OwnChanges(BEGIN);
  const stored = await own.over({ ...BEGIN, name: '甲' }, async () => BEGIN);
  const later = { ...stored, short: '他人' };
  // 甲 has arrived and is the new starting point. Against the old one, going back to 一标段 would look
  // like no change, and 甲 would stay.
  expect(await own.over({ ...BEGIN, name }, async () => later)).toEqual({ ...later, name });
});

it.each([
  ['goes on with', [5, 7], [5, 7, 8]],
  ['takes back', [5, 6], [5, 6, 8]],
])(
  'keeps what a colleague has added to a list when the user %s a try that had arrived',
  async (_, mine, sent) => {
    const own = new OwnChanges(BEGIN);
    const colleagues = { ...BEGIN, buildings: [5, 6, 8] };
    const stored = await own.over({ ...BEGIN, buildings: [5, 7] }, async () => colleagues);
    expect(stored.buildings).toEqual([5, 7, 8]);
    // The try counts as arrived, so the starting list is now [5, 7]. Choosing [5, 6] then means 7
    // out and 6 in, and 8 is left alone.
    expect((await own.over({ ...BEGIN, buildings: mine }, async () => stored)).buildings).toEqual(sent);
  },
);

it('takes no other wording of the server for a change', async () => {
  const begin = {
    users: [{ userId: 503, userName: '施工乙', deptName: null }],
    files: [],
    lastRectificationDate: 1_700_000_000_123,
  };
  // An id as text, a missing deptName and a time cut to the second must not pass for a colleague's
  // work, or the call would reject.
  const stored = { users: [{ userName: '施工乙', userId: '503' }], lastRectificationDate: 1_700_000_000_000 };
  const mine = { ...begin, users: [], lastRectificationDate: 1_800_000_000_000 };
  const own = new OwnChanges<object>(begin);
  expect(await own.over(mine, async () => stored)).toEqual({
    users: [],
    lastRectificationDate: 1_800_000_000_000,
  });
});

it.each<[string, object, boolean]>([
  ['nobody has changed it', {}, false],
  ['a colleague has put the deadline off', { lastRectificationDate: '2026-03-07' }, true],
  ['a colleague has added a person', { notificationUsers: [{ userId: 7 }, { userId: 8 }] }, true],
])('knows what it has saved itself, in the words of the server, when %s', async (_name, others, isTold) => {
  const begin = { constructionCompanyName: '', lastRectificationDate: 0, notificationUsers: [] as object[] };
  const own = new OwnChanges<Partial<typeof begin>>(begin, {}, BILL_FIELDS);
  const mine = {
    constructionCompanyName: '施工公司乙',
    lastRectificationDate: new Date(2026, 2, 5, 15).getTime(),
    notificationUsers: [{ userId: '7', userName: '施工乙' }],
  };
  await own.over(mine, async () => begin);
  // Midnight instead of 15:00 and id 7 under another name still count as arrived, so the next
  // changes are measured from mine and not from the empty begin.
  const stored = {
    constructionCompanyName: '施工公司乙有限公司',
    lastRectificationDate: new Date(2026, 2, 5).getTime(),
    notificationUsers: [{ userId: 7, userName: '乙' }],
    ...others,
  } as typeof begin;
  const later = new Date(2026, 2, 9).getTime();
  const notificationUsers = [{ userId: '9', userName: '施工丙' }];
  const next = { ...mine, lastRectificationDate: later, notificationUsers };
  const sending = own.over(next, async () => stored);
  if (isTold) await expect(sending).rejects.toThrow('刚被他人改过');
  else expect(await sending).toMatchObject({ lastRectificationDate: later, notificationUsers });
});

it('sends a number that is masked on the server when its user has typed it anew', async () => {
  const masked = { phone: '138****5678' };
  const own = new OwnChanges(masked);
  // The full number differs from the masked one, so it is the user's own; the server still has
  // what the form began with, so nothing clashes.
  expect(await own.over({ phone: '13812345678' }, async () => masked)).toEqual({ phone: '13812345678' });
});
