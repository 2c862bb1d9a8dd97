/*
 * Puts one small upload on a mobile connection and follows the question about mobile data that
 * comes of it. The tests check that an answer settles the matter and that a question closed by
 * other means returns. `connectKit` has to run before any task does, because it hands `FileTask`
 * the dialog to ask with.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { OverlayHost, overlay } from '@/framework/overlay';
import { setNetworkState } from '@/platform/network.node';
import { FileTask } from '@/services/transfer/FileTask';
import { FileTaskItem, TASK_ITEM_STATUS } from '@/services/transfer/FileTaskItem';
import { connectKit } from './connectKit';

/**
 * The async form lets promises settle between timers, and `act` lets React draw what they have
 * changed.
 */
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const isAsked = () => screen.queryByText('流量提醒') !== null;

beforeAll(connectKit);
beforeEach(async () => {
  jest.useFakeTimers();
  setNetworkState({ type: 'cellular', isConnected: true });
  render(<OverlayHost />);
  const photo = { name: 'photo.jpg', file: new Blob(['photo']), taskState: TASK_ITEM_STATUS.waiting };
  FileTask.addUploadTask(new FileTaskItem(photo));
  await act(() => FileTask.runTask());
});
afterEach(() => {
  FileTask.clearAll();
  FileTask.clearInstance();
  jest.useRealTimers();
});

it.each([100, 700, 5000])('asks once about mobile data, answered after %i ms', async ms => {
  await pass(ms);
  fireEvent.press(screen.getByText('取消上传'));
  // The action follows when the dialog has gone.
  await pass(399);
  expect([isAsked(), FileTask.loadTaskList().length]).toEqual([false, 1]);
  // Well past the second after which `askAgain` looks, so a needless second question would show up
  // here.
  await pass(5000);
  expect([isAsked(), FileTask.loadTaskList()]).toEqual([false, []]);
});

it('asks again when something else has closed the question', async () => {
  act(() => overlay.hideAll());
  expect(isAsked()).toBe(false);
  await pass(5000);
  expect(isAsked()).toBe(true);
});
