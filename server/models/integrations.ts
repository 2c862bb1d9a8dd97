/*
 * Joins the models of all files that belong to one building in a document version.
 * integratedBuildings decides which buildings count, and findIntegration relies on it before it
 * merges the elements. The result is computed for each call and stored nowhere.
 */
import type { DocEntry, DocumentTree } from '../documents/DocumentTree';
import type { Building } from '../organisation';
import type { Records, Stored } from '../records';
import { refuse } from '../refuse';
import type { BuildingModel } from './buildingModel';
import { makeModel } from './findModel';
import type { SceneElement } from './scene';

export interface Integration {
  integrateId: string;
  buildingId: number;
  name: string;
  files: Stored<DocEntry>[];
  model: BuildingModel & { elements: SceneElement[] };
}

/** The viewing platform keeps the files under ids of its own. */
export const platformId = (fileId: number | string): string => `bim${fileId}`;

/**
 * Folders and files without a building take part in no integration.
 */
const filesOf = (tree: DocumentTree) =>
  tree.descendants(tree.root.fileId).filter(entry => !entry.folder && entry.buildingId);

/**
 * Container 12 and building 34 give "12-34". Routes split this at the hyphen to get the building
 * back, so the format must stay in step with them.
 */
export const integrationId = (containerId: number, buildingId: number): string =>
  `${containerId}-${buildingId}`;

/** The buildings of a released version; nothing is joined before that. */
export const integratedBuildings = (tree: DocumentTree): number[] =>
  tree.version.released ? [...new Set(filesOf(tree).map(file => file.buildingId as number))] : [];

/** All model files of one building joined into one model. */
export const findIntegration = (records: Records, tree: DocumentTree, buildingId: number): Integration => {
  // This check also guarantees at least one file, without which models[0] below would be
  // undefined.
  if (!integratedBuildings(tree).includes(buildingId)) refuse(404, '集成模型不存在');
  const files = filesOf(tree).filter(file => file.buildingId === buildingId);
  const models = files.map(file => makeModel(records, file));
  // Element ids repeat between files, so each element also carries its file: in version 12, file 5
  // gives the fileId "bim5" and the sceneId "12.bim5".
  const elements = models.flatMap((model, index) => {
    const fileId = platformId(files[index].fileId);
    return model.elements.map(element => ({ ...element, fileId, sceneId: `${tree.version.id}.${fileId}` }));
  });
  // Floors and drawings are taken from the first file alone. That suffices because the floor count
  // follows from the building, which the files share.
  return {
    integrateId: integrationId(tree.version.id, buildingId),
    buildingId,
    name: records.of<Building>('buildings').get(buildingId)?.name ?? '',
    files,
    model: { ...models[0], elements },
  };
};
