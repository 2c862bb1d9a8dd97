/*
 * Manages inspection forms: one per segment, building and position, each holding its procedures
 * and the records of checks made on them. startForm, renamed and withRecords only build a changed
 * form and check it; the endpoints then store the result in one write. A refusal therefore leaves
 * the stored data untouched. What clients read is mostly derived by describeForm, and writes
 * answer just the id and whether the form is closed.
 */
import {
  type CheckRecord,
  currentProcedureOf,
  describeForm,
  type InspectionForm,
  isSameId,
  type Procedure,
} from '../inspectionForms';
import { segmentsOf } from '../organisation';
import { toMoment } from '../period';
import type { Fields, Stored } from '../records';
import { refuse } from '../refuse';
import { requireRight } from '../rights';
import { type Call, type Router, requireFields } from '../routing';

const FORMS = '/vk-business/:project/inspectionForms';
const RIGHTS = 'Domvale_Integration_InspectionForm_Check';

type Form = Stored<InspectionForm>;

const formsOf = ({ records }: Call) => records.of<InspectionForm>('inspectionForms');

/**
 * The id comes from the path by default; a batch passes the one from its body, as its path has
 * none.
 */
const findForm = (call: Call, id: string | number = call.params.form): Form =>
  formsOf(call).get(id, call.scope) ?? refuse(404, '检查表不存在或已被删除');

const proceduresOf = ({ records, scope }: Call): Stored<Procedure>[] =>
  records
    .of<Procedure>('inspectionProcedures')
    .list(scope)
    .sort((one, other) => one.orderNum - other.orderNum);

/**
 * Skipping the form's own id lets an edit keep its place. A new form has no id yet, so it is
 * compared with every form in the scope.
 */
const refuseDuplicate = (
  call: Call,
  form: Pick<Form, 'segmentId' | 'building' | 'position'> & Partial<Form>,
) => {
  const isTaken = formsOf(call)
    .list(call.scope)
    .some(
      ({ id, segmentId, building, position }) =>
        id !== form.id &&
        segmentId === form.segmentId &&
        building === form.building &&
        position === form.position,
    );
  if (!isTaken) return;
  const message = '同一标段的同一单体和部位的表单已存在！';
  refuse(500, message, { code: 'BUSINESS_EXCEPTION', message });
};

/**
 * Returns the form without storing it, so that saveBatch can add records before the single
 * insertion.
 */
const startForm = (call: Call): InspectionForm => {
  const { records, scope, body } = call;
  requireRight(call.caller, RIGHTS, 'create');
  requireFields(body, 'segmentId', 'building', 'position');
  const segment = segmentsOf(records, scope).find(({ id }) => isSameId(id, body.segmentId));
  if (!segment) return refuse(400, '标段不存在');
  // A form made offline goes through the procedures that were listed then.
  const procedures: Stored<Procedure>[] = body.initProcedures ?? proceduresOf(call);
  // A form without procedures could never receive a record, since withRecords demands a known
  // procedure.
  if (procedures.length === 0) refuse(400, '项目未配置检查工序');
  if (!procedures.every(({ procedureItems }) => Array.isArray(procedureItems)))
    refuse(400, '检查工序缺少检查项');
  // The form gets its own list of procedures, so one added to the project later doesn't appear in
  // it. Each starts without records.
  const form = {
    segmentId: segment.id,
    segmentName: segment.name,
    building: String(body.building),
    position: String(body.position),
    updateTime: Date.now(),
    procedures: procedures.map(({ id, name, orderNum, procedureItems }) => ({
      procedureId: id,
      procedureName: name,
      orderNum,
      procedureItems,
      records: [],
    })),
  };
  refuseDuplicate(call, form);
  return form;
};

/**
 * Changes the building and position only; the segment stays. A field left out of the body keeps
 * its value.
 */
const renamed = (call: Call, form: Form): Form => {
  requireRight(call.caller, RIGHTS, 'edit');
  const { building = form.building, position = form.position } = call.body;
  const changed = { ...form, building, position, updateTime: Date.now() };
  // The merged form is checked, not the body, because the body may leave a field out but must not
  // blank it.
  requireFields(changed, 'building', 'position');
  refuseDuplicate(call, changed);
  return changed;
};

