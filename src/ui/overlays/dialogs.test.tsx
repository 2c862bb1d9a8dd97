/*
 * Checks the alerts, the input dialog, the choice sheets and the filter pane through what a user
 * sees and taps. The tests open a dialog by its static method, which draws into the `OverlayHost`
 * mounted before each test, then press texts found on the screen. Time stands still unless a test
 * moves it, so the 400 ms between the closing of an alert or date sheet and its action can be
 * checked to the millisecond. Open overlays outlive a test, so they are hidden and pending timers
 * run out before the real clock returns.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import dayjs from 'dayjs';
import { Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { OverlayHost, overlay } from '@/framework/overlay';
import { ToastHost } from '@/framework/Toast';
import { pressBack } from '@/platform/hardwareBack.node';
import { isTapEcho } from '@/platform/tapEcho';
import { FilterPaneView } from '../filters/FilterPaneView';
import { ActionInputModal } from './ActionInputModal';
import { ActionModal } from './ActionModal';
import { KLVActionSheet } from './KLVActionSheet';
import { SelectActionSheet } from './SelectActionSheet';

/**
 * Timers that fire may set state; inside `act` React has drawn the result before the next line
 * looks at the screen.
 */
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));
const press = (text: string) => fireEvent.press(screen.getByText(text));
/**
 * `queryByText` answers null for a missing text, where the `getByText` of `press` throws.
 */
const isShown = (text: string) => screen.queryByText(text) !== null;

beforeEach(() => {
  // Must come before the rendering, or a timer that the hosts start there would run on the real
  // clock.
  jest.useFakeTimers();
  render(
    <>
      <OverlayHost />
      <ToastHost />
    </>,
  );
});

afterEach(() => {
  // Hiding comes first, as it may start timers itself; the 5 seconds then let them fire while the
  // clock is still the fake one.
  act(() => overlay.hideAll());
  pass(5000);
  jest.useRealTimers();
});

describe('alerts', () => {
  it('close at once and act 400 ms later, once', () => {
    const onPress = jest.fn();
    act(() => ActionModal.alertConfirm('是否确认删除？', '不可恢复哦！', {}, { text: '删除', onPress }));
    const button = screen.getByText('删除');
    fireEvent.press(button);
    expect(isShown('是否确认删除？')).toBe(false);
    // 399 ms is the last moment before the action, and the single millisecond further down makes
    // it 400.
    pass(399);
    expect(onPress).not.toHaveBeenCalled();
    // The page that it is about can't be left meanwhile.
    expect(pressBack()).toBe(true);
    pass(1);
    expect(onPress).toHaveBeenCalledTimes(1);
    expect(pressBack()).toBe(false);
  });

  // The last column is how often `onDismissed` must be called: once for each way that leaves the
  // question open, not at all for an answer.
  it.each([
    ['the back button', pressBack, 1],
    ['another one', () => ActionModal.alert('第二个', ''), 1],
    ['an answer', () => press('好'), 0],
  ])('tell when they were closed without an answer: by %s', (_, close, times) => {
    const onDismissed = jest.fn();
    act(() => ActionModal.alert('第一个', '', [{ text: '好' }], false, onDismissed));
    // `void` drops the answer of `close`, as `act` would look at a returned value for asynchronous
    // work.
    act(() => void close());
    pass(1000);
    expect(onDismissed).toHaveBeenCalledTimes(times);
  });

  it('replace the open one without running its actions, and leave an input dialog alone', () => {
    const onPress = jest.fn();
    act(() => {
      ActionInputModal.showConfirm('重命名');
      ActionModal.alert('第一个', '', [{ text: '好', onPress }]);
      // Takes the place of the first alert. The input dialog, opened before both, has to stay.
      ActionModal.alert('第二个', '');
    });
    expect(['重命名', '第一个', '第二个'].map(isShown)).toEqual([true, false, true]);
    // An alert that was given no buttons still offers this one.
    press('关闭');
    pass(1000);
    expect(onPress).not.toHaveBeenCalled();
    expect(['重命名', '第二个'].map(isShown)).toEqual([true, false]);
  });

  it('answer a thumb that has not seen the question yet', () => {
    const onPress = jest.fn();
    // Called for its effect, the answer is not used: it tells the module where and when a finger
    // came down.
    const touch = () => isTapEcho({ x: 100, y: 100, time: Date.now() });
    pass(60_000);
    touch();
    act(() => ActionModal.alertConfirm('是否确认删除？', '', {}, { text: '删除', onPress }));
    // At 460 ms the first tap is refused with a toast, and the question stays open. The tap
    // another 460 ms later counts, and its action runs after the usual 400 ms.
    pass(460);
    touch();
    press('删除');
    expect(['是否确认删除？', '页面刚有变化，请确认后再点一次'].map(isShown)).toEqual([true, true]);
    pass(460);
    touch();
    press('删除');
    pass(400);
    expect(onPress).toHaveBeenCalledTimes(1);
  });

  it('are closed by the back button, which then reaches the page again', () => {
    act(() => ActionModal.alertConfirm('是否确认退出当前页面？', ''));
    // True means that a dialog has taken the press. The false further down means that nobody did,
    // so that the page gets it.
    act(() => expect(pressBack()).toBe(true));
    expect(isShown('是否确认退出当前页面？')).toBe(false);
    expect(pressBack()).toBe(false);
  });
});

