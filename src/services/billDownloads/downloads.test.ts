/*
 * Runs the download code against a test server and checks what then lies on the device. A batch
 * goes through `download`, is waited for until its run is over, and is judged by three things: the
 * bills or forms in the store, the rows still waiting, and the rows of ended downloads. Faults set
 * on the server cut, delay or refuse single requests, so that a download can be caught midway.
 * Stores and tables are bound to the project that is current when they are made, so the helpers
 * open new ones at each call. Runs outlive a test, being kept by key in `downloads`, which is why
 * they are stopped after each one.
 */
import type { Id, InventoryFilter } from '@/core/billTypes';
import { storage } from '@/core/storage';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { QualityOfflineStore } from '@/offline/bills/QualityOfflineStore';
import { DirManager } from '@/offline/DirManager';
import { DownloadingRecordTable } from '@/offline/DownloadingRecordTable';
import { InspectionFormCache } from '@/offline/inspectionForms/InspectionFormCache';
import { InspectionFormOfflineStore } from '@/offline/inspectionForms/InspectionFormOfflineStore';
import { deviceEvents } from '@/platform/deviceEvents';
import { files } from '@/platform/files';
import { freshServer } from '../../../server/testServer';
import { renewCopies } from './billRecords';
import { ConditionTable } from './ConditionTable';
import {
  download,
  getDownloads,
  pauseDownload,
  resumeDownloads,
  stateOf,
  stopDownload,
  stopDownloads,
} from './downloads';
import type { BatchType, OfflineDownloadBatch } from './OfflineDownloadBatch';
import { OfflineRecordsReset } from './OfflineRecordsReset';
import { clearDownloads, countUnsent, openStore } from './offlineStores';
import { listIdleProjects } from './otherProjects';

// Nobody waits for a signal that the test has cut.
jest.mock('@/core/sleep', () => ({ sleep: async () => undefined }));

const PROJECT = 1001;
/**
 * The beginning of the address of a bill's details, as the ids of the first bills start with 90. A
 * fault set here leaves the list at `/all` alone, so a download finds its bills and then has
 * trouble with them.
 */
const DETAILS = `/quality/${PROJECT}/qualityInventory/90`;
const server = freshServer('supervisor');

/**
 * Counted up by one instead of read from the clock each time: two batches made within one
 * millisecond would otherwise share a key, and the second would be taken for the first.
 */
let lastKey = Date.now();

const makeBatch = (filter: InventoryFilter = {}, type: BatchType = 'quality'): OfflineDownloadBatch => {
  lastKey += 1;
  return {
    key: lastKey,
    time: lastKey,
    type,
    title: '',
    subTitle: '',
    timeText: '',
    downloadTime: '',
    size: 0,
    progress: 0,
    total: 0,
    params: { downloadKey: String(lastKey), filter },
  };
};

/**
 * The limit of 100 must stay above the number of bills in any test here, or the counts would be
 * cut short.
 */
const bills = async () => (await new QualityOfflineStore().queryList(null, 0, 100)).content;
const finished = (type: BatchType = 'quality') => new ConditionTable(type).getAllRecords();
const states = async () => (await getDownloads()).map(stateOf);

/** Ends when the download has, in whatever way. */
const settled = async (batch: OfflineDownloadBatch): Promise<void> => {
  // Asks again every 5 ms, since a run may end by completion, pause, failure or a lost network. It
  // goes by `downloadKey`, so it also works after the project or the user has changed.
  while (stateOf(batch) === 'running') await new Promise(done => setTimeout(done, 5));
};

const run = async (batch: OfflineDownloadBatch): Promise<void> => {
  // Comes back as soon as it is known whether anything matches, while the records are still being
  // fetched; hence the second wait.
  await download(batch);
  await settled(batch);
};

/** With its first data and without faults. */
const renewServer = async () => {
  await server.control('reset', {});
  await server.enter('supervisor', PROJECT);
};

// Also stops the pending retry. Without this, a download left over from one test could write into
// the tables of the next.
afterEach(() => stopDownloads());

/**
 * Asks the server directly and for one page of 100, so that the expected numbers don't depend on
 * the paging under test.
 */
