/*
 * Seeds thirty design questions for the first project, one for each day back from now. Level,
 * specialty, department, phase and state follow from the day number alone, so each run gives the
 * same mix.
 */
import { DAY_MS } from '../period';
import type { Records } from '../records';
import type { DesignQuestion } from '../routes/boards';
import { FIRST_PROJECT, TENANT } from './people';

const LEVELS = [
  'Domvale_Question_Level_Drawing_III',
  'Domvale_Question_Level_Model_II',
  'Domvale_Question_Level_Model_I',
];
const SPECIALTIES = ['Structure', 'Architecture', 'Mep'];
const DEPARTMENTS = ['设计管理部', '工程管理部'];

/** A question a day over the last month; the older ones are settled. */
export const seedBoards = (records: Records): void => {
  for (let day = 0; day < 30; day += 1) {
    const createTime = Date.now() - day * DAY_MS;
    // Remainders 2, 3 and 4 are closed, 18 of the 30. The youngest closed one is two days old, so
    // a closing one or two days after creation is never in the future.
    const isClosed = day % 5 > 1;
    records.of<DesignQuestion>('designQuestions').insert(
      {
        specialtyList: SPECIALTIES[day % 3],
        finishState: isClosed ? (day % 2 ? 'PASSED' : 'RESOLVED') : 'WAIT_RESOLVE',
        closeState: isClosed ? 'CLOSED' : 'UNCLOSED',
        ext_level: LEVELS[(day * 2) % 3],
        principalDeptName: DEPARTMENTS[day % 2],
        designPhaseCode: day % 4 ? 'Domvale_Phase_Construction' : 'Domvale_Phase_Scheme',
        createTime,
        closeTime: isClosed ? createTime + (1 + (day % 2)) * DAY_MS : undefined,
      },
      { tenantId: TENANT, projectId: FIRST_PROJECT },
    );
  }
};
