/*
 * Runs package downloads from start to finish against the shared test server and checks the files,
 * table rows and events they leave. The tree that supplies `file` is fetched once; before each
 * test the folders, the model table and the batch records are emptied, while the server keeps its
 * log and its built packages. The order therefore counts: the first test waits until the package
 * is built, and later ones fetch it at once. Faults are set on the server for one request, and
 * stops are triggered by events raised during a transfer.
 */
import { getModelOfflineZipAddress, getModelOfflineZipStatus } from '@/api/models';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { Toast } from '@/framework/Toast';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { DirManager } from '@/offline/DirManager';
import { DownloadingRecordTable } from '@/offline/DownloadingRecordTable';
import type { ModelFile } from '@/offline/models/ModelFile';
import { BlueprintManagerBase, ModelManagerBase } from '@/offline/models/ModelManagerBase';
import { ModelTreeManager } from '@/offline/models/ModelTreeManager';
import { deviceEvents } from '@/platform/deviceEvents';
import { files } from '@/platform/files';
import { localServer } from '@/platform/localServer';
import { network } from '@/platform/network';
import { sharedServer } from '../../../server/testServer';
import { downloadModelAndBlueprint } from './fileTrees';
import { BlueprintDownloadType, ModelDownloader } from './ModelDownloader';
import type { PackageBatch } from './PackageProgress';
import { downloadOnWifi, followWifi } from './packagesOnWifi';

/**
 * Waited after a first request, so that the server has finished building the package when it is
 * asked again.
 */
const BUILD_MS = 1600;
const VERSION = 3102;
/**
 * File id 4101, version id 3102 and version index 2. The same string is the key of the package's
 * row, of its batch record and of its progress events.
 */
const KEY = '4101_3102_2';

const server = sharedServer();
const toast = jest.spyOn(Toast, 'info').mockImplementation(() => undefined);
const downloader = new ModelDownloader();
let file: ModelFile;

const wait = (ms: number) => new Promise(done => setTimeout(done, ms));

/** Where on the server the package lies. */
const findPackagePath = async (): Promise<string> => {
  // The address is asked for by package version, so the status has to come first. Only the path is
  // returned, because the server's faults are set by path.
  const state = await getModelOfflineZipStatus(4101, VERSION);
  const version = state.data.data?.databagVersion ?? 0;
  const { data } = await getModelOfflineZipAddress(4101, version, VERSION);
  return new URL(String(data.data)).pathname;
};
const countTransfers = async (): Promise<number> => {
  // The log covers the whole run, not one test, so a test either compares with an earlier count or
  // relies on its place in the order.
  const log: { path: string }[] = await server.control('log');
  return log.filter(({ path }) => path.includes('.zip')).length;
};

/**
 * Leaves out .nomedia, so that an empty list means no package folder, not even a half unpacked
 * one.
 */
const listIndexFolder = async () =>
  (await files.list(new DirManager().getModelPathByVersionIndex(VERSION, 2)))
    .map(({ name }) => name)
    .filter(name => name !== '.nomedia');
const listBatches = async (): Promise<PackageBatch[]> =>
  (await new DownloadingRecordTable().getAllRecords()).map(({ value }) => JSON.parse(value));
const isKept = () => new ModelManagerBase().isDownloaded(KEY);
const expectNothingKept = async () => {
  expect(await new ModelManagerBase().queryByKey(KEY)).toBeNull();
  expect(await listIndexFolder()).toEqual([]);
};

const find = async (name: string, docType: number, versionId: number) => {
  // The tree is also stored as basic data, as if the user had opened the list. Models and drawings
  // have separate base paths, so neither list overwrites the other.
  const tree = await downloadModelAndBlueprint({ projectId: 1001, docType }, versionId);
  const base = docType === 1 ? '/model' : '/drawing';
  await new BasicDataCache().setModelList(1001, versionId, tree, base);
  return tree.find(entry => entry.name === name) as ModelFile;
};

beforeAll(async () => {
  await server.enter('supervisor');
  file = await find('1#楼-结构.rvt', 1, VERSION);
});
beforeEach(async () => {
  toast.mockClear();
  await new DirManager().clear();
  await new ModelManagerBase().clear();
  await new DownloadingRecordTable().clear();
});

it('says that a package is still being built', async () => {
  await downloader.downloadSingleItem(file, VERSION);
  expect(toast).toHaveBeenCalledWith('正在生成离线包，请稍后重试', 3);
  expect(await countTransfers()).toBe(0);
  // Lets the build end here, because the next test expects its very first attempt to bring the
  // package.
  await wait(BUILD_MS);
});

