/*
 * Finds the file a request names and derives its building model from the entry's name and
 * building. The model is computed anew on each call, so a renamed file or a changed building shows
 * at once. The find functions then pick one element or space out of such a model, or refuse with
 * 404.
 */
import { openTree } from '../documents/access';
import type { DocEntry, DocumentTree, Id } from '../documents/DocumentTree';
import type { Building } from '../organisation';
import type { Records, Stored } from '../records';
import { refuse } from '../refuse';
import type { Call } from '../routing';
import { type BuildingModel, FLOOR_COUNT, makeBuilding, SPECIALTIES } from './buildingModel';

export interface FoundModel {
  tree: DocumentTree;
  file: Stored<DocEntry>;
  model: BuildingModel;
}

/** Model floors begin at the ground. */
const floorCountOf = (records: Records, buildingId?: Id) =>
  records
    .of<Building>('buildings')
    .get(buildingId ?? 0)
    ?.floors.filter(floor => !floor.code?.startsWith('B')).length ?? FLOOR_COUNT;

/**
 * The first specialty found in the name wins, and a name with none of them gets all elements.
 * Without a building record the floor count falls back to FLOOR_COUNT; a record whose floors all
 * have codes beginning with B gives a model without floors.
 */
export const makeModel = (records: Records, { name, buildingId }: Pick<DocEntry, 'name' | 'buildingId'>) =>
  makeBuilding(
    floorCountOf(records, buildingId),
    SPECIALTIES.find(specialty => name.includes(specialty)),
  );

/** The model or drawing that the request names, once the caller may see it. */
export const findModel = (call: Call, fileId: Id | null = call.params.file): FoundModel => {
  const tree = openTree(call);
  const file = tree.find(fileId);
  if (file.folder) refuse(400, '文件夹没有模型数据');
  return { tree, file, model: makeModel(call.records, file) };
};

/**
 * A null id equals no element's id, so a missing query parameter also ends in the 404.
 */
export const findElement = (model: BuildingModel, id: string | null) =>
  model.elements.find(element => element.id === id) ?? refuse(404, '构件不存在');

/**
 * The floor is returned too, because a space does not know the floor it lies on.
 */
export const findSpace = (model: BuildingModel, kind: 'rooms' | 'areas', id: string) => {
  const floor = model.floors.find(candidate => candidate[kind].some(space => space.id === id));
  const space = floor?.[kind].find(candidate => candidate.id === id);
  return floor && space ? { space, floor } : refuse(404, '空间不存在');
};