describe('the input dialog', () => {
  it('keeps blank texts, and hands over others as typed', () => {
    const onPress = jest.fn();
    act(() => ActionInputModal.showConfirm('新建文件夹', '', {}, { onPress }, '图纸'));
    const input = screen.getByDisplayValue('图纸');
    // Two spaces count as no text: confirming neither calls the action nor closes the dialog. ' 模型
    // ' has something in it and arrives with its spaces.
    fireEvent.changeText(input, '  ');
    press('确定');
    expect(onPress).not.toHaveBeenCalled();
    expect(isShown('新建文件夹')).toBe(true);
    fireEvent.changeText(input, ' 模型 ');
    press('确定');
    // No time has passed since the press: unlike an alert's, this action does not wait 400 ms.
    expect(onPress).toHaveBeenCalledWith(' 模型 ');
    expect(isShown('新建文件夹')).toBe(false);
  });

  it('may be asked again by its own action', () => {
    // Opens the same dialog from within the action of the first. Were the first closed after its
    // action had run, the new one could go with it.
    const askAgain = () => ActionInputModal.showConfirm('重命名', '', {}, {}, '图纸', '重命名失败!');
    act(() => ActionInputModal.showConfirm('重命名', '', {}, { onPress: askAgain }, '图纸'));
    press('确定');
    expect(isShown('重命名失败!')).toBe(true);
  });
});