it('brings a package to the device, whose page the local server shows', async () => {
  const told: string[][] = [];
  const stopProgress = deviceEvents.on(KEY, ({ progress, total, size, done }) =>
    told.push([progress, total, size, done]),
  );
  const stopRedPoint = deviceEvents.on('model_red_point', () => told.push(['red point']));
  await downloader.downloadSingleItem(file, VERSION);

  // Event values arrive as strings. The first event opens the progress at 0 of 100, the last but
  // one says that the package is done, and the red point follows only then.
  expect(told[0]).toEqual(['0', '100', '10', 'false']);
  expect(told.at(-2)?.[3]).toBe('true');
  expect(told.at(-1)).toEqual(['red point']);
  expect(await isKept()).toBe(true);
  expect(await listBatches()).toEqual([]);
  const [name, ...others] = await listIndexFolder();
  expect([name, others]).toEqual([expect.stringMatching(/^pkg_\d+$/), []]);
  const tree = await new ModelTreeManager().getModelTreeData<{ floorList: object[] }>(VERSION, 4101, 2);
  expect(tree?.floorList).toHaveLength(6);

  const address = await new ModelManagerBase().getDownloadOfflineAppUrl(4101, VERSION);
  expect(address).toBe(`${localServer.ROOT_URL}supervisor_9001_1001/bimModel/3102/2/${name}/index.html`);
  await new Promise(done => localServer.startServer(done));
  expect((await fetch(String(address))).status).toBe(200);
  const scene = await (await fetch(String(address).replace('index.html', 'scene.json'))).json();
  expect(scene.name).toBe('1#楼-结构.rvt');
  localServer.stopServer();

  await downloader.downloadSingleItem(file, VERSION);
  // Still one transfer in the whole log: the first test made none, and starting a package that is
  // already kept fetches nothing.
  expect(await countTransfers()).toBe(1);
  stopProgress();
  stopRedPoint();
});

it('takes the place of the earlier revisions of its file, and of no other package', async () => {
  const other = await find('1#楼-建筑.rvt', 1, VERSION);
  // Copies at index 1: one is an earlier revision of the file under test, the other belongs to a
  // different file but lies in the same index folder.
  const [earlier, neighbour] = [file, other].map(known => ({ ...known, versionIndex: 1 }));
  const manager = new ModelManagerBase();
  const listFirstFolder = async () =>
    (await files.list(new DirManager().getModelPathByVersionIndex(VERSION, 1))).length;
  await downloader.downloadSingleItem(earlier, VERSION);
  // Its transfer was put off, and half of it lies here.
  await downloadOnWifi('model', earlier, VERSION);
  const otherKey = `${other.fileId}_${VERSION}_1`;
  // Its package is still being built.
  while (!(await manager.isDownloaded(otherKey))) {
    await downloader.downloadSingleItem(neighbour, VERSION);
    await wait(50);
  }
  // This count includes .nomedia, so two packages make 3. Once index 2 of the first file has
  // arrived, its index 1 is gone and the neighbour remains, which makes 2.
  expect(await listFirstFolder()).toBe(3);
  await downloader.downloadSingleItem(file, VERSION);
  expect([...(await manager.getSizes()).keys()].sort()).toEqual([KEY, otherKey].sort());
  expect(await listFirstFolder()).toBe(2);
  // The record put off for index 1 must go as well, or the old revision would be fetched later on
  // Wi-Fi.
  expect(await listBatches()).toEqual([]);
  const trees = new ModelTreeManager();
  const hasTree = async (id: Id, index: number) => !!(await trees.getModelTreeData(VERSION, id, index));
  expect([await hasTree(4101, 1), await hasTree(4101, 2)]).toEqual([false, true]);
});

it.each([
  ['is no archive', { body: 'PK cut off' }],
  ['breaks off', { drop: true }],
  ['is refused', { status: 502 }],
])('counts a package that %s as not downloaded, and fetches it anew', async (_, fault) => {
  // The fault is used up by the first attempt, so the second one, for the same path, gets the real
  // package.
  await server.control('faults', { path: await findPackagePath(), times: 1, ...fault });
  await downloader.downloadSingleItem(file, VERSION);
  expect(toast).toHaveBeenCalledWith('离线包下载失败，请稍后重试', 3);
  await expectNothingKept();
  await downloader.downloadSingleItem(file, VERSION);
  expect(await isKept()).toBe(true);
});

