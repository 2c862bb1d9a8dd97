/*
 * Plays through when the app offers to go offline or back online, against a real test server whose
 * faults stand for the state of the line. `start` sets mode, page and account; `offer` sets the
 * line, lets the app look once and reads which button is on the screen. Storage, suggestion flags
 * and network state outlive a single case, so `afterEach` has to settle them before the next one.
 * Waits of seconds and hours pass on a fake clock.
 */
import { NavigationContext, type NavigationProp, type ParamListBase } from '@react-navigation/native';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { requestJSON } from '@/core/http';
import type { Navigation } from '@/core/Navigation';
import { openInput } from '@/core/openInput';
import { storage } from '@/core/storage';
import { OverlayHost, overlay } from '@/framework/overlay';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { setNetworkState } from '@/platform/network.node';
import { UserProjectStore } from '@/services/UserProjectStore';
import { sharedServer } from '../../../server/testServer';
import { connectKit } from '../connectKit';
import { RetryBar } from '../lists/listParts';
import { NoDataView } from '../states/NoDataView';
import { ToOfflineOverLay, ToOnlineOverLay } from './modeOverLays';

const TO_OFFLINE = '离线模式';
const TO_ONLINE = '恢复网络模式';
const FORM = {};
const dispatch = jest.fn();
/** Below the page that is open. */
let formBelow = '';
/**
 * Reads both names at the time of the call, so a case changes the page just by assigning
 * `formBelow` or `storage.currentRouteName`.
 */
const getState = () => ({
  key: '',
  routes: [formBelow, storage.currentRouteName].map(name => ({ key: name, name })),
});
const server = sharedServer();

const openedPages = () =>
  dispatch.mock.calls.map(([action]) => action.payload.routes.map(({ name }: { name: string }) => name));

/** On a dead line the phone counts as connected, and nothing gets through, or not as far as the server. */
type Line = 'good' | 'thin' | 'dead' | 'away' | 'none';
/**
 * With `times: 1` a single request fails and the next one gets through; the other two faults last
 * until they are cleared. 'good' and 'none' have no entry, as they need no fault.
 */
const FAULTS = {
  thin: { path: '/', status: 503, times: 1 },
  dead: { path: '/', drop: true },
  away: { path: '/', status: 503 },
};

const setLine = async (line: Line) => {
  // Old faults go first, so that lines do not add up. For 'none' only the phone's own state
  // changes; the server would still answer.
  await server.control('faults', []);
  if (line in FAULTS) await server.control('faults', FAULTS[line as keyof typeof FAULTS]);
  setNetworkState({ type: line === 'none' ? 'none' : 'wifi', isConnected: line !== 'none' });
};

/**
 * Gives the first of the two texts that is on the screen, or null.
 */
const readOffer = () => [TO_OFFLINE, TO_ONLINE].find(text => screen.queryByText(text)) ?? null;

/** What the app offers now: the text of a button, or nothing. */
const offer = async (line: Line) => {
  await setLine(line);
  await act(() => NetWorkUtil.showOverlay(false));
  return readOffer();
};

const close = () => fireEvent.press(screen.getByLabelText('关闭'));

const start = (isOnline: boolean, page: string, token = 'T') => {
  storage.currentRouteName = page;
  storage.saveLoginToken(token, '7');
  OfflineStateUtil.setUserName('supervisor');
  storage.saveTenant(501);
  storage.saveProject(1001, '滨江一期');
  // True stands for online here, whatever the method's name suggests: `start(true, …)` begins in
  // online mode.
  storage.setOfflineState(isOnline);
  NetWorkUtil.setShow();
};

beforeAll(connectKit);

beforeEach(() => {
  // The server is a real one.
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate'] });
  // Only `dispatch` and `getState` exist on this navigation; code that calls anything else on it
  // fails.
  storage.setRootNavigation({ dispatch, getState } as Partial<Navigation> as Navigation);
  render(<OverlayHost />);
});

afterEach(async () => {
  openInput.delete(FORM);
  formBelow = '';
  // After a dead line the app would look again.
  storage.setOfflineState(true);
  // The line has to be good before the last look, or that look could leave a new offer or a
  // repeated check behind.
  await setLine('good');
  await NetWorkUtil.showOverlay(false);
  act(() => overlay.hideAll());
  // Comes after `hideAll`, because a suggestion closed that way starts a timer of its own, and
  // before the real timers return, because a pending `mute` would otherwise never set its flag
  // again and the next case would start with it down.
  act(() => jest.runAllTimers());
  jest.useRealTimers();
  dispatch.mockClear();
});

