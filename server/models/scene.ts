import type { BuildingModel, ModelElement } from './buildingModel';
import { propertiesOf, spaceProperties } from './properties';

/** An element of a joined model knows its file by the ids of the viewing platform. */
export type SceneElement = ModelElement & { fileId?: string; sceneId?: string };

/** A drawing file shows one floor from above. */
const planOf = (name: string, { floors }: BuildingModel) =>
  /\.dwg$/i.test(name) ? floors[name.includes('一层') ? 0 : 1]?.id : undefined;

type SceneModel = BuildingModel & { elements: SceneElement[] };

/**
 * What the viewer page shows: the whole model. Its attributes are most of the data, and only a phone without a
 * network reads them there; online each is asked for when it is wanted.
 */
export const describeScene = (name: string, model: SceneModel, { isOffline = false } = {}) => ({
  name,
  plan: planOf(name, model),
  floors: model.floors.map(floor => {
    const describe = (space: { id: string; name: string }) =>
      isOffline ? spaceProperties(space, floor.name) : undefined;
    return {
      ...floor,
      rooms: floor.rooms.map(room => ({ ...room, properties: describe(room) })),
      areas: floor.areas.map(area => ({ ...area, properties: describe(area) })),
    };
  }),
  drawings: model.drawings,
  elements: model.elements.map((element: SceneElement) => ({
    ...element,
    properties: isOffline ? propertiesOf(element, model) : undefined,
  })),
});

export type Scene = ReturnType<typeof describeScene>;
