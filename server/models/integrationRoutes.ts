/*
 * Answers questions about the joined model of a building in a document version. The mapping routes
 * tell a client which buildings are joined, under which ids, and how model floors relate to
 * project floors. The other routes mostly take such an id in their path, pass it through
 * openIntegration and shape a part of the result. The model is joined again for each request; only
 * a view token is stored.
 */
import { openTree } from '../documents/access';
import { viewings } from '../documents/viewings';
import { floorsOf } from '../organisation';
import type { Call, Router } from '../routing';
import { findElement, findSpace, makeModel } from './findModel';
import { findIntegration, integratedBuildings, integrationId, platformId } from './integrations';
import { makeTree } from './modelTree';
import { propertiesOf, spaceProperties } from './properties';

const VERSION = '/tolvex/model/modelVersions/:container/integrations';
const INTEGRATION = `${VERSION}/:integration`;

/**
 * Only the part after the last hyphen is read, so "12-34" means building 34; the version comes
 * from the opened tree. Text that is no number becomes NaN, which matches no building and is
 * refused.
 */
const openIntegration = (call: Call) =>
  findIntegration(call.records, openTree(call), Number(call.params.integration.split('-').at(-1)));

/**
 * Project floors and model floors have separate ids and meet only by name: a project floor called
 * "2层" maps to model floor "102". Floors without a namesake in the model are left out.
 */
const mapFloors = (call: Call) => {
  // A missing parameter becomes 0, which no joined building has, so the request ends in a 404.
  const buildingId = Number(call.query.get('buildingId'));
  const { model } = findIntegration(call.records, openTree(call), buildingId);
  return floorsOf(call.records, call.scope, buildingId).flatMap(floor => {
    const modelFloor = model.floors.find(candidate => candidate.name === floor.name);
    return modelFloor ? [{ buildingId, projectFloorId: floor.id, modelFloorId: modelFloor.id }] : [];
  });
};

const addMappingRoutes = ({ get }: Router) => {
  // An unreleased version gives an empty list here, which is why each listed building can be
  // reported as a success.
  const buildingsOf = (call: Call) => {
    const tree = openTree(call);
    return integratedBuildings(tree).map(sourceId => ({
      sourceId,
      integrateId: integrationId(tree.version.id, sourceId),
      status: 'success',
    }));
  };
  for (const kind of ['model', 'drawing']) {
    const integrations = `/${kind}/:project/models/versions/:container/integrations`;
    get(`${integrations}/floorMappings`, mapFloors);
    get(`${integrations}/lastSuccess`, call => ({ modelIntegrationDetailInfoList: buildingsOf(call) }));
  }
  // The same pairs as an object keyed by building id, such as "34" leading to "12-34".
  get('/model/:project/:container/buildingIdIntegrateMapping', call =>
    Object.fromEntries(buildingsOf(call).map(({ sourceId, integrateId }) => [sourceId, integrateId])),
  );
};

/** The joined models of the buildings. */
export const integrationRoutes = (router: Router): void => {
  const { get } = router;
  addMappingRoutes(router);
  // Without an answer the app knows that nothing was joined yet.
  get(`${VERSION}/status`, call =>
    integratedBuildings(openTree(call)).length > 0 ? { lastModelIntegrationStatus: 'success' } : undefined,
  );
  // Gives the id under which the file's elements appear in a joined model, so a client can match
  // the two.
  get('/tolvex/model/containers/:container/integrations/files/:file/bimFileId', call => ({
    data: platformId(openTree(call).find(call.params.file).fileId),
  }));
  // Opening the integration first means that no token is made for a building that is not joined.
  // The token stores ids only; the scene is built when it is opened.
  get(`${INTEGRATION}/viewtoken`, call => {
    const { buildingId } = openIntegration(call);
    return {
      data: viewings.create(call.records, { containerId: Number(call.params.container), buildingId }),
    };
  });
  // The parameter is repeated once per level, and its order decides the nesting. Without it the
  // tree is empty.
  get(`${INTEGRATION}/tree`, call => ({
    items: makeTree(openIntegration(call).model, call.query.getAll('desiredHierarchy')),
  }));
  get(`${INTEGRATION}/floors`, call => openIntegration(call).model.floors);
  // Each file's model is made separately, since sheet ids start at 701 in each of them and only
  // the file tells them apart.
  get(`${INTEGRATION}/drawings`, call =>
    openIntegration(call).files.map(file => ({
      fileId: file.fileId,
      fileName: file.name,
      drawingSheets: makeModel(call.records, file).drawings,
    })),
  );
  // The first element stands for the whole file. A file name without a specialty yields a model of
  // all kinds, which reports 结构 because that comes first.
  get(`${INTEGRATION}/files`, call =>
    openIntegration(call).files.map(file => ({
      fileId: platformId(file.fileId),
      fileName: file.name,
      specialty: makeModel(call.records, file).elements[0].specialty,
      databagId: `${file.containerId}`,
      linkedBy: [],
    })),
  );
  get(`${INTEGRATION}/elements/properties`, call => {
    const { model } = openIntegration(call);
    // Files of one building can hold elements with the same id. The first is taken, and the
    // attributes agree because both come from the same template and floor count.
    const element = findElement(model, call.query.get('elementId'));
    return { name: element.name, properties: propertiesOf(element, model) };
  });
  // The const assertion keeps the literal types that findSpace needs to index a floor.
  for (const kind of ['rooms', 'areas'] as const) {
    get(`${INTEGRATION}/${kind}/:space/properties`, call => {
      const { space, floor } = findSpace(openIntegration(call).model, kind, call.params.space);
      return { name: space.name, properties: spaceProperties(space, floor.name) };
    });
  }
};
