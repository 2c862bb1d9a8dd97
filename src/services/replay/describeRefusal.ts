import { isRefusal, type RequestError, readReason } from '@/core/http';
import { isForUser } from '@/core/isForUser';
import {
  QC_STATE_EQUIPMENT_DELETE,
  QC_STATE_EQUIPMENT_EDIT_SUBMIT,
  QC_STATE_MEASUREMENT_QUALIFIED,
  QC_STATE_Q_DELETE,
  QC_STATE_Q_EDIT_SUBMIT,
  QC_STATE_REPAIR_DELETE,
  QC_STATE_REPAIR_EDIT_SUBMIT,
  QC_STATE_REPAIR_NEW_SUBMIT,
  QC_STATE_REVIEW_DELETE,
  QC_STATE_REVIEW_EDIT_SUBMIT,
  QC_STATE_REVIEW_NEW_SUBMIT,
} from '@/framework/constants';
import type { SyncTaskRecord } from '@/offline/SyncRecordTable';

/** Something on this device keeps a change from being sent. Its message is for the user. */
export class LocalFailure extends Error {}

/** Why a change could not be sent, and what the user can do about it. */
export type Refusal = Required<Pick<SyncTaskRecord, 'errMsg' | 'showDetail' | 'showSubmit'>>;

/** Nobody has decided about the change, so that it has to be sent again. An error of the server itself is told. */
export const isUndecided = (error: unknown): boolean =>
  !(error instanceof LocalFailure) && !isRefusal(error) && (error as RequestError).response?.status !== 500;

const readMessage = async (error: RequestError): Promise<string> => {
  const { response, message } = error;
  // Its own text speaks of reading.
  const otherwise = response?.status === 500 ? '服务器出错，请再次同步' : message;
  return (await readReason(error)) ?? (isForUser(otherwise) ? otherwise : '服务器未接受该单据');
};

const NOTHING = { showDetail: false, showSubmit: false };
const TAKEN = '该单据已存在，请勿重复提交!';
const ACCEPTED = '该单据已被设为合格';
const DELETED = '单据已删除';
const LOST = '单据不存在或已被删除';
/** The answer to an earlier try got lost, and what was changed since came too late. */
export const OLD_CONTENT = '该单据此前已提交成功，之后的修改没有生效';

/** Nobody has answered, and the work waits on this device. */
export const KEPT_HERE = '已存本机，联网后自动上传';
/** Its form is done, although the server has not answered. */
export const isKeptHere = (error: unknown): boolean => (error as Error).message === KEPT_HERE;

/** The server has the change in an earlier form, in which it stays. */
export class TooLate extends LocalFailure {
  constructor() {
    super(OLD_CONTENT);
  }
}

const OUTDATED = '单据在别处有更新，请核对后重新提交';
const CONFLICT = 409;

/** What was measured elsewhere since is judged with it, and the user has not seen that yet. */
export class Outdated extends LocalFailure {
  constructor() {
    super(OUTDATED);
  }
}

/** Somebody has done the same before: there is nothing to correct. */
export const isBillTaken = ({ errMsg = '' }: SyncTaskRecord): boolean =>
  [TAKEN, ACCEPTED, OLD_CONTENT].includes(errMsg);
/** The server no longer has the bill. */
export const isBillGone = ({ errMsg = '' }: SyncTaskRecord): boolean => [DELETED, LOST].includes(errMsg);

const BY_STATE: Record<string, Partial<Refusal> | undefined> = {
  [QC_STATE_Q_EDIT_SUBMIT]: { showSubmit: false },
  [QC_STATE_REPAIR_EDIT_SUBMIT]: { showSubmit: false },
  [QC_STATE_REVIEW_NEW_SUBMIT]: { showSubmit: false },
  [QC_STATE_REVIEW_EDIT_SUBMIT]: { showSubmit: false },
  [QC_STATE_EQUIPMENT_EDIT_SUBMIT]: { showSubmit: false },
  [QC_STATE_REPAIR_NEW_SUBMIT]: { showDetail: false },
  [QC_STATE_MEASUREMENT_QUALIFIED]: { showSubmit: false },
  [QC_STATE_Q_DELETE]: NOTHING,
  [QC_STATE_EQUIPMENT_DELETE]: NOTHING,
};

const BY_MESSAGE: Record<string, Partial<Refusal> | undefined> = {
  整改时限不能早于当天: { errMsg: '单据同步时已超过整改期限', showSubmit: false },
  '复查单已存在，请勿重复提交！': { errMsg: TAKEN },
  已提交的单据不允许编辑: { errMsg: TAKEN },
  '整改单已存在，请勿重复提交！': { errMsg: TAKEN },
  [ACCEPTED]: { showSubmit: false },
  [LOST]: { showDetail: false },
  只能删除待提交的单据: NOTHING,
};

const BY_BOTH: Record<string, Partial<Refusal> | undefined> = {
  [`${QC_STATE_REPAIR_DELETE}只能删除待提交的整改单`]: NOTHING,
  [`${QC_STATE_REVIEW_DELETE}只能删除待提交的复查单`]: NOTHING,
  [`${QC_STATE_Q_DELETE}非法请求`]: { errMsg: DELETED },
  [`${QC_STATE_EQUIPMENT_DELETE}非法请求`]: { errMsg: DELETED },
};

export const describeRefusal = async (error: unknown, qcState = ''): Promise<Refusal> => {
  const open = { showDetail: true, showSubmit: true };
  if (error instanceof TooLate || error instanceof Outdated)
    return { ...open, errMsg: error.message, showSubmit: false };
  if (error instanceof LocalFailure) return { ...open, errMsg: error.message };
  const errMsg = await readMessage(error as RequestError);
  return { ...open, errMsg, ...BY_STATE[qcState], ...BY_MESSAGE[errMsg], ...BY_BOTH[qcState + errMsg] };
};

/**
 * For a form that waits for the answer: the failure as it came, of which only the text was kept. As long as nobody
 * knows whether the work was done, it is no refusal.
 */
export const toFailure = (entry: SyncTaskRecord | null): RequestError => {
  const message = entry?.errMsg ?? '同步失败';
  const status = entry?.openTry ? 500 : 400;
  return Object.assign(new Error(message), {
    response: {
      status: message === OUTDATED ? CONFLICT : status,
      statusText: message,
      headers: { get: () => null },
      json: async () => ({ message }),
      text: async () => message,
    },
  });
};
