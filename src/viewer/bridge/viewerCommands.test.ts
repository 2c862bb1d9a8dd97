import { BASE_URL } from '@/core/config';
import { platform } from '@/platform/platform';
import { parseData, readMessage } from './BridgeMessage';
import { viewerCommands } from './viewerCommands';
import { viewerPageLoader } from './viewerPageLoader';

/**
 * Holds what could end a text in a script too early: both kinds of quotes, a backslash and a line
 * separator. A command that places it properly delivers it unchanged.
 */
const TRICKY = `墙'); alert(1); // "\\ \u2028`;

/** A page as the script sees it: what the app calls is noted. */
const runInPage = (script: string, page: Record<string, unknown> = {}) => {
  const calls: [string, ...unknown[]][] = [];
  // Takes any method name, so a misnamed command turns up in `calls` instead of throwing.
  const AppJSBridge = new Proxy(
    {},
    {
      get:
        (_, name: string) =>
        (...args: unknown[]) =>
          calls.push([name, ...args]),
    },
  );
  const window: Record<string, unknown> = { ...page, AppJSBridge };
  // What a script sets on `window` has to land on the object in which its bare names are looked
  // up.
  window.window = window;
  // `with` lets the script find the page's globals by their bare names, as in a browser.
  new Function('page', `with (page) { ${script} }`)(window);
  return { calls, window };
};

// An undefined command means that no script is made at all, which differs from a call without
// arguments. A broken view point gives the first for a model, while an empty one for a drawing
// still gives the second. The drawing's id goes in as the text "701" and arrives as the number
// 701.
it.each<[string, string | undefined, unknown[] | undefined]>([
  ['hides all', viewerCommands.hideAll(), ['filterByConditions', 'FILTER_ACTION_HIDE_ALL']],
  [
    'hides a floor',
    viewerCommands.showAllExcept([{ levelName: TRICKY }]),
    ['filterByConditions', 'FILTER_ACTION_SHOW_ALL_WITH_CONDITION', [{ levelName: TRICKY }]],
  ],
  ['leaves a room', viewerCommands.leaveArea({ id: 'R1' }), ['locateToArea', { id: 'R1' }, false]],
  ['opens a drawing', viewerCommands.showModelDrawing(TRICKY, '701'), ['showModelDrawing', TRICKY, 701]],
  ['takes another model', viewerCommands.reload(TRICKY), ['reload', TRICKY]],
  [
    'places records',
    viewerCommands.loadCircleItems([{ description: `'"\\` }]),
    ['loadCircleItems', JSON.stringify([{ description: `'"\\` }])],
  ],
  ['gives a view point as a value', viewerCommands.loadMarkup('{"a": 1}'), ['loadMarkup', { a: 1 }]],
  ['sends no broken view point', viewerCommands.loadMarkup('{oops'), undefined],
  [
    'gives a drawing its view point as a text',
    viewerCommands.loadDrawingMarkup('{"a": 1}'),
    ['loadMarkup', '{"a": 1}'],
  ],
  ['answers a drawing without one', viewerCommands.loadDrawingMarkup(''), ['loadMarkup']],
  [
    'configures the menu',
    viewerCommands.configMoreMenu({ measure: false }),
    ['configMoreMenu', { measure: false }],
  ],
  [
    'takes a setting stored as a text',
    viewerCommands.configMoreMenu('{"a":1}'),
    ['configMoreMenu', { a: 1 }],
  ],
  ['runs no stored text', viewerCommands.configMoreMenu('alert(1)'), ['configMoreMenu']],
  ['keeps the menu without a setting', viewerCommands.configMoreMenu(undefined), ['configMoreMenu']],
])('%s', (_name, command, call) => {
  expect(command && runInPage(command).calls).toEqual(call && [call]);
});

it('opens the page with its settings and lets it report', () => {
  // Silences the page's complaint about an empty action and lets the test check it below.
  const log = jest.spyOn(console, 'log').mockImplementation(() => undefined);
  const posted: string[] = [];
  const load = jest.fn();
  const script = viewerPageLoader.getLoaderInjectedJS({ viewToken: TRICKY, processTouch: true });
  const { window } = runInPage(script, {
    load,
    ReactNativeWebView: { postMessage: (text: string) => posted.push(text) },
  });
  expect(window).toMatchObject({
    viewToken: TRICKY,
    env: 'online',
    needMake3DMarker: true,
    isIphoneX: false,
  });
  // The script starts the page's `load` by itself, and just once.
  expect(load).toHaveBeenCalledTimes(1);
  const page = window as {
    modelEvent: Record<string, (data?: unknown) => void>;
    callMessage(action?: string): void;
  };
  page.modelEvent.loadDotsData();
  page.modelEvent.onMenuClick('{"action":"Tree"}');
  page.callMessage();
  page.callMessage('');
  // Four reports give three messages: a missing action becomes "unknown", while an empty one is
  // only logged. The menu's data stays a text, to be read with `parseData`.
  expect(posted.map(readMessage)).toEqual([
    { action: 'loadDotsData', data: {} },
    { action: 'onMenuClick', data: '{"action":"Tree"}' },
    { action: 'unknown', data: {} },
  ]);
  expect(log).toHaveBeenCalledWith('无效调用');
  log.mockRestore();
});

it('takes the page of the server where a build says so', async () => {
  expect((await viewerPageLoader.getPreviewSource()).uri).toMatch(/^file:/);
  // Set after the loader was imported, so this also shows that the setting is read at the time of
  // the call.
  process.env.EXPO_PUBLIC_FEATURES = 'useRemoteHtml';
  expect((await viewerPageLoader.getPreviewSource()).uri).toBe(
    `${BASE_URL}/app/product/lib/bimlib/index.html`,
  );
});

it('leaves the sender to the page of the web build', () => {
  // The platform object is shared, so its value is kept here and put back at the end.
  const phone = platform.os;
  platform.os = 'web';
  expect(viewerPageLoader.getLoaderInjectedJS({})).not.toContain('callMessage = function');
  platform.os = phone;
});

// The first two are not JSON. The others parse, but hold no `action` text, and "null" has no
// fields to look at.
it.each(['', 'hello', '[]', 'null', '{"data": 1}'])('takes %j for no message', text => {
  expect(readMessage(text)).toBeUndefined();
  expect(parseData({})).toBeUndefined();
});