describe('choice sheets', () => {
  const floors = ['一层', '二层', '三层'];

  it('open nothing without choices', () => {
    // Null stands for choices that are still loading, an empty list for none at all; each has a
    // message of its own.
    const ask = (items: string[] | null) =>
      act(() =>
        SelectActionSheet.showMultiSelect({ title: '楼层', items, equal: Object.is, getItemText: String }),
      );
    act(() => SelectActionSheet.show({ items: [], getItemText: String, onSelected: jest.fn() }));
    expect(isShown('暂无可选数据，请联系管理人员添加。')).toBe(true);
    ask(null);
    expect(isShown('加载中,请稍等')).toBe(true);
    ask([]);
    expect(isShown('暂无可选数据')).toBe(true);
    expect(screen.queryByRole('dialog')).toBeNull();
  });

  it('let a choice open the next sheet', () => {
    // Runs while the first sheet is being answered. The closing must hit that sheet alone, not the
    // one opened here.
    const onSelected = () => void KLVActionSheet.show(<Text>下一步</Text>);
    act(() => SelectActionSheet.show({ items: floors, selectedIndex: 0, getItemText: String, onSelected }));
    press('二层');
    expect(['二层', '下一步'].map(isShown)).toEqual([false, true]);
  });

  it.each([
    ['确定', ['三层', '一层']],
    ['取消', undefined],
  ])('answer several choices on "%s" with %j', (button, answer) => {
    // The cancel row expects undefined because `onOk` is not called, so there is no first call to
    // read.
    const onOk = jest.fn();
    const selected = ['一层', '三层'];
    act(() =>
      SelectActionSheet.showMultiSelect({
        title: '楼层',
        items: floors,
        selected,
        equal: Object.is,
        getItemText: String,
        onOk,
      }),
    );
    // Two taps take '一层' out and put it back at the end: 一层, 三层 becomes 三层, then 三层, 一层.
    press('一层');
    press('一层');
    press(button);
    expect(onOk.mock.calls[0]?.[0]).toEqual(answer);
    // The sheet works on a copy, so the caller's list keeps its order and content.
    expect(selected).toEqual(['一层', '三层']);
    expect(isShown('楼层')).toBe(false);
  });

  it('hand over a date 400 ms after closing, and none when dismissed', () => {
    const onOk = jest.fn();
    // Months count from 0, so this is 16 May 2024.
    const ask = () => act(() => SelectActionSheet.showDate({ value: new Date(2024, 4, 16), onOk }));
    ask();
    press('取消');
    ask();
    press('确定');
    pass(399);
    expect(onOk).not.toHaveBeenCalled();
    pass(1);
    // A single call in the list also proves that the sheet dismissed before has handed over
    // nothing.
    expect(onOk.mock.calls).toEqual([[new Date(2024, 4, 16)]]);
  });

  it('hand over a date before the next tap, which may send it', () => {
    const onOk = jest.fn();
    act(() => SelectActionSheet.showDate({ onOk }));
    press('确定');
    // A new touch makes the waiting answer arrive at once. When the 400 ms are over it must not
    // come a second time.
    isTapEcho({ x: 300, y: 780, time: Date.now() });
    expect(onOk).toHaveBeenCalledTimes(1);
    pass(400);
    expect(onOk).toHaveBeenCalledTimes(1);
  });

  // Each case lists turns as wheel and row, then the bounds and the expected answer. Rows count
  // from 0: without bounds row 24 of the years is 2024, row 1 of the months is February and row 29
  // of the days is the 30th. The day wished for outlives a shorter month: 31 May turned past June
  // gives 31 July. When rows go, `Wheel` takes over the new index, so a scroll to the last row
  // left is no choice. A `minDate` of 18:00 still lets 16:45 of that day pass.
  it.each([
    [
      'another year and back',
      [
        ['年', 25],
        ['年', 24],
      ],
      {},
      '2024-05-31 16:45',
    ],
    ['a month with fewer days', [['月', 1]], {}, '2024-02-29 16:45'],
    [
      'past a month with fewer days',
      [
        ['月', 5],
        ['月', 6],
      ],
      {},
      '2024-07-31 16:45',
    ],
    [
      'past months in which the last days go, so that the system scrolls to one that is left',
      [
        ['月', 3],
        ['日', 29],
        ['月', 1],
        ['日', 28],
        ['月', 4],
      ],
      {},
      '2024-05-31 16:45',
    ],
    [
      'the day of a month that the bounds have put there',
      [
        ['年', 0],
        ['日', 30],
      ],
      { minDate: new Date(2023, 11, 1) },
      '2023-12-31 16:45',
    ],
    ['before the first day allowed', [['日', 0]], { minDate: new Date(2024, 4, 16, 18) }, '2024-05-16 16:45'],
    ['after the last day allowed', [['月', 11]], { maxDate: new Date(2024, 5, 3) }, '2024-06-03 16:45'],
  ] as const)('keep the time of day and a day that exists: %s', (_name, turns, bounds, answer) => {
    const onOk = jest.fn();
    const value = new Date(2024, 4, 31, 16, 45);
    act(() => SelectActionSheet.showDate({ value, onOk, ...bounds }));
    for (const [wheel, row] of turns) {
      // `Wheel` divides the offset by its row height, which stays at `touchSize` here because
      // nothing reports a content size. Row 25 thus comes out as exactly 25.
      const y = row * AppTheme.touchSize;
      fireEvent.scroll(screen.getByLabelText(wheel), { nativeEvent: { contentOffset: { y } } });
    }
    press('确定');
    pass(400);
    expect(dayjs(onOk.mock.calls[0][0]).format('YYYY-MM-DD HH:mm')).toBe(answer);
  });

  it('answer the day that was tapped while its wheel is still on the way there', () => {
    const onOk = jest.fn();
    act(() => SelectActionSheet.showDate({ value: new Date(2024, 4, 31), onOk }));
    press('29日');
    // 29.4 rounds to row 29, the 30th, while the tapped 29th is row 28. The wheel passes over it
    // because it still glides.
    fireEvent.scroll(screen.getByLabelText('日'), {
      nativeEvent: { contentOffset: { y: 29.4 * AppTheme.touchSize } },
    });
    press('确定');
    pass(400);
    expect(dayjs(onOk.mock.calls[0][0]).date()).toBe(29);
  });
});

