/*
 * Runs the document services together against the server that freshServer provides, entered as a
 * supervisor unless a test changes that. State is mostly made through the services themselves and
 * read back through listings, signed addresses or the server's log. The expected listings hold
 * only because each test starts from the same data. The tests without a network fill the caches by
 * hand and then switch OfflineStateUtil over.
 */
import {
  copyDocFile,
  createDocShare,
  type DocRecord,
  getDocFileSingedUrl,
  getDocsFilesUploadOperateCode,
  getShareSignedUrl,
} from '@/api/documents';
import type { RequestError } from '@/core/http';
import { storage } from '@/core/storage';
import { DOCTYPE_DOC, DOCTYPE_MODEL } from '@/framework/constants';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { DirManager } from '@/offline/DirManager';
import { ModelOfflineNameTable } from '@/offline/ModelOfflineNameTable';
import { ModelManagerBase } from '@/offline/models/ModelManagerBase';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { files } from '@/platform/files';
import { freshServer } from '../../../server/testServer';
import {
  copyDocFileBatch,
  createDocDir,
  deleteDocFileBatch,
  getDocsFilesChildrens,
  getDocsFilesChildrensRecursive,
  getModelProjectVersion,
  getModelVersions,
  getViewToken,
  moveDocFileBatch,
  nameOrder,
  parseListData,
  renameDocFile,
} from './docsListService';
import { getDocsRoot, getDocsVersionLastReleased, getDocsVersions, getThumbnailUrl } from './docsRootService';
import { docUpLoadFile } from './docUploadService';
import { favoritesDocFileBatch, getFavoritesDocFile } from './favoritesService';
import {
  clearTrashFileBatch,
  deleteTrashFileBatch,
  getTrashFiles,
  recoveryTrashFileBatch,
} from './trashService';

const server = freshServer('supervisor');
const DOCUMENTS = 3001;
const ROOT = 4000;
/**
 * The folder 施工方案 in ROOT.
 */
const PLANS = 4001;

/**
 * The changes are spread last, so a test can replace any part of the query, the version and base
 * address included.
 */
const listFolder = (fileId: number, changes = {}) =>
  getDocsFilesChildrens({ project: 1001, versionId: DOCUMENTS, fileId, baseUrl: '/doc', ...changes });

const namesIn = async (fileId: number, changes = {}) =>
  (await listFolder(fileId, changes)).map(({ name }) => name);

/**
 * The size counts characters while the Blob holds UTF-8 bytes; the two agree only for plain ASCII
 * texts such as those used here.
 */
const upload = (name: string, text: string, parentId = ROOT) =>
  docUpLoadFile({
    versionId: DOCUMENTS,
    projectId: 1001,
    parentId,
    name,
    size: text.length,
    file: new Blob([text]),
  });

const read = async (url?: string) => (await fetch(url ?? '')).text();

/**
 * Turns a refused request into its HTTP status, or into the error's message where no response
 * came. A request that succeeds gives null, so a right granted by mistake shows up as null instead
 * of 403.
 */
const refusal = (request: Promise<unknown>) =>
  request.then(
    () => null,
    (error: RequestError) => error.response?.status ?? error.message,
  );

it('gives back what was uploaded, and a revised file under its old id', async () => {
  // The name holds a blank, an ampersand and a hash, which would break an address if they weren't
  // encoded.
  const first = await upload('日报 A&B#1.txt', 'first');
  const second = await upload('日报 A&B#1.txt', 'second');
  // The same name in the same folder makes revision 2 of the first file, not a second file.
  expect(second).toMatchObject({ objectId: first?.objectId, versionIndex: 2, parentId: ROOT });
  const { data } = await getDocFileSingedUrl(DOCUMENTS, second?.objectId ?? '');
  expect(await read(data?.signedURL)).toBe('second');
  // One more digit at the front spoils the signature, and the server answers with a message
  // instead of the content.
  expect(await read(data?.signedURL?.replace('signature=', 'signature=0'))).toContain('失效');
  expect((await namesIn(ROOT)).filter(name => name.startsWith('日报'))).toHaveLength(1);
});

it('sends nothing for an upload that lacks something', async () => {
  // The empty text gives a size of 0, and the next call names 0 as its parent folder; each is
  // enough for a refusal.
  await expect(upload('empty.txt', '')).rejects.toThrow('参数无效！');
  await expect(upload('root.txt', 'x', 0)).rejects.toThrow('参数无效！');
  // The only POST is the one for the token, so neither upload got as far as the server.
  expect((await server.control('log')).filter(({ method }: { method: string }) => method === 'POST')).toEqual(
    [expect.objectContaining({ path: '/account/token' })],
  );
});

