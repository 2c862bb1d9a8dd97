import type { Id } from '@/core/billTypes';
import type { CurrentProcedure, ProcedureRecord } from '@/core/inspectionFormTypes';
import { storage } from '@/core/storage';
import { isRefused } from '@/forms/describeFailure';
import { newRepeatKey } from '@/forms/newRepeatKey';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import {
  getInspectionFormCurrentProcedure,
  submitInspectionFormRecords,
} from '@/services/inspectionFormService';

export const toTitle = ({ orderNum, procedureName }: CurrentProcedure): string =>
  `工序${orderNum} ${procedureName}`;

export type Check = Pick<ProcedureRecord, 'checkedProcedureItems' | 'description' | 'checkUsers'> & {
  checkDate: number;
};

/** Why the check cannot be sent; nothing when it can. */
export const findFault = (check: Check, { lastCompletionDate }: CurrentProcedure): string => {
  const closed = formatUnixtimestampSimple(lastCompletionDate);
  // By the day, since the user cannot choose the hour.
  if (closed > formatUnixtimestampSimple(check.checkDate))
    return `检查日期不能早于上一工序的关闭日期：${closed}`;
  const missing = [
    ...(check.checkedProcedureItems.length > 0 ? [] : ['检查内容']),
    ...(check.description ? [] : ['检查记录']),
    ...(check.checkUsers.length > 0 ? [] : ['检查人']),
  ];
  return missing.length > 0 ? `请先填写 ${missing.join(',')}` : '';
};

export interface Outcome {
  isFormClosed: boolean;
  isProcedureClosed: boolean;
  /** An earlier try had arrived, and what the user has changed since came too late. */
  hasOldContent?: boolean;
}

export const describeOutcome = ({ isFormClosed, isProcedureClosed }: Outcome): string => {
  if (isFormClosed) return '提交成功，已完所有工序检查';
  return isProcedureClosed ? '提交成功，已完成本道工序检查' : '提交成功，完成本次检查';
};

/** What was sent last without an answer. */
export interface OpenCheck {
  content?: string;
  repeatKey?: string;
}

/** What became of a check whose answer got lost; nothing when the server never had it. */
const findEarlier = async (id: Id, current: CurrentProcedure): Promise<Outcome | null> => {
  const { data } = await getInspectionFormCurrentProcedure(storage.loadProject(), id);
  if (data.lastRecordId === current.lastRecordId && data.procedureId === current.procedureId) return null;
  return {
    isFormClosed: data.procedureItems.length === 0,
    isProcedureClosed: data.procedureId !== current.procedureId,
    hasOldContent: true,
  };
};

/** Records one check of the procedure that is due; one, however often its answer gets lost. */
export const sendCheck = async (
  id: Id,
  check: Check,
  current: CurrentProcedure,
  open: OpenCheck,
): Promise<Outcome> => {
  const { procedureId, procedureItems, lastRecordId } = current;
  const record = { ...check, procedureId, procedureName: toTitle(current), lastRecordId };
  const content = JSON.stringify(record);
  if (open.content && open.content !== content) {
    const earlier = await findEarlier(id, current);
    if (earlier) return earlier;
    open.content = undefined;
  }
  if (!open.content) Object.assign(open, { content, repeatKey: newRepeatKey() });
  try {
    const answer = await submitInspectionFormRecords(
      storage.loadProject(),
      id,
      record,
      open.repeatKey as string,
    );
    return {
      isFormClosed: Number(answer.data.inspectionFormIsClosed) === 1,
      isProcedureClosed: check.checkedProcedureItems.length === procedureItems.length,
    };
  } catch (error) {
    if (isRefused(error)) open.content = undefined;
    throw error;
  }
};
