/*
 * Describes the calls around quality and safety bills: writing them, adding repairs and reviews,
 * and finding them in lists, on drawings and on models. One function builds the contract for both
 * kinds, as their paths differ just in the kind's name. What differs beyond that is the answer to
 * a change, which is handed in, and whether a step can be kept as a draft. Calls that one kind has
 * alone are added at the end.
 */
import { type Contract, NOTHING, page, record, type Shape } from './shapes';

const FILES = record('name objectId extension digest length uploadTime url');

/**
 * The last two fields depend on who asks. In a bill's detail, isRectificationAssignment is true
 * for somebody who may repair it now, and isCc for somebody who may review it now; both change
 * when a person leaves and his colleagues stand in.
 */
const ROW = record(
  'id code qcState projectId inspectionType inspectionDate lastRectificationDate description creatorId ' +
    'responsibleUserId updateTime needRectification isCc isRectificationAssignment',
  { files: FILES },
);

/** Whatever the form has sent, and who has written it when. */
const INFO = record(
  'id code qcState projectId projectName inspectionType description segmentId segmentName buildingId buildingName ' +
    'qualityCheckpointId qualityCheckpointName safetyCheckpointId safetyCheckpointName addressCode addressName ' +
    'lurkingPerilTypeCode lurkingPerilTypeName drawingStrovaFileId drawingName drawingPositionX drawingPositionY ' +
    'strovaFileId elementId elementName position positionCoordinate inspectionCompanyId inspectionCompanyName ' +
    'constructionCompanyId constructionCompanyName notifyAllConstructionDept responsibleUserId responsibleUserName ' +
    'responsibleUserTitle needRectification lastRectificationDate flawLevel creatorId creatorName ' +
    'inspectionUserTitle inspectionDate createTime updateTime commitTime isCc isRectificationAssignment',
  {
    files: FILES,
    lurkingPerilItems: record('id name'),
    assignmentUsers: record('userIdTo userNameTo'),
    notificationUsers: record('userId userName deptId deptName'),
  },
);

/**
 * Repairs and reviews share this shape, both as drafts and in the progress of a bill. A field that
 * one of them doesn't have comes out as null.
 */
const STEP = record(
  'id billType code description handleDate commitTime handlerId handlerName handlerTitle rectificationId ' +
    'inspectionId status lastRectificationDate',
  { files: FILES },
);

/**
 * Serves drawings and models alike, so it carries the position on a drawing beside the element of
 * a model.
 */
const DOT = record(
  'inspectionId inspectionType qcState elementId elementName position positionCoordinate drawingPositionX ' +
    'drawingPositionY responsibleUserId inspectionUserId isCc isRectificationAssignment',
);

const WRITTEN = record('id code');

/**
 * "changed" answers the PUT calls of a bill and the saving of its steps. A new bill answers with
 * id and code for both kinds, whatever is handed in.
 */
const contractOf = (kind: 'quality' | 'safety', changed: Shape): Contract => {
  const project = `/${kind}/:project`;
  const inventory = `${project}/${kind}Inventory`;
  // Three types with five calls make fifteen entries, such as 'PUT
  // /quality/:project/qualityInspection/:bill/commit'.
  const bills = ['Inspection', 'Acceptance', 'Practices'].map((type): Contract => {
    const path = `${project}/${kind}${type}`;
    return {
      [`POST ${path}`]: WRITTEN,
      [`POST ${path}/commit`]: WRITTEN,
      [`PUT ${path}/:bill`]: changed,
      [`PUT ${path}/:bill/commit`]: changed,
      [`DELETE ${path}/:bill`]: NOTHING,
    };
  });
  const steps = ['Rectification', 'Reviews'].map((type): Contract => {
    const path = `${project}/${kind}${type}`;
    // For quality the condition gives false, and spreading false adds no keys. So a safety step
    // has six calls and a quality step four; reading and deleting drafts stay in both.
    return {
      // A step of a quality bill is never kept for later.
      ...(kind === 'safety' && { [`POST ${path}`]: changed, [`PUT ${path}/:step`]: changed }),
      [`POST ${path}/commit`]: changed,
      [`PUT ${path}/:step/commit`]: changed,
      [`GET ${path}/staged`]: STEP,
      [`DELETE ${path}/:step`]: NOTHING,
    };
  });
  // Merges into a new object from left to right. Should a key occur twice, the later shape would
  // win without a word.
  return Object.assign({}, ...bills, ...steps, {
    [`POST ${project}/${kind}Rectification/assignment`]: NOTHING,
    [`GET ${project}/${kind}Practices/:bill`]: INFO,
    [`GET ${inventory}/:bill/detail`]: record('', { inspectionInfo: INFO, progressInfos: STEP }),
    [`GET ${inventory}/all`]: page(ROW),
    [`GET ${inventory}/fuzzyMatchResults`]: page(ROW),
    [`GET ${inventory}/all/qcState/summary`]: record('qcState count'),
    [`GET ${inventory}/inspectionAndPractice/summary`]: record('qcState count'),
    [`GET ${inventory}/inspectionCompanys`]: record('id name'),
    [`GET ${inventory}/all/drawings/:file/drawingPositions`]: DOT,
    [`GET ${inventory}/all/model/:file/elements`]: DOT,
    [`GET ${project}/checkpoints/templates/whole`]: record('id name parentId'),
    [`GET ${project}/${kind}/checkpoints/project/:checkpoint`]: record('id name parentId'),
    [`GET /${kind}/acceptanceStandard/templates/:checkpoint/standards/items`]:
      record('id parentId name content'),
  });
};

const HAZARD = record('id name code type detail');

/**
 * After a PUT, a quality bill answers with its id and code, a safety bill with nothing.
 */
export const bills: Contract = {
  ...contractOf('quality', WRITTEN),
  ...contractOf('safety', NOTHING),
  'GET /quality/:project/qualityInventory/currentDeptType': record('name'),
  'GET /safety/safetyLurkingPerilItems': HAZARD,
  'GET /safety/safetyLurkingPerilItems/:item': HAZARD,
  'GET /safety/safetyLurkingPerilItems/addresses': record('code name'),
  'GET /safety/safetyLurkingPerilItems/lurkingPerilTypes': record('code name'),
};
