/*
 * Checks when a downloaded model counts as outdated, and how the kept trees that decide it are
 * read and refreshed. The offline cases write versions, trees and download rows themselves, so
 * each outcome follows from the numbers in its table row. The cases at the end read trees from the
 * test server, one of them with a folder that fails.
 */
import { storage } from '@/core/storage';
import { BasicDataCache } from '@/offline/BasicDataCache';
import type { ModelFile } from '@/offline/models/ModelFile';
import { ModelManagerBase } from '@/offline/models/ModelManagerBase';
import { freshServer } from '../../../server/testServer';
import { downloadModelAndBlueprint } from './fileTrees';
import { isQualityModelUpdate, isQualityModelUpdateByFileId } from './modelUpdates';

const PROJECT = 1001;
/**
 * In the order of the list, oldest first; storeVersions gives out the same ids.
 */
const [OLDEST, MIDDLE, NEWEST] = [1, 2, 3];

const server = freshServer('supervisor');

/**
 * Puts a finished download on the device. The key carries file, version and revision, as in
 * "7_3_2" for revision 2 of file 7 in version 3; the ids in the row stay blank.
 */
const keep = (key: string) =>
  new ModelManagerBase().update({
    key,
    value: '',
    projectVersionId: '',
    fileId: '',
    parentId: '0',
    progress: '1',
    total: '1',
    done: 'true',
    size: '0.00',
    updateTime: '1',
    item: '',
  });

/** The revisions of file 7 in each version; 0 where the version lacks it. */
const storeVersions = async (revisions: number[]) => {
  const cache = new BasicDataCache();
  // The place in the list gives the id: [1, 2, 0] means revision 1 in version 1, revision 2 in
  // version 2, and no file 7 in version 3.
  const versions = revisions.map((_, index) => ({ versionId: index + 1, released: true }));
  await cache.setModelVersions(PROJECT, versions, '/model');
  for (const [index, versionIndex] of revisions.entries()) {
    const other: ModelFile = { fileId: 8, name: '', versionIndex: 1, workspaceId: index + 1 };
    // File 8 is in every version, so a version that lacks file 7 still has a tree that isn't
    // empty.
    const tree = versionIndex > 0 ? [{ ...other, fileId: 7, versionIndex }, other] : [other];
    await cache.setModelList(PROJECT, index + 1, tree, '/model');
  }
};

describe('without a network, by the kept trees', () => {
  beforeEach(() => storage.setOfflineState(false));
  afterEach(() => storage.setOfflineState(true));

  // Each row has the revisions of file 7 by version, the downloaded keys, and the expected pair.
  // With [1, 2, 1] and "7_1_1", version 2 holds the later revision 2, so an update is due although
  // the newest version is back at 1.
  it.each([
    ['nothing is downloaded', [1, 1, 1], [], [false, false]],
    ['the file is unknown', [0, 0, 0], ['7_1_1'], [false, false]],
    ['it is current', [1, 1, 3], [`7_${NEWEST}_3`], [true, false]],
    ['a later revision waits in its version', [1, 1, 3], [`7_${NEWEST}_2`], [true, true]],
    ['newer versions hold the same revision', [1, 1, 1], [`7_${OLDEST}_1`], [true, false]],
    ['a newer version holds a later revision', [1, 2, 1], [`7_${OLDEST}_1`], [true, true]],
    ['newer versions lack it', [1, 0, 0], [`7_${OLDEST}_1`], [true, false]],
    ['a newer version is downloaded too', [1, 2, 0], [`7_${OLDEST}_1`, `7_${MIDDLE}_2`], [true, false]],
  ])('one file: %s', async (_, revisions, keys, [isDownloaded, isNeedUpdate]) => {
    await storeVersions(revisions);
    for (const key of keys) await keep(key);
    const state = await isQualityModelUpdateByFileId(PROJECT, '7');
    expect(state).toEqual({ isDownloaded, isNeedUpdate });
  });

  // One current file of the newest version is enough for no update. In the last row version 3
  // holds revision 2 of file 7 but only revision 1 is downloaded, so version 3 is named.
  it.each([
    ['no version is known', null, [], { isNeedUpdate: false }],
    ['no model is on the device', [1, 1, 2], [], { isNeedUpdate: false }],
    ['a file of the newest version is current', [1, 1, 2], ['8_3_1'], { isNeedUpdate: false }],
    ['only older revisions are there', [1, 1, 2], ['7_3_1', '7_2_1'], { isNeedUpdate: true, versionId: 3 }],
  ])('the project: %s', async (_, revisions, keys, expected) => {
    if (revisions) await storeVersions(revisions);
    for (const key of keys) await keep(key);
    expect(await isQualityModelUpdate(PROJECT)).toEqual(expected);
  });
});

it('reads a whole tree, whose entries at the root have the parent "0"', async () => {
  const tree = await downloadModelAndBlueprint({ projectId: PROJECT }, 3102);
  // Their real parent 4100 isn't in the tree itself, so it moves to pId.
  expect(tree.filter(entry => entry.parentId === '0').map(({ fileId, pId }) => [fileId, pId])).toEqual([
    [4103, 4100],
    [4101, 4100],
    [4102, 4100],
    [4106, 4100],
  ]);
  // Its folder 4103 is in the tree, so the parent stays as it was.
  expect(tree.find(({ fileId }) => fileId === 4104)).toMatchObject({ parentId: 4103, workspaceId: 3102 });
});

it('refreshes the kept trees, but keeps an older one when a folder cannot be read', async () => {
  const cache = new BasicDataCache();
  await isQualityModelUpdate(PROJECT);
  // Without a model on the device there is nothing to compare.
  expect(await cache.getModelList(PROJECT, 3102, '/model')).toBeFalsy();
  // A single downloaded model is enough to have the trees fetched.
  await keep('4101_3102_1');
  await isQualityModelUpdate(PROJECT);
  const tree = await cache.getModelList(PROJECT, 3102, '/model');
  // Four entries at the root and two below them.
  expect(tree).toHaveLength(6);
  const path = `/model/${PROJECT}/docs/versions/3102/files/children?fileId=4103`;
  // Only the folder 4103 fails, yet the whole new tree is given up, since a partial one would make
  // files look deleted.
  await server.control('faults', { path, status: 500 });
  await isQualityModelUpdate(PROJECT);
  expect(await cache.getModelList(PROJECT, 3102, '/model')).toEqual(tree);
});
