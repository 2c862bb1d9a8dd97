/*
 * Checks that `tellOfEcho` shows its hint just when a modal view is on top, whatever else happened
 * before it.
 */
import { overlay } from './overlay';
import { tellOfEcho } from './refuseBlindTap';
import { Toast } from './Toast';

afterEach(() => {
  overlay.hideAll();
  Toast.hide();
});

const open = (modal: boolean) => overlay.show(null as never, { modal });

it.each([
  ['a page has opened', () => undefined, 0],
  ['a sheet has opened', () => open(false), 0],
  ['a question has come up', () => open(true), 1],
  ['the work of the first half is done', () => Toast.success('提交成功'), 0],
  ['the page is covered', () => Toast.loading('提交中...'), 0],
])('tells of the second half of a double tap when %s', (_, happen, times) => {
  happen();
  // `happen` comes first, so its own notices aren't counted; `mockClear` drops the calls of
  // earlier rows.
  const info = jest.spyOn(Toast, 'info').mockClear();
  tellOfEcho();
  expect(info).toHaveBeenCalledTimes(times);
});