const listOnServer = async (query = '', username = 'supervisor') =>
  server.ask(username, 'GET', `/quality/${PROJECT}/qualityInventory/all?size=100${query}`);

it('brings every bill of every page, with its steps and photos', async () => {
  const draft = { inspectionType: 'inspection', description: '裂缝' };
  // Pages hold 30 bills. With the nine that are there at first this makes 39, so the second page
  // has to be fetched as well.
  for (let count = 0; count < 30; count += 1)
    await server.ask('supervisor', 'POST', `/quality/${PROJECT}/qualityInspection`, draft);
  const { totalElements } = await listOnServer();
  const batch = makeBatch();
  const steps: number[] = [];
  // Listening has to begin before the run, or the first event, with progress 0, would be missed.
  const stop = deviceEvents.on(String(batch.key), ({ progress }) => steps.push(progress));
  await run(batch);
  stop();
  expect(await bills()).toHaveLength(totalElements);
  expect([steps.at(0), steps.at(-1)]).toEqual([0, totalElements]);
  // A completed batch has left the waiting rows and stands among the ended ones.
  expect([await states(), await finished()]).toMatchObject([[], [{ size: totalElements, missingPhotos: 0 }]]);

  const closed = (await bills()).find(
    ({ qcState, inspectionType }) => qcState === 'reviewed' && inspectionType === 'inspection',
  );
  const detail = await new QualityOfflineStore().getDetail(closed?.id ?? 0);
  expect(detail?.progressInfos).toHaveLength(2);
  const photo = String(detail?.inspectionInfo?.files?.[0].objectId);
  const folders = new DirManager();
  // Each photo is kept twice, as the picture for display and as the original, under different
  // paths.
  for (const path of [folders.getImagePathById(photo), folders.getOriginImagePathById(photo)])
    expect(await files.exists(path)).toBe(true);
});

it('asks for what the user chose, and says so when there is none', async () => {
  const filter = { inspectionTypes: ['inspection'], qcState: ['unreviewed'], practiceQcStates: [] };
  const batch = makeBatch(filter);
  batch.params.startDate = '2020-01-01';
  await run(batch);
  const wanted = await listOnServer('&inspectionTypes=inspection&qcState=unreviewed');
  // Compares the ids in their order too: the store must list the bills as the server does.
  expect((await bills()).map(({ id }) => id)).toEqual(wanted.content.map(({ id }: { id: number }) => id));

  // No bill is as late as 2999. The other `downloadKey` makes this a download of its own; it must
  // leave neither a waiting row nor a second ended one.
  const later = { ...batch, params: { ...batch.params, startDate: '2999-01-01', downloadKey: '1' } };
  expect(await download(later)).toBe(false);
  expect([await states(), (await finished()).length]).toEqual([[], 1]);
});

// A lost network or a 503 leaves the batch to go on by itself. A 500 for one bill lets the others
// come but marks the batch as failed, with a text for the user that one bill could not be
// downloaded. A 404 counts as a deleted bill, so the batch still completes, one bill short.
it.each<[string, object, string[], string | undefined, number]>([
  ['the network goes', { drop: true }, ['interrupted'], undefined, 0],
  ['the server is away', { status: 503 }, ['interrupted'], undefined, 0],
  ['the server fails at a bill', { status: 500, times: 1 }, ['failed'], '1条单据未能下载', 1],
  ['a bill has been deleted', { status: 404, times: 1 }, [], undefined, 1],
])('when %s it brings the others and does not call itself complete', async (_, fault, state, text, lost) => {
  const { totalElements } = await listOnServer();
  await server.control('faults', { path: DETAILS, ...fault });
  const batch = makeBatch();
  await run(batch);
  expect([await states(), (await getDownloads())[0]?.errMsg]).toEqual([state, text]);
  expect((await finished()).length).toBe(state.length > 0 ? 0 : 1);
  // Not checked for the interrupted cases, where it isn't settled how many bills came before the
  // end.
  if (lost) expect(await bills()).toHaveLength(totalElements - lost);
  if (state.length === 0) return;

  await renewServer();
  // Started one by one, because `resumeDownloads` would pass over the failed batch.
  for (const waiting of await getDownloads()) await run(waiting);
  expect([await states(), (await bills()).length]).toEqual([[], totalElements]);
});

