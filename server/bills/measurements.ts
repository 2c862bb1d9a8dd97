import { omit } from '../fields';
import { itemsOf } from '../measurementCatalogue';
import type { Fields, Stored } from '../records';
import { refuse } from '../refuse';
import type { Call } from '../routing';
import { type Bill, billsOf } from './Bill';
import { MEASUREMENT } from './BillKind';
import { findBillOfStep, findStep, isOwnDraft, writeStep } from './billSteps';
import { createBill, editBill, findBill } from './billWrites';

const findItem = (items: Fields[], { itemId }: Fields) =>
  items.find(item => String(item.itemId) === String(itemId));

/** What was measured comes beside the result or in it. */
const recordsOf = ({ records, stateInfo }: Fields): Fields[] => records ?? stateInfo?.records ?? [];

/** Items with their standards, for the units of the values. */
const withStandards = ({ records, scope }: Call, items: Fields[]): Fields[] => {
  const catalogue = itemsOf(records, scope);
  return items.map(item => ({
    ...item,
    standard: catalogue.find(({ id }) => id === Number(item.itemId))?.standard,
  }));
};

/** What the items say, once there is a result or an explicit lack of one for each: a form may know older ones. */
const toResult = (items: Fields[]): Fields => {
  if (items.length === 0 || items.some(({ isOk }) => isOk === undefined)) return {};
  if (items.some(({ isOk }) => isOk === null)) return { isOk: null };
  return items.every(({ isOk }) => isOk) ? { isOk: true, needRectification: false } : { isOk: false };
};

/** A page that began with an older state would put it back. Work that was done without a network names none. */
const refuseOutdated = ({ body, isPlain }: Call, newest = 0) => {
  if (!isPlain && body.basedOn !== undefined && Number(body.basedOn) !== newest)
    refuse(409, '单据在别处有更新，请核对后重试');
};

/** A body brings only what has changed: the place, the result or some of the items. */
const toFields = (call: Call, known: Fields = {}): Fields => {
  const { baseInfo, stateInfo } = call.body;
  const measured = recordsOf(call.body);
  // A list inside the result may as well be taken for all that was measured.
  const isWhole = call.isPlain && stateInfo?.records;
  const before: Fields[] = isWhole ? [] : (known.items ?? []);
  const items: Fields[] = (baseInfo?.items ?? before).map((item: Fields) => ({
    ...findItem(before, item),
    ...item,
    ...findItem(measured, item),
  }));
  return {
    ...known,
    ...baseInfo,
    ...omit(stateInfo ?? {}, ['inspectionId', 'rectificationId', 'records']),
    items: withStandards(call, items.length > 0 ? items : measured),
    ...(!call.isPlain && toResult(items)),
  };
};

export const createMeasurement = (call: Call, isCommit: boolean) =>
  createBill({ ...call, body: toFields(call) }, MEASUREMENT, 'inspection', isCommit);

export const editMeasurement = (call: Call, isCommit: boolean) => {
  const known = findBill(call, MEASUREMENT, call.params.bill);
  if (!known.committed) refuseOutdated(call, known.updateTime);
  const answer = editBill({ ...call, body: toFields(call, known) }, MEASUREMENT, 'inspection', isCommit);
  return { ...answer, updateTime: findBill(call, MEASUREMENT, answer.id).updateTime };
};

/** A closed item no longer has to be measured in the next review; its first values stay to be seen. */
const takeResults = ({ records }: Call, bill: Stored<Bill>, reviewed: Fields[]) => {
  const items = (bill.items as Fields[] | undefined)?.map(item => ({
    ...item,
    isOk: findItem(reviewed, item)?.isOk ?? item.isOk,
  }));
  billsOf(records, MEASUREMENT).update(bill.id, {
    items,
    isOk: items?.every(({ isOk }) => isOk) ?? bill.isOk,
  });
};

/** The user's other phone may have gone on with the review. */
const refuseOutdatedReview = (call: Call, inspectionId: number | string) => {
  if (call.body.basedOn === undefined) return;
  const { qcState, steps = [] } = findBill(call, MEASUREMENT, inspectionId);
  if (qcState === 'unreviewed') refuseOutdated(call, steps.find(isOwnDraft(call, '复查'))?.commitTime);
};

export const reviewMeasurement = (call: Call, isCommit: boolean) => {
  const { baseInfo, stateInfo, basedOn: _state, ...body } = call.body;
  const draft: Fields = (call.params.step && findStep(call, MEASUREMENT, Number(call.params.step))) || {};
  const measured = recordsOf(call.body);
  const kept: Fields[] = draft.items ?? [];
  const items = kept.length > 0 ? kept.map(item => findItem(measured, item) ?? item) : measured;
  const fields: Fields = {
    ...draft,
    ...baseInfo,
    ...omit(stateInfo ?? {}, ['records']),
    ...omit(body, ['records']),
    items: withStandards(call, items),
  };
  refuseOutdatedReview(call, draft.inspectionId ?? fields.inspectionId);
  const answer = writeStep({ ...call, body: fields }, MEASUREMENT, '复查', isCommit);
  // The body can name another bill than the one that the step belongs to.
  if (isCommit && items.length > 0) takeResults(call, findBillOfStep(call, MEASUREMENT, answer.id), items);
  return { ...answer, updateTime: findStep(call, MEASUREMENT, answer.id)?.commitTime };
};
