import type { Id } from '@/core/billTypes';
import { type RequestOptions, requestJSON } from '@/core/http';
import type { DictItem } from '@/core/types';
import { type BillKindCalls, billCalls } from './billCalls';
import { requestList } from './requestList';

/** A hazard of the tenant's catalogue; bills name it by `id` and `name`. */
export interface LurkingPerilItem {
  id: Id;
  name: string;
  code?: string;
  type?: string;
  /** The safety standard. */
  detail?: string;
}

const KIND: BillKindCalls = {
  root: 'safety',
  checkpointQuery: (id, name) => ({ safetyCheckpointId: id, safetyCheckpointName: name }),
  defects: 'lurkingPerilTypes',
};

export const safetyCallsWith = (shared?: RequestOptions) => billCalls(KIND, shared);

/** The server's calls for safety bills; `safetyService` chooses between them and the device's tables. */
export const safetyCalls = safetyCallsWith();

const CATALOGUE = '/safety/safetyLurkingPerilItems';

export const getSafetyLurkingPerilItems = () => requestList<LurkingPerilItem>(CATALOGUE);
export const getSafetyAddressList = () => requestList<DictItem>(`${CATALOGUE}/addresses`);
export const getSafetyLurkingPerilTypeList = () => requestList<DictItem>(`${CATALOGUE}/lurkingPerilTypes`);
export const getSafetyLurkingPerilItem = (id: Id) =>
  requestJSON<LurkingPerilItem | null>(`${CATALOGUE}/${id}`);