it('goes on with the network, and after a restart, but not with what the user paused', async () => {
  const [killed, paused] = [makeBatch(), makeBatch()];
  const records = new DownloadingRecordTable();
  // Written straight to the table, as an app that was closed would leave them. No run is known for
  // either key, so the state comes from the row: progress 3 means interrupted, null means paused.
  await records.saveRecord(killed.params.downloadKey, { ...killed, progress: 3, total: 9 }, true);
  await records.saveRecord(paused.params.downloadKey, { ...paused, progress: null }, true);
  expect(await states()).toEqual(['paused', 'interrupted']);
  // While offline, resuming returns before it looks at any row, so nothing ends.
  storage.setOfflineState(false);
  await resumeDownloads();
  expect(await finished()).toEqual([]);
  storage.setOfflineState(true);
  await resumeDownloads();
  await settled(killed);
  expect([await states(), await finished()]).toMatchObject([['paused'], [{ key: killed.key }]]);

  await server.control('faults', { path: DETAILS, drop: true });
  const broken = makeBatch();
  await run(broken);
  await renewServer();
  // Stands for the return of the network. The listener was added by the first download, and it
  // makes the retry act at once.
  deviceEvents.emit('mainRefresh', {});
  // Nothing hands out a promise for a download that the event has started, so the table is asked
  // until the second one has ended.
  while ((await finished()).length < 2) await new Promise(done => setTimeout(done, 20));
  expect(await states()).toEqual(['paused']);
  await resumeDownloads({ withPaused: true });
  await settled(paused);
  expect([await states(), (await finished()).length]).toEqual([[], 3]);
});

it('tries again after a minute, though nothing tells of a change of the network', async () => {
  const timers = jest.spyOn(global, 'setTimeout');
  await server.control('faults', { path: DETAILS, drop: true });
  await run(makeBatch());
  await server.control('faults', []);
  // Gives the code that follows the end of the run its turn, since the timer is set only there.
  await new Promise(done => setTimeout(done));
  // Takes the callback of the last one-minute timer and calls it by hand, which saves the test the
  // real wait.
  const [tryAgain] = timers.mock.calls.filter(([, ms]) => ms === 60_000).at(-1) ?? [];
  timers.mockRestore();
  tryAgain?.();
  while ((await finished()).length === 0) await new Promise(done => setTimeout(done, 20));
  expect(await states()).toEqual([]);
});

it.each([
  ['pauses', pauseDownload, ['paused']],
  ['stops', stopDownload, []],
])('%s at once, and keeps what has come', async (_, end, state) => {
  const batch = makeBatch();
  const begun = new Promise<void>(resolve => {
    const stop = deviceEvents.on(String(batch.key), ({ progress }) => {
      // At progress 2 two bills have been dealt with and up to seven are still to come, so the end
      // falls in the middle.
      if (progress < 2) return;
      stop();
      resolve();
    });
  });
  await download(batch);
  await begun;
  await end(batch);
  expect(await states()).toEqual(state);
  // Waits for the runs to settle, so that a bill still being written is counted. A paused run is
  // no longer running, but its last writes may be under way.
  await stopDownloads();
  const { length } = await bills();
  expect([length >= 2, length < 9, await finished()]).toEqual([true, true, []]);
});

it('stays in its project when the user opens another one', async () => {
  // Slows each bill down, so that the other project is opened while bills are still on their way.
  await server.control('faults', { path: DETAILS, delayMs: 100 });
  const batch = makeBatch();
  await download(batch);
  storage.saveProject(1002, '');
  expect(await getDownloads()).toEqual([]);
  await settled(batch);
  // Looks into project 1002, which must have received nothing, neither bills nor an ended batch.
  // The next line checks the same for a photo.
  expect([await bills(), await finished()]).toEqual([[], []]);
  expect(await files.exists(new DirManager().getImagePathById('o9001'))).toBe(false);
  storage.saveProject(PROJECT, '');
  expect([(await bills()).length, (await finished()).length]).toEqual([9, 1]);
});