it('suggests the offline mode once, and takes it back when the network returns', async () => {
  start(true, 'HomePage');
  expect(await offer('good')).toBeNull();
  expect(await offer('none')).toBe(TO_OFFLINE);
  // The phone has found something, but nothing gets through.
  expect(await offer('dead')).toBe(TO_OFFLINE);
  expect(await offer('good')).toBeNull();
  // An offer of offline mode that was taken back does not return at the next loss of signal,
  // unlike the way back online, which does.
  expect(await offer('none')).toBeNull();
});

it('takes no line for a dead one because a single answer got lost', async () => {
  start(true, 'HomePage');
  expect(await offer('none')).toBe(TO_OFFLINE);
  // Only the first request fails, so the offer has to go as soon as another one gets through.
  expect(await offer('thin')).toBeNull();
});

it('blames no signal for a server that is away, and offers a form another place for its work', async () => {
  start(true, 'HomePage');
  expect(await offer('none')).toBe(TO_OFFLINE);
  expect(await offer('away')).toBeNull();
  storage.currentRouteName = 'SafetySubmitPage';
  // From a form the failing server does lead to an offer, with a title of its own; on the home
  // page the same line gave none.
  await act(async () => NetWorkUtil.suggestAgain());
  expect(await screen.findByText('服务器暂时无法访问，建议您进入离线模式！')).toBeTruthy();
  // It stands as long as that is so.
  expect(await offer('away')).toBe(TO_OFFLINE);
  expect(await offer('good')).toBeNull();
});

it('tells whatever waits for the server once it is back, whoever has asked', async () => {
  start(true, 'HomePage');
  await offer('none');
  const refresh = jest.fn();
  const stop = deviceEvents.on('mainRefresh', refresh);
  for (const line of ['away', 'good', 'good'] as const) await offer(line);
  stop();
  // Three looks, one event: neither the server that is still away nor the second good look may add
  // another.
  expect(refresh).toHaveBeenCalledTimes(1);
});

/** A form's user is told that it could not be sent. */
const sendInVain = async () => {
  await requestJSON('/safety').catch(() => undefined);
  NetWorkUtil.noteTry();
  await act(async () => NetWorkUtil.suggestAgain());
};

it('lets a form be kept whose own server is away, though others answer', async () => {
  start(true, 'SafetySubmitPage');
  // Only paths of the form's own service fail; the look itself gets its answers, so the line
  // counts as good.
  await server.control('faults', { path: '/safety', status: 503, body: '<html>' });
  await sendInVain();
  await act(() => NetWorkUtil.showOverlay(false));
  // After one failed try the next look leaves no offer; after the second try below, the offer
  // outlasts the look and goes only when the user has left the form.
  expect(readOffer()).toBeNull();
  await sendInVain();
  expect(await screen.findByText(TO_OFFLINE)).toBeTruthy();
  // It stands as long as its user is there.
  await act(() => NetWorkUtil.showOverlay(false));
  expect(readOffer()).toBe(TO_OFFLINE);
  storage.currentRouteName = 'HomePage';
  await act(() => NetWorkUtil.showOverlay(false));
  expect(readOffer()).toBeNull();
});

it('keeps an offer over a form when a gateway answers where nobody did', async () => {
  start(true, 'SafetySubmitPage');
  await setLine('dead');
  await sendInVain();
  expect(await screen.findByText(TO_OFFLINE)).toBeTruthy();
  expect(await offer('away')).toBe(TO_OFFLINE);
  expect(await offer('good')).toBeNull();
});

it('leaves an open offer where it is', async () => {
  start(true, 'HomePage');
  expect(await offer('none')).toBe(TO_OFFLINE);
  const button = screen.getByText(TO_OFFLINE);
  // Sets the flag while the sheet is open. The next `show` then passes its first check, takes the
  // flag down and returns because the sheet is there. So the button stays the same element, and
  // after `close` there is no flag left for another offer.
  NetWorkUtil.setShow();
  expect(await offer('none')).toBe(TO_OFFLINE);
  expect(screen.getByText(TO_OFFLINE)).toBe(button);
  close();
  expect(await offer('none')).toBeNull();
});

it.each(['none', 'dead', 'away'] as const)(
  'offers the way back only while the line is not "%s"',
  async line => {
    start(false, 'HomePage');
    // The entries are awaited from left to right, so these are three looks in a row. Taking a
    // suggestion back sets its flag again, which is what lets the third look show it.
    const offers = [await offer('good'), await offer(line), await offer('good')];
    expect(offers).toEqual([TO_ONLINE, null, TO_ONLINE]);
  },
);

