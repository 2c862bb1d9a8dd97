/*
 * Tests what the model and drawing managers report as downloaded. Before each test, store caches
 * the version lists and file trees; keep then stands in for a download by leaving a page, a table
 * row and an offline name. Keys read file, version, revision. The managers' check for lost
 * packages runs once per table and is remembered across tests, which makes the order of some steps
 * matter.
 */
import { storage } from '@/core/storage';
import { deviceEvents } from '@/platform/deviceEvents';
import { files } from '@/platform/files';
import { localServer } from '@/platform/localServer';
import * as viewerPage from '@/platform/viewerPage';
import { BasicDataCache } from '../BasicDataCache';
import { DirManager } from '../DirManager';
import { enterProject, freshProject } from '../testDevice';
import type { ModelFile } from './ModelFile';
import { BlueprintManagerBase, ModelManagerBase } from './ModelManagerBase';

const file = (fileId: string, versionIndex: number, parentId: string, name = `${fileId}.rvt`): ModelFile => ({
  fileId,
  versionIndex,
  parentId,
  name,
});
/**
 * Root entries have "0" as parent and their real parent in pId, so a lookup by either must find
 * them.
 */
const atRoot = (entry: ModelFile): ModelFile => ({ ...entry, pId: 'root', parentId: '0' });

/** A folder with a folder, each with a file, beside an empty folder and a file. */
const NEW_TREE: ModelFile[] = [
  atRoot({ ...file('A', 1, ''), folder: true }),
  atRoot({ ...file('empty', 1, ''), folder: true }),
  atRoot(file('f1', 3, '')),
  { ...file('B', 1, 'A'), folder: true },
  file('f2', 1, 'A'),
  file('f3', 2, 'B', 'B1-机电.rvt'),
];
/**
 * f9 exists only in this older version, and f1 is at revision 1 here but at 3 in the newer tree.
 */
const OLD_TREE = [atRoot(file('f1', 1, '')), atRoot(file('f9', 1, ''))];

const store = async (base: string) => {
  const cache = new BasicDataCache();
  const versions = [
    { versionId: 76, released: true },
    { versionId: 77, released: true },
    { versionId: 78, released: false },
  ];
  await cache.setModelVersions(42, versions, base);
  await cache.setModelList(42, 76, OLD_TREE, base);
  await cache.setModelList(42, 77, NEW_TREE, base);
  await cache.setModelList(42, 78, NEW_TREE, base);
  // 77 is set last and so ends up as the latest version; 78 is not released and is left out.
  for (const { versionId } of versions.slice(0, 2)) storage.setLatestVersionId(42, versionId, base);
};

/**
 * The key is split at underscores, so file ids in these tests must not contain any.
 */
const pageOf = (key: string) => {
  const [fileId, versionId, revision] = key.split('_');
  return `${new DirManager().getModelPathByVersionIndex(versionId, revision)}/pkg_${fileId}/index.html`;
};

/**
 * Progress is half of the total even for finished packages, so only the done flag tells them
 * apart.
 */
const keep = async (key: string, megabytes = 1, done: 'true' | 'false' = 'true') => {
  const [fileId, projectVersionId] = key.split('_');
  // The page and the name set below must both exist, or the check for lost packages would drop the
  // row.
  await files.writeText(pageOf(key), '');
  await new ModelManagerBase().update({
    key,
    value: '',
    projectVersionId,
    fileId,
    parentId: '',
    progress: String(megabytes * 50),
    total: String(megabytes * 100),
    done,
    size: megabytes.toFixed(2),
    updateTime: '1',
    item: '{}',
  });
  await new ModelManagerBase().names.setModelFileIdOfflineName(key, { name: `pkg_${fileId}` });
};

const idsOf = (list: ModelFile[]) => list.map(({ fileId }) => fileId);

freshProject();
beforeEach(() => store('/model'));

