/*
 * Checks which page each kind of preview opens and which settings are injected with it, using a
 * test server and packages written to the device's files. `keepPackage` lays down a downloaded
 * revision, `load` asks the loader of a type, and the tests look at the address and the script
 * that come back. Platform and network state are shared by all tests, so they are put back after
 * each one.
 */
import { storage } from '@/core/storage';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { DirManager } from '@/offline/DirManager';
import { BlueprintManagerBase, ModelManagerBase } from '@/offline/models/ModelManagerBase';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { files } from '@/platform/files';
import { platform } from '@/platform/platform';
import { downloadModelAndBlueprint } from '@/services/models/fileTrees';
import { freshServer } from '../../../server/testServer';
import type { PreviewRequest, PreviewType } from './PreviewRequest';
import { previewLoaders } from './previewLoaders';

const MODEL = { containerId: 3102, fileId: 4101, baseUrl: '/model' };
const DRAWING = { containerId: 3202, fileId: 4201, baseUrl: '/drawing' };

const server = freshServer('supervisor');
const phone = platform.os;

/**
 * Types that are no drawings get the model's ids, documents too; their tests replace these ids
 * through `more`.
 */
const placeOf = (type: PreviewType) => (type.endsWith('drawing') ? DRAWING : MODEL);

/** As the download of a package leaves it; the server has the second revision of both files. */
const keepPackage = async (type: PreviewType, versionIndex: number) => {
  const { containerId, fileId, baseUrl } = placeOf(type);
  const manager = type.endsWith('drawing') ? new BlueprintManagerBase() : new ModelManagerBase();
  // Revision 2 of the model gives `4101_3102_2`. The download row and the package name are stored
  // under the same key.
  const key = `${fileId}_${containerId}_${versionIndex}`;
  const row = {
    value: '',
    projectVersionId: String(containerId),
    fileId: String(fileId),
    parentId: '0',
    size: '0',
    updateTime: '1',
    item: '',
  };
  await manager.update({ ...row, key, progress: '1', total: '1', done: 'true' });
  await manager.names.setModelFileIdOfflineName(key, { name: 'pkg_1' });
  // The last folder has to be the name stored above, and the path ends as the patterns in the
  // tests expect, such as `3102/2/pkg_1/index.html`.
  const folder = `${new DirManager().getProjectPath()}/bimModel/${containerId}/${versionIndex}/pkg_1`;
  await files.mkdir(folder);
  await files.writeText(`${folder}/index.html`, '');
  const tree = await downloadModelAndBlueprint({ projectId: 1001, baseUrl }, containerId);
  // The file tree comes from the server while it can still be reached, and is cached for the time
  // without a network.
  await new BasicDataCache().setModelList(1001, containerId, tree, baseUrl);
};

const load = async (type: PreviewType, more: Partial<PreviewRequest> = {}) => {
  // `more` is spread last, so a test can replace single ids or add a markup.
  const request = { type, ...placeOf(type), ...more };
  return previewLoaders[type].loadSource(request);
};

afterEach(() => {
  platform.os = phone;
  // False is what takes the device offline in a test below, so true brings it back.
  storage.setOfflineState(true);
});

// The number is the revision kept on the device, 0 for none. With revision 2 on the server, a kept
// revision 1 is passed over for `relevant_model`, but is good enough for `drawing`.
it.each<[string, PreviewType, number, 'server' | RegExp]>([
  ['a model that is looked at', 'model', 2, 'server'],
  ['a model for records, as it is now', 'relevant_model', 2, /3102\/2\/pkg_1\/index\.html$/],
  ['a model for records, in an older revision', 'relevant_model', 1, 'server'],
  ['a model for records that is not downloaded', 'relevant_model', 0, 'server'],
  ['a drawing of any age', 'drawing', 1, /3202\/1\/pkg_1\/index\.html$/],
  ['a drawing that is not downloaded', 'drawing', 0, 'server'],
])('online: %s', async (_name, type, versionIndex, expected) => {
  if (versionIndex > 0) await keepPackage(type, versionIndex);
  const source = await load(type);
  const isPackage = expected !== 'server';
  expect(source?.source?.uri).toMatch(isPackage ? expected : /dist\/bimlib\/index\.html$/);
  expect(source?.injectedJS).toContain(isPackage ? '"env":"offline"' : '"env":"online"');
});

it('gives the page a token that opens the model, and its name', async () => {
  const source = await load('model');
  // Reads the settings back out of the injected script. If it has no such assignment, the parsing
  // throws and the test fails.
  const { viewToken } = JSON.parse(
    /Object\.assign\(window, (.*)\);/.exec(source?.injectedJS ?? '')?.[1] ?? '',
  );
  const scene = await (await fetch(`${server.address}/viewing/scenes/${viewToken}`)).json();
  expect([scene.name, source?.fileMeta]).toEqual(['1#楼-结构.rvt', { fileName: '1#楼-结构.rvt' }]);
});

it('offline: shows what is on the device, in any revision, and names what is missing', async () => {
  await keepPackage('model', 1);
  storage.setOfflineState(false);
  expect(OfflineStateUtil.isOnLine()).toBe(false);
  expect((await load('model'))?.source?.uri).toMatch(/3102\/1\/pkg_1\/index\.html$/);
  // File 4102 lies in the same container, but no package was kept for it: a download counts for
  // its own file only.
  expect(await load('model', { fileId: 4102 })).toEqual({ error: '离线模型未下载' });
  expect(await load('drawing')).toEqual({ error: '离线图纸未下载' });
  // In a browser the offline state doesn't count: the drawing that was just reported as missing
  // now opens from the server.
  platform.os = 'web';
  expect((await load('drawing'))?.injectedJS).toContain('"env":"online"');
});

it('finds the pages of documents, and none for files that only other programs can open', async () => {
  const pageOf = async (type: PreviewType, fileId: number) =>
    (await load(type, { containerId: 3001, fileId }))?.source?.uri;
  expect(await pageOf('doc', 4007)).toMatch(/\/viewing\/viewCodes\/\w+\/view$/);
  expect(await pageOf('word', 4002)).toMatch(/\/proxyStrova\/viewing\/viewCodes\/\w+\/view$/);
  expect(await pageOf('pdf', 4003)).toMatch(/viewer\.html\?file=http%3A%2F%2F/);
  expect(await pageOf('doc', 4003)).toBeUndefined();
  // The content lies beside the view under the same code, so only the last word of the address
  // changes.
  const content = await fetch(((await pageOf('word', 4002)) ?? '').replace(/view$/, 'content'));
  expect(await content.json()).toEqual({
    kind: 'pages',
    paragraphs: ['模板工程专项方案', '按监理意见修改支撑间距。'],
  });
});

it('keeps the letters of a Word file at their size only where somebody has drawn on them', async () => {
  const file = { containerId: 3001, fileId: 4002 };
  // `{}` holds no drawable markup, yet any saved text is enough to fix the size of the letters.
  expect((await load('word', { ...file, xdata: '{}' }))?.textZoom).toBe(100);
  expect((await load('word', file))?.textZoom).toBeUndefined();
});

it('asks for the joined models of a building, and fails with the server', async () => {
  const source = await load('integration', { integrateId: '3102-5' });
  expect(source?.injectedJS).toContain(`"viewToken":"${source?.viewToken}"`);
  // The failed request reaches the caller as a rejection and is not turned into an empty result.
  await expect(load('integration', { integrateId: '3102-7' })).rejects.toThrow();
});
