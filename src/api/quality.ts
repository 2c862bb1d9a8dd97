import type { Id } from '@/core/billTypes';
import type { RequestOptions } from '@/core/http';
import { type BillKindCalls, billCalls } from './billCalls';
import { requestList } from './requestList';

const KIND: BillKindCalls = {
  root: 'quality',
  checkpointQuery: (id, name) => (id ? { qualityCheckpointId: id } : { qualityCheckpointName: name }),
  defects: 'flawLevels',
};

export const qualityCallsWith = (shared?: RequestOptions) => billCalls(KIND, shared);

/** The server's calls for quality bills; `qualityService` chooses between them and the device's tables. */
export const qualityCalls = qualityCallsWith();

/** The kinds of the asking user's unit in the project. */
export const getQualityInventoryCurrentDeptType = (projectId: Id) =>
  requestList<{ name: string }>(`/quality/${projectId}/qualityInventory/currentDeptType`, {
    syncKey: 'getQualityInventoryCurrentDeptType',
  });