it('ends quietly when somebody else signs in, and goes on for its owner', async () => {
  await server.control('faults', { path: DETAILS, delayMs: 100, times: 9 });
  const batch = makeBatch();
  await download(batch);
  await server.enter('contractor', PROJECT);
  await settled(batch);
  expect([await getDownloads(), await bills()]).toEqual([[], []]);
  await server.enter('supervisor', PROJECT);
  // The row has kept its progress and carries no error text, so it counts as interrupted, the
  // state that `resumeDownloads` picks up.
  expect(await states()).toEqual(['interrupted']);
});

it('renews what it brought before, and leaves what still has to be sent', async () => {
  const draft = { inspectionType: 'inspection', description: '裂缝' };
  const path = `/quality/${PROJECT}/qualityInspection`;
  const mine = await server.ask('supervisor', 'POST', path, draft);
  const other = await server.ask('supervisor', 'POST', path, draft);
  await run(makeBatch());
  const store = new QualityOfflineStore();
  // An unsent change made on the device. Both bills are then changed on the server, so the second
  // download meets one bill with a local change and one without.
  await store.editSaveInspection(PROJECT, mine.id, 'inspection', { ...draft, description: '本机' });
  for (const { id } of [mine, other])
    await server.ask('supervisor', 'PUT', `${path}/${id}`, { ...draft, description: '服务器' });
  await run(makeBatch());
  const texts = [mine, other].map(async ({ id }) => (await store.getListItemById(id))?.description);
  expect(await Promise.all(texts)).toEqual(['本机', '服务器']);
  // Giving up the local change brings out the server's newer text: the download had stored it
  // beneath the change instead of skipping the bill.
  await store.restore(mine.id);
  expect((await store.getListItemById(mine.id))?.description).toBe('服务器');
});

it('renews what the server no longer lists under the same conditions, and takes away what it has lost', async () => {
  const filter = { inspectionTypes: ['inspection'], qcState: ['unrectified'], practiceQcStates: [] };
  // The server takes an empty state for every state; it is removed before the store is asked,
  // where it must not narrow the search.
  const all = { ...filter, qcState: [''] };
  const path = `/quality/${PROJECT}/qualityInspection`;
  const bill = {
    inspectionType: 'inspection',
    description: '裂缝',
    needRectification: true,
    responsibleUserId: 502,
    lastRectificationDate: Date.now() + 86_400_000,
  };
  const make = () => server.ask('supervisor', 'POST', `${path}/commit`, bill);
  const [deleted, mended] = [await make(), await make()];
  await run(makeBatch(filter));
  await server.ask('owner', 'DELETE', `${path}/${deleted.id}`);
  const step = { inspectionId: mended.id, flawId: mended.id, description: '已修补' };
  // This step moves the bill from `unrectified` to `unreviewed`, so the same filter no longer
  // lists it although it still exists.
  await server.ask('contractor', 'POST', `/quality/${PROJECT}/qualityRectification/commit`, step);
  // Neither bill is listed now, so both are read singly: the deleted one answers 404 and is
  // forgotten, the other gets its new state.
  await run(makeBatch(filter));
  const store = new QualityOfflineStore();
  expect(await store.exist(deleted.id)).toBe(false);
  expect((await store.getListItemById(mended.id))?.qcState).toBe('unreviewed');
  const sizes = (await finished()).map(({ size }) => size);
  // The newest batch comes first, so `sizes[1]` belongs to the earlier run, which still found both
  // bills.
  expect(sizes[1] - sizes[0]).toBe(2);
  await server.ask('owner', 'DELETE', `${path}/${mended.id}`);
  await run(makeBatch(all));
  expect(await store.exist(mended.id)).toBe(false);
});

