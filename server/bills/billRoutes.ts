/*
 * Connects paths to the functions that read and write bills, for whichever kind it is given. The
 * kind's name begins each path and is repeated in the word for the bill or step, and the kind
 * itself is passed on to the handler, so one set of handlers serves all kinds. `addCommonCalls`
 * registers what kinds share, and `addBillCalls` adds what quality and safety have on top of it.
 */
import { type UnitType, unitsOf } from '../organisation';
import type { Fields, Records, Scope } from '../records';
import { requireRight } from '../rights';
import type { Call, Router } from '../routing';
import { BILL_TYPES, type BillType, describe, type StepType } from './Bill';
import type { BillKind } from './BillKind';
import { countStates, findPositions, pageOfBills, searchBills } from './billLists';
import { CHARTS } from './billStatistics';
import { assignRectification, deleteStep, findStagedStep, writeStep } from './billSteps';
import { createBill, deleteBill, editBill, findBill } from './billWrites';

/**
 * Only the word for practices is a plural. The words are parts of public paths, so changing one
 * breaks the clients that call it.
 */
const TYPE_WORDS: Record<BillType, string> = {
  inspection: 'Inspection',
  acceptance: 'Acceptance',
  practice: 'Practices',
};
const STEP_WORDS: Record<StepType, string> = { 整改: 'Rectification', 复查: 'Reviews' };

/** Units that inspect: the asking user's own comes first, since forms start with the first one. */
export const inspectionCompanies = (records: Records, scope: Scope, unitId?: number): Fields[] => {
  const types: UnitType[] = ['JLDW', 'NBDW', 'JSDW'];
  // The comparison yields 1 for the own unit and 0 for others, which moves it to the front.
  // Sorting is stable, so the rest keep their order, and without a `unitId` to match nothing
  // moves.
  return unitsOf(records, scope, types)
    .sort((one, other) => Number(other.deptId === unitId) - Number(one.deptId === unitId))
    .map(({ deptId, coperationName }) => ({ id: deptId, name: coperationName }));
};

/**
 * The bill has to be loaded before the right can be checked, since the target depends on its type.
 * A missing bill is therefore answered with 404 even to callers without rights.
 */
const toDetail = (call: Call, kind: BillKind) => {
  const bill = findBill(call, kind, call.params.bill);
  requireRight(call.caller, kind.targets[bill.inspectionType], 'browse');
  return {
    inspectionInfo: describe(call, bill),
    progressInfos: (bill.steps ?? []).filter(step => !step.isStaged),
  };
};

const addBillRoutes = ({ post, put, delete: remove }: Router, kind: BillKind) => {
  // The type comes from the path, never from the body. Deleting doesn't pass it on, because
  // `deleteBill` goes by the type of the stored bill.
  for (const type of BILL_TYPES) {
    const path = `/${kind.name}/:project/${kind.name}${TYPE_WORDS[type]}`;
    post(path, call => createBill(call, kind, type, false));
    post(`${path}/commit`, call => createBill(call, kind, type, true));
    put(`${path}/:bill`, call => editBill(call, kind, type, false));
    put(`${path}/:bill/commit`, call => editBill(call, kind, type, true));
    remove(`${path}/:bill`, call => deleteBill(call, kind));
  }
};

/**
 * For safety, '整改' gives `/safety/:project/safetyRectification` and '复查' gives
 * `/safety/:project/safetyReviews`.
 */
const stepsPath = ({ name }: BillKind, billType: StepType) =>
  `/${name}/:project/${name}${STEP_WORDS[billType]}`;

const addStepRoutes = ({ post, put }: Router, kind: BillKind, billType: StepType) => {
  const path = stepsPath(kind, billType);
  post(`${path}/commit`, call => writeStep(call, kind, billType, true));
  // A draft is submitted under its own id. `writeStep` tells the two cases apart by whether the
  // path has a `:step`.
  put(`${path}/:step/commit`, call => writeStep(call, kind, billType, true));
  // Without drafts a step can only be submitted, so the paths that save one are not registered at
  // all.
  if (!kind.hasStepDrafts) return;
  post(path, call => writeStep(call, kind, billType, false));
  put(`${path}/:step`, call => writeStep(call, kind, billType, false));
};

const addInventoryRoutes = ({ get }: Router, kind: BillKind) => {
  const inventory = `/${kind.name}/:project/${kind.name}Inventory`;
  get(`${inventory}/all`, call => pageOfBills(call, kind));
  get(`${inventory}/:bill/detail`, call => toDetail(call, kind));
  get(`${inventory}/fuzzyMatchResults`, call => searchBills(call, kind));
  // Here practices are counted under the ordinary states; the summary in `addReadRoutes` gives
  // them codes of their own.
  get(`${inventory}/all/qcState/summary`, call => countStates(call, kind, false));
  get(`${inventory}/all/drawings/:file/drawingPositions`, call =>
    findPositions(call, kind, 'drawingStrovaFileId'),
  );
};

/** What every kind of bill has: lists and details, rectifications, and the drafts of both steps. */
export const addCommonCalls = (router: Router, kind: BillKind): void => {
  const { get, post, delete: remove } = router;
  addInventoryRoutes(router, kind);
  // Only rectifications can be written through these common calls. Whoever registers a kind with
  // them alone must add the writing of reviews separately, as `addBillCalls` does.
  addStepRoutes(router, kind, '整改');
  post(`${stepsPath(kind, '整改')}/assignment`, call => assignRectification(call, kind));
  for (const billType of ['整改', '复查'] as const) {
    const path = stepsPath(kind, billType);
    get(`${path}/staged`, call => findStagedStep(call, kind, billType));
    remove(`${path}/:step`, call => deleteStep(call, kind, billType));
  }
};

const addReadRoutes = ({ get }: Router, kind: BillKind) => {
  const project = `/${kind.name}/:project`;
  const inventory = `${project}/${kind.name}Inventory`;
  get(`${project}/${kind.name}Practices/:bill`, call => toDetail(call, kind).inspectionInfo);
  get(`${inventory}/inspectionAndPractice/summary`, call => countStates(call, kind, true));
  get(`${inventory}/inspectionCompanys`, ({ records, scope, caller }) =>
    inspectionCompanies(records, scope, caller.unitId),
  );
  get(`${inventory}/all/model/:file/elements`, call => findPositions(call, kind, 'strovaFileId'));
  // The keys of the table become the last word of the path, so a chart added there is reachable
  // without a change here.
  for (const [chart, answer] of Object.entries(CHARTS[kind.name]))
    get(`${project}/stats/${chart}`, call => answer(call, kind));
};

/** Every call for the bills of quality or safety. */
export const addBillCalls = (router: Router, kind: BillKind): void => {
  addBillRoutes(router, kind);
  addCommonCalls(router, kind);
  addStepRoutes(router, kind, '复查');
  addReadRoutes(router, kind);
};
