import { getViewToken } from '@/api/documents';
import type { Id } from '@/core/types';
import { getIntegrationToken } from '@/services/models/modelService';

/** What a code opens: a single file, or the joined models of a building. */
export interface ViewedModel {
  containerId?: Id;
  fileId?: Id;
  versionIndex?: Id;
  integrateId?: Id;
}

/** With the code the viewer page reads the model from the server, for as long as the code lives. */
export const fetchViewToken = async ({
  containerId = '',
  fileId = '',
  versionIndex,
  integrateId,
}: ViewedModel): Promise<string | undefined> => {
  const answer = await (integrateId
    ? getIntegrationToken(integrateId, containerId)
    : getViewToken(containerId, fileId, versionIndex));
  return answer.data?.data;
};
