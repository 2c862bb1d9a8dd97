/*
 * Finds the element type of an element picked on a model, in two steps. First the family guid is
 * read from the element's properties, then the project's type list is searched for the type whose
 * id equals that guid. Whatever cannot be found out on the way ends in undefined.
 */
import type { ElementType } from '@/api/measurement';
import { askTwice } from '@/core/askTwice';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { RelevantModel } from '@/services/bimPages';
import { getElementTypeList } from '@/services/measurementService';
import {
  buildingIdIntegrationsLastSuccess,
  getBimFileIdByStrovaFileId,
  getIntegrationsElementProperty,
} from '@/services/models/modelService';

interface PropertyGroup {
  group: string;
  items?: { key: string; value?: string }[];
}

/** The family of an element, as the newest integration of its building names it. */
const readFamily = async ({ strovaFileId = '', elementId = '', buildingId = '' }: RelevantModel) => {
  const versionId = storage.getModelLatestVersionId() ?? '';
  const { data } = await buildingIdIntegrationsLastSuccess(storage.loadProject(), versionId);
  const integration = data?.modelIntegrationDetailInfoList?.find(({ sourceId }) =>
    isSameId(sourceId, buildingId),
  );
  if (!integration) return undefined;
  // The property query needs both the integration and this file id; without either the family
  // counts as unknown.
  const fileId = (await getBimFileIdByStrovaFileId(versionId, strovaFileId)).data?.data;
  if (!fileId) return undefined;
  const answer = await getIntegrationsElementProperty(
    versionId,
    integration.integrateId,
    elementId,
    buildingId,
    fileId,
  );
  const groups: PropertyGroup[] = answer.data?.properties ?? [];
  return groups.find(({ group }) => group === '标准化')?.items?.find(({ key }) => key === 'family_guid')
    ?.value;
};

/** The type of a picked element, as far as it can be found out: the user can choose it himself. */
export const findElementType = async (element: RelevantModel): Promise<ElementType | undefined> => {
  try {
    const family = await askTwice(() => readFamily(element));
    // Without a family the type list is not requested: types stays empty and the search below
    // gives undefined.
    const types: ElementType[] = family
      ? ((await askTwice(() => getElementTypeList(storage.loadProject())))?.data ?? [])
      : [];
    return types.find(({ elementTypeId }) => isSameId(elementTypeId, family));
  } catch {
    // A failed request counts as an unknown type, so it does not make the Promise.all in
    // dispatchModelInfo reject.
    return undefined;
  }
};