it('lists downloaded files and the folders around them, each with its newest downloaded revision', async () => {
  await keep('f1_77_1');
  await keep('f1_77_2');
  await keep('f1_77_3', 1, 'false');
  await keep('f3_77_2');
  const list = await new ModelManagerBase().getDownloadedModelListByVersion(77);
  // A is listed although f2 is missing, because f3 lies below it in B. The order is that of the
  // tree, and the empty folder is left out.
  expect(idsOf(list)).toEqual(['A', 'f1', 'B', 'f3']);
  // Revision 3 has begun but is not done, so curIndex stays at 2 while versionIndex still tells
  // the current revision.
  expect(list[1]).toMatchObject({
    curIndex: 2,
    versionIndex: 3,
    imgInfo: { fileId: 'f1', versionId: 77, versionIndex: 2 },
  });
});

it.each([
  ['root', ['A', 'f1']],
  [0, ['A', 'f1']],
  ['A', ['B']],
  ['B', ['f3']],
  ['empty', []],
])('lists the downloaded children of folder %s', async (folderId, expected) => {
  await keep('f1_77_1');
  await keep('f3_77_2');
  const { data } = await new ModelManagerBase().getDownloadedModelListByVersionAndFileId(folderId, 77);
  expect(idsOf(data)).toEqual(expected);
  // This list puts the downloaded revision into versionIndex, 1 instead of the tree's 3. The
  // fallback lets the folders without f1 pass.
  expect(data.find(({ fileId }) => fileId === 'f1')?.versionIndex ?? 1).toBe(1);
});

it('lists a file of several versions once, as the newest released one, and counts files only', async () => {
  for (const key of ['f1_76_1', 'f9_76_1', 'f1_77_2', 'f3_77_1', 'f2_78_1']) await keep(key);
  const manager = new ModelManagerBase();
  const list = await manager.getDownloadedModelList();
  // f1 is in both released versions and moves to its place in 77, which leaves f9 alone in front.
  // f2 is missing since only the unreleased 78 has it.
  expect(idsOf(list)).toEqual(['f9', 'A', 'f1', 'B', 'f3']);
  expect(list.find(({ fileId }) => fileId === 'f1')?.imgInfo).toMatchObject({
    versionId: 77,
    versionIndex: 2,
  });
  // f9, f1 and f3 count; the folders A and B do not.
  expect(await manager.getCount()).toBe(3);
  expect(idsOf((await manager.searchModuleBlueprint('B1', 'rvt')).data)).toEqual(['f3']);
  expect((await manager.searchModuleBlueprint('B1', 'dwg')).data).toEqual([]);
});

it('sums the sizes of downloaded revisions', async () => {
  for (const [key, size] of [
    ['f2_77_1', 2.5],
    ['f3_77_1', 1],
    ['f3_77_2', 0.25],
  ] as const)
    await keep(key, size);
  await keep('f1_77_3', 9, 'false');
  const manager = new ModelManagerBase();
  expect(await manager.getDownloadedModelSize()).toBe('3.75');
  // All revisions give 2.5 + 1 + 0.25 = 3.75. With only the newest of each file, the next line
  // expects 2.5 + 0.25 = 2.75.
  expect(await manager.getAllDownloadedFolderSize('A', 77)).toBe('3.75');
  expect(await manager.getDownloadedFolderSize('A', 77)).toBe('2.75');
  // A folder without files gives the number 0, not a text with two decimals.
  expect(await manager.getDownloadedFolderSize('empty', 77)).toBe(0);
  expect(await manager.getDownloadedFileSize(NEW_TREE[2], 77)).toBe(0);
  expect([await manager.getFileSize('f3'), await manager.getFileSize('f9')]).toEqual(['0.25', 0]);
});