it('offers the way back once more when a message has taken the offer away', async () => {
  start(false, 'HomePage');
  expect(await offer('good')).toBe(TO_ONLINE);
  act(() => overlay.hideAll());
  expect(readOffer()).toBeNull();
  // Matches the 2000 ms after which `onClosed` has the app look again. The look then waits for the
  // server, hence `findByText` below.
  await act(() => jest.advanceTimersByTimeAsync(2000));
  expect(await screen.findByText(TO_ONLINE)).toBeTruthy();
});

it('asks again whoever closed the offer hours ago and comes back to the app', async () => {
  start(false, 'HomePage');
  expect(await offer('good')).toBe(TO_ONLINE);
  close();
  await act(async () => NetWorkUtil.comeBack());
  expect(await offer('good')).toBeNull();
  // Moves the clock 5 hours on without running any timers, so only the time that has passed can
  // make `comeBack` ask again.
  jest.setSystemTime(Date.now() + 5 * 60 * 60_000);
  await act(async () => NetWorkUtil.comeBack());
  expect(await screen.findByText(TO_ONLINE)).toBeTruthy();
});

it('has data renewed for whoever comes back hours later, though his network has never changed', async () => {
  start(true, 'HomePage');
  await offer('good');
  const refresh = jest.fn();
  const stop = deviceEvents.on('mainRefresh', refresh);
  // The steps add up: the clock stands at 1 hour, then at 6, so the second return comes 5 hours
  // after the first. One hour brings no refresh, five bring one.
  for (const hours of [1, 5]) {
    jest.setSystemTime(Date.now() + hours * 60 * 60_000);
    await act(async () => NetWorkUtil.comeBack());
    await offer('good');
    expect(refresh).toHaveBeenCalledTimes(hours > 4 ? 1 : 0);
  }
  stop();
});

it.each([
  ['HomePage', TO_ONLINE],
  ['LoginPage', null],
  ['', null],
])('suggests the online mode on page "%s": %s', async (page, text) => {
  start(false, page);
  expect(await offer('good')).toBe(text);
});

it.each([
  [true, 'a list', [['HomePage']]],
  [true, 'the filled NewPage', []],
  [true, 'the empty NewPage', []],
  [true, 'the choice of another project', []],
  [false, 'a list', [['HomePage']]],
  [false, 'the enterprise portal', [['EnterpriseHomePage']]],
  [false, 'the empty NewPage', []],
])('changes the mode (online before: %s) on %s and opens %j', async (isOnline, page, pages) => {
  // The last word serves as the route name: 'the filled NewPage' gives 'NewPage', while 'a list'
  // gives 'list', which is no form and so leads to the home page.
  start(isOnline, page.split(' ').at(-1) as string);
  storage.savePortalType(page === 'the enterprise portal' ? storage.enterprise : '');
  storage.saveProjectRecent({ id: 1001, name: '滨江一期' });
  // Has to follow `start`, which chose a project. Without a chosen one `accept` changes the mode
  // but returns before it would open a page.
  if (page.startsWith('the choice')) storage.saveProject('0', '');
  if (page.startsWith('the filled')) openInput.add(FORM);
  // If there is no offer, the fallback text makes `getByText` fail with a message that says so.
  fireEvent.press(screen.getByText((await offer(isOnline ? 'none' : 'good')) ?? 'nothing was offered'));
  expect(OfflineStateUtil.isOnLine()).toBe(!isOnline);
  expect(openedPages()).toEqual(pages);
  const other = isOnline ? ToOnlineOverLay : ToOfflineOverLay;
  // `accept` pauses the other suggestion: its flag is down right after the press and up again once
  // 2000 ms have passed.
  expect(other.isShow()).toBe(false);
  act(() => jest.advanceTimersByTime(2000));
  expect(other.isShow()).toBe(true);
});

it('offers no offline mode to a user who has not opened any project on this phone', async () => {
  start(true, 'ChoosePage');
  // Account '8' occurs in this case alone, so no other case has stored a recent project for it.
  storage.saveLoginToken('T', '8');
  expect(await offer('none')).toBeNull();
  storage.saveProjectRecent({ id: 1001, name: '滨江一期' });
  expect(await offer('none')).toBe(TO_OFFLINE);
});

it('offers no offline mode in the enterprise portal, where nothing works without the server', async () => {
  start(true, 'EnterpriseHomePage');
  storage.savePortalType(storage.enterprise);
  expect(await offer('none')).toBeNull();
  storage.savePortalType('');
  expect(await offer('none')).toBe(TO_OFFLINE);
});

