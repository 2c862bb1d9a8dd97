import type { Id } from '@/core/billTypes';
import { requestJSON } from '@/core/http';
import { billCalls } from './billCalls';

/** The server's calls for quality bills; `qualityService` chooses between them and the device's tables. */
export const qualityCalls = billCalls({
  root: 'quality',
  checkpointQuery: (id, name) => (id ? { qualityCheckpointId: id } : { qualityCheckpointName: name }),
  defects: 'flawLevels',
});

/** The kinds of the asking user's unit in the project. */
export const getQualityInventoryCurrentDeptType = (projectId: Id) =>
  requestJSON<{ name: string }[] | null>(`/quality/${projectId}/qualityInventory/currentDeptType`, {
    syncKey: 'getQualityInventoryCurrentDeptType',
  });
