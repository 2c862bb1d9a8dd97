import type { Id } from '@/core/billTypes';
import type {
  CurrentProcedure,
  FormProcedure,
  InspectionForm,
  ProcedureItem,
  ProcedureRecord,
  ProcedureTemplate,
} from '@/core/inspectionFormTypes';
import { isSameId } from '@/core/isSameId';

/** Pages know by its type that something has not been downloaded. */
export const notCached = (message = '工序信息未缓存，请先下载停止点见证点数据'): Error =>
  Object.assign(new Error(message), { type: 'check_no_cached' });

/** The procedures of a form through which nobody has gone yet; they keep their items. */
export const startProcedures = (templates: ProcedureTemplate[]): FormProcedure[] =>
  templates.map(({ id, name, orderNum, procedureItems }) => ({
    procedureId: id,
    procedureName: name,
    orderNum,
    procedureItems,
    state: 'todo',
  }));

const proceduresOf = ({ procedures }: InspectionForm, templates: ProcedureTemplate[]): FormProcedure[] =>
  procedures?.length ? procedures : startProcedures(templates);

const itemsOf = (
  { procedureId, procedureItems }: FormProcedure,
  templates: ProcedureTemplate[],
): ProcedureItem[] => {
  const items = procedureItems ?? templates.find(({ id }) => isSameId(id, procedureId))?.procedureItems;
  // Without its items every procedure would look finished.
  if (!items) throw notCached();
  return items;
};

const openItemsOf = (procedure: FormProcedure, templates: ProcedureTemplate[]): ProcedureItem[] => {
  const ticked = (procedure.records ?? []).flatMap(record => record.checkedProcedureItems);
  return itemsOf(procedure, templates).filter(({ id }) => !ticked.some(({ itemId }) => isSameId(itemId, id)));
};

const tickedBy = ({ checkedProcedureItems }: ProcedureRecord): string =>
  checkedProcedureItems
    .map(({ itemId }) => String(itemId))
    .sort()
    .join();

/** An item is ticked once: whoever ticks the same ones again is still at the check that was not taken. */
const isSameCheck = (known: ProcedureRecord, record: ProcedureRecord, isTried: boolean): boolean =>
  known.id === undefined &&
  !known.isSent &&
  record.checkedProcedureItems.length > 0 &&
  tickedBy(known) === tickedBy(record) &&
  // What may be on the server stays as it was sent.
  (!isTried || known.description === record.description);

const withRecord = (
  procedure: FormProcedure,
  record: ProcedureRecord,
  templates: ProcedureTemplate[],
  isTried: boolean,
): FormProcedure => {
  const earlier = procedure.records?.find(known => isSameCheck(known, record, isTried));
  const records = earlier
    ? (procedure.records ?? []).map(known => (known === earlier ? { ...known, ...record } : known))
    : [...(procedure.records ?? []), record];
  const recorded = { ...procedure, records };
  if (openItemsOf(recorded, templates).length > 0) return { ...recorded, state: 'doing' };
  const completionDate = Math.max(...records.map(({ checkDate }) => Number(checkDate) || 0));
  return { ...recorded, state: 'done', completionDate };
};

/**
 * The form after one more check. A procedure is closed by the check that ticks its last open item, on the
 * latest date of its checks; the form is closed with its last procedure. The server goes by the same rules.
 * `isTried`: what waits of the form may have reached the server.
 */
export const addRecord = (
  form: InspectionForm,
  record: ProcedureRecord,
  templates: ProcedureTemplate[],
  isTried = false,
): InspectionForm => {
  const known = proceduresOf(form, templates);
  const checked = known.find(({ procedureId }) => isSameId(procedureId, record.procedureId)) ?? known[0];
  if (!checked) throw notCached();
  const procedures = known.map(procedure =>
    procedure === checked
      ? withRecord(procedure, { ...record, procedureId: checked.procedureId }, templates, isTried)
      : procedure,
  );
  const next = procedures.find(({ state }) => state !== 'done');
  return {
    ...form,
    procedures,
    state: next ? 'doing' : 'done',
    completionDate: next ? null : procedures.at(-1)?.completionDate,
    nextCheckingProcedureId: next?.procedureId ?? null,
    nextCheckingProcedureName: next?.procedureName ?? null,
  };
};

/** The latest record that the server knows, if none was made here after it. */
export const lastRecordIdOf = (records?: ProcedureRecord[] | null): Id | null =>
  (records ?? []).reduce<Id | null>(
    (last, { id }) => (id === undefined ? null : Math.max(Number(last), Number(id))),
    null,
  );

/** The procedure to be checked next, with the items that are still open; none of a form that is done. */
export const currentProcedureOf = (
  form: InspectionForm,
  templates: ProcedureTemplate[],
): CurrentProcedure => {
  const procedures = proceduresOf(form, templates);
  const due = procedures.findIndex(({ procedureId }) => isSameId(procedureId, form.nextCheckingProcedureId));
  const candidates = form.state === 'done' ? procedures.slice(-1) : procedures.slice(Math.max(due, 0));
  const procedure =
    candidates.find(candidate => openItemsOf(candidate, templates).length > 0) ?? candidates.at(-1);
  if (!procedure) throw notCached();
  const { procedureId, procedureName, orderNum, records } = procedure;
  const closings = procedures.flatMap(({ completionDate }) => completionDate ?? []);
  return {
    procedureId,
    procedureName,
    orderNum,
    completionDate: null,
    procedureItems: openItemsOf(procedure, templates).map(item => ({
      ...item,
      procedureId,
      itemId: item.id,
      itemName: item.name,
      isChecked: false,
      recordId: null,
    })),
    lastRecordId: lastRecordIdOf(records),
    lastCompletionDate: closings.length > 0 ? Math.max(...closings) : null,
  };
};
