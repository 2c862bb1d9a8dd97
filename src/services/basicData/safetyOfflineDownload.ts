/*
 * Fetches what the safety forms offer to choose from, with the requests started side by side; it
 * is the keepChoices of safety in billData. Only the companies are filed by project, the
 * dictionaries and items without one.
 */
import { loadSafetyLurkingPerilAddressDict, loadSafetyLurkingPerilTypeDict } from '@/api/dictionaries';
import { getSafetyLurkingPerilItems, safetyCalls } from '@/api/safety';
import { basicDataKeys as keys } from '@/offline/basicDataKeys';
import type { CacheRun } from './CacheRun';

export const safetyOfflineDownload = (run: CacheRun): Promise<unknown> =>
  Promise.all([
    run.demand(keys.safetyAddresses, () => loadSafetyLurkingPerilAddressDict()),
    run.demand(keys.safetyTypes, () => loadSafetyLurkingPerilTypeDict()),
    run.keep(keys.safetyItems, '隐患项目', getSafetyLurkingPerilItems),
    run.keep(keys.safetyCompanies(run.projectId), '检查单位', () =>
      safetyCalls.getInspectionCompanies(run.projectId),
    ),
  ]);
