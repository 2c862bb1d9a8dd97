/*
 * Registers the bill and checkpoint calls for QUALITY through the shared helpers and adds one call
 * that names the caller's unit type. That call answers with a list of one entry, or an empty list
 * for a caller without a unit type.
 */
import { QUALITY } from '../bills/BillKind';
import { addBillCalls } from '../bills/billRoutes';
import { addCheckpointCalls } from '../bills/checkpoints';
import type { UnitType } from '../organisation';
import type { Router } from '../routing';

/**
 * Record over UnitType makes the compiler demand a name here for every new type.
 */
const UNIT_TYPES: Record<UnitType, string> = {
  JLDW: '监理单位',
  SGDW: '施工单位',
  SJDW: '设计单位',
  JSDW: '建设单位',
  NBDW: '内部单位',
};

export const qualityRoutes = (router: Router): void => {
  addBillCalls(router, QUALITY);
  addCheckpointCalls(router, QUALITY);
  router.get('/quality/:project/qualityInventory/currentDeptType', ({ caller: { unitType } }) =>
    unitType ? [{ code: unitType, name: UNIT_TYPES[unitType] }] : [],
  );
};
