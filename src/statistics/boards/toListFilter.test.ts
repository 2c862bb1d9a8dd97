/*
 * Checks how a tap on a chart becomes a filter for the list of bills, by chart, tapped name,
 * period and late bills. The tables name only the fields that matter for a row, while the last
 * test compares a whole filter.
 */
import { qualityBoard, safetyBoard } from './boards';
import { toListFilter } from './toListFilter';

/**
 * The filter's end is the day after the last one, so this week ends at 2024-03-01, 2024 being a
 * leap year.
 */
const WEEK = { startDate: '2024-02-23', endDate: '2024-02-29' };
/**
 * The states asked for when a chart counts open defects and the tapped name does not narrow them;
 * "accepted" is not among them.
 */
const DEFECTS = ['unrectified', 'unreviewed', 'reviewed', 'delayed'];

// The row with "constructor" makes sure that names are looked up among own keys only, not
// inherited ones.
it.each([
  ['FlawStatusDistribution', '已验收', { qcState: ['accepted'], statsType: 'flawStatusDistribution' }],
  ['FlawStatusDistribution', '挂起', { qcState: [] }],
  ['FlawTrend', '2024-02-29', { startDate: '2024-02-29', endDate: '2024-03-01', qcState: DEFECTS }],
  ['FlawLevelDistribution', '较大', { qcState: [], flawLevels: ['LARGER'], startDate: '2024-02-23' }],
  ['FlawLevelDistribution', 'constructor', { flawLevels: [] }],
  [
    'ConstructionCompanyDistribution',
    '待整改',
    { qcState: ['unrectified', 'delayed'], endDate: '2024-03-01' },
  ],
  ['ConstructionCompanyDistribution', '已验收', { qcState: DEFECTS }],
  ['TimelyCompletionRateDistribution', '待整改', { qcState: DEFECTS, flawLevels: [] }],
  ['Unknown', '待整改', { qcState: [], statsType: undefined }],
])('finds the quality bills behind %s: %s', (name, data, expected) => {
  expect(toListFilter(qualityBoard, { ...WEEK, chartType: `quality${name}`, data })).toMatchObject(expected);
});

// Without a late part in the chart, "待整改" has to bring the delayed bills too; with one, each name
// stands for its own state alone.
it.each([
  ['待整改', false, ['unrectified', 'delayed']],
  ['待整改', true, ['unrectified']],
  ['已延迟', true, ['delayed']],
])(
  'finds as many bills as the chart of states has counted: %s, the late ones apart: %s',
  (data, hasLate, qcState) => {
    const chartType = 'qualityFlawStatusDistribution';
    expect(toListFilter(qualityBoard, { ...WEEK, chartType, data, hasLate })).toMatchObject({ qcState });
  },
);

it('finds the hazards behind a chart of one type and one unit', () => {
  const pick = { ...WEEK, chartType: 'safetyLurkingPerilDistribution', data: '临时用电' };
  expect(
    toListFilter(safetyBoard, { ...pick, inspectionType: 'acceptance', constructionCompanyId: '2' }),
  ).toEqual({
    inspectionTypes: ['acceptance'],
    constructionCompanyId: '2',
    startDate: '2024-02-23',
    endDate: '2024-03-01',
    qcState: [],
    lurkingPerilTypes: ['Domvale_Safety_Type_Temporary_Electricity'],
    statsType: 'lurkingPerilDistribution',
  });
});
