/*
 * Asks for the statistics of the design board. The statistics calls are made by ask, which reads
 * the project from storage when the call runs, turns the query into JSON and passes both to a
 * function of models. groupBy does the same for the custom question statistics with fixed group
 * codes. The list of versions goes to models without a JSON filter.
 */
import { storage } from '@/core/storage';
import * as models from './models';

/** The filter of the design board; phases and versions are left out for all of them. */
export interface BoardQuery {
  startDate: string;
  endDate: string;
  designPhaseCodes?: string[];
  versionSources?: string[];
}

/**
 * To fit ask, a function must take the project first and the whole filter as one JSON text.
 */
type Statistics = (projectId: string, filter: string) => ReturnType<typeof models.getStatisticsFiles>;

/** Always of the current project. */
const ask = (statistics: Statistics, fixed?: { groupCodes: string[] }) => (query: BoardQuery) =>
  statistics(storage.loadProject(), JSON.stringify({ ...query, ...fixed }));

/**
 * The codes are merged in last and would replace groupCodes in the query. groupBy('finishState')
 * adds "groupCodes":["finishState"] to the JSON text.
 */
const groupBy = (...groupCodes: string[]) => ask(models.getStatisticsQuestionsCustom, { groupCodes });

export const getStatisticsFiles = ask(models.getStatisticsFiles);
export const getStatisticsMarkups = ask(models.getStatisticsMarkups);
export const getStatisticsChanges = ask(models.getStatisticsChanges);
export const getStatisticsQuestions = ask(models.getStatisticsQuestions);
export const getStatisticsQuestionsCustom = ask(models.getStatisticsQuestionsCustom);
export const getStatisticsQuestionsFinishRatios = ask(models.getStatisticsQuestionsFinishRatios);
export const getStatisticsQuestionsEfficiencies = ask(models.getStatisticsQuestionsEfficiencies);
export const getStatisticsBySpecialty = groupBy('specialtyList');
export const getStatisticsBySpecialtyAndFinishState = groupBy('specialtyList', 'finishState');
export const getStatisticsByLevelAndCloseState = groupBy('ext_level', 'closeState');
export const getStatisticsByPrincipalDeptName = groupBy('principalDeptName');

export const getVersionListByDesignPhaseCode = (codes?: string[]) =>
  models.getVersionListByDesignPhaseCode(storage.loadProject(), codes);