// f1 is at revision 3 in version 77. The last value is the newest downloaded revision, or the
// current one if there is none; a package of version 76 does not count for 77.
it.each([
  ['nothing', [], [false, false, 3]],
  ['the current revision', ['f1_77_3', 'f1_77_1'], [true, false, 3]],
  ['an older revision', ['f1_77_2', 'f1_77_1'], [true, true, 2]],
  ['another version', ['f1_76_1'], [false, false, 3]],
])('tells an update with %s downloaded', async (_, keys, [isDownloaded, isNeedUpdate, versionIndex]) => {
  for (const key of keys) await keep(key);
  const manager = new ModelManagerBase();
  const state = await manager.isModelUpdateByVersionIndex(NEW_TREE[2], 77);
  expect(state).toEqual({ isDownloaded, isNeedUpdate, versionIndex });
  const rows = NEW_TREE.map(value => ({ value }));
  // Files that were never downloaded do not ask for an update, so f1 alone decides for the whole
  // list.
  expect(await manager.isListHasUpdateByVersion(77, rows)).toEqual({ isNeedUpdate });
});

it('finds the update of a file deep in a folder', async () => {
  await keep('f2_77_1');
  await keep('f3_77_1');
  const manager = new ModelManagerBase();
  // f2 is current at revision 1, but f3 is already at 2, so the answer comes from two levels below
  // A.
  expect(await manager.isModelFolderUpdateByVersionIndex('A', 77)).toMatchObject({ isNeedUpdate: true });
  expect(await manager.isListHasUpdateByVersion(77, [{ value: NEW_TREE[0] }])).toEqual({
    isNeedUpdate: true,
  });
  expect(await manager.isModelFolderUpdateByVersionIndex('empty', 77)).toMatchObject({ isNeedUpdate: false });
});

it('adds up the progress of a folder once all its files have begun', async () => {
  const told: object[] = [];
  const stop = deviceEvents.on('A_77', state => told.push(state));
  const manager = new ModelManagerBase();
  await keep('f2_77_1', 2, 'false');
  await manager.sendFolderEmmiter();
  // f3 has no row yet, so the folder stays silent rather than telling a total that would still
  // grow.
  expect(told).toEqual([]);
  await keep('f3_77_1', 4, 'false');
  await manager.sendFolderEmmiter();
  // 2 MB give 100 of 200 and 4 MB give 200 of 400, together 300 of 600. The event carries texts,
  // while isFolderDownloaded returns numbers.
  expect(told).toMatchObject([{ fileId: 'A', progress: '300', total: '600', size: '6.00', done: 'false' }]);
  expect(await manager.isFolderDownloaded('A')).toEqual({ progress: 300, total: 600, size: 6, done: false });
  expect(await manager.isFolderDownloaded('empty')).toBeNull();
  stop();
});

it('finds the page of the newest downloaded revision', async () => {
  await keep('f1_77_2');
  await keep('f1_76_1');
  const manager = new ModelManagerBase();
  const page = `${localServer.ROOT_URL}user1_1001_42/bimModel/77/2/pkg_f1/index.html`;
  // The tree names revision 3, but the page is that of revision 2, the newest one on the device.
  expect(await manager.getDownloadOfflineAppUrl('f1', 77)).toBe(page);
  expect([await manager.getFinalAppUrl('f1'), await manager.getFinalAppUrl('f9')]).toEqual([page, null]);
  expect(await manager.getDownloadOfflineAppUrl('f2', 77)).toBeNull();
  await manager.deleteModel(NEW_TREE[2], 77);
  // The package of version 76 is still there, yet this lookup keeps to the version it is asked
  // for.
  expect(await manager.getDownloadOfflineAppUrl('f1', 77)).toBeNull();
});

