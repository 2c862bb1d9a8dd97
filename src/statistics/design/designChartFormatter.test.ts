/*
 * Checks the four chart formatters with small inputs, among them missing lists, codes without a
 * match and counts of zero.
 */
import {
  formatChart1Data,
  formatChart2Data,
  formatChart3Data,
  formatChart4Data,
} from './designChartFormatter';

// A third becomes 333.33 per mille, is rounded to 333 and shown as 33.3%.
it('labels the questions of a specialty with their share', () => {
  expect(
    formatChart1Data([
      { name: '结构', count: 5, ratio: 0.4 },
      { name: '机电', count: 1, ratio: 1 / 3 },
    ]),
  ).toEqual([
    { axis: 5, type: '结构', label1: '5个  40%' },
    { axis: 1, type: '机电', label1: '1个  33.3%' },
  ]);
});

it('makes a row for each specialty and state', () => {
  // 建筑 has no states and so gets neither a row nor an index, which makes 结构 number 0 and 机电 number
  // 1. 机电 has no ratio and falls back to 0.
  const states = [
    { code: 'A', name: '建筑', subStatistics: [] },
    {
      code: 'S',
      name: '结构',
      subStatistics: [
        { code: 'PASSED', count: 2 },
        { code: 'RESOLVED', count: 1 },
      ],
    },
    { code: 'M', name: '机电', subStatistics: [{ code: 'PASSED', count: 4 }] },
  ];
  const rows = formatChart2Data(states, [{ specialCode: 'S', finishRatio: 0.5 }]);
  expect(
    rows.map(({ specialIndex, specialName, stateCode, count, finishRatio }) => [
      specialIndex,
      specialName,
      stateCode,
      count,
      finishRatio,
    ]),
  ).toEqual([
    [0, '结构', 'PASSED', 2, 0.5],
    [0, '结构', 'RESOLVED', 1, 0.5],
    [1, '机电', 'PASSED', 4, 0],
  ]);
  // The ratios may come as a list or as a record; both give the same rows.
  expect(formatChart2Data(states, { S: { specialCode: 'S', finishRatio: 0.5 } })).toEqual(rows);
  expect(formatChart2Data(states, null)).toEqual([]);
});

it('tells how much of each level is closed', () => {
  const { allData, catData } = formatChart3Data([
    { code: 'Domvale_Question_Level_Model_II', count: 10, subStatistics: [{ code: 'CLOSED', count: 4 }] },
    { code: 'Domvale_Question_Level_Model_I', count: 0, subStatistics: null },
    { code: 'unknown', count: 10, subStatistics: [{ code: 'CLOSED', count: 1 }] },
  ]);
  // The unknown level counts here: 10 + 0 + 10 makes 20, and 4 + 1 closed makes 5, a quarter.
  expect(allData).toEqual({ total: 20, closed: 5, closePercent: 25 });
  // The unknown level has no pair here. 细微问题 isn't in the input and 严重问题 has a count of 0; both
  // show as fully open rather than dividing by zero.
  expect(catData.map(({ name, count, percent, cat }) => [name, count, percent, cat])).toEqual([
    ['细微问题', 0, 1, 'fix'],
    ['细微问题', 0, 0, 'cat0'],
    ['一般问题', 10, 0.6, 'fix'],
    ['一般问题', 10, 0.4, 'cat1'],
    ['严重问题', 0, 1, 'fix'],
    ['严重问题', 0, 0, 'cat2'],
  ]);
});

it('has empty charts without data', () => {
  // Null, a left-out argument and undefined are treated alike.
  expect([formatChart1Data(null), formatChart2Data(), formatChart4Data(undefined)]).toEqual([[], [], []]);
  expect(formatChart3Data(null).allData).toEqual({ total: 0, closed: 0, closePercent: 0 });
});
