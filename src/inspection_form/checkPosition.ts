/*
 * Builds the thunks that add, edit and delete an inspection form. Adding and editing share `save`,
 * which checks the two fields before it hands the request to `write`; deleting goes to `write`
 * directly. The callbacks of the page run after the success message.
 */
import type { Dispatch } from 'redux';
import type { Attempt } from '@/bills/Attempt';
import { write } from '@/bills/write';
import type { Id } from '@/core/billTypes';
import type { InspectionFormBody } from '@/core/inspectionFormTypes';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import {
  addInspectionForm,
  deleteInspectionForm,
  editInspectionForm,
} from '@/services/inspectionFormService';

export type CheckPosition = Pick<InspectionFormBody, 'building' | 'position'>;

/** What has to be filled in before the position can be saved; nothing when it is complete. */
export const findMissing = ({ building, position }: CheckPosition): string => {
  // With both empty the text is '请先填写单体信息及部位信息'; with only the position empty it is '请先填写部位信息'. A
  // space counts as filled in.
  const missing = [...(building ? [] : ['单体信息']), ...(position ? [] : ['部位信息'])];
  return missing.length > 0 ? `请先填写${missing.join('及')}` : '';
};

type Thunk = (dispatch: Dispatch) => Promise<void>;

const save =
  (position: CheckPosition, send: () => Promise<unknown>, onSaved: () => void): Thunk =>
  async dispatch => {
    const fault = findMissing(position);
    // Returns before `write`, so nothing is sent and `onSaved` doesn't run.
    if (fault) return Toast.info(fault);
    const onDone = () => {
      Toast.info('保存成功', 1.5);
      onSaved();
    };
    await write({ send, failure: '保存失败', onDone })(dispatch);
  };

/**
 * The key is asked for inside `send`, from the same form that is sent.
 */
export const addData = (form: InspectionFormBody, attempt: Attempt, onSaved: () => void): Thunk =>
  save(form, () => addInspectionForm(storage.loadProject(), form, attempt.keyFor(form)), onSaved);

export const editData = (id: Id, position: CheckPosition, onSaved: () => void): Thunk =>
  save(position, () => editInspectionForm(storage.loadProject(), id, position), onSaved);

export const deleteData = (id: Id, onDeleted: () => void): Thunk =>
  write({
    send: () => deleteInspectionForm(storage.loadProject(), id),
    failure: '删除失败',
    onDone: () => {
      Toast.info('删除成功', 1.5);
      onDeleted();
    },
  });
