/**
 * Shapes the answers of the statistics requests into the rows that the four design charts take.
 * Each formatter is a pure function and accepts a missing list. Shares arrive as fractions of one,
 * and each formatter decides whether they leave as text, as a fraction or as a percentage.
 */
interface SpecialtyShare {
  count: number;
  name: string;
  ratio: number;
}

interface CodeCount {
  code: string;
  count: number;
}

interface SpecialtyStates {
  code: string;
  name: string;
  subStatistics?: CodeCount[];
}

interface FinishRatio {
  specialCode: string;
  finishRatio: number;
}

interface LevelStates extends CodeCount {
  subStatistics?: CodeCount[] | null;
}

interface Efficiency {
  deptName: string;
  averageDays: number;
  count: number;
  finishRatio: number;
}

/**
 * Rounds to one decimal: 0.6667 gives 666.7, then 667, then 66.7.
 */
const toPercent = (ratio: number) => Math.round(ratio * 1000) / 10;

/** The questions of each specialty. */
export const formatChart1Data = (specialties?: SpecialtyShare[] | null) =>
  (specialties ?? []).map(({ count, name, ratio }) => ({
    axis: count,
    type: name,
    label1: `${count}个  ${toPercent(ratio)}%`,
  }));

/** A row for each specialty and state; `specialIndex` is the specialty's place among those that have rows. */
export const formatChart2Data = (
  specialties?: SpecialtyStates[] | null,
  ratios?: FinishRatio[] | Record<string, FinishRatio> | null,
) => {
  // Both lists are needed; a caller that wants rows without ratios has to pass an empty list
  // instead of null.
  if (!specialties || !ratios) return [];
  // `Object.values` gives the entries of a list as well as of a record, so the keys of a record
  // don't matter.
  const known = Object.values(ratios);
  return specialties
    .filter(({ subStatistics }) => subStatistics?.length)
    .flatMap(({ code, name, subStatistics = [] }, specialIndex) =>
      subStatistics.map(state => ({
        specialCode: code,
        specialName: name,
        finishRatio: known.find(({ specialCode }) => specialCode === code)?.finishRatio ?? 0,
        count: state.count,
        stateCode: state.code,
        specialIndex,
      })),
    );
};

/**
 * The order matters: it sets the order of the pairs and the number in `cat0` to `cat2`.
 */
const LEVELS = [
  { code: 'Domvale_Question_Level_Drawing_III', name: '细微问题' },
  { code: 'Domvale_Question_Level_Model_II', name: '一般问题' },
  { code: 'Domvale_Question_Level_Model_I', name: '严重问题' },
];

const countClosed = ({ subStatistics }: LevelStates) =>
  subStatistics?.find(({ code }) => code === 'CLOSED')?.count ?? 0;

const sum = (counts: number[]) => counts.reduce((total, count) => total + count, 0);

/** How much of each level is closed, as a pair of what is open and what is closed. */
export const formatChart3Data = (levels?: LevelStates[] | null) => {
  const known = levels ?? [];
  // The totals cover levels that `LEVELS` doesn't list, so they can exceed the sum of the pairs.
  const total = sum(known.map(({ count }) => count));
  const closed = sum(known.map(countClosed));
  const catData = LEVELS.flatMap((level, index) => {
    const found = known.find(({ code }) => code === level.code);
    const count = found?.count ?? 0;
    // A level that is absent or has no questions counts as 0 closed, which avoids a division by
    // zero. With 4 of 10 closed the pair is 0.6 and 0.4, both carrying the full count of 10.
    const percent = found && count ? countClosed(found) / count : 0;
    return [
      { ...level, count, percent: 1 - percent, cat: 'fix' },
      { ...level, count, percent, cat: `cat${index}` },
    ];
  });
  // `closePercent` runs to 100, unlike the `percent` of the pairs, which is a fraction of one.
  return { allData: { total, closed, closePercent: total ? (closed / total) * 100 : 0 }, catData };
};

/** How fast each department settles its questions. */
export const formatChart4Data = (departments?: Efficiency[] | null) =>
  (departments ?? []).map((department, deptIdIndex) => ({ ...department, deptIdIndex }));
