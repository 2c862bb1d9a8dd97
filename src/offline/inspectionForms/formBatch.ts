/*
 * Cuts the unsent checks of a form into batches and marks them once they have gone out. Unsent
 * records are collected procedure by procedure, then toNextBatch takes as many from the front as
 * may travel together. After withSentBatch has marked these, the next call goes on behind them.
 */
import type {
  BatchRecord,
  FormProcedure,
  InspectionForm,
  InspectionFormBatch,
  ProcedureRecord,
} from '@/core/inspectionFormTypes';
import { isLocalId } from '@/core/isLocalId';
import { lastRecordIdOf } from './formProgress';

/**
 * A record that was sent may still lack an id, so both signs are needed.
 */
const isUnsent = ({ id, isSent }: ProcedureRecord) => id === undefined && !isSent;

/**
 * Each record names the one before it. After ids 5 and 7, the first unsent record gets 7 and the
 * second null, because its predecessor has no id yet.
 */
const unsentRecordsOf = ({ records }: FormProcedure): BatchRecord[] =>
  (records ?? []).flatMap((record, index, all) =>
    isUnsent(record)
      ? {
          lastRecordId: lastRecordIdOf(all.slice(0, index)),
          recordId: null,
          procedureId: record.procedureId,
          procedureName: record.procedureName,
          checkedProcedureItems: record.checkedProcedureItems.map(({ itemId, itemName }) => ({
            itemId,
            itemName,
          })),
          description: record.description,
          checkDate: record.checkDate,
          checkUsers: record.checkUsers.map(({ userId, userName }) => ({ userId, userName })),
        }
      : [],
  );

const toBatch = (form: InspectionForm): InspectionFormBatch => {
  const { id, building, position, state, segmentId, segmentName } = form;
  const procedures = form.procedures ?? [];
  // A form made here goes out with a null id and brings its procedures along. toNextBatch also
  // reads the null as a form still to be created.
  const isNew = isLocalId(id);
  return {
    building,
    position,
    id: isNew ? null : id,
    state,
    records: procedures.flatMap(unsentRecordsOf),
    segmentId,
    segmentName,
    ...(isNew && {
      initProcedures: procedures.map(({ procedureId, procedureName, orderNum, procedureItems = [] }) => ({
        id: procedureId,
        name: procedureName,
        orderNum,
        procedureItems,
      })),
    }),
  };
};

/**
 * What goes out next. Work that was sent online before without an answer goes by itself, under the key that it had:
 * the server may have it, and nothing of what was done since.
 */
export const toNextBatch = (
  form: InspectionForm,
): { batch: InspectionFormBatch; openKey?: string; isWhole: boolean } => {
  const batch = toBatch(form);
  // Same filter and order as the batch's records, so an index here fits there.
  const keys = (form.procedures ?? []).flatMap(({ records }) =>
    (records ?? []).filter(isUnsent).map(({ openKey }) => openKey),
  );
  const take = (count: number, openKey?: string) => ({
    batch: { ...batch, records: batch.records.slice(0, count) },
    openKey,
    isWhole: count === keys.length,
  });
  // The creation goes alone, without checks; it is the whole only if none wait.
  if (!batch.id && form.openKey) return take(0, form.openKey);
  const open = keys.findIndex(key => !!key);
  if (open < 0) return take(keys.length);
  // With keys [none, none, k, none], two records go first without a key, then one under k, then
  // the last.
  return open > 0 ? take(open) : take(1, keys[0]);
};

/** The form without the batch's records among the unsent ones; of each procedure it has the oldest. */
export const withSentBatch = (form: InspectionForm, batch: InspectionFormBatch): InspectionForm => {
  const markSent = (procedure: FormProcedure): FormProcedure => {
    // Strict comparison works since addRecord gives each record the id of its procedure.
    let left = batch.records.filter(({ procedureId }) => procedureId === procedure.procedureId).length;
    const records = procedure.records?.map(record => {
      // New checks are appended, so one made after the batch is reached when the count is already
      // 0 and stays unsent.
      if (left === 0 || !isUnsent(record)) return record;
      left -= 1;
      return { ...record, isSent: true };
    });
    return { ...procedure, records };
  };
  return { ...form, procedures: form.procedures?.map(markSent) };
};
