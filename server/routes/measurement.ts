/*
 * Serves the HTTP calls for measurement bills. Most handlers come from the imported bill
 * functions, while setting a bill qualified by hand is done here. measurementRoutes passes one
 * router through each group of routes in turn. The reads for a model start from billsOnModel,
 * which narrows the bills to one model before they are listed or grouped by element. The catalogue
 * calls answer from the item tree and the items that hang in it, within the scope of the call.
 */
import { type BillState, billsOf, isUser } from '../bills/Bill';
import { MEASUREMENT } from '../bills/BillKind';
import { listBills } from '../bills/billLists';
import { addCommonCalls } from '../bills/billRoutes';
import { deleteBill, findBill } from '../bills/billWrites';
import { createMeasurement, editMeasurement, reviewMeasurement } from '../bills/measurements';
import {
  DEPT_TYPES,
  deptTypesOf,
  type ElementType,
  itemsOf,
  itemTreeOf,
  type MeasurementItem,
} from '../measurementCatalogue';
import { refuse } from '../refuse';
import { requireRight } from '../rights';
import type { Call, Router } from '../routing';

const PROJECT = '/measurement/:project';
const BILLS = `${PROJECT}/measurementInspection`;
const INVENTORY = `${PROJECT}/measurementInventory`;

/** Of bills that still wait for somebody, or have failed for good. */
const OPEN_STATES: BillState[] = ['unrectified', 'unreviewed', 'unqualified'];

/**
 * Closes an open bill as qualified on the word of the caller. The right is checked before the bill
 * is looked up, so somebody without it is turned away whatever bill he names.
 */
const setQualified = (call: Call) => {
  const { caller, records, params } = call;
  requireRight(caller, 'Domvale_Integration_Measurement_Qualify', 'step');
  const bill = findBill(call, MEASUREMENT, params.bill);
  if (!bill.committed) refuse(400, '单据尚未提交');
  // The answer to an earlier try may have got lost.
  if (bill.isManualSet && isUser(bill.manualSetUserId, caller)) return { id: bill.id, code: bill.code };
  // This has to follow the check for a repeated try: a bill that the caller has already set is
  // 'qualified', which is not an open state, so his second try would be refused here instead of
  // getting its answer.
  if (!OPEN_STATES.includes(bill.qcState))
    refuse(400, bill.qcState === 'reviewed' ? '该单据已复查关闭' : '该单据已合格');
  // One reading of the clock serves both times, so manualSetTime and updateTime are equal for this
  // change.
  const now = Date.now();
  const { id, code } = billsOf(records, MEASUREMENT).update(bill.id, {
    qcState: 'qualified',
    isOk: true,
    isManualSet: true,
    manualSetUserId: caller.id,
    manualSetUserName: caller.name,
    manualSetTime: now,
    updateTime: now,
  });
  return { id, code };
};

/**
 * The flag tells the shared handler whether the call came by the /commit path (true) or the plain
 * one (false). `delete` is renamed because a reserved word cannot name a variable.
 */
const addWrites = ({ post, patch, delete: remove }: Router) => {
  post(BILLS, call => createMeasurement(call, false));
  post(`${BILLS}/commit`, call => createMeasurement(call, true));
  patch(`${BILLS}/:bill`, call => editMeasurement(call, false));
  patch(`${BILLS}/:bill/commit`, call => editMeasurement(call, true));
  remove(`${BILLS}/:bill`, call => deleteBill(call, MEASUREMENT));
  post(`${BILLS}/:bill/qualified`, setQualified);
};

/**
 * One handler serves all four paths. The patch paths carry a :step parameter for a review that
 * exists already; the post paths have none.
 */
const addReviews = ({ post, patch }: Router) => {
  const reviews = `${PROJECT}/measurementReviews`;
  post(reviews, call => reviewMeasurement(call, false));
  post(`${reviews}/commit`, call => reviewMeasurement(call, true));
  patch(`${reviews}/:step`, call => reviewMeasurement(call, false));
  patch(`${reviews}/:step/commit`, call => reviewMeasurement(call, true));
};

/** The bills at the elements of a model, of one part of the works when the query names it. */
const billsOnModel = (call: Call) => {
  const partialId = call.query.get('partialId');
  // Parameters and query values are text, so ids are turned into text before they are compared.
  // Bills without an element are left out, which lets the callers group by elementId without
  // checking it.
  return listBills(call, MEASUREMENT).filter(
    bill =>
      String(bill.strovaFileId) === call.params.file &&
      bill.elementId &&
      (!partialId || String(bill.partialId) === partialId),
  );
};

const measuredElements = (call: Call) => {
  const bills = billsOnModel(call);
  // Without elementIds this is a list with one empty text, which matches no bill, so the answer is
  // an empty list.
  const wanted = (call.query.get('elementIds') ?? '').split(',');
  // The answer keeps the order of the query. For elementIds=a,b with two bills at a and none at b,
  // it holds one entry, for a, with two infos.
  return wanted.flatMap(elementId => {
    const infos = bills
      .filter(bill => String(bill.elementId) === elementId)
      .map(({ id, qcState, items }) => ({ id, qcState, items }));
    return infos.length > 0 ? { elementId, measurementInspectionElementInfos: infos } : [];
  });
};

const addReads = ({ get }: Router) => {
  get(`${INVENTORY}/currentDeptType`, ({ caller }) => deptTypesOf(caller.unitType));
  // Several bills can sit at one element; the set names it once, in the order of its first bill.
  get(`${INVENTORY}/all/model/:file/elements`, call => [
    ...new Set(billsOnModel(call).map(({ elementId }) => elementId)),
  ]);
  get(`${INVENTORY}/all/model/:file/elements/Inspections`, measuredElements);
};

const addCatalogue = ({ get }: Router) => {
  get('/measurement/measurementDict/deptTypes', () => DEPT_TYPES);
  // The parts of the works are the roots of the tree, the nodes without a parent.
  get('/measurement/measurementDict/partials', ({ records, scope }) =>
    itemTreeOf(records, scope)
      .filter(({ parentId }) => parentId === null)
      .map(({ id, name }) => ({ id, name })),
  );
  get('/measurement/measurementItems', ({ records, scope }) => itemTreeOf(records, scope));
  get('/measurement/measurementItems/search', ({ records, scope, query }) => {
    const partialId = Number(query.get('partialId'));
    // Items hang two levels below a part: with partialId=3, the groups are the nodes whose
    // parentId is 3, and an item is found when its nodeId is the id of one of them. Items placed
    // directly at node 3 do not appear.
    const groups = itemTreeOf(records, scope).filter(({ parentId }) => parentId === partialId);
    const isOfType = ({ elementTypes }: MeasurementItem) =>
      elementTypes.some(({ elementTypeId }) => elementTypeId === query.get('elementTypeId'));
    return itemsOf(records, scope).filter(
      item => groups.some(({ id }) => id === item.nodeId) && isOfType(item),
    );
  });
  get(
    '/measurement/measurementItems/:item',
    ({ records, scope, params }) =>
      records.of<MeasurementItem>('measurementItems').get(params.item, scope) ??
      refuse(404, '实测细项不存在'),
  );
  get('/pmbasic/elementType', ({ records, scope }) => records.of<ElementType>('elementTypes').list(scope));
};

export const measurementRoutes = (router: Router): void => {
  addCommonCalls(router, MEASUREMENT);
  addWrites(router);
  addReviews(router);
  addReads(router);
  addCatalogue(router);
};
