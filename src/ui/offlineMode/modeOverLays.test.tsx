import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { Navigation } from '@/core/Navigation';
import { openInput } from '@/core/openInput';
import { storage } from '@/core/storage';
import { OverlayHost, overlay } from '@/framework/overlay';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { setNetworkState } from '@/platform/network.node';
import { connectKit } from '../connectKit';
import { ToOfflineOverLay, ToOnlineOverLay } from './modeOverLays';

const TO_OFFLINE = '离线模式';
const TO_ONLINE = '恢复网络模式';
const FORM = {};
const dispatch = jest.fn();

const openedPages = () =>
  dispatch.mock.calls.map(([action]) => action.payload.routes.map(({ name }: { name: string }) => name));

/** What the app offers now: the text of a button, or nothing. */
const offer = async (isConnected: boolean) => {
  setNetworkState({ type: isConnected ? 'wifi' : 'none', isConnected });
  await act(() => NetWorkUtil.showOverlay(false));
  return [TO_OFFLINE, TO_ONLINE].find(text => screen.queryByText(text)) ?? null;
};

const start = (isOnline: boolean, page: string, token = 'T') => {
  storage.currentRouteName = page;
  storage.saveLoginToken(token, '7');
  OfflineStateUtil.setUserName('supervisor');
  storage.saveTenant(501);
  storage.saveProject(1001, '滨江一期');
  storage.setOfflineState(isOnline);
  NetWorkUtil.setShow();
};

beforeAll(connectKit);

beforeEach(() => {
  jest.useFakeTimers();
  storage.setRootNavigation({ dispatch } as Partial<Navigation> as Navigation);
  render(<OverlayHost />);
});

afterEach(() => {
  openInput.delete(FORM);
  act(() => overlay.hideAll());
  act(() => jest.runAllTimers());
  jest.useRealTimers();
  dispatch.mockClear();
});

it('suggests the offline mode once, and takes it back when the network returns', async () => {
  start(true, 'HomePage');
  expect(await offer(true)).toBeNull();
  expect(await offer(false)).toBe(TO_OFFLINE);
  expect(await offer(true)).toBeNull();
  expect(await offer(false)).toBeNull();
});

it('leaves the offer to go online where it is when the network goes again for a moment', async () => {
  start(false, 'HomePage');
  expect([await offer(true), await offer(false), await offer(true)]).toEqual(Array(3).fill(TO_ONLINE));
});

it.each([
  ['HomePage', TO_ONLINE],
  ['LoginPage', null],
  ['', null],
])('suggests the online mode on page "%s": %s', async (page, text) => {
  start(false, page);
  expect(await offer(true)).toBe(text);
});

it.each([
  [true, 'a list', [['HomePage']]],
  [true, 'a form with input', []],
  [true, 'the empty NewPage', []],
  [true, 'the choice of another project', []],
  [false, 'a list', [['HomePage']]],
  [false, 'the enterprise portal', [['EnterpriseHomePage']]],
  [false, 'a form with input', []],
])('changes the mode (online before: %s) on %s and opens %j', async (isOnline, page, pages) => {
  start(isOnline, page.split(' ').at(-1) as string);
  storage.savePortalType(page === 'the enterprise portal' ? storage.enterprise : '');
  storage.saveProjectRecent({ id: 1001, name: '滨江一期' });
  if (page.startsWith('the choice')) storage.saveProject('0', '');
  if (page.startsWith('a form')) openInput.add(FORM);
  fireEvent.press(screen.getByText((await offer(!isOnline)) ?? 'nothing was offered'));
  expect(OfflineStateUtil.isOnLine()).toBe(!isOnline);
  expect(openedPages()).toEqual(pages);
  const other = isOnline ? ToOnlineOverLay : ToOfflineOverLay;
  expect(other.isShow()).toBe(false);
  act(() => jest.advanceTimersByTime(2000));
  expect(other.isShow()).toBe(true);
});

it('offers no offline mode to a user who has not opened any project on this phone', async () => {
  start(true, 'ChoosePage');
  storage.saveLoginToken('T', '8');
  expect(await offer(false)).toBeNull();
  storage.saveProjectRecent({ id: 1001, name: '滨江一期' });
  expect(await offer(false)).toBe(TO_OFFLINE);
});

it('offers no offline mode in the enterprise portal, where nothing works without the server', async () => {
  start(true, 'EnterpriseHomePage');
  storage.savePortalType(storage.enterprise);
  expect(await offer(false)).toBeNull();
  storage.savePortalType('');
  expect(await offer(false)).toBe(TO_OFFLINE);
});

it('leaves the user on the form that could not be sent', async () => {
  start(true, 'SafetySubmitPage');
  act(() => NetWorkUtil.suggestOffline());
  fireEvent.press(screen.getByText(TO_OFFLINE));
  expect([OfflineStateUtil.isOnLine(), openedPages()]).toEqual([false, []]);
});

it('ends on the login page when the way back online is refused', async () => {
  start(false, 'QualityListPage', '');
  await offer(true);
  fireEvent.press(screen.getByText(TO_ONLINE));
  expect(openedPages()).toEqual([['LoginPage']]);
});