it('lists the folders first, sorted by the server', async () => {
  // By pinyin 安 (an) comes before 会 (hui), yet 安全责任书.docx stands third, because folders and files
  // are sorted as separate groups.
  expect(await namesIn(ROOT, { orderByType: 'NAME_CHN', order: 'asc' })).toEqual([
    '会议纪要',
    '施工方案',
    '安全责任书.docx',
    '现场全景.png',
  ]);
  expect((await listFolder(ROOT))[0]).toMatchObject({ folder: true, userPrivilege: { create: true } });
  const below = await getDocsFilesChildrensRecursive('/doc', DOCUMENTS, ROOT);
  // Folders such as 4001 are walked through but not listed themselves.
  expect(below.map(({ fileId }) => fileId)).toEqual([4002, 4003, 4006, 4007, 4008]);
});

it('renames, copies and moves, and names what could not be done', async () => {
  const { data: folder } = await createDocDir(DOCUMENTS, ROOT, '周 报&1');
  const file = await upload('a.txt', 'a');
  const id = file?.objectId ?? '';
  await renameDocFile(DOCUMENTS, id, 'b+c.txt');
  // A batch isn't all or nothing: the file moves, although 4002 fails and the folder can't go into
  // itself.
  expect(await moveDocFileBatch(DOCUMENTS, [id, 4002, folder.fileId], folder.fileId)).toMatchObject({
    success: [{ fileId: id, name: 'b+c.txt' }],
    failure: [{ fileId: 4002 }, { fileId: folder.fileId }],
  });
  // One after the other, so that the second copy meets the name of the first and becomes
  // "施工方案(1)".
  for (const _ of ['first', 'second']) await copyDocFileBatch(DOCUMENTS, [PLANS], folder.fileId);
  expect(await namesIn(Number(folder.fileId))).toEqual(['施工方案', '施工方案(1)', 'b+c.txt']);
  const copy = (await listFolder(Number(folder.fileId)))[0];
  expect(await namesIn(Number(copy.fileId))).toEqual(['审批意见', '模板工程专项方案.docx', '塔吊布置图.pdf']);
  expect(await refusal(copyDocFile(DOCUMENTS, PLANS, 4004))).toBe(400);
});

it('makes a copied file the next revision of one that has its name', async () => {
  const older = await upload('a.txt', 'old', PLANS);
  const newer = await upload('a.txt', 'new');
  // PLANS already has an a.txt. Unlike the folder copied twice above, the file gets no number but
  // becomes a revision under the older file's id.
  await copyDocFileBatch(DOCUMENTS, [newer?.objectId ?? ''], PLANS);
  expect((await namesIn(PLANS)).filter(name => name.startsWith('a'))).toEqual(['a.txt']);
  const { data } = await getDocFileSingedUrl(DOCUMENTS, older?.objectId ?? '');
  expect(await read(data?.signedURL)).toBe('new');
});

it('brings a deleted file back from the trash with its favourite mark', async () => {
  // The file is put into folder 4005, which is deleted together with it further down.
  const id = (await upload('a.txt', 'a', 4005))?.objectId ?? '';
  await favoritesDocFileBatch(DOCUMENTS, [id]);
  const marked = async () => (await getFavoritesDocFile(DOCUMENTS)).map(({ name }) => name);
  expect(await marked()).toEqual(['施工方案', 'a.txt', '现场全景.png']);
  await deleteDocFileBatch(DOCUMENTS, [id, 4005]);
  // A file in the trash drops out of the favourites, but its mark isn't lost: it shows again after
  // the recovery.
  expect([await marked(), (await getTrashFiles(DOCUMENTS)).length]).toEqual([
    ['施工方案', '现场全景.png'],
    3,
  ]);
  // Its folder is still in the trash, so it returns to the root.
  await recoveryTrashFileBatch(DOCUMENTS, [id]);
  expect(await namesIn(ROOT)).toContain('a.txt');
  expect(await marked()).toContain('a.txt');
  await clearTrashFileBatch(DOCUMENTS);
  expect(await getTrashFiles(DOCUMENTS)).toEqual([]);
  expect(await namesIn(ROOT)).not.toContain('会议纪要');
});

