/*
 * Loads the numbers of the design board in two groups, the counts and the charts. Both go through
 * `gather`, which sends its requests together and keeps the answers in the order of the requests.
 * One failed request therefore costs only the numbers that depend on it, and `hasFailed` tells the
 * board to offer a retry.
 */
import {
  type BoardQuery,
  getStatisticsByLevelAndCloseState,
  getStatisticsBySpecialty,
  getStatisticsBySpecialtyAndFinishState,
  getStatisticsChanges,
  getStatisticsFiles,
  getStatisticsMarkups,
  getStatisticsQuestions,
  getStatisticsQuestionsEfficiencies,
  getStatisticsQuestionsFinishRatios,
} from '@/api/boards';
import type { Answer } from '@/core/http';
import {
  formatChart1Data,
  formatChart2Data,
  formatChart3Data,
  formatChart4Data,
} from './designChartFormatter';

interface Items {
  items?: { code: string; count: number }[];
}

/** What a load has brought, and whether something is missing in it. */
interface Gathered<Data> {
  data: Data;
  hasFailed: boolean;
}

/** Asks for everything at once; what does not come is missing in the answer. */
const gather = async (requests: Promise<Answer>[]): Promise<Gathered<Answer['data'][]>> => {
  // `allSettled` waits for every request and doesn't reject, so the other answers survive a
  // failure.
  const results = await Promise.allSettled(requests);
  return {
    data: results.map(result => (result.status === 'fulfilled' ? result.value.data : undefined)),
    hasFailed: results.some(({ status }) => status === 'rejected'),
  };
};

/** Counts by the lower-case names of their codes; none when they are not known. */
const toCounts = (answer: Items | null | undefined, codes: string[]): Record<string, number> => {
  // Undefined is what `gather` puts for a failed request and gives no counts at all. Null is an
  // answer without items and gives zeros. With the codes PASSED and RESOLVED, a single item of 3
  // for PASSED becomes passed: 3, resolved: 0.
  if (answer === undefined) return {};
  const countOf = (code: string) => answer?.items?.find(item => item.code === code)?.count ?? 0;
  return Object.fromEntries(codes.map(code => [code.toLowerCase(), countOf(code)]));
};

/**
 * The keys become the keys of the result. Only the codes listed here are picked from an answer,
 * and their spelling has to match it exactly.
 */
const COUNTS = {
  statisticsFiles: { load: getStatisticsFiles, codes: ['MODEL', 'DRAWING'] },
  statisticsMarkups: { load: getStatisticsMarkups, codes: ['closed', 'unclosed'] },
  statisticsChanges: { load: getStatisticsChanges, codes: ['DESIGN_CHANGE'] },
  statisticsQuestions: { load: getStatisticsQuestions, codes: ['PASSED', 'RESOLVED', 'WAIT_RESOLVE'] },
};

export type BoardsData = Record<keyof typeof COUNTS, Record<string, number>>;

/** How much there is of everything. */
export const loadBoardsData = async (query: BoardQuery): Promise<Gathered<BoardsData>> => {
  const counts = Object.entries(COUNTS);
  const { data, hasFailed } = await gather(counts.map(([, { load }]) => load(query)));
  // `data[index]` belongs to the same entry because the requests were made from this very list.
  const entries = counts.map(([name, { codes }], index) => [name, toCounts(data[index], codes)]);
  return { data: Object.fromEntries(entries), hasFailed };
};

export interface DesignChartData {
  chart1Data: ReturnType<typeof formatChart1Data>;
  chart2Data: ReturnType<typeof formatChart2Data>;
  chart3Data: ReturnType<typeof formatChart3Data>;
  chart4Data: ReturnType<typeof formatChart4Data>;
}

/** What did not come is not the same as nothing. */
const isKnown = (...answers: unknown[]) => !answers.includes(undefined);

/** A chart whose numbers did not come is missing. */
export const loadChartData = async (query: BoardQuery): Promise<Gathered<Partial<DesignChartData>>> => {
  // The order of the requests has to match the names taken from `data` below; swapping two of them
  // would feed a chart the wrong numbers.
  const { data, hasFailed } = await gather([
    getStatisticsBySpecialty(query),
    getStatisticsBySpecialtyAndFinishState(query),
    getStatisticsQuestionsFinishRatios(query),
    getStatisticsByLevelAndCloseState(query),
    getStatisticsQuestionsEfficiencies(query),
  ]);
  const [specialties, states, ratios, levels, efficiencies] = data;
  // The second chart needs both of its answers. Ratios that came as null are replaced by an empty
  // list, so its rows still appear with a finish ratio of 0.
  return {
    hasFailed,
    data: {
      chart1Data: isKnown(specialties) ? formatChart1Data(specialties) : undefined,
      chart2Data: isKnown(states, ratios) ? formatChart2Data(states, ratios ?? []) : undefined,
      chart3Data: isKnown(levels) ? formatChart3Data(levels) : undefined,
      chart4Data: isKnown(efficiencies) ? formatChart4Data(efficiencies) : undefined,
    },
  };
};
