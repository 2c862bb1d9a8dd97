import type { FormProcedure, InspectionForm, ProcedureRecord } from '@/core/inspectionFormTypes';

/** Numbered by its place in the form, whatever its order number in the project. */
export const toProcedureName = ({ procedureName }: FormProcedure, index: number): string =>
  `工序${index + 1} ${procedureName}`;

export interface HistoryRow {
  key: string;
  name: string;
  record: ProcedureRecord;
}

/** A check that the server does not know yet is the newest. */
const idOf = ({ id }: ProcedureRecord) => Number(id ?? Number.MAX_SAFE_INTEGER);

const isNewer = ({ record: one }: HistoryRow, { record: other }: HistoryRow): number =>
  Number(other.checkDate) - Number(one.checkDate) || idOf(other) - idOf(one);

/** All checks of a form, the newest first. */
export const toHistory = ({ procedures }: InspectionForm): HistoryRow[] =>
  (procedures ?? [])
    .flatMap((procedure, index) =>
      (procedure.records ?? []).map((record, place) => ({
        key: `${procedure.procedureId}_${record.id ?? `new${place}`}`,
        name: toProcedureName(procedure, index),
        record,
      })),
    )
    .sort(isNewer);