it('opens a package with the page of this app, and with its own where there is no room for that', async () => {
  await keep('f1_77_3');
  const manager = new ModelManagerBase();
  const open = () => manager.getDownloadOfflineAppUrl('f1', 77);
  // Only the first copy fails. The package must still open, with the empty page that keep wrote.
  const copy = jest.spyOn(viewerPage, 'copyViewerPage').mockRejectedValueOnce(new Error('ENOSPC'));
  const page = await open();
  expect([page, await files.readText(pageOf('f1_77_3'))]).toEqual([expect.any(String), '']);
  copy.mockRestore();
  // The address stays the same; the real copy changes only the content of the page.
  expect(await open()).toBe(page);
  expect(await files.readText(pageOf('f1_77_3'))).toContain('</html>');
  // A page alone would pass for the package.
  await files.unlink(pageOf('f1_77_3'));
  // The row still says done, so the page's existence has to be tested before the copy. Otherwise
  // the copy would create a page in a folder without a package.
  expect([await open(), await files.exists(pageOf('f1_77_3'))]).toEqual([null, false]);
});

it('looks for package folders on the device to tell an update', async () => {
  const entry = { ...OLD_TREE[0], versionIndex: 1 };
  const manager = new ModelManagerBase();
  await keep('f1_76_1');
  await files.unlink(pageOf('f1_76_1'));
  // Row and name are still there, but only the page file counts here. Version 77 has no package of
  // f1, so the search goes on to 76.
  expect(await manager.isNeedUpdate(entry)).toEqual({ isDownloaded: false, isNeedUpdate: false });
  await files.writeText(pageOf('f1_76_1'), '');
  expect(await manager.isNeedUpdate(entry)).toEqual({ isDownloaded: true, isNeedUpdate: false });
});

it('tells a deleted file only from a list without it', async () => {
  const manager = new ModelManagerBase();
  expect(await manager.isModelDelete('f2')).toBe(false);
  // f9 is in the old tree only, and the latest version decides.
  expect(await manager.isModelDelete('f9')).toBe(true);
  // Nothing is cached under this address, and an empty list proves no deletion.
  expect(await new ModelManagerBase({ baseUrl: '/other/model' }).isModelDelete('f9')).toBe(false);
  expect(await manager.getModelNameByFileId('f3')).toBe('B1-机电.rvt');
});

it('opens the first version with a downloaded file', async () => {
  const versions = [{ versionId: 78 }, { versionId: 77 }, { versionId: 76 }];
  const manager = new ModelManagerBase();
  // With nothing downloaded, the first version given wins, even an unreleased one.
  expect(await manager.getDefaultVersion(versions)).toBe(versions[0]);
  await keep('f9_76_1');
  expect(await manager.getDefaultVersion(versions)).toBe(versions[2]);
  expect(await manager.getDefaultVersion([])).toBeNull();
});

it('keeps drawings apart from models', async () => {
  await store('/drawing');
  await keep('f1_77_3');
  const drawings = new BlueprintManagerBase();
  // Counting also sets off the check for lost packages while the drawing table is empty. The rows
  // added below have no drawing package and would not survive a later check.
  expect(await drawings.getCount()).toBe(0);
  expect(await drawings.getDownloadedLatestVersionByFileId('f1')).toBeNull();
  for (const key of ['f1_76_1', 'f1_77_2']) {
    // Only the key is changed, so the copied row still carries the other columns of f1_77_3.
    const row = await new ModelManagerBase().queryByKey('f1_77_3');
    if (row) await drawings.update({ ...row, key });
  }
  expect(await drawings.getDownloadedLatestVersionByFileId('f1')).toBe(77);
});

it('no longer counts a package whose files the system has deleted since the last start', async () => {
  // The check has already run for the table of the first project; another project is to bring a
  // table that has not been looked over.
  enterProject({ projectId: 43 });
  await keep('f1_77_1');
  await keep('f1_77_2');
  await files.unlink(pageOf('f1_77_2'));
  // The first getSizes call runs the check, which deletes the row whose page is gone before the
  // sizes are read.
  expect([...(await new ModelManagerBase().getSizes()).keys()]).toEqual(['f1_77_1']);
});