it('keeps the batch record of a broken archive, by which the download starts again', async () => {
  await server.control('faults', { path: await findPackagePath(), times: 1, body: 'PK cut off' });
  await downloader.downloadSingleItem(file, VERSION);
  const [batch] = await listBatches();
  expect(batch).toMatchObject({ key: KEY, type: 'model', title: file.name });
  // Uses only what the record's JSON holds, as after a restart of the app, when no file object is
  // at hand.
  await downloader.downloadSingleItem(batch.params.item, batch.params.versionId);
  expect(await isKept()).toBe(true);
  expect(await listBatches()).toEqual([]);
});

/** Runs `stop` as soon as the transfer has begun. */
const stopOnceBegun = async (stop: () => Promise<void>) => {
  let stopped: Promise<void> | undefined;
  const unsubscribe = deviceEvents.on('point_refresh', () => {
    // The event may come several times during a transfer; keeping the first promise makes `stop`
    // run once.
    stopped ??= stop();
  });
  await downloader.downloadSingleItem(file, VERSION);
  // The download can end before the stopping code has removed its rows, so both are awaited before
  // anything is checked.
  await stopped;
  unsubscribe();
  // Without this a transfer that never began would let the tests pass with nothing stopped.
  expect(stopped).toBeDefined();
};

it('stops a transfer without a trace, and starts it again', async () => {
  await stopOnceBegun(() => downloader.stopDownload([file], VERSION));
  await expectNothingKept();
  expect(await listBatches()).toEqual([]);
  expect(toast).not.toHaveBeenCalled();
  await downloader.downloadSingleItem(file, VERSION);
  expect(await isKept()).toBe(true);
});

it('finds without a network what is newer than the basic data', async () => {
  const cache = new BasicDataCache();
  const tree = (await cache.getModelList(1001, VERSION, '/model')) ?? [];
  const isFile = ({ fileId }: ModelFile) => fileId === file.fileId;
  // Three kinds of outdated basic data: the file known only at index 1, the file missing, and an
  // empty list. Each time the download must end under index 2, with a tree as long as the full
  // one.
  const lists = [
    tree.map(entry => (isFile(entry) ? { ...entry, versionIndex: 1 } : entry)),
    tree.filter(entry => !isFile(entry)),
    [],
  ];
  for (const list of lists) {
    // The package of the previous round would otherwise count as downloaded, and nothing would be
    // looked up.
    await new ModelManagerBase().clear();
    await cache.setModelVersions(1001, []);
    await cache.setModelList(1001, VERSION, list, '/model');
    await downloader.downloadSingleItem(file, VERSION);
    expect(await new ModelManagerBase().getDownloadOfflineAppUrl(4101, VERSION)).toContain('/3102/2/');
    expect(await new ModelManagerBase().getTree(VERSION)).toHaveLength(tree.length);
  }
  expect(await new ModelManagerBase().getDownloadedModelList()).toContainEqual(
    expect.objectContaining({ fileId: 4101, curIndex: 2 }),
  );
});

it('pauses a transfer and keeps its batch record', async () => {
  await stopOnceBegun(async () => {
    const [batch] = await listBatches();
    await downloader.stopDownloadByJobId(batch);
  });
  await expectNothingKept();
  // Pausing overwrites the numbers of the record: progress becomes null, total and size 100,
  // however far the transfer had come.
  expect(await listBatches()).toMatchObject([{ key: KEY, progress: null, total: 100, size: 100 }]);
  const [batch] = await listBatches();
  await downloader.cancelDownloadByJobId(batch);
  expect(await listBatches()).toEqual([]);
});

it('brings what waits for Wi-Fi as soon as there is one, also after a lost transfer', async () => {
  const state = jest.spyOn(network, 'fetch').mockResolvedValue({ type: 'cellular', isConnected: true });
  await downloadOnWifi('model', file, VERSION);
  followWifi();
  deviceEvents.emit('mainRefresh', {});
  // The event gives no promise to await, so this leaves time in which a wrongly started download
  // would show.
  await wait(50);
  expect([await isKept(), await listBatches()]).toMatchObject([false, [{ key: KEY, waitsForWifi: true }]]);
  state.mockRestore();

  await server.control('faults', { path: await findPackagePath(), times: 1, body: 'PK cut off' });
  // Listens before the event is sent, so the return to waiting can't be missed. Progress null
  // together with the Wi-Fi mark means that the transfer was lost but will be tried again.
  const isTold = new Promise<void>(resolve => {
    const stop = deviceEvents.on(KEY, ({ progress, waitsForWifi }) => {
      if (progress !== null || !waitsForWifi) return;
      stop();
      resolve();
    });
  });
  deviceEvents.emit('mainRefresh', {});
  await isTold;
  expect(await listBatches()).toMatchObject([{ key: KEY, waitsForWifi: true }]);
  deviceEvents.emit('mainRefresh', {});
  // The record is deleted when the package has arrived, so its absence marks the end.
  while ((await listBatches()).length > 0) await wait(20);
  expect(await isKept()).toBe(true);
});