/** A request whose answer got lost; from then on the app wonders. */
const loseAnswer = () => requestJSON('/account/info', { slient: true }).catch(() => null);

it('leaves the user on the form that could not be sent', async () => {
  start(true, 'SafetySubmitPage');
  await setLine('dead');
  await loseAnswer();
  NetWorkUtil.suggestAgain();
  fireEvent.press(await screen.findByText(TO_OFFLINE));
  // The mode has changed, yet no page was opened: an offer made over a form sets `isOverForm`, and
  // `accept` then stays where it is.
  expect([OfflineStateUtil.isOnLine(), openedPages()]).toEqual([false, []]);
});

it('offers the other mode each time in one run', async () => {
  start(true, 'HomePage');
  // Two rounds of 'none' and 'good', four offers in all, each accepted.
  for (const [line, text] of [...Array(2)].flatMap(() => [
    ['none', TO_OFFLINE] as const,
    ['good', TO_ONLINE] as const,
  ])) {
    expect(await offer(line)).toBe(text);
    fireEvent.press(screen.getByText(text));
    // Each press mutes the opposite suggestion for 2000 ms; without this step the next round would
    // find its flag down.
    await act(() => jest.advanceTimersByTimeAsync(2000));
  }
});

it('does not ask whoever has just gone offline on a good line to come back, however late the answer is', async () => {
  start(true, 'OfflineManagePage');
  await setLine('good');
  // Holds the answer back for longer than the mute lasts, so that the flag is up again when the
  // look ends.
  await server.control('faults', { path: '/account/info', delayMs: 60_000 });
  OfflineStateUtil.toOffLine();
  ToOnlineOverLay.mute();
  const look = NetWorkUtil.showOverlay();
  await act(() => jest.advanceTimersByTimeAsync(2000));
  // Lifted before the look is awaited, which would otherwise hang on the delayed answer.
  await server.control('faults', []);
  await act(() => look);
  expect(readOffer()).toBeNull();
  expect(await offer('good')).toBe(TO_ONLINE);
});

it('puts the way back off until the next write', async () => {
  start(false, 'HomePage');
  expect(await offer('good')).toBe(TO_ONLINE);
  close();
  expect(await offer('good')).toBeNull();
  await setLine('none');
  // Where the user writes there is no signal yet.
  await act(async () => NetWorkUtil.suggestAgain());
  expect(readOffer()).toBeNull();
  expect(await offer('good')).toBe(TO_ONLINE);
});

it.each([
  ['way back while a form holds input', false, ['', 'NewPage'], 'good', TO_ONLINE],
  ['offline mode over input that needs the server', true, ['', 'VisitorAddPage'], 'none', TO_OFFLINE],
  ['offline mode over a comment above a bill', true, ['NewPage', 'DocMarkupDetailPage'], 'none', TO_OFFLINE],
] as const)('offers no %s', async (_, isOnline, pages, line, text) => {
  start(isOnline, pages[1]);
  formBelow = pages[0];
  openInput.add(FORM);
  // A `show` that `canShow` refuses returns before it takes the flag down. That is why the same
  // line can bring the offer below, once the input is gone.
  expect(await offer(line)).toBeNull();
  openInput.delete(FORM);
  expect(await offer(line)).toBe(text);
});

it('offers the way back over input that could not be saved here, and leaves it open', async () => {
  start(false, 'NewReviewPage');
  openInput.add(FORM);
  expect(await offer('good')).toBeNull();
  await setLine('none');
  // Asking again from the form lifts the rule that held input keeps the way back from being
  // offered, and this lasts through the signal's coming and going.
  await act(async () => NetWorkUtil.suggestAgain());
  // The signal comes back only for a moment at first.
  expect(await offer('good')).toBe(TO_ONLINE);
  expect(await offer('none')).toBeNull();
  expect(await offer('good')).toBe(TO_ONLINE);
  fireEvent.press(screen.getByText(TO_ONLINE));
  // The held input keeps the user on the page, so the change of mode opens nothing.
  expect([OfflineStateUtil.isOnLine(), openedPages()]).toEqual([true, []]);
});

