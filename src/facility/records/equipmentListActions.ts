import type { Dispatch } from 'redux';
import type { Id } from '@/core/billTypes';
import { storage } from '@/core/storage';
import { updateData } from '@/core/updateData';
import { describeFailure } from '@/forms/describeFailure';
import { Toast } from '@/framework/Toast';
import { equipmentDelete, equipmentDetail, equipmentEditSubmit } from '@/services/equipmentService';

const write = async (dispatch: Dispatch, work: Promise<unknown>, done: string, failed: string) => {
  Toast.loading();
  try {
    await work;
    Toast.info(done, 1);
  } catch (error) {
    Toast.info(await describeFailure(failed, error), 2);
  }
  // After a refusal too: somebody else may have changed the record.
  dispatch(updateData());
};

const submit = async (project: string, id: Id) => {
  const answer = await equipmentDetail(project, id);
  await equipmentEditSubmit(project, id, answer.data);
};

/** Submits a draft from its row. */
export const submitData = (id: Id) => (dispatch: Dispatch) =>
  write(dispatch, submit(storage.loadProject(), id), '提交成功', '提交失败');

export const deleteData = (id: Id) => (dispatch: Dispatch) =>
  write(dispatch, equipmentDelete(storage.loadProject(), id), '删除成功', '删除失败');