it('names what a colleague has taken out of the trash meanwhile', async () => {
  await deleteDocFileBatch(DOCUMENTS, [4007]);
  // Sent as the owner and past the services, so the supervisor's side learns nothing of it.
  await server.ask('owner', 'DELETE', `/tolvex/doc/containers/${DOCUMENTS}/files/trash/batch`, {
    fileIds: [4007],
  });
  // Neither call rejects; the file that is gone is told among the failures.
  for (const change of [recoveryTrashFileBatch, deleteTrashFileBatch])
    expect(await change(DOCUMENTS, [4007])).toMatchObject({ success: [], failure: [{ fileId: 4007 }] });
});

it('dates a file by its content, whatever becomes of its name', async () => {
  // The times are taken from the whole folder, so the rename may change neither the file's own
  // time nor those beside it.
  const timesOf = async () => (await listFolder(ROOT)).map(({ createTimeShow }) => createTimeShow);
  const before = await timesOf();
  await renameDocFile(DOCUMENTS, 4007, '全景.png');
  expect(await timesOf()).toEqual(before);
});

// Steps to a parent folder, both kinds of separator, a lone dot, a blank and a NUL character.
it.each(['../a.txt', 'a/b', '..\\a', '.', ' ', 'a\u0000b'])('refuses the file name %j', async name => {
  // Folder and size are valid, which leaves the name as the reason for the 400.
  const place = { parentId: ROOT, fileName: name, size: 1 };
  expect(await refusal(createDocDir(DOCUMENTS, ROOT, name))).toBe(400);
  expect(await refusal(renameDocFile(DOCUMENTS, 4007, name))).toBe(400);
  expect(await refusal(getDocsFilesUploadOperateCode(DOCUMENTS, 1001, '/doc', place))).toBe(400);
});

it('lets nobody do more than his rights say', async () => {
  // The supervisor may delete 4007 but not 4008, so the batch is done in part.
  expect(await deleteDocFileBatch(DOCUMENTS, [4008, 4007])).toMatchObject({
    success: [{ fileId: 4007 }],
    failure: [{ fileId: 4008 }],
  });
  // From here on the requests are the viewer's. He may delete nothing at all, so his batch is
  // refused as a whole with 403 and not answered with a list of failures.
  await server.enter('viewer');
  expect((await getDocsRoot(1001, DOCUMENTS, '/doc')).userPrivilege).toMatchObject({
    view: true,
    create: false,
    delete: false,
  });
  expect(await refusal(upload('a.txt', 'a'))).toBe(403);
  expect(await refusal(deleteDocFileBatch(DOCUMENTS, [4008]))).toBe(403);
  expect(await refusal(getDocFileSingedUrl(3300, 4301))).toBe(403);
  // 4007 was deleted just above, yet the viewer is shown none of it.
  expect(await getTrashFiles(DOCUMENTS)).toEqual([]);
});

it('opens a share with its password only', async () => {
  const { token, password } = (await createDocShare(DOCUMENTS, PLANS)).data;
  // The stored login is replaced before the share is opened, so that what follows rests on the
  // share's token and password, not on the supervisor's session.
  storage.saveLoginToken('', '0');
  const { data } = await getShareSignedUrl(token, 4003, password);
  expect(await read(data.signedURL)).toContain('%PDF');
  expect(await refusal(getShareSignedUrl(token, 4003, 'wrong'))).toBe(403);
  // The right password opens only what was shared: 4008 is answered with 404, while a wrong
  // password gives 403.
  expect(await refusal(getShareSignedUrl(token, 4008, password))).toBe(404);
});

it('hands on the versions oldest first, and the released one that is newest', async () => {
  const versions = await getDocsVersions(1001, '/model');
  expect(versions.map(({ versionId }) => versionId)).toEqual([3101, 3102, 3103]);
  expect(await getModelVersions(1001)).toMatchObject(versions.map(({ versionId }) => ({ versionId })));
  expect(await getModelProjectVersion(1001)).toHaveLength(versions.length);
  // 3103 is newer but not released, so the last entry of the list is not the answer here.
  expect(await getDocsVersionLastReleased(1001, '/model')).toBe(3102);
  expect(await getViewToken(3102, 4101, 2)).toEqual(expect.any(String));
});

/**
 * Holds just the fields that the tests below need, hence the cast; the name serves as the id too.
 */
const record = (name: string, changes: Partial<DocRecord> = {}) =>
  ({ fileId: name, name, folder: false, createTime: 1, ...changes }) as DocRecord;

