/*
 * Finds the attributes of something selected in a model and opens them in a panel. The kind of
 * selection and the place together decide which service is asked: joined models have their own
 * requests, chosen by `integrateId`. The request is handed to the list as a function and not
 * awaited here.
 */
import type { Id } from '@/core/types';
import {
  getAreaProperty,
  getIntegrationsAreaProperty,
  getIntegrationsElementProperty,
  getIntegrationsRoomProperty,
  getModelElementPropertyInfo,
  getRoomProperty,
} from '@/services/models/modelService';
import type { AttributeGroup, AttributeSelection } from '../bridge/BridgeMessage';
import { ModelAttributeList } from './ModelAttributeList';
import { ModelPannel } from './ModelPannel';

/** The model that a selection was made in: a single file, or the joined models of a building. */
export interface AttributePlace {
  containerId?: Id;
  fileId?: Id;
  integrateId?: Id;
  /** The building. */
  sourceId?: Id;
}

type Groups = AttributeGroup[] | null | undefined;

const loadArea = async (
  { id = '', locateType }: AttributeSelection,
  { containerId = '', fileId = '', integrateId }: AttributePlace,
): Promise<Groups> => {
  const isRoom = locateType === 'room';
  // Joined models are asked by `integrateId`, single ones by `fileId`.
  if (integrateId) {
    const ask = isRoom ? getIntegrationsRoomProperty : getIntegrationsAreaProperty;
    return (await ask(containerId, integrateId, id)).data?.properties;
  }
  const ask = isRoom ? getRoomProperty : getAreaProperty;
  return (await ask(containerId, fileId, id)).data?.properties;
};

const loadElement = async (
  elementId: Id,
  { containerId = '', fileId = '', integrateId, sourceId = '' }: AttributePlace,
  extraGroups: AttributeGroup[],
): Promise<Groups> => {
  if (integrateId) {
    const answer = await getIntegrationsElementProperty(
      containerId,
      integrateId,
      elementId,
      sourceId,
      fileId,
    );
    return answer.data?.properties;
  }
  const properties = (await getModelElementPropertyInfo(containerId, fileId, elementId)).data?.data
    ?.properties;
  // The extra groups are added to a copy, behind the element's own. If the server has no
  // properties, the missing value is passed on and the extra groups aren't shown either.
  return properties && [...properties, ...extraGroups];
};

/** Opens the attributes of what was selected in a model; a page without a network brings them along. */
export const showAttributes = (
  selection: AttributeSelection | undefined,
  place: AttributePlace,
  extraGroups: AttributeGroup[] = [],
): void => {
  if (!selection) return;
  const { locateType, properties, elementId } = selection;
  // The order is a ranking: a room or area comes first, then properties that the page brought
  // along, which need no request, and last the element's id.
  const load = async (): Promise<Groups> => {
    if (locateType) return loadArea(selection, place);
    if (properties) return [...properties, ...extraGroups];
    return elementId ? loadElement(elementId, place, extraGroups) : undefined;
  };
  const isEmpty = !locateType && !properties && !elementId;
  // A selection without any of the three still opens the panel, but with no `load`.
  ModelPannel.showModelPannelByView(<ModelAttributeList load={isEmpty ? undefined : load} />);
};
