import { getCompaniesList, getCoperationCorpsList, getPersonList } from '@/api/projectBasics';
import { basicDataKeys as keys } from '@/offline/basicDataKeys';
import type { CacheRun } from './CacheRun';

const NAME = '参建单位';

/** The combinations for which forms ask at once, with the members. */
const WITH_MEMBERS = [['NBDW', 'JLDW'], ['NBDW']];
const SUPPORTERS = ['SGDW', 'JLDW', 'JSDW'];

/** The units of the project and their people, from which the forms of all kinds of bills choose. */
export const unitsOfflineDownload = async (run: CacheRun): Promise<void> => {
  const { projectId } = run;
  const keepUnits = (types: string[]) =>
    run.keep(keys.units(projectId, types, true), NAME, () => getCoperationCorpsList(projectId, types, true));
  const keepPersons = ({ coperationId }: { coperationId: string | number }) =>
    run.keep(keys.persons(projectId, coperationId), '单位人员', () => getPersonList(projectId, coperationId));
  const keepSupporters = async (type: string) => {
    const units = await run.keep(keys.supporters(projectId, type), NAME, () =>
      getCompaniesList(projectId, type),
    );
    await Promise.all((units?.data ?? []).map(keepPersons));
  };
  await Promise.all([...WITH_MEMBERS.map(keepUnits), ...SUPPORTERS.map(keepSupporters)]);
};