it('leaves out files that are being converted', () => {
  const list = parseListData([
    record('A', { folder: true, convertStatus: 'converting' }),
    record('x', { convertStatus: 'converting' }),
    record('y', { convertStatus: '' }),
    record('z', { convertStatus: 'failed' }),
    record('B', { folder: true }),
  ]);
  // Folders pass whatever their status is. Of the files only y passes, whose empty status is then
  // told as "success"; z is left out as well, since a failed conversion gives nothing to open.
  expect(list.map(({ name }) => name)).toEqual(['A', 'B', 'y']);
  expect(list[2]).toMatchObject({ convertStatus: 'success', userPrivilege: null });
  expect(parseListData(null)).toEqual([]);
});

// Spoken, the names are an, li and zhang. By code points 张 (U+5F20) would come before 李 (U+674E),
// so a plain text comparison fails here.
it.each([
  ['asc', ['安', '李', '张']],
  ['desc', ['张', '李', '安']],
] as const)('sorts names as they are spoken: %s', (order, expected) => {
  expect(
    nameOrder(
      order,
      ['张', '李', '安'].map(name => record(name)),
    ).map(({ name }) => name),
  ).toEqual(expected);
});

describe('without a network', () => {
  // Leaves the traces of a finished download: a row in the model table, a name under the same key,
  // and an index.html in the model's folder. The returned item still has to be put into the cached
  // list by the caller.
  const downloadModel = async (fileId: number, createTime: number, name: string) => {
    // File, version and revision, for example "1_3102_1".
    const key = `${fileId}_3102_1`;
    const texts = { projectVersionId: '3102', fileId: String(fileId), parentId: '4100', updateTime: '1' };
    const amounts = { progress: '1', total: '1', size: '1.00', done: 'true' as const };
    const item = { fileId, parentId: 4100, name, createTime, versionIndex: 1, folder: false };
    await new ModelManagerBase().update({ key, value: '', ...texts, ...amounts, item: '' });
    await new ModelOfflineNameTable().setModelFileIdOfflineName(key, { name: 'package' });
    await files.writeText(`${await new DirManager().getModelPathByFileId(fileId, 3102, 1)}/index.html`, '');
    return item;
  };

  beforeEach(async () => {
    // The times 10, 30 and 20 are out of order, so the list as it was stored matches none of the
    // expected orders.
    const list = [
      await downloadModel(1, 10, '张.rvt'),
      await downloadModel(2, 30, '安.rvt'),
      await downloadModel(3, 20, '李.rvt'),
    ];
    await new BasicDataCache().setModelList(1001, 3102, list, '/model');
    OfflineStateUtil.toOffLine();
  });

  it.each([
    ['time', 'asc', ['张.rvt', '李.rvt', '安.rvt']],
    ['time', 'desc', ['安.rvt', '李.rvt', '张.rvt']],
    ['NAME_CHN', 'asc', ['安.rvt', '李.rvt', '张.rvt']],
  ])('lists what was downloaded, by %s %s', async (orderByType, order, expected) => {
    const query = { versionId: 3102, baseUrl: '/model', docType: DOCTYPE_MODEL, orderByType, order };
    expect(await namesIn(4100, query)).toEqual(expected);
  });

  // Most of these answer with an empty value; getDocsVersions alone rejects, so a caller can tell
  // "not cached" from "no versions".
  it('has nothing of what was never downloaded', async () => {
    expect(await listFolder(ROOT, { docType: DOCTYPE_DOC })).toEqual([]);
    expect(await getDocsRoot(1001, 3101, '/model')).toEqual({});
    await expect(getDocsVersions(1001, '/drawing')).rejects.toThrow('未缓存');
    expect(await getModelVersions(1001)).toEqual([]);
    expect(await getThumbnailUrl(3102, 4101, 'LARGE', 1)).toBe('');
  });
});

it('keeps a thumbnail for work without a network', async () => {
  // This call, made online, starts the download that the offline calls below wait for.
  expect(await getThumbnailUrl(3102, 4101, 'LARGE', 2)).toMatch(/^http.*thumbnail\.png/);
  let address = '';
  OfflineStateUtil.toOffLine();
  // The download isn't awaited by getThumbnailUrl, so the test asks again every 10 ms, at most 100
  // times, until the file is there.
  for (let tries = 0; tries < 100 && !address; tries += 1) {
    await new Promise(done => setTimeout(done, 10));
    address = await getThumbnailUrl(3102, 4101, 'LARGE', 2);
  }
  expect(address).toMatch(/^file:.*docmodel_4101_3102_2_LARGE\.png$/);
  // Otherwise a later run could find this picture without having downloaded it.
  await files.unlink(files.cacheRoot);
});
