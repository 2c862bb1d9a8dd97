import type { Id } from './billTypes';
import type { OwnFields } from './ownFields';

export interface ProcedureItem {
  id: Id;
  name: string;
  orderNum?: number;
}

/** A procedure as the project lists it, with what has to be checked in it. */
export interface ProcedureTemplate {
  id: Id;
  name: string;
  orderNum: number;
  procedureItems: ProcedureItem[];
}

export interface CheckedItem {
  itemId: Id;
  itemName: string;
}

export interface CheckUser {
  userId: Id;
  userName: string;
  phone?: string;
}

/** One check of a procedure. */
export interface ProcedureRecord {
  /** Missing while the server has not answered with it. */
  id?: Id;
  procedureId: Id;
  procedureName: string;
  checkedProcedureItems: CheckedItem[];
  description?: string;
  /** Milliseconds; forms may also send a day ("2020-03-05") or a date's JSON text. */
  checkDate: number | string;
  checkUsers: CheckUser[];
  /** The record that this one follows. */
  lastRecordId?: Id | null;
  /** The server has taken it, but its id is not known here yet. */
  isSent?: boolean;
  /** It was sent online before, under this key, and nobody has answered. */
  openKey?: string;
}

export const CHECK_FIELDS = [
  'procedureId',
  'description',
  'checkDate',
  { checkedProcedureItems: ['itemId'], checkUsers: ['userId'] },
] as const satisfies OwnFields<ProcedureRecord>;

export type FormState = 'todo' | 'doing' | 'done';

export interface FormProcedure {
  /** Only of a form that was made offline: what is to be checked, as it was listed then. */
  procedureItems?: ProcedureItem[];
  procedureId: Id;
  procedureName: string;
  orderNum: number;
  state: FormState;
  completionDate?: number | null;
  /** The oldest first. */
  records?: ProcedureRecord[];
}

/** The stop and witness points of one place of a segment. */
export interface InspectionForm {
  /** "_" and the time of its making, until a server has given it another. */
  id: Id;
  segmentId: Id;
  segmentName?: string;
  building: string;
  position: string;
  state: FormState;
  /** Something of it waits on this device, and is shown with it. */
  isUnsent?: boolean;
  /** The server has not taken what was written of it here. */
  isRefused?: boolean;
  updateTime?: number;
  completionDate?: number | null;
  /** Null once the form is done. */
  nextCheckingProcedureId?: Id | null;
  nextCheckingProcedureName?: string | null;
  procedures?: FormProcedure[];
  /** As in its records, for the making of the form itself. */
  openKey?: string;
}

export type InspectionFormBody = Pick<InspectionForm, 'segmentId' | 'segmentName' | 'building' | 'position'>;

/** The server has one form for each place. */
export const PLACE_FIELDS = [
  'segmentId',
  'building',
  'position',
] as const satisfies OwnFields<InspectionFormBody>;

/** What the next check of a form can tick. */
export interface CurrentProcedure {
  procedureId: Id;
  procedureName: string;
  orderNum: number;
  completionDate: null;
  procedureItems: (ProcedureItem & CheckedItem & { procedureId: Id; isChecked: false; recordId: null })[];
  lastRecordId: Id | null;
  /** When the last procedure was closed; no later check may be dated before it. */
  lastCompletionDate: number | null;
}

export interface BatchRecord extends Omit<ProcedureRecord, 'id' | 'isSent' | 'openKey'> {
  recordId: null;
}

/** All that was done to a form offline. */
export interface InspectionFormBatch extends InspectionFormBody {
  /** Null for a form that the server does not know yet. */
  id: Id | null;
  state: FormState;
  records: BatchRecord[];
  /** The procedures of a new form. */
  initProcedures?: ProcedureTemplate[];
}

export interface WrittenForm {
  id?: Id;
  /** True or 1 when the form is done. */
  inspectionFormIsClosed?: boolean | number;
  /** Nobody has answered, and the change waits on this device. */
  isUnsent?: boolean;
}