it('reads again whatever is still open here, however long ago it came', async () => {
  await run(makeBatch());
  const id = (await bills()).find(({ qcState }) => qcState === 'unrectified')?.id ?? 0;
  const step = { inspectionId: id, flawId: id, description: '已修补' };
  await server.ask('contractor', 'POST', `/quality/${PROJECT}/qualityRectification/commit`, step);
  const later = makeBatch();
  later.params.startDate = '2999-01-01';
  // Although nothing matches, the open bills are read again before the answer comes, so there is
  // no need to wait for a run.
  expect(await download(later)).toBe(false);
  expect((await new QualityOfflineStore().getListItemById(id))?.qcState).toBe('unreviewed');
});

it('looks after the copies of bills by itself: the open ones are read again, the long closed ones go', async () => {
  const DAY = 86_400_000;
  // Closed copies go after 31 days: 40 days is too old, 20 is not. The third is just as old as the
  // first but still open, so it stays.
  const ages: [id: number, qcState: string, days: number][] = [
    [1, 'reviewed', 40],
    [2, 'reviewed', 20],
    [3, 'unreviewed', 40],
  ];
  const onServer = ages.map(([id, qcState, days]) => ({ id, qcState, updateTime: Date.now() - days * DAY }));
  await server.control('reset', { qualityBills: onServer });
  await server.enter('supervisor', PROJECT);
  const store = new QualityOfflineStore();
  for (const { id } of onServer) {
    // On the device all three look open and ancient. The right outcome needs them to be read again
    // first; only then are the state and time known by which bill 1 is cleared.
    const inspectionInfo = { id, qcState: 'unrectified', inspectionType: 'inspection', updateTime: 1 };
    await store.saveDownloaded({ detail: { inspectionInfo, progressInfos: [] } });
  }
  await renewCopies();
  expect((await bills()).map(({ id, qcState }) => [id, qcState])).toEqual([
    [2, 'reviewed'],
    [3, 'unreviewed'],
  ]);
});

it('leaves all copies while a part of the server is away, which then knows no address', async () => {
  await run(makeBatch());
  const { length } = await bills();
  // The list fails with 404 as well. That is how a missing bill is told from a missing server, and
  // no copy is forgotten.
  await server.control('faults', { path: '/quality/', status: 404 });
  await renewCopies();
  expect(await bills()).toHaveLength(length);
});

it.each<[BatchType, string]>([
  ['security', `/safety/${PROJECT}/safetyInventory/all?size=100`],
  ['measurement', `/measurement/${PROJECT}/measurementInventory/all?size=100`],
])('brings bills of the type "%s"', async (type, path) => {
  const { totalElements } = await server.ask('supervisor', 'GET', path);
  await run(makeBatch({}, type));
  expect(await finished(type)).toMatchObject([{ size: totalElements, missingPhotos: 0 }]);
  expect(await openStore(type).getCount()).toBe(totalElements);
});

it('brings the forms of every segment, and what new ones are made from', async () => {
  const store = new InspectionFormOfflineStore();
  await run(makeBatch({}, 'inspectionForms'));
  const [{ size }] = await finished('inspectionForms');
  expect([size > 0, await store.getCount()]).toEqual([true, size]);
  const [form] = await store.getInspectionForms(1);
  expect(form).toMatchObject({ segmentId: 1, segmentName: '一标段' });
  expect(form.procedures?.length).toBeGreaterThan(0);

  // Breaks the fetching of what new forms are made from. The download then rejects and leaves no
  // waiting row, and the items cached earlier stay.
  await server.control('faults', {
    path: `/vk-business/${PROJECT}/inspectionForms/procedureItems`,
    status: 500,
  });
  await expect(download(makeBatch({}, 'inspectionForms'))).rejects.toThrow();
  expect([
    await states(),
    (await new InspectionFormCache().getInspectionFormProcedureItems(PROJECT))?.length,
  ]).toEqual([[], form.procedures?.length]);
});

