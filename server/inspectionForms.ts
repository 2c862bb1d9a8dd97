type Id = number | string;

export interface ProcedureItem {
  id: number;
  name: string;
  orderNum: number;
}

/** A procedure of the project's list, through which each of its forms goes. */
export interface Procedure {
  name: string;
  orderNum: number;
  procedureItems: ProcedureItem[];
}

export interface CheckRecord {
  id: number;
  procedureId: Id;
  procedureName: string;
  checkedProcedureItems: { itemId: Id; itemName: string }[];
  description?: string;
  checkDate: number;
  checkUsers: { userId: Id; userName: string }[];
  lastRecordId?: Id | null;
}

interface FormProcedure {
  procedureId: Id;
  procedureName: string;
  orderNum: number;
  /** As the project's list had them when the form was made. */
  procedureItems: ProcedureItem[];
  records: CheckRecord[];
}

export interface InspectionForm {
  segmentId: number;
  segmentName: string;
  building: string;
  position: string;
  updateTime: number;
  procedures: FormProcedure[];
}

export const isSameId = (one: Id, other: Id): boolean => String(one) === String(other);

const openItemsOf = ({ procedureItems, records }: FormProcedure) => {
  const ticked = records.flatMap(record => record.checkedProcedureItems);
  return procedureItems.filter(({ id }) => !ticked.some(({ itemId }) => isSameId(itemId, id)));
};

const stateOf = (procedure: FormProcedure) => {
  if (procedure.records.length === 0) return 'todo';
  return openItemsOf(procedure).length > 0 ? 'doing' : 'done';
};

const describeProcedure = ({ procedureItems: _, ...procedure }: FormProcedure, state: string) => ({
  ...procedure,
  state,
  completionDate: state === 'done' ? Math.max(...procedure.records.map(({ checkDate }) => checkDate)) : null,
});

/**
 * How far a form has come follows from its records alone: a procedure is done when they tick all its items, on
 * their latest date, and the form with its last procedure. The app goes by the same rules without a network.
 */
export const describeForm = <Form extends InspectionForm>({ procedures: known, ...form }: Form) => {
  const procedures = known.map(procedure => describeProcedure(procedure, stateOf(procedure)));
  const next = procedures.find(({ state }) => state !== 'done');
  const isBegun = procedures.some(({ state }) => state !== 'todo');
  return {
    ...form,
    procedures,
    state: next ? (isBegun ? 'doing' : 'todo') : 'done',
    completionDate: next ? null : (procedures.at(-1)?.completionDate ?? null),
    nextCheckingProcedureId: next?.procedureId ?? null,
    nextCheckingProcedureName: next?.procedureName ?? null,
  };
};

/** What the next check can tick; nothing of a form that is done. `isWhole`: with what earlier checks have ticked. */
export const currentProcedureOf = (form: InspectionForm, isWhole = false) => {
  const { procedures, nextCheckingProcedureId } = describeForm(form);
  const isNext = ({ procedureId }: FormProcedure) => procedureId === nextCheckingProcedureId;
  const procedure = form.procedures.find(isNext) ?? (form.procedures.at(-1) as FormProcedure);
  const { procedureId, procedureName, orderNum, records } = procedure;
  const open = openItemsOf(procedure);
  const closings = procedures.flatMap(({ completionDate }) => completionDate ?? []);
  return {
    procedureId,
    procedureName,
    orderNum,
    completionDate: null,
    procedureItems: (isWhole ? procedure.procedureItems : open).map(item => ({
      ...item,
      procedureId,
      itemId: item.id,
      itemName: item.name,
      isChecked: !open.includes(item),
      recordId: null,
    })),
    lastRecordId: records.at(-1)?.id ?? null,
    lastCompletionDate: closings.length > 0 ? Math.max(...closings) : null,
  };
};
