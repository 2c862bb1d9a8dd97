import { describeSuccess } from '@/bills/describeSuccess';
import type { Id } from '@/core/billTypes';
import { DateUtil } from '@/core/DateUtil';
import {
  CHECK_FIELDS,
  type CheckedItem,
  type CurrentProcedure,
  type ProcedureRecord,
} from '@/core/inspectionFormTypes';
import { isSameId } from '@/core/isSameId';
import { serverNow } from '@/core/serverFacts';
import { storage } from '@/core/storage';
import type { Attempt } from '@/forms/Attempt';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import {
  getInspectionFormCurrentProcedure,
  getInspectionFormDetail,
  submitInspectionFormRecords,
} from '@/services/inspectionFormService';

export const toTitle = ({ orderNum, procedureName }: CurrentProcedure): string =>
  `工序${orderNum} ${procedureName}`;

export type Check = Pick<ProcedureRecord, 'checkedProcedureItems' | 'description' | 'checkUsers'> & {
  checkDate: number;
};

/** Why the check cannot be sent; nothing when it can. */
export const findFault = (check: Check, { lastCompletionDate }: CurrentProcedure): string => {
  // Somebody may have dated it in the future.
  const closed = formatUnixtimestampSimple(Math.min(DateUtil.toTime(lastCompletionDate), serverNow()));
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
  /** It waits on this device. */
  isUnsent?: boolean;
}

const describeClosed = ({ isFormClosed, isProcedureClosed }: Outcome): string => {
  if (isFormClosed) return '提交成功，已完所有工序检查';
  return isProcedureClosed ? '提交成功，已完成本道工序检查' : '提交成功，完成本次检查';
};

export const describeOutcome = (outcome: Outcome): string =>
  describeSuccess(describeClosed(outcome), outcome.isUnsent);

const OPEN: Outcome = { isFormClosed: false, isProcedureClosed: false };

/** After a lost answer only the form itself tells what a check has closed. */
const readOutcome = async (id: Id, { procedureId }: CurrentProcedure): Promise<Outcome> => {
  const { data } = await getInspectionFormDetail(storage.loadProject(), id);
  const procedure = data?.procedures?.find(known => isSameId(known.procedureId, procedureId));
  return { isFormClosed: data?.state === 'done', isProcedureClosed: procedure?.state === 'done' };
};

const listRecords = async (id: Id) => {
  const { data } = await getInspectionFormDetail(storage.loadProject(), id);
  return { data: data?.procedures?.flatMap(({ records }) => records ?? []) ?? [] };
};

const CHECKED_MEANWHILE = '所选检查内容刚被检查过，请核对；再次提交将重复记录';
const warned = new WeakSet<CurrentProcedure>();

/** A colleague, or the user's other phone, may have been quicker. Told once: whoever sends his check again means it. */
const warnOfOthers = async (id: Id, { checkedProcedureItems }: Check, current: CurrentProcedure) => {
  if (warned.has(current)) return;
  const { data: newest } = await getInspectionFormCurrentProcedure(storage.loadProject(), id);
  const isOpen = ({ itemId }: CheckedItem) =>
    newest.procedureItems.some(item => isSameId(item.itemId, itemId)) &&
    isSameId(newest.procedureId, current.procedureId);
  if (checkedProcedureItems.every(isOpen)) return;
  warned.add(current);
  throw new Error(CHECKED_MEANWHILE);
};

/** Records one check of the procedure that is due. */
export const sendCheck = async (
  id: Id,
  check: Check,
  current: CurrentProcedure,
  attempt: Attempt,
): Promise<Outcome> => {
  // After a lost answer it may be this very check that is there.
  if (!attempt.openTry) await warnOfOthers(id, check, current);
  const { procedureId, procedureItems, lastRecordId } = current;
  const content = { ...check, procedureId, procedureName: toTitle(current), lastRecordId };
  const { record, hasOldContent } = await attempt.send(content, {
    create: (sent, ...repeat) => submitInspectionFormRecords(storage.loadProject(), id, sent, ...repeat),
    listNewest: () => listRecords(id),
    own: CHECK_FIELDS,
    isAnonymous: true,
  });
  if (hasOldContent || record.inspectionFormIsClosed === undefined)
    // The check is there, whether its outcome can be read or not.
    return { ...(await readOutcome(id, current).catch(() => OPEN)), hasOldContent };
  return {
    isFormClosed: Number(record.inspectionFormIsClosed) === 1,
    isProcedureClosed: check.checkedProcedureItems.length === procedureItems.length,
    hasOldContent,
    isUnsent: record.isUnsent,
  };
};