it.each([
  ['closes the offer of offline mode', true, TO_OFFLINE, null],
  ['offers the way back', false, null, TO_ONLINE],
])('%s half a minute after a dead line has come to life', async (_, isOnline, before, after) => {
  start(isOnline, 'HomePage');
  await setLine('dead');
  await loseAnswer();
  expect(await offer('dead')).toBe(before);
  await act(() => jest.advanceTimersByTimeAsync(29_000));
  // Sets the line without asking for a look, so the screen must not change until the app looks by
  // itself: 29 seconds here and 1 more below make 30.
  await setLine('good');
  expect(readOffer()).toBe(before);
  await act(() => jest.advanceTimersByTimeAsync(1_000));
  await waitFor(() => expect(readOffer()).toBe(after));
});

it.each([
  ['a bill that can not be begun', ['', 'NewPage'], 'empty', TO_OFFLINE],
  ['what is chosen for a bill', ['NewPage', 'CheckPointListPage'], 'filled', TO_OFFLINE],
  ['what lies below a bill', ['', 'NewPage'], 'covered', null],
  ['what a form needs that only the server takes', ['', 'VisitorAddPage'], 'filled', null],
])('offers offline mode again, or not, to whoever can not load %s', async (_, pages, form, text) => {
  start(true, pages[1]);
  formBelow = pages[0];
  await setLine('dead');
  await loseAnswer();
  expect(await offer('dead')).toBe(TO_OFFLINE);
  close();
  expect(await offer('dead')).toBeNull();
  // 'covered' holds input as well; it differs from 'filled' in that its view is not focused.
  if (form !== 'empty') openInput.add(FORM);
  const load = jest.fn();
  const navigation = { isFocused: () => form !== 'covered' } as NavigationProp<ParamListBase>;
  screen.rerender(
    <>
      <OverlayHost />
      <NavigationContext.Provider value={navigation}>
        <NoDataView type="TYPE_NETWORK_ERROR" onPress={load} />
      </NavigationContext.Provider>
    </>,
  );
  await act(() => NetWorkUtil.showOverlay(false));
  expect(readOffer()).toBe(text);
  act(() => OfflineStateUtil.toOffLine());
  // The view loads again when the mode changes, in all four cases, whether or not an offer was
  // made.
  expect(load).toHaveBeenCalledTimes(1);
});

it('offers the way back over a form whose bill is not on this phone', async () => {
  start(false, 'NewReviewPage');
  openInput.add(FORM);
  expect(await offer('good')).toBeNull();
  screen.rerender(
    <>
      <OverlayHost />
      <RetryBar onPress={jest.fn()} isKept={async () => false} />
    </>,
  );
  expect(await offer('good')).toBe(TO_ONLINE);
});

it('drops what a look finds when the signal has gone meanwhile', async () => {
  start(false, 'HomePage');
  await setLine('good');
  await server.control('faults', { path: '/account/info', delayMs: 60_000 });
  const look = NetWorkUtil.showOverlay(false);
  // The first look is still waiting here. The second one finds no signal, and the late good answer
  // of the first must not bring up the way back.
  setNetworkState({ type: 'none', isConnected: false });
  await NetWorkUtil.showOverlay(false);
  await server.control('faults', []);
  await act(() => look);
  expect(readOffer()).toBeNull();
});

it('looks anew when the mode has changed meanwhile', async () => {
  start(true, 'HomePage');
  await setLine('dead');
  const look = NetWorkUtil.showOverlay(false);
  // The look began in online mode, where a dead line leads to an offer of offline mode; by the
  // time it ends, the user is there already.
  storage.setOfflineState(false);
  await act(() => look);
  expect(readOffer()).toBeNull();
});

it.each([
  ['a phone that knows the account', 'supervisor', TO_OFFLINE],
  ['a phone that does not know its password', 'contractor', null],
  ['any other phone', 'owner', null],
])('offers offline mode on the login page of %s: %s', async (_, userName, text) => {
  start(true, 'LoginPage', '');
  const accounts = new UserProjectStore();
  for (const username of ['supervisor', 'contractor'])
    accounts.saveUserInfo(username, { klvAccountId: 7, username });
  await accounts.saveAccountInfo('supervisor', 'abc123');
  // Has to come after `start`, which sets 'supervisor'. Both stored accounts have user data, but
  // only that one has its login saved, and 'owner' has neither.
  OfflineStateUtil.setUserName(userName);
  expect(await offer('none')).toBe(text);
});

it('ends on the login page when the way back online is refused', async () => {
  start(false, 'QualityListPage', '');
  await offer('good');
  fireEvent.press(screen.getByText(TO_ONLINE));
  // A refused change makes `accept` return early, so the login page is the only one opened and no
  // home page follows it.
  expect(openedPages()).toEqual([['LoginPage']]);
});