it('offers what lies in other projects to be cleared, unless something waits there', async () => {
  storage.saveProjectRecent({ id: PROJECT, name: '滨江一期' });
  await run(makeBatch());
  // Taken while the first project is current, because the folder is looked into later from the
  // other one.
  const photos = new DirManager().getImagePath();
  const [{ id }] = await bills();
  const names = async () => (await listIdleProjects()).map(({ name }) => name);
  expect(await names()).toEqual([]);

  storage.saveProject(1002, '');
  // Gives the other project a download of its own, to show at the end that clearing the first
  // doesn't touch it.
  await run(makeBatch());
  expect(await names()).toEqual(['滨江一期']);
  const [offered] = await listIdleProjects();
  await storage
    .inProject(PROJECT, () => new QualityOfflineStore())
    .createDeleteInspection(PROJECT, 'inspection', id);
  expect(await names()).toEqual([]);
  // The offer was made before the unsent deletion, so clearing has to check again and leave the
  // photos alone.
  await offered.clear();
  expect((await files.list(photos)).length).toBeGreaterThan(1);

  await storage.inProject(PROJECT, () => new QualityOfflineStore()).restore(id);
  await offered.clear();
  expect((await files.list(photos)).map(({ name }) => name)).toEqual(['.nomedia']);
  expect([await names(), (await finished()).length]).toEqual([[], 1]);
  storage.saveProject(PROJECT, '');
  expect([await bills(), await finished()]).toEqual([[], []]);
});

describe('without what was downloaded', () => {
  const local = { inspectionType: 'inspection', description: '本机' };
  let edited: Id;

  beforeEach(async () => {
    await run(makeBatch());
    await run(makeBatch({}, 'security'));
    await new BasicDataCache().insert('key', 'value');
    const store = new QualityOfflineStore();
    // Chosen before the local bill is added, so that it is one the server knows and `restore` has
    // a copy to return to.
    edited = (await bills())[0].id;
    await store.createSaveInspection(PROJECT, 'inspection', local, 'key');
    await store.createDeleteInspection(PROJECT, 'inspection', edited);
  });

  it('keeps the changes of one type that still have to be sent', async () => {
    expect([await countUnsent(['quality']), await countUnsent(['security'])]).toEqual([2, 0]);
    const listPhotos = async () => (await files.list(new DirManager().getImagePath())).length;
    const before = await listPhotos();
    await clearDownloads('quality');
    expect(await listPhotos()).toBeLessThan(before - 4);
    // The two left are the bill made here and the one with the unsent deletion.
    expect([(await bills()).length, await finished(), await countUnsent()]).toEqual([2, [], 2]);
    await new QualityOfflineStore().restore(edited);
    expect((await new QualityOfflineStore().getListItemById(edited))?.qcState).not.toContain('pending');
    expect((await finished('security')).length).toBe(1);
  });

  it('begins a download anew whose first records went with the others', async () => {
    // Holds back the bill 9003, so the download can't complete while the first copies are being
    // cleared.
    await server.control('faults', { path: `${DETAILS}03`, delayMs: 300 });
    const batch = makeBatch();
    await download(batch);
    while (((await getDownloads())[0].progress ?? 0) < 5) await new Promise(done => setTimeout(done, 5));
    await clearDownloads('quality');
    await settled(batch);
    // Nine bills from the server, among them the one to be deleted, and the one made here. Had the
    // download merely gone on, the bills that came before the clearing would be lacking.
    expect([(await finished()).length, (await bills()).length]).toEqual([1, 10]);
  });

  it.each([
    ['keeps', false, 2],
    ['gives up', true, 0],
  ])('%s the changes that still have to be sent, as the user wants it', async (_, withUnsent, left) => {
    // Keeps the download on its way when the clearing starts, which has to stop it first.
    await server.control('faults', { path: DETAILS, delayMs: 50 });
    await download(makeBatch());
    const photos = new DirManager().getImagePath();
    // More than one, because the `.nomedia` file lies in the folder even without photos.
    expect((await files.list(photos)).length).toBeGreaterThan(1);
    const reset = new OfflineRecordsReset();
    expect(await reset.getCount()).toBeGreaterThan(10);
    await reset.clear(withUnsent);
    expect([await reset.getCount(), await countUnsent(), await getDownloads()]).toEqual([left, left, []]);
    expect([await finished(), await new BasicDataCache().getCount()]).toEqual([[], 0]);
    expect((await files.list(photos)).map(({ name }) => name)).toEqual(['.nomedia']);
  });
});
