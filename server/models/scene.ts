import type { BuildingModel, ModelElement } from './buildingModel';
import { propertiesOf, spaceProperties } from './properties';

/** An element of a joined model knows its file by the ids of the viewing platform. */
export type SceneElement = ModelElement & { fileId?: string; sceneId?: string };

/** A drawing file shows one floor from above. */
const planOf = (name: string, { floors }: BuildingModel) =>
  /\.dwg$/i.test(name) ? floors[name.includes('一层') ? 0 : 1]?.id : undefined;

/** What the viewer page shows: the whole model with the attributes of each element. */
export const describeScene = (name: string, model: BuildingModel & { elements: SceneElement[] }) => ({
  name,
  plan: planOf(name, model),
  floors: model.floors.map(floor => ({
    ...floor,
    rooms: floor.rooms.map(room => ({ ...room, properties: spaceProperties(room, floor.name) })),
    areas: floor.areas.map(area => ({ ...area, properties: spaceProperties(area, floor.name) })),
  })),
  drawings: model.drawings,
  elements: model.elements.map((element: SceneElement) => ({
    ...element,
    properties: propertiesOf(element, model),
  })),
});

export type Scene = ReturnType<typeof describeScene>;
