/*
 * Registers the bill and checkpoint calls for SAFETY through the shared helpers, then the reading
 * calls for the hazard catalogue and its two dictionaries. Nothing here writes to the catalogue.
 */
import { SAFETY } from '../bills/BillKind';
import { addBillCalls } from '../bills/billRoutes';
import { addCheckpointCalls } from '../bills/checkpoints';
import { dictionary, toFlat } from '../dictionaries';
import { refuse } from '../refuse';
import type { Router } from '../routing';

/** A hazard of the tenant's catalogue. */
export interface LurkingPerilItem {
  code: string;
  name: string;
  type: string;
  /** The safety standard. */
  detail: string;
}

const CATALOGUE = '/safety/safetyLurkingPerilItems';

export const safetyRoutes = (router: Router): void => {
  addBillCalls(router, SAFETY);
  addCheckpointCalls(router, SAFETY);
  router.get(CATALOGUE, ({ records, scope }) =>
    records.of<LurkingPerilItem>('lurkingPerilItems').list(scope),
  );
  router.get(`${CATALOGUE}/addresses`, ({ records, scope }) =>
    dictionary(records, scope, 'SafetyLurkingPerilAddressDict').map(toFlat),
  );
  router.get(`${CATALOGUE}/lurkingPerilTypes`, ({ records, scope }) =>
    dictionary(records, scope, 'SafetyLurkingPerilTypeDict').map(toFlat),
  );
  // This pattern would also fit the paths ending in addresses and lurkingPerilTypes. Those are
  // registered first; keep that order in case the first match wins.
  router.get(
    `${CATALOGUE}/:item`,
    ({ records, scope, params }) =>
      records.of<LurkingPerilItem>('lurkingPerilItems').get(params.item, scope) ??
      refuse(404, '隐患项目不存在'),
  );
};
