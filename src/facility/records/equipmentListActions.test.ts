/*
 * Runs the submit and delete actions of a list row against a test server and checks what the user
 * is told. The toast is mocked and `dispatch` is a bare mock, so each action is called as a thunk
 * by hand. Faults set on the server stand for lost requests and lost answers, and the stored
 * record is read back where its content matters.
 */
import { Toast } from '@/framework/Toast';
import { equipmentDetail, searchEquipmentData } from '@/services/equipmentService';
import { freshServer } from '../../../server/testServer';
import { deleteData, submitData } from './equipmentListActions';

const server = freshServer('supervisor');
const info = jest.spyOn(Toast, 'info').mockReturnValue();
const dispatch = jest.fn();

const findDraft = async () => {
  const { data } = await searchEquipmentData(1001, '砌块', 0, 3);
  return data.content[0].id ?? '';
};

beforeEach(() => jest.clearAllMocks());

it('submits a draft as it is', async () => {
  const id = await findDraft();
  const { data: draft } = await equipmentDetail(1001, id);
  await submitData({ id })(dispatch);
  expect(info.mock.calls).toEqual([['提交成功', 1]]);
  const { data } = await equipmentDetail(1001, id);
  // Submitting from the row must change nothing but `committed` and the update time.
  expect(data).toEqual({ ...draft, committed: true, updateTime: expect.any(Number) });
  expect(dispatch).toHaveBeenCalledTimes(1);
});

it.each<[string, typeof submitData, string, string]>([
  ['submits', submitData, 'PUT', '提交'],
  ['deletes', deleteData, 'DELETE', '删除'],
])('%s a draft, and says so also when only the answer got lost', async (_name, act, method, word) => {
  const id = await findDraft();
  // With `afterStore` false the write is lost; with true it is stored and only the answer becomes
  // a 502.
  const lose = (afterStore: boolean) =>
    server.control('faults', { method, path: '/', afterStore, status: 502, times: 1 });
  await lose(false);
  await act({ id })(dispatch);
  expect(info).toHaveBeenLastCalledWith(`${word}失败`, 2);
  await lose(true);
  // A new object again, so this counts as another row and the action really asks the server.
  await act({ id })(dispatch);
  expect(info).toHaveBeenLastCalledWith(`${word}成功`, 1);
});

it('deletes what is gone already, and tells why a submitted record stays', async () => {
  const id = await findDraft();
  // The second round finds no record and must still report success.
  for (const _try of [1, 2]) {
    await deleteData({ id })(dispatch);
    expect(info).toHaveBeenLastCalledWith('删除成功', 1);
  }
  await deleteData({ id: 9001 })(dispatch);
  expect(info).toHaveBeenLastCalledWith('删除失败：已提交的单据不允许编辑', 2);
});

it('submits once for two taps on a row, and asks the server again when the list names the record anew', async () => {
  // Both taps share this one object, by which the second is recognised and answered without a
  // write.
  const row = { id: await findDraft() };
  await submitData(row)(dispatch);
  await submitData(row)(dispatch);
  expect(info.mock.calls).toEqual([['提交成功', 1], ['已完成，列表更新后可见']]);
  await submitData({ ...row })(dispatch);
  expect(info).toHaveBeenLastCalledWith('提交失败：已提交的单据不允许编辑', 2);
});
