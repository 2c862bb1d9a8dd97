import { type Contract, mapOf, OPEN, record, type Shape } from './shapes';

const CODE = record('data');

const PROPERTIES = record('group', { items: record('key value valueColor') });
const PROPERTIED = record('', { properties: PROPERTIES });

const NODE: Shape = answer => record('id name type', { items: NODE })(answer);
const TREE = record('', { items: NODE });
const SPACE = record('id name');
const FLOORS = record('id name height elevation', { rooms: SPACE, areas: SPACE });
const DRAWINGS = record('', { viewInfo: record('id name') });

const VERSIONS = record('versionId versionName released');
const FILES = record(
  'fileId name folder parentId workspaceId versionIndex convertStatus buildingId buildingName specialtyCode',
);

const PACKAGE = record('message', { data: record('status databagVersion') });
const PACKAGES = '/tolvex/model/offline/data';

const MODEL = '/tolvex/doc/model/containers/:container/files/:file';
const JOINED = '/tolvex/model/modelVersions/:container/integrations';
const ONE_JOINED = `${JOINED}/:integration`;

const treeOf = (kind: string): Contract => {
  const files = `/${kind}/:project/docs/versions/:container/files`;
  const joined = `/${kind}/:project/models/versions/:container/integrations`;
  return {
    [`GET ${files}/search`]: FILES,
    [`GET ${files}/children/all`]: FILES,
    [`GET ${joined}/floorMappings`]: record('buildingId projectFloorId modelFloorId'),
    [`GET ${joined}/lastSuccess`]: record('', {
      modelIntegrationDetailInfoList: record('sourceId integrateId status'),
    }),
  };
};

export const models: Contract = {
  ...treeOf('model'),
  ...treeOf('drawing'),
  'GET /model/:project/modelVersions': VERSIONS,
  'GET /model/:project/projectVersion': record('', { data: VERSIONS }),
  'GET /model/:project/:container/bim/view/token': CODE,
  'GET /model/:project/:container/buildingIdIntegrateMapping': mapOf(OPEN),
  'GET /tolvex/model/data/containers/:container/files/:file/elements/property': record('', {
    data: record('name boundingBox', { properties: PROPERTIES }),
  }),
  [`GET ${MODEL}/tree`]: TREE,
  [`GET ${MODEL}/floors`]: FLOORS,
  [`GET ${MODEL}/drawings`]: DRAWINGS,
  [`GET ${MODEL}/rooms/:space/properties`]: PROPERTIED,
  [`GET ${MODEL}/areas/:space/properties`]: PROPERTIED,
  [`GET ${JOINED}/status`]: record('lastModelIntegrationStatus'),
  'GET /tolvex/model/containers/:container/integrations/files/:file/bimFileId': CODE,
  [`GET ${ONE_JOINED}/viewtoken`]: CODE,
  [`GET ${ONE_JOINED}/tree`]: TREE,
  [`GET ${ONE_JOINED}/floors`]: FLOORS,
  [`GET ${ONE_JOINED}/drawings`]: record('fileId fileName', { drawingSheets: DRAWINGS }),
  [`GET ${ONE_JOINED}/files`]: record('fileId fileName specialty databagId linkedBy'),
  [`GET ${ONE_JOINED}/elements/properties`]: PROPERTIED,
  [`GET ${ONE_JOINED}/rooms/:space/properties`]: PROPERTIED,
  [`GET ${ONE_JOINED}/areas/:space/properties`]: PROPERTIED,
  [`PUT ${PACKAGES}/:container/files/:file`]: PACKAGE,
  [`GET ${PACKAGES}/:container/files/:file`]: PACKAGE,
  [`GET ${PACKAGES}/:container/files`]: CODE,
  [`PUT ${PACKAGES}/integrations/:integration`]: PACKAGE,
  [`GET ${PACKAGES}/integrations/:integration`]: PACKAGE,
  [`GET ${PACKAGES}/integrations`]: CODE,
};
