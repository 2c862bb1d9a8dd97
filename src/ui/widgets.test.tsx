/*
 * Checks small widgets one at a time, by what they show and which callbacks they call. Most tests
 * render a widget, press or feed it and look at the screen. The upload and model notice tests also
 * steer what lies outside the widget: device events, the clock, the offline state and a mocked
 * service.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { StyleSheet, type ViewStyle } from 'react-native';
import { storage } from '@/core/storage';
import { deviceEvents } from '@/platform/deviceEvents';
import { isQualityModelUpdate } from '@/services/models/modelUpdates';
import { BarItems } from './bars/BarItems';
import { HeaderTitle } from './bars/HeaderTitle';
import { StatusActionButton } from './buttons/StatusActionButton';
import { TextInputNormal } from './inputs/TextInputNormal';
import { ModelUpdateNotice } from './offlineMode/ModelUpdateNotice';
import { UploadingView } from './pictures/UploadingView';
import { KLVListRow } from './rows/KLVListRow';
import { CircleProgressBar } from './states/CircleProgressBar';
import { type NoDataType, NoDataView } from './states/NoDataView';

// Without a factory jest mocks the module's functions, so the notice test decides what the update
// check answers.
jest.mock('@/services/models/modelUpdates');

// Done after each test, so a failure in the middle of the upload test can't leave the later ones
// with a stopped clock.
afterEach(() => jest.useRealTimers());

// The same text is passed in each case, but the first two kinds show a fixed one instead. Only the
// network error may answer a tap.
it.each<[NoDataType | undefined, string]>([
  ['TYPE_NO_DATA_MODEL', '暂无模型'],
  ['TYPE_NETWORK_ERROR', '网络不畅，请稍后重试'],
  ['TYPE_NO_DATA_ASYNC_ALL', '自己的'],
  [undefined, '自己的'],
])('NoDataView of kind %s says %s', (type, text) => {
  const onPress = jest.fn();
  render(<NoDataView type={type} text="自己的" onPress={onPress} />);
  screen.getByText(text);
  const button = screen.queryByRole('button');
  if (button) fireEvent.press(button);
  expect(onPress).toHaveBeenCalledTimes(type === 'TYPE_NETWORK_ERROR' ? 1 : 0);
});

it('the page of a record without a name has an empty title', () => {
  expect(() => render(<HeaderTitle>{null}</HeaderTitle>)).not.toThrow();
});

// A height in numbers gives half of it, so 40 becomes 20; without a height the radius is 15, and
// with a percentage 0. A radius in the style wins over the height.
it.each<[ViewStyle, number]>([
  [{ height: 40 }, 20],
  [{ backgroundColor: '#FFFFFF' }, 15],
  [{ height: '100%' }, 0],
  [{ height: 40, borderRadius: 4 }, 4],
])('StatusActionButton with %j has a radius of %i', (style, radius) => {
  render(<StatusActionButton text="整改" color="#000000" style={style} onClick={jest.fn()} />);
  expect(StyleSheet.flatten(screen.getByRole('button').props.style).borderRadius).toBe(radius);
});

// Nothing known yet offers the start and 5 of 10 the stop. At 10 of 10 the size is shown as cached
// and neither callback runs.
it.each([
  [undefined, undefined, 'start'],
  [5, 10, 'stop'],
  [10, 10, null],
])('CircleProgressBar at %s of %s offers to %s', (progress, totalNum, action) => {
  const called: string[] = [];
  render(
    <CircleProgressBar
      progress={progress}
      totalNum={totalNum}
      finishText="3 MB"
      startDownload={() => called.push('start')}
      stopDownload={() => called.push('stop')}
    />,
  );
  if (action) fireEvent.press(screen.getByRole('button'));
  else screen.getByText('3 MB 已缓存');
  expect(called).toEqual(action ? [action] : []);
});

it('UploadingView follows its own upload and goes 500 ms after the end', () => {
  jest.useFakeTimers();
  render(<UploadingView uploadKey="a" />);
  // Starts empty; the view puts its callbacks on this object when the event for its own key
  // arrives, and the test calls them as an upload would.
  const transfer: { onProgress?(sent: number, total: number): void; onFinish?(): void } = {};
  // Another upload's key must not bring up the bar.
  act(() => deviceEvents.emit('uploadProcessStart', 'b', {}));
  expect(screen.queryByRole('progressbar')).toBeNull();
  act(() => deviceEvents.emit('uploadProcessStart', 'a', transfer));
  act(() => transfer.onProgress?.(250, 1000));
  // 250 of 1000 bytes are 25 percent.
  expect(screen.getByRole('progressbar').props['aria-valuenow']).toBe(25);
  act(() => transfer.onFinish?.());
  // 499 ms and then 1 ms more pin the delay to exactly 500.
  act(() => jest.advanceTimersByTime(499));
  expect(screen.getByRole('progressbar').props['aria-valuenow']).toBe(100);
  act(() => jest.advanceTimersByTime(1));
  expect(screen.queryByRole('progressbar')).toBeNull();
});

it('the back button asks first where a page wants to be asked', () => {
  const dispatch = jest.fn();
  const navigation = { dispatch } as never;
  // Replaced by the callback that the bar hands to `needBack`; the page leaves only once that is
  // called with true.
  let answer: (isAllowed: boolean) => void = () => undefined;
  render(
    <BarItems
      navigation={navigation}
      needBack={done => {
        answer = done;
      }}
    />,
  );
  fireEvent.press(screen.getByLabelText('返回'));
  answer(false);
  expect(dispatch).not.toHaveBeenCalled();
  answer(true);
  expect(dispatch).toHaveBeenCalledTimes(1);
});

it('the return key reaches onChangeText as a line break', () => {
  const onChangeText = jest.fn();
  render(<TextInputNormal placeholder="账户名" onChangeText={onChangeText} />);
  // The field reports "abc" on return, and the listener gets it with the line break added.
  fireEvent(screen.getByPlaceholderText('账户名'), 'submitEditing', { nativeEvent: { text: 'abc' } });
  expect(onChangeText).toHaveBeenCalledWith('abc\n');
});

it('KLVListRow shows a detail element in place of a text, and no empty group', () => {
  render(
    <KLVListRow>
      <KLVListRow.Item title="材设" detail={<BarItems.TitleBarItem text="钢筋" />} />
    </KLVListRow>,
  );
  screen.getByText('钢筋');
  expect(render(<KLVListRow />).toJSON()).toBeNull();
});

it('ModelUpdateNotice shows once for each version, never offline', async () => {
  const notice = /模型有新版本发布了/;
  // Shows a fresh notice for a version and tells whether its text appears. The empty `act` lets
  // the mocked answer arrive and be rendered before the look at the screen.
  const open = async (versionId: number) => {
    jest.mocked(isQualityModelUpdate).mockResolvedValue({ isNeedUpdate: true, versionId });
    render(<ModelUpdateNotice />);
    await act(async () => undefined);
    return screen.queryByText(notice) !== null;
  };
  expect(await open(1)).toBe(true);
  fireEvent.press(screen.getByLabelText('关闭'));
  expect(screen.queryByText(notice)).toBeNull();
  // Version 1 has been shown, so a newly mounted notice stays silent.
  expect(await open(1)).toBe(false);
  storage.setOfflineState(false);
  expect(await open(2)).toBe(false);
  storage.setOfflineState(true);
  // The offline attempt must not count as shown, or version 2 would never be announced after the
  // return to online.
  expect(await open(2)).toBe(true);
});
