/*
 * Hands messages to `answerPage` as a model's page would post them and checks what follows: a
 * panel of attributes, a script for the page, a call of the builder or a pushed screen. The panel
 * and the push are caught by spies, while attributes come from the test server. Two hosts run
 * through the tests: `model` is a single file, and `joined` adds an `integrateId`, which changes
 * whose element counts and what a drawing view is given.
 */
import { render, screen, waitFor } from '@testing-library/react-native';
import { storage } from '@/core/storage';
import { freshServer } from '../../../server/testServer';
import type { BridgeMessage } from '../bridge/BridgeMessage';
import { answerPage, type ModelHost } from './answerPage';
import { ModelPannel } from './ModelPannel';

const server = freshServer('supervisor');
/**
 * Catches the panel's element instead of showing it, so that `openAttributes` can render it by
 * itself.
 */
const showPanel = jest.spyOn(ModelPannel, 'showModelPannelByView').mockImplementation(() => undefined);
const push = jest.spyOn(storage, 'pushNext').mockImplementation(() => undefined);
const inject = jest.fn();
const builder = { showTree: jest.fn(), showAll: jest.fn(), cancelClickRoom: jest.fn() };

const model: ModelHost = {
  page: { inject },
  builder,
  address: 'https://host/page.html',
  containerId: 3102,
  fileId: 4101,
  modelDrawingPage: 'ModelDrawingPreviewPage',
};
const joined: ModelHost = {
  ...model,
  fileId: 'bim4101',
  integrateId: '3102-5',
  // Stands for the lookup of the member file in which a drawing view lies; `model` has none.
  findDrawingFile: () => 'bim4101',
};

// Clears the recorded calls but keeps the mock implementations, so `calls[0]` is the first call of
// the running test.
beforeEach(() => jest.clearAllMocks());

/**
 * The data is JSON inside a text, since `openMenu` parses it a second time.
 */
const attributes = (data?: object): BridgeMessage => ({
  action: 'onMenuClick',
  data: JSON.stringify({ action: 'Attribute', data }),
});

const openAttributes = (data: object | undefined, host: ModelHost) => {
  answerPage(attributes(data), host);
  render(showPanel.mock.calls[0][0]);
};

const offline = { properties: [{ group: '离线属性', items: [] }] };
const measured = () => [{ group: '实测细项', items: [] }];

// For a joined model the host's `elementId` replaces the one in the message. So '?' still finds
// element 1001, and in the last case the page's '1001' gives way to undefined, which leads to the
// request to choose an element.
it.each<[string, object, ModelHost, string[]]>([
  ['an element', { elementId: '1001' }, model, ['标识数据', '材质']],
  [
    'a measured element',
    { elementId: '1001' },
    { ...model, getExtraProperties: measured },
    ['材质', '实测细项'],
  ],
  ['a room', { id: 'R201', locateType: 'room' }, model, ['标识数据']],
  [
    'a room of a joined model',
    { id: 'R201', locateType: 'room' },
    { ...joined, elementId: '1001' },
    ['标识数据'],
  ],
  ['the last element of a joined model', { elementId: '?' }, { ...joined, elementId: '1001' }, ['尺寸标注']],
  [
    'what an offline page tells',
    offline,
    { ...model, getExtraProperties: measured },
    ['离线属性', '实测细项'],
  ],
  ['a joined model without a choice', { elementId: '1001' }, joined, ['请选择构件']],
])('shows the attributes of %s', async (_name, data, host, texts) => {
  openAttributes(data, host);
  // `getByText` throws while a text is missing, so the wait ends only when all of them are there.
  await waitFor(() => texts.map(text => screen.getByText(text)));
});

// A missing `sourceId` and a null `fileId` have to leave empty values in the query, not the words
// undefined or null.
it.each([
  ['1001', { sourceId: 5 }, '?elementId=1001&buildingId=5&fileId=bim4101'],
  ['1001', { fileId: null as unknown as undefined }, '?elementId=1001&buildingId=&fileId='],
])('names element, building and file of a joined model: %s, %j', async (elementId, place, query) => {
  // The empty object matters: without data the host's element wouldn't be put into the selection.
  openAttributes({}, { ...joined, elementId, ...place });
  await waitFor(() => screen.getByText('尺寸标注'));
  // The log's last entry is the request for the attributes, as they are on the screen by now.
  const [{ path }] = (await server.control('log')).slice(-1);
  expect(path).toMatch(/elements\/properties/);
  expect(path.slice(path.indexOf('?'))).toBe(query);
});

it('asks again for attributes that did not come', async () => {
  openAttributes({ elementId: 'unknown' }, model);
  await waitFor(() => screen.getByText('刷新'));
});

// Without `xdata` there is no markup to load, text that isn't JSON opens no menu, and
// `onSceneChange` has no case in the switch.
it.each<[BridgeMessage, string | undefined]>([
  [{ action: 'loadMarkup' }, undefined],
  [{ action: 'getMoreMenuConfig' }, 'javascript:AppJSBridge.configMoreMenu();'],
  [{ action: 'onMenuClick', data: 'no JSON' }, undefined],
  [{ action: 'onSceneChange' }, undefined],
])('answers %j with %s', (message, command) => {
  answerPage(message, model);
  // Compares the whole list of calls, so a second script would fail the test as well.
  expect(inject.mock.calls).toEqual(command ? [[command]] : []);
  expect(showPanel).not.toHaveBeenCalled();
});

it('gives the markup that the model was opened for', () => {
  answerPage({ action: 'loadMarkup' }, { ...model, xdata: '{"a":1}' });
  expect(inject).toHaveBeenCalledWith('javascript:AppJSBridge.loadMarkup({"a":1});');
});

it('opens the tree, and a drawing view with its file', () => {
  answerPage({ action: 'onMenuClick', data: '{"action":"Tree"}' }, model);
  expect(builder.showTree).toHaveBeenCalledTimes(1);
  answerPage({ action: 'cancelClickRoom' }, model);
  expect(builder.cancelClickRoom).toHaveBeenCalledTimes(1);
  const drawing = { viewToken: '', name: '1层平面图', viewId: 701 };
  // Three hosts but two pushes: the last has no page for drawing views, so `openDrawing` returns
  // early.
  for (const host of [model, joined, { ...model, modelDrawingPage: undefined }]) {
    answerPage({ action: 'showModelDrawing', data: JSON.stringify(drawing) }, host);
  }
  const params = { ...drawing, offlineUrl: model.address };
  // `toEqual` passes over undefined keys, so `versionIndex`, and `integrateId` of the single file,
  // needn't be named. Without `findDrawingFile` the file is an empty text.
  expect(push.mock.calls.map(call => call[2])).toEqual([
    { ...params, fileId: '', model: { containerId: 3102, fileId: 4101 } },
    { ...params, fileId: 'bim4101', model: { containerId: 3102, fileId: 'bim4101', integrateId: '3102-5' } },
  ]);
});
