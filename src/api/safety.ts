import type { Id } from '@/core/billTypes';
import { requestJSON } from '@/core/http';
import { billCalls } from './billCalls';

/** A hazard of the tenant's catalogue; bills name it by `id` and `name`. */
export interface LurkingPerilItem {
  id: Id;
  name: string;
  code?: string;
  type?: string;
  /** The safety standard. */
  detail?: string;
}

/** The server's calls for safety bills; `safetyService` chooses between them and the device's tables. */
export const safetyCalls = billCalls({
  root: 'safety',
  checkpointQuery: (id, name) => ({ safetyCheckpointId: id, safetyCheckpointName: name }),
  defects: 'lurkingPerilTypes',
});

const CATALOGUE = '/safety/safetyLurkingPerilItems';

export const getSafetyLurkingPerilItems = () => requestJSON<LurkingPerilItem[] | null>(CATALOGUE);
export const getSafetyLurkingPerilItem = (id: Id) =>
  requestJSON<LurkingPerilItem | null>(`${CATALOGUE}/${id}`);
