/*
 * Serves single files of a document version: lists and searches them, hands out view tokens, and
 * answers with the tree, floors, drawings and attributes of one model. Routes about a model's
 * content go through findModel, which opens the document tree and refuses folders before anything
 * is read. The list routes use the tree directly and build no models.
 */
import { openTree } from '../documents/access';
import { describe } from '../documents/describe';
import { versionsOf } from '../documents/versionRoutes';
import { viewings } from '../documents/viewings';
import type { Call, Router } from '../routing';
import { findElement, findModel, findSpace } from './findModel';
import { makeTree } from './modelTree';
import { propertiesOf, spaceProperties } from './properties';

const MODEL = '/tolvex/doc/model/containers/:container/files/:file';

const readProperties = (call: Call) => {
  const { model } = findModel(call);
  const element = findElement(model, call.query.get('elementId'));
  const { name, boundingBox } = element;
  return { data: { name, boundingBox, properties: propertiesOf(element, model) } };
};

/**
 * Missing parameters become empty text, which each name contains and ends with, so a search
 * without them gives all files. Upper and lower case differ: ".dwg" does not find "A.DWG".
 */
const searchFiles = (call: Call) => {
  const { query } = call;
  const tree = openTree(call);
  const [name, suffix] = [query.get('name') ?? '', query.get('suffix') ?? ''];
  return tree
    .descendants(tree.root.fileId)
    .filter(entry => !entry.folder && entry.name.includes(name) && entry.name.endsWith(suffix))
    .map(entry => describe(tree, entry, call.caller));
};

/**
 * Folders stay in this list, unlike in the search.
 */
const listFiles = (call: Call) => {
  const tree = openTree(call);
  return tree.descendants(tree.root.fileId).map(entry => describe(tree, entry, call.caller));
};

/** What a single model or drawing is made of. */
export const modelRoutes = ({ get }: Router): void => {
  get('/model/:project/modelVersions', call => versionsOf(call, 'model'));
  // The same list as above, wrapped in data.
  get('/model/:project/projectVersion', call => ({ data: versionsOf(call, 'model') }));
  for (const kind of ['model', 'drawing']) {
    get(`/${kind}/:project/docs/versions/:container/files/search`, searchFiles);
    get(`/${kind}/:project/docs/versions/:container/files/children/all`, listFiles);
  }
  // The file id comes from the query here, so it is passed on explicitly. A missing one is null,
  // which does not trigger findModel's default of the path parameter. A folder is refused before a
  // token is made.
  get('/model/:project/:container/bim/view/token', call => {
    const { file } = findModel(call, call.query.get('fileId'));
    return { data: viewings.create(call.records, { containerId: file.containerId, fileId: file.fileId }) };
  });
  get('/tolvex/model/data/containers/:container/files/:file/elements/property', readProperties);
  // Levels nest in the order in which the parameter is repeated. Its name differs from the one
  // that the joined models' tree route reads.
  get(`${MODEL}/tree`, call => {
    const { model } = findModel(call);
    return { items: makeTree(model, call.query.getAll('desiredHierarchyList')) };
  });
  get(`${MODEL}/floors`, call => findModel(call).model.floors);
  get(`${MODEL}/drawings`, call => findModel(call).model.drawings);
  for (const kind of ['rooms', 'areas'] as const) {
    get(`${MODEL}/${kind}/:space/properties`, call => {
      const { space, floor } = findSpace(findModel(call).model, kind, call.params.space);
      return { name: space.name, properties: spaceProperties(space, floor.name) };
    });
  }
};
