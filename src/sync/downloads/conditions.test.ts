/*
 * Checks how taps change the chosen conditions and what batch is built from them for different
 * features. Each batch starts from startConditions with a few changes, and the time is passed in,
 * so the results don't hang on the clock.
 */
import { buildBatch, type Conditions, PERIODS, startConditions, toggleOne, toggleState } from './conditions';
import { DOWNLOAD_FEATURES } from './DownloadFeature';

/**
 * Taken by position, so the order of DOWNLOAD_FEATURES matters here.
 */
const [quality, safety, measurement, forms] = DOWNLOAD_FEATURES;
/**
 * Without a zone the text is read as local time. An hour in the afternoon keeps the date right
 * when whole days are added, even if the clocks change in between.
 */
const at = (day: string) => new Date(`${day}T15:04:00`).getTime();
const build = (changes: Partial<Conditions>, feature = quality, now = at('2024-03-31')) =>
  buildBatch(feature, { ...startConditions(feature), ...changes }, now);

it.each([
  ['a second one', ['staged'], 'unreviewed', ['staged', 'unreviewed']],
  ['all in place of some', ['staged', 'unreviewed'], '', ['']],
  ['one in place of all', [''], 'staged', ['staged']],
  ['the only one again, which stays', ['staged'], 'staged', ['staged']],
])('chooses states: %s', (_, chosen, tapped, next) => {
  expect(toggleState(chosen, tapped)).toEqual(next);
});

it('always leaves a type, once there is one', () => {
  expect([toggleOne([], 'practice'), toggleOne(['practice'], 'practice')]).toEqual([
    ['practice'],
    ['practice'],
  ]);
});

// 31 days before 2024-03-31 is 2024-02-29; one day more gives the start, 2024-03-01, so that today
// is the 31st day. The end is tomorrow, since the server leaves out the last day.
it.each([
  ['近1月', '2024-03-31', '2024-03-01', '2024-04-01'],
  ['近1周', '2024-01-03', '2023-12-28', '2024-01-04'],
  ['近3天', '2024-03-31', '2024-03-29', '2024-04-01'],
])('asks for %s up to today', (text, today, startDate, endDate) => {
  const period = PERIODS.find(known => known.text === text);
  expect(build({ period }, quality, at(today))).toMatchObject({
    timeText: text,
    params: { startDate, endDate },
  });
});

// The second pair comes in reverse and is sorted. The text names the last day itself, while
// endDate is the day after.
it.each([
  ['2024-03-05', '2024-03-05', '2024-3-5 - 2024-3-5', '2024-03-06'],
  ['2024-03-12', '2024-03-05', '2024-3-5 - 2024-3-12', '2024-03-13'],
])('takes the days from %s to %s in their order, the last one included', (from, to, timeText, endDate) => {
  expect(build({ period: null, from: at(from), to: at(to) })).toMatchObject({
    timeText,
    params: { startDate: '2024-03-05', endDate },
  });
});

// A list of states stays empty if no chosen type uses it. No type at all means every type, so both
// are filled.
it.each<[string[], string[], string[]]>([
  [['inspection'], ['staged'], []],
  [['practice'], [], ['staged']],
  [['practice', 'inspection'], ['staged'], ['staged']],
  [[], ['staged'], ['staged']],
])('asks for the types %j in the chosen states', (types, qcState, practiceQcStates) => {
  const { filter } = build({ types, states: ['staged'] }, safety).params;
  expect([filter?.qcState, filter?.practiceQcStates]).toEqual([qcState, practiceQcStates]);
});

it('describes itself in the order of the buttons', () => {
  // Tapped in this order, yet 'staged' comes first below, because the options set the order.
  const states = ['unreviewed', 'staged'];
  expect(build({ states, sources: ['CC', 'MINE'] })).toMatchObject({
    title: '质检单',
    subTitle: '( 待提交  待复查 )',
    downloadTime: '2024-3-31 15:04',
    typeText: ['问题整改'],
    sourceText: ['我创建的', '抄送我的'],
  });
  expect(build({ states }, measurement).params).toMatchObject({ qcStates: ['staged', 'unreviewed'] });
  // Forms have no states to choose, so just the key is sent: the time 7 as a text.
  expect(build({}, forms, 7).params).toEqual({ downloadKey: '7' });
});
