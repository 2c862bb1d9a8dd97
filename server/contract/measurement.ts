import { type Contract, NOTHING, OPEN, page, record } from './shapes';

const PROJECT = '/measurement/:project';
const BILLS = `${PROJECT}/measurementInspection`;
const INVENTORY = `${PROJECT}/measurementInventory`;
const REPAIRS = `${PROJECT}/measurementRectification`;
const REVIEWS = `${PROJECT}/measurementReviews`;

const CHOICE = record('code name');
const FILES = record('objectId name extension digest length uploadTime');

const MEASURED = record('itemId itemName isOk designValues', {
  files: FILES,
  standard: record('unit'),
  measurementRecords: record('index isOk', { measureValues: record('index key value') }),
});

const PLACE =
  'buildingId buildingName floorId floorName partialId partialName elementId elementName strovaFileId ' +
  'elementTypeId elementTypeName drawingStrovaFileId drawingName drawingPositionX drawingPositionY';

const RESULT =
  'isOk needRectification lastRectificationDate constructionCompanyId constructionCompanyName ' +
  'responsibleUserId responsibleUserName responsibleUserTitle';

const DETAIL = record('', {
  inspectionInfo: record(
    `id code qcState inspectionType isManualSet isRectificationAssignment ${PLACE} ${RESULT} ` +
      'creatorId creatorName inspectionUserTitle inspectionCompanyId inspectionCompanyName inspectionDate createTime ' +
      'updateTime commitTime',
    {
      files: FILES,
      deptTypes: CHOICE,
      assignmentUsers: record('userIdTo userNameTo'),
      items: MEASURED,
    },
  ),
  progressInfos: record(
    'id billType code description status isOk handleDate commitTime handlerId handlerName handlerTitle ' +
      'rectificationId inspectionId lastRectificationDate',
    { files: FILES, items: MEASURED },
  ),
});

const ROWS = page(
  record(
    'id qcState updateTime projectId inspectionType creatorId responsibleUserId isRectificationAssignment ' +
      'buildingName floorName elementName isOk',
    { items: record('itemName isOk') },
  ),
);

const WRITTEN = record('id');

const reads: Contract = {
  [`GET ${INVENTORY}/all`]: ROWS,
  [`GET ${INVENTORY}/fuzzyMatchResults`]: ROWS,
  [`GET ${INVENTORY}/:bill/detail`]: DETAIL,
  [`GET ${INVENTORY}/all/qcState/summary`]: record('qcState count'),
  [`GET ${INVENTORY}/currentDeptType`]: CHOICE,
  [`GET ${INVENTORY}/all/drawings/:file/drawingPositions`]: record(
    'inspectionId inspectionType qcState drawingPositionX drawingPositionY',
  ),
  [`GET ${INVENTORY}/all/model/:file/elements`]: OPEN,
  [`GET ${INVENTORY}/all/model/:file/elements/Inspections`]: record('elementId', {
    measurementInspectionElementInfos: record('', { items: record('itemName isOk') }),
  }),
  [`GET ${REVIEWS}/staged`]: record('id inspectionId rectificationId description', { items: MEASURED }),
  [`GET ${REPAIRS}/staged`]: record('id inspectionId description', { files: FILES }),
};

const writes: Contract = {
  [`POST ${BILLS}`]: WRITTEN,
  [`POST ${BILLS}/commit`]: WRITTEN,
  [`PATCH ${BILLS}/:bill`]: WRITTEN,
  [`PATCH ${BILLS}/:bill/commit`]: WRITTEN,
  [`DELETE ${BILLS}/:bill`]: NOTHING,
  [`POST ${BILLS}/:bill/qualified`]: NOTHING,
  [`POST ${REVIEWS}`]: WRITTEN,
  [`POST ${REVIEWS}/commit`]: WRITTEN,
  [`PATCH ${REVIEWS}/:step`]: WRITTEN,
  [`PATCH ${REVIEWS}/:step/commit`]: WRITTEN,
  [`DELETE ${REVIEWS}/:step`]: NOTHING,
  [`POST ${REPAIRS}`]: WRITTEN,
  [`POST ${REPAIRS}/commit`]: WRITTEN,
  [`PUT ${REPAIRS}/:step`]: WRITTEN,
  [`PUT ${REPAIRS}/:step/commit`]: WRITTEN,
  [`DELETE ${REPAIRS}/:step`]: NOTHING,
  [`POST ${REPAIRS}/assignment`]: NOTHING,
};

const ITEM = 'id name';
const TYPES = record('elementTypeId elementTypeName');

const catalogue: Contract = {
  'GET /measurement/measurementDict/deptTypes': CHOICE,
  'GET /measurement/measurementDict/partials': record(ITEM),
  'GET /measurement/measurementItems': record('id parentId name hasContent', {
    items: record(ITEM, { elementTypes: record('elementTypeId') }),
  }),
  'GET /measurement/measurementItems/search': record(ITEM, { elementTypes: record('elementTypeId') }),
  'GET /measurement/measurementItems/:item': record(
    `${ITEM} standard checkPointCount specialityName description`,
    {
      judgeType: CHOICE,
      elementTypes: TYPES,
      files: FILES,
    },
  ),
  'GET /pmbasic/elementType': record('id parentId specialtyId fullName elementTypeId name'),
};

export const measurement: Contract = { ...reads, ...writes, ...catalogue };
