/*
 * Renders `ToastHost` under fake timers and checks what `Toast` shows, for how long and with which
 * mark, when a tap after it counts as blind, and that news waits for a covering notice to end.
 */
import { act, render, screen } from '@testing-library/react-native';
import { isBlindTap, isTapEcho } from '@/platform/tapEcho';
import { Toast, ToastHost } from './Toast';

beforeEach(() => {
  jest.useFakeTimers();
  render(<ToastHost />);
});

// Messages outlive the host, so each test has to take its own away.
afterEach(() => {
  act(() => Toast.hide());
  jest.useRealTimers();
});

it('shows what was said before it stood', () => {
  screen.unmount();
  Toast.info('请重新打开原表单');
  render(<ToastHost />);
  screen.getByText('请重新打开原表单');
});

const LONG = '您还未选择标段、现场描述、质检项目、单体!';

// A character counts 0.15 seconds: the 21 of `LONG` stay 3.15 seconds although 1 was asked for,
// while 4 would need only 0.6 and stay the full second. A masked text keeps to the time asked for.
it.each([
  ['a short one', '保存成功', 1, false, 1],
  ['a long one', LONG, 1, false, LONG.length * 0.15],
  ['one that holds up the user', LONG, 1, true, 1],
])('%s stays as long as it takes to read', (_, text, seconds, isMasked, expected) => {
  act(() => Toast.info(text, seconds, undefined, isMasked));
  act(() => jest.advanceTimersByTime(expected * 1000 - 1));
  screen.getByText(text);
  act(() => jest.advanceTimersByTime(1));
  expect(screen.queryByText(text)).toBeNull();
});

// Each text goes through `Toast.info`, so the mark follows from the words and not from the method.
it.each([
  ['提交成功', '✓'],
  ['已恢复上次未保存的数据', '✓'],
  ['有单据同步失败，请查看离线管理', '✕'],
  ['暂无可选数据', null],
])('"%s" carries the mark %s', (text, mark) => {
  act(() => Toast.info(text));
  const marks = screen.queryAllByText(/[✓✕]/, { includeHiddenElements: true });
  expect(marks.map(({ props }) => props.children)).toEqual(mark ? [mark] : []);
});

it.each([
  ['what has failed can be tried again at once', '提交失败', false],
  ['what is done may have put something else under the finger', '提交成功', true],
])('%s', (_, outcome, expected) => {
  const touch = () => isTapEcho({ x: 100, y: 100, time: Date.now() });
  jest.advanceTimersByTime(60_000);
  touch();
  act(() => Toast.loading('提交中...'));
  jest.advanceTimersByTime(300);
  act(() => Toast.info(outcome));
  // The second touch hits the same spot 400 ms after the outcome appeared; the two cases differ
  // only in its words.
  jest.advanceTimersByTime(400);
  touch();
  expect(isBlindTap()).toBe(expected);
});

it('keeps a page covered until its work is over, and tells the news afterwards', () => {
  const [news, outcome] = ['2张单据已同步', '提交成功'];
  act(() => Toast.loading('提交中...'));
  act(() => Toast.whenUncovered(() => Toast.success(news)));
  screen.getByText('提交中...');
  // Hiding uncovers the page, but the outcome told in the same go comes first. It is still there
  // after 999 ms, and the news follows once its second is over.
  act(() => {
    Toast.hide();
    Toast.success(outcome, 1);
  });
  act(() => jest.advanceTimersByTime(999));
  screen.getByText(outcome);
  act(() => jest.advanceTimersByTime(2));
  screen.getByText(news);
});