/**
 * The phone's recordId is dropped, and the id given here follows the spread so that it wins over
 * one in the body. A date that can't be read is refused, and so is a moment of 0.
 */
const toRecord = (id: number, record: Fields): CheckRecord => {
  requireFields(record, 'procedureId', 'checkedProcedureItems', 'checkDate', 'checkUsers');
  const { recordId: _, ...fields } = record;
  return {
    ...fields,
    id,
    checkDate: toMoment(record.checkDate) || refuse(400, '检查日期不正确'),
  } as CheckRecord;
};

/**
 * Returns a copy of the form with the records sorted into their procedures. Numbers run on from
 * the highest in the whole form: with 1, 2 and 5 present, two new records get 6 and 7. The 0 makes
 * an empty form start at 1.
 */
const withRecords = <Type extends InspectionForm>(form: Type, added: Fields[] = []): Type => {
  const known = form.procedures.flatMap(({ records }) => records.map(({ id }) => id));
  const firstId = Math.max(0, ...known) + 1;
  const records = added.map((record, index) => toRecord(firstId + index, record));
  const isOf = (procedureId: string | number) => (record: CheckRecord) =>
    isSameId(record.procedureId, procedureId);
  // One unknown procedure refuses the whole batch. Without this check the filter below would match
  // the record to nothing and lose it silently.
  if (records.some(record => !form.procedures.some(({ procedureId }) => isOf(procedureId)(record))))
    refuse(400, '工序不存在');
  const procedures = form.procedures.map(procedure => ({
    ...procedure,
    records: [...procedure.records, ...records.filter(isOf(procedure.procedureId))],
  }));
  return { ...form, procedures, updateTime: Date.now() };
};

const answer = (form: Form) => ({
  id: form.id,
  inspectionFormIsClosed: describeForm(form).state === 'done',
});

const save = (call: Call, form: Form) => answer(formsOf(call).update(form.id, form));

/** A phone sends all that was done to a form without a network; without an id the form was made there. */
const saveBatch = (call: Call) => {
  const { id, records } = call.body;
  // Place and records are both settled before the one write, so a bad record also undoes the
  // renaming. The records may be missing, in which case only the place changes.
  if (id) return save(call, withRecords(renamed(call, findForm(call, id)), records));
  return answer(formsOf(call).insert(withRecords(startForm(call), records), call.scope));
};

export const inspectionFormRoutes = ({ get, post, put, delete: remove }: Router): void => {
  // Every reading endpoint is registered through this helper, so none can be added with it that
  // lacks the browse check. Its answer parameter hides the function of that name above.
  const read = (path: string, answer: (call: Call) => unknown) =>
    get(FORMS + path, call => {
      requireRight(call.caller, RIGHTS, 'browse');
      return answer(call);
    });
  const record = (call: Call, added: Fields[]) => {
    requireRight(call.caller, RIGHTS, 'edit');
    return save(call, withRecords(findForm(call), added));
  };
  read('/procedureItems', proceduresOf);
  // Without a segmentId in the query each form is compared with its own segment, which lets all of
  // them through.
  read('', call =>
    formsOf(call)
      .list(call.scope)
      .filter(({ segmentId }) => isSameId(segmentId, call.query.get('segmentId') ?? segmentId))
      .map(describeForm),
  );
  read('/:form', call => describeForm(findForm(call)));
  read('/:form/currentProcedure', call => currentProcedureOf(findForm(call), call.isPlain));
  post(FORMS, call => answer(formsOf(call).insert(startForm(call), call.scope)));
  post(`${FORMS}/inBatch`, saveBatch);
  put(`${FORMS}/:form`, call => save(call, renamed(call, findForm(call))));
  // A single record is wrapped in a list, so it takes the same path as a batch.
  post(`${FORMS}/:form/records`, call => record(call, [call.body]));
  post(`${FORMS}/:form/records/inBatch`, call => record(call, call.body.records));
  remove(`${FORMS}/:form`, call => {
    requireRight(call.caller, RIGHTS, 'delete');
    const { id } = findForm(call);
    formsOf(call).remove(id);
    return { id };
  });
};
