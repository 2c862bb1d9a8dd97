import type { BuildingModel } from './buildingModel';
import { propertiesOf } from './properties';

/** What the viewer page shows: the whole model with the attributes of each element. */
export const describeScene = (name: string, model: BuildingModel) => ({
  name,
  floors: model.floors,
  drawings: model.drawings,
  elements: model.elements.map(element => ({ ...element, properties: propertiesOf(element, model) })),
});
