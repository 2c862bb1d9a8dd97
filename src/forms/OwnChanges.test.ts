import { OwnChanges } from './OwnChanges';

const BEGIN = { name: '一标段', short: '', buildings: [5, 6] as number[], order: 1 };
type Segment = Omit<typeof BEGIN, 'order'> & { order: number | string };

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
  expect(await send()).toEqual({ ...BEGIN, ...others, ...mine });
});

it.each(['一标段', '乙'])('goes on from an earlier try that had arrived, to "%s"', async name => {
  const own = new OwnChanges(BEGIN);
  const stored = await own.over({ ...BEGIN, name: '甲' }, async () => BEGIN);
  const later = { ...stored, short: '他人' };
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
    expect((await own.over({ ...BEGIN, buildings: mine }, async () => stored)).buildings).toEqual(sent);
  },
);

it('takes no other wording of the server for a change', async () => {
  const begin = {
    users: [{ userId: 503, userName: '施工乙', deptName: null }],
    files: [],
    lastRectificationDate: 1_700_000_000_123,
  };
  const stored = { users: [{ userName: '施工乙', userId: '503' }], lastRectificationDate: 1_700_000_000_000 };
  const mine = { ...begin, users: [], lastRectificationDate: 1_800_000_000_000 };
  const own = new OwnChanges<object>(begin);
  expect(await own.over(mine, async () => stored)).toEqual({
    users: [],
    lastRectificationDate: 1_800_000_000_000,
  });
});