it('fetches a package once when it is started twice', async () => {
  const before = await countTransfers();
  // The second start finds the first one running and waits for its end instead of opening its own
  // transfer.
  await downloader.downloadMultiItems([file, file], VERSION);
  expect((await countTransfers()) - before).toBe(1);
});

it('fetches a package once when it is started twice while an earlier start still ends', async () => {
  const transfers = jest.spyOn(files, 'download');
  let again: Promise<void> | undefined;
  await stopOnceBegun(async () => {
    // The stop takes hold before the two new starts look for a running download. Both wait for the
    // stopped one to end; then one registers a new download and the other joins it. That makes two
    // transfers, the stopped one included.
    const stopped = downloader.stopDownload([file], VERSION);
    again = downloader.downloadMultiItems([file, file], VERSION);
    await stopped;
  });
  await again;
  expect([transfers.mock.calls.filter(([{ to }]) => to.includes('.zip')).length, await isKept()]).toEqual([
    2,
    true,
  ]);
  transfers.mockRestore();
});

// The limit itself is enough: 10485760 free bytes pass, and 10485759 are refused with a message.
it.each([
  [10 * 1024 * 1024 - 1, false],
  [10 * 1024 * 1024, true],
])('with %i free bytes: downloads %s', async (bytes, isAllowed) => {
  const space = jest.spyOn(files, 'freeBytes').mockResolvedValue(bytes);
  await downloader.downloadSingleItem(file, VERSION);
  space.mockRestore();
  expect(await isKept()).toBe(isAllowed);
  const text = '没有足够的存储空间\n无法下载1#楼-结构.rvt,请释放一些存储空间再重试';
  expect(toast.mock.calls).toEqual(isAllowed ? [] : [[text, 3]]);
});

it('ends in the project where it began, whatever the user opens meanwhile', async () => {
  // Folder and manager are made before the project changes, so they go on pointing to the first
  // project.
  const folder = new DirManager().getProjectPath();
  const manager = new ModelManagerBase();
  const unsubscribe = deviceEvents.on(KEY, () => storage.saveProject(1002, ''));
  await downloader.downloadSingleItem(file, VERSION);
  unsubscribe();
  // A manager made now looks in project 1002, where nothing was stored, while the earlier one
  // finds the package in 1001.
  expect(await isKept()).toBe(false);
  expect(await manager.isDownloaded(KEY)).toBe(true);
  expect(await files.exists(`${folder}/bimModel/3102/2`)).toBe(true);
  storage.saveProject(1001, '');
  expect(await listIndexFolder()).toHaveLength(1);
});

it('has the server build a package that it has not made by itself, and keeps drawings in their own tables', async () => {
  const drawing = await find('1#楼一层平面图.dwg', 0, 3202);
  await server.control('settings', { isPlain: true });
  const drawings = new BlueprintDownloadType();
  // The first call only sets the build going; the one after the wait fetches the result.
  await drawings.downloadSingleItem(drawing, 3202);
  await wait(BUILD_MS);
  await drawings.downloadSingleItem(drawing, 3202);
  expect(await new BlueprintManagerBase().getDownloadOfflineAppUrl(4201, 3202)).toContain(
    '/bimModel/3202/2/',
  );
  expect(await new ModelManagerBase().getSizes()).toEqual(new Map());
  await server.control('settings', { isPlain: false });
});

it('starts nothing for a file that is not converted yet', async () => {
  // The length of the whole log is compared, so even a question about the package's status would
  // fail the test.
  const before = (await server.control('log')).length;
  await downloader.downloadSingleItem({ ...file, convertStatus: 'converting' }, VERSION);
  expect(await server.control('log')).toHaveLength(before);
});

it('takes nothing along that only the page of another platform could show', async () => {
  // The downloader reads the flag at each call, so setting it this late still works. It stays set
  // afterwards, so tests that download packages have to stand above this one.
  process.env.EXPO_PUBLIC_FEATURES = 'useRemoteHtml';
  await downloader.downloadSingleItem(file, VERSION);
  expect(toast).toHaveBeenCalledWith('模型和图纸只能在线查看，无法下载', 3);
  expect(await isKept()).toBe(false);
});
