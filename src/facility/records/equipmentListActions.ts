/*
 * Both row actions run through one wrapper, which does the work for the current project, shows a
 * toast with the outcome and then dispatches a list update. Submitting and deleting each pair
 * their request with a check of the server's state, so that a lost answer need not count as a
 * failure.
 */
import type { Dispatch } from 'redux';
import type { EquipmentRecord } from '@/api/equipment';
import type { Id } from '@/core/billTypes';
import type { RequestError } from '@/core/http';
import { storage } from '@/core/storage';
import { updateData } from '@/core/updateData';
import { describeFailure } from '@/forms/describeFailure';
import { rowWrite } from '@/forms/rowWrite';
import { sendUnlessDone } from '@/forms/sendUnlessDone';
import { Toast } from '@/framework/Toast';
import { equipmentDelete, equipmentDetail, equipmentEditSubmit } from '@/services/equipmentService';

const write = (
  dispatch: Dispatch,
  record: EquipmentRecord,
  work: (project: string, id: Id) => Promise<unknown>,
  [done, failed]: [string, string],
) =>
  rowWrite(record, async () => {
    let isDone = false;
    try {
      // Errors of the work, including a failed read before a submit, end in the catch below, so
      // the caller gets false instead of a rejection.
      await work(storage.loadProject(), record.id ?? '');
      isDone = true;
      Toast.info(done, 1);
    } catch (error) {
      Toast.info(await describeFailure(failed, error), 2);
    }
    // After a refusal too: somebody else may have changed the record.
    dispatch(updateData());
    // Tells `rowWrite` whether the row is finished; after false the user can try again.
    return isDone;
  });

// Its row goes with the record, and nobody could try again what had only lost its answer.
const submit = async (project: string, id: Id) => {
  // The full record is fetched first because the submit sends content along, and that must be the
  // server's, not the row's.
  const answer = await equipmentDetail(project, id);
  await sendUnlessDone(
    () => equipmentEditSubmit(project, id, answer.data),
    async () => !!(await equipmentDetail(project, id)).data.committed,
  );
};

/**
 * Only a 404 proves that the record is gone. Another status, or an error without a response, gives
 * false.
 */
const isGone = (project: string, id: Id): Promise<boolean> =>
  equipmentDetail(project, id).then(
    () => false,
    (error: RequestError) => error.response?.status === 404,
  );

const remove = (project: string, id: Id) =>
  sendUnlessDone(
    () => equipmentDelete(project, id),
    () => isGone(project, id),
  );

/** Submits a draft from its row. */
export const submitData = (record: EquipmentRecord) => (dispatch: Dispatch) =>
  write(dispatch, record, submit, ['提交成功', '提交失败']);

export const deleteData = (record: EquipmentRecord) => (dispatch: Dispatch) =>
  write(dispatch, record, remove, ['删除成功', '删除失败']);