describe('the filter pane', () => {
  // Built anew on each call, so that a filter can be compared with an untouched one.
  const makeFilter = () => ({
    hasChange: false,
    groups: [
      {
        name: '单据状态',
        items: [
          { name: '待整改', selected: false },
          { name: '隐藏', hide: true },
        ],
      },
    ],
  });
  // Changes the item in place. The caller's filter stays as it was just because the pane hands
  // this function a copy.
  const flip = <Group,>(group: Group, item: { selected?: boolean }) => {
    item.selected = !item.selected;
    return group;
  };

  it('answers the edited filter when confirmed, and nothing when dismissed', () => {
    const filter = makeFilter();
    const onEnd = jest.fn();
    const choose = () => {
      act(() => FilterPaneView.showFilterRight(filter, onEnd, flip));
      expect(isShown('隐藏')).toBe(false);
      press('待整改');
    };
    choose();
    act(() => void pressBack());
    expect(onEnd).toHaveBeenLastCalledWith(undefined);
    expect(filter).toEqual(makeFilter());
    choose();
    press('确定');
    expect(onEnd.mock.lastCall[0].groups[0].items[0].selected).toBe(true);
    // Starts from the unselected filter again, so the tap selects the item and the reset has
    // something to undo.
    choose();
    press('重置');
    press('确定');
    expect(onEnd.mock.lastCall[0].groups[0].items[0].selected).toBe(false);
  });
});

it.each([
  [
    'a question',
    (act: () => void) => ActionModal.alertConfirm('删除？', '', {}, { text: '好', onPress: act }),
  ],
  [
    'an input',
    (act: () => void) => ActionInputModal.showConfirm('命名', '', {}, { text: '好', onPress: act }, '图'),
  ],
  [
    'a choice',
    (onSelected: () => void) => SelectActionSheet.show({ items: ['好'], getItemText: String, onSelected }),
  ],
  [
    'several choices',
    (onOk: () => void) =>
      SelectActionSheet.showMultiSelect({
        title: '楼层',
        items: ['一层'],
        equal: Object.is,
        getItemText: () => '一层',
        onOk,
      }),
  ],
])('%s acts once when its button is tapped twice', (_, open) => {
  const onPress = jest.fn();
  act(() => open(onPress));
  // Matches the confirming button of all four dialogs; the anchors keep longer texts out.
  const button = screen.getByText(/^(好|确定)$/);
  // Both presses share one `act`, so nothing is drawn between them and the second still finds a
  // button that is about to go.
  act(() => {
    fireEvent.press(button);
    fireEvent.press(button);
  });
  pass(1000);
  expect(onPress).toHaveBeenCalledTimes(1);
});
