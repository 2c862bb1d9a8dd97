/*
 * Drives the offline stores for quality and safety bills through sequences of user actions,
 * downloads and server answers, and checks what the device's tables hold afterwards. Most cases
 * compare two places that have to agree: the bill's row and its entry in the sync table. A
 * sequence on a server bill begins with a download, which writes the row and the copy that undoing
 * goes back to. To play the server, a case reads the waiting entry and hands it to `markSent` or
 * `markRefused`; the moment at which the entry is read decides whether a later change counts as
 * sent.
 */
import type { BillFile, InspectionInfo, InventoryFilter, ReviewBody } from '@/core/billTypes';
import { keptInputs } from '@/core/keptInputs';
import {
  QC_STATE_Q_DELETE,
  QC_STATE_Q_EDIT_SAVE,
  QC_STATE_Q_EDIT_SUBMIT,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_Q_NEW_SUBMIT,
  QC_STATE_REPAIR_DELETE,
  QC_STATE_REPAIR_EDIT_SUBMIT,
  QC_STATE_REPAIR_NEW_SUBMIT,
  QC_STATE_REVIEW_NEW_SUBMIT,
} from '@/framework/constants';
import { files } from '@/platform/files';
import { DbSchema } from '../DbSchema';
import { DirManager } from '../DirManager';
import {
  SYNC_DONE,
  SYNC_FAILED,
  SYNC_WAITING,
  SyncRecordTable,
  type SyncState,
  type SyncTaskRecord,
} from '../SyncRecordTable';
import { TableDao } from '../TableDao';
import { enterProject, freshProject } from '../testDevice';
import { toListRow } from './BillValue';
import { QualityOfflineStore } from './QualityOfflineStore';
import { SecurityOfflineStore } from './SecurityOfflineStore';

/**
 * In the form that `toLocalId` gives for the time 1700000000000: an underscore and the
 * milliseconds. The cases that fix the clock at that moment rely on the match.
 */
const LOCAL = '_1700000000000';
const SERVER = 501;
const PROJECT = '42';

/**
 * Made anew for each call, so that the table name is that of the project entered at that moment. A
 * shared instance would go on reading the first project after `enterProject`.
 */
const bills = () => new TableDao(DbSchema.getQualityName());
const rowOf = (id: string | number) => bills().queryRow(id);
/**
 * Entries are found by id and type together; a safety bill with the same id is not seen here.
 */
const entryOf = (id: string | number) => new SyncRecordTable().getRecord({ id, type: 'quality' });

/**
 * `changes` comes last and wins over the defaults. The default `updateTime` lies 100,000,000,000
 * ms, about 1157 days, before the `NOW` of the cases about closed bills, so a bill is old there
 * unless it says otherwise.
 */
const info = (changes: Partial<InspectionInfo> = {}): InspectionInfo => ({
  id: SERVER,
  code: 'ZJ-1',
  qcState: 'unrectified',
  inspectionType: 'inspection',
  description: '裂缝',
  creatorId: 501,
  updateTime: 1_600_000_000_000,
  ...changes,
});

/**
 * Passes no `item`, so whether the bill counts as here for work follows from the state of the row
 * already known, not from the downloaded one. `choose` further down is the counterpart with an
 * `item`.
 */
const download = (changes: Partial<InspectionInfo> = {}, store = new QualityOfflineStore()) =>
  store.saveDownloaded({ detail: { inspectionInfo: info(changes), progressInfos: [] } });

const review: ReviewBody = { inspectionId: SERVER, rectificationId: 9, status: 'closed', files: [] };

/** What a user can do to a bill without a network, by short names for the tables below. */
const does = {
  download: () => download(),
  save: () =>
    new QualityOfflineStore().editSaveInspection(PROJECT, SERVER, 'inspection', { description: 'a' }),
  submit: () => new QualityOfflineStore().editSubmitInspection(PROJECT, SERVER, 'inspection', { files: [] }),
  remove: () => new QualityOfflineStore().createDeleteInspection(PROJECT, 'inspection', SERVER),
  repair: () => new QualityOfflineStore().createSubmitRepair(PROJECT, { inspectionId: SERVER, files: [] }),
  repairAgain: () => new QualityOfflineStore().editSubmitRepair(PROJECT, 7, { inspectionId: SERVER }),
  // The 7 is the rectification's id. After `repair` it names something that exists on this device
  // alone, and dropping it undoes the change; where the download brought a staged rectification 7,
  // dropping it has to be sent.
  dropRepair: () => new QualityOfflineStore().deleteRepair(SERVER, PROJECT, 7),
  review: () => new QualityOfflineStore().createSubmitReview(PROJECT, review),
  restore: () => new QualityOfflineStore().restore(SERVER),
  // This form names its bill by `inspectId` and `submitNew` by `id`; both have to lead to the same
  // row. Their keys differ on purpose, so that a case can tell whose key has remained.
  saveNew: () =>
    new QualityOfflineStore().createSaveInspection(PROJECT, 'inspection', { inspectId: LOCAL }, 'key'),
  submitNew: () =>
    new QualityOfflineStore().createSubmitInspection(PROJECT, 'inspection', { id: LOCAL }, 'other'),
  editNew: () => new QualityOfflineStore().editSaveInspection(PROJECT, LOCAL, 'inspection', {}),
  removeNew: () => new QualityOfflineStore().createDeleteInspection(PROJECT, 'inspection', LOCAL),
  restoreNew: () => new QualityOfflineStore().restore(LOCAL),
};
type Deed = keyof typeof does;

// The cases reuse the same ids and count rows, so they depend on starting with empty tables.
freshProject();

describe('what a bill is waiting for', () => {
  // The columns are the actions in order, the state of the row, and the state of the sync entry,
  // with null for no entry. A second download does not replace waiting words: `saveDownloaded`
  // renews the copy and returns, because the entry is waiting, not refused. Deleting is accepted
  // over a waiting rectification and takes its place.
  it.each<[Deed[], string, string | null]>([
    [['download'], 'unrectified', null],
    [['download', 'save'], QC_STATE_Q_EDIT_SAVE, QC_STATE_Q_EDIT_SAVE],
    [['download', 'save', 'submit'], QC_STATE_Q_EDIT_SUBMIT, QC_STATE_Q_EDIT_SUBMIT],
    [['download', 'save', 'download'], QC_STATE_Q_EDIT_SAVE, QC_STATE_Q_EDIT_SAVE],
    [['download', 'save', 'restore'], 'unrectified', null],
    [['download', 'remove'], QC_STATE_Q_DELETE, QC_STATE_Q_DELETE],
    [['download', 'remove', 'restore'], 'unrectified', null],
    [['download', 'repair'], QC_STATE_REPAIR_NEW_SUBMIT, QC_STATE_REPAIR_NEW_SUBMIT],
    [['download', 'repair', 'repairAgain'], QC_STATE_REPAIR_EDIT_SUBMIT, QC_STATE_REPAIR_EDIT_SUBMIT],
    [['download', 'repair', 'dropRepair'], 'unrectified', null],
    [['download', 'repair', 'remove'], QC_STATE_Q_DELETE, QC_STATE_Q_DELETE],
    [['download', 'review'], QC_STATE_REVIEW_NEW_SUBMIT, QC_STATE_REVIEW_NEW_SUBMIT],
    [['download', 'review', 'restore'], 'unrectified', null],
  ])('after %j', async (deeds, state, waiting) => {
    // One after the other, since what an action does depends on the row that the one before has
    // left.
    for (const deed of deeds) await does[deed]();
    // `submitState` is the column by which `isWaiting` protects a row from downloads; it must be
    // set exactly when there is an entry to send.
    expect(await rowOf(SERVER)).toMatchObject({ qcState: state, submitState: waiting ? 'true' : '' });
    expect((await entryOf(SERVER))?.qcState ?? null).toBe(waiting);
    expect((await new QualityOfflineStore().getListItemById(SERVER))?.qcState).toBe(state);
  });

  // A bill made here has no downloaded copy to go back to, so `restore` returns at once for a
  // local id and the bill stays. Removing it leaves neither row nor entry, as the server has
  // nothing to delete.
  it.each<[Deed[], string | null]>([
    [['saveNew'], QC_STATE_Q_NEW_SAVE],
    [['saveNew', 'saveNew'], QC_STATE_Q_NEW_SAVE],
    [['saveNew', 'editNew'], QC_STATE_Q_NEW_SAVE],
    [['saveNew', 'submitNew'], QC_STATE_Q_NEW_SUBMIT],
    [['submitNew', 'restoreNew'], QC_STATE_Q_NEW_SUBMIT],
    [['submitNew', 'removeNew'], null],
  ])('after %j of a bill made here', async (deeds, state) => {
    for (const deed of deeds) await does[deed]();
    expect((await rowOf(LOCAL))?.qcState ?? null).toBe(state);
    expect((await entryOf(LOCAL))?.qcState ?? null).toBe(state);
    // A second write has to replace the row; a new id for it would make the count 2.
    expect(await bills().getCount()).toBe(state ? 1 : 0);
  });

  // These pairs are refused because sending the second change would drop the first, which is of
  // another kind.
  it.each<[Deed[], Deed]>([
    [['download', 'repair'], 'review'],
    [['download', 'save'], 'repair'],
    [['download', 'remove'], 'repair'],
    [['download', 'review'], 'save'],
  ])('is kept when after %j somebody tries to %s', async (deeds, other) => {
    for (const deed of deeds) await does[deed]();
    const row = await rowOf(SERVER);
    await expect(does[other]()).rejects.toThrow('未同步');
    // The whole row is compared, so a refused attempt may not have touched even one column.
    expect(await rowOf(SERVER)).toEqual(row);
  });
});

// The check-point and copy flags are given because lists are narrowed by them: a restore that
// brought back the state alone would leave the bill missing from filtered lists.
it('puts a bill back column by column', async () => {
  await download({ isCc: true, qualityCheckpointId: 7 });
  const before = await rowOf(SERVER);
  await does.repair();
  await does.restore();
  expect(await rowOf(SERVER)).toEqual(before);
});

// `saveDownloaded` writes the copy before it looks whether a change waits. With the order turned
// round, undoing would bring back `unrectified` instead of the newer `delayed`.
it('renews the copy for undoing while a change waits', async () => {
  await does.download();
  await does.repair();
  await download({ qcState: 'delayed' });
  expect((await rowOf(SERVER))?.qcState).toBe(QC_STATE_REPAIR_NEW_SUBMIT);
  await does.restore();
  expect((await rowOf(SERVER))?.qcState).toBe('delayed');
});

// Here the rectification is a draft that came with the download, so dropping it becomes a change
// of its own, with the draft's id 7 as `fileId`.
it('marks a staged rectification of the server for deletion', async () => {
  await new QualityOfflineStore().saveDownloaded({
    detail: { inspectionInfo: info(), progressInfos: [] },
    repairInfo: { data: { id: 7, projectId: 42 } },
  });
  await does.dropRepair();
  expect((await rowOf(SERVER))?.qcState).toBe(QC_STATE_REPAIR_DELETE);
  expect(await new QualityOfflineStore().getSubmitInfoById(SERVER)).toEqual({
    projectId: PROJECT,
    inspectionId: SERVER,
    fileId: 7,
  });
});

// The bill and its sync entry are written in one transaction. A row that waits without an entry
// would not be sent, and no download would replace it.
it('changes neither the bill nor the sync list when one of the two fails', async () => {
  await does.download();
  // Set after the download, whose own writes would otherwise be counted.
  const update = jest.spyOn(TableDao.prototype, 'updateData');
  let writes = 0;
  // A plain function, because `this` has to be the table that is written. It goes to `db`
  // directly: calling `updateData` on the table would come back here.
  update.mockImplementation(function (this: TableDao, row) {
    writes += 1;
    if (writes === 2) throw new Error('no space');
    return this.db.updateData(this.tableName, row);
  });
  await expect(does.repair()).rejects.toThrow('no space');
  update.mockRestore();
  expect((await rowOf(SERVER))?.qcState).toBe('unrectified');
  expect(await entryOf(SERVER)).toBeNull();
});

// The second bill has to move on to the next free number, 1700000000001. The texts serve as keys
// too, and differ so that the second is not taken for the first form written again.
it('makes two bills of two that begin in the same millisecond', async () => {
  jest.spyOn(Date, 'now').mockReturnValue(1_700_000_000_000);
  const create = (text: string) =>
    new QualityOfflineStore().createSaveInspection(PROJECT, 'inspection', { description: text }, text);
  // Both are started before either has ended, so an id has to be found and taken without the other
  // create coming between.
  const answers = await Promise.all([create('a'), create('b')]);
  // Before the expectations, so that one that fails does not leave the clock standing still for
  // later cases.
  jest.restoreAllMocks();
  expect(answers.map(({ data }) => data.id)).toEqual([LOCAL, '_1700000000001']);
  expect(await bills().getCount()).toBe(2);
});

// Bills have a table for each kind but share the sync table, where the type alone keeps two
// entries with id 501 apart.
it('keeps bills of two kinds with one id apart', async () => {
  await does.download();
  await download({ code: 'AQ-1' }, new SecurityOfflineStore());
  await new SecurityOfflineStore().createDeleteInspection(PROJECT, 'inspection', SERVER);
  expect((await rowOf(SERVER))?.qcState).toBe('unrectified');
  expect(await entryOf(SERVER)).toBeNull();
});

it('ends a change in the project in which it began', async () => {
  // Made before the project changes: table names and project are read when the store is
  // constructed, and a change that is under way must not move to project 43.
  const store = new QualityOfflineStore();
  enterProject({ projectId: 43 });
  await store.createSaveInspection(PROJECT, 'inspection', { inspectId: LOCAL });
  expect(await rowOf(LOCAL)).toBeNull();
  enterProject();
  expect(await rowOf(LOCAL)).not.toBeNull();
  expect(await entryOf(LOCAL)).not.toBeNull();
});

describe('photos', () => {
  const camera = `${files.cacheRoot}/camera`;
  // The file's text is its own name, so reading a copy later tells which photo it was made from.
  const photo = async (name: string): Promise<BillFile> => {
    await files.writeText(`${camera}/${name}`, name);
    return { name, path: `${camera}/${name}`, length: name.length, md5: name, randomKey: name };
  };
  // The folder may not exist before the first photo is copied; that counts as none.
  const kept = async () => {
    const folder = `${files.lastingRoot}/bills`;
    return (await files.exists(folder)) ? (await files.list(folder)).length : 0;
  };
  const create = (photos: BillFile[]) =>
    new QualityOfflineStore().createSubmitInspection(PROJECT, 'inspection', {
      inspectId: LOCAL,
      files: photos,
    });

  it('outlive the files of the camera and a restart', async () => {
    // Three sorts of photo: one that is only a file here, one that only the server has, and one
    // that is both. The third still needs its copy, as it has a path that would lead nowhere.
    const sentAhead = { ...(await photo('b.jpg')), objectId: 'o2' };
    await create([await photo('a.jpg'), { objectId: 'o1', name: 'sent.jpg' }, sentAhead]);
    await files.unlink(camera);
    // What follows is read from the stored tables, as after a restart.
    DbSchema.close();
    const stored = (await rowOf(LOCAL))?.value ?? '';
    // Rows hold paths without the root folder, and reading adds it again. The lines below show
    // that the paths handed out can be opened.
    expect(stored).not.toContain(files.lastingRoot);
    const info = await new QualityOfflineStore().getSubmitInfoById(LOCAL);
    const [first, second, third] = (info?.props?.files ?? []) as BillFile[];
    expect(await files.readText(first.path as string)).toBe('a.jpg');
    expect(await files.readText(third.path as string)).toBe('b.jpg');
    expect(first).toMatchObject({ name: 'a.jpg', md5: 'a.jpg', randomKey: 'a.jpg' });
    expect(second).toEqual({ objectId: 'o1', name: 'sent.jpg' });
  });

  // Two photos are copied at first. The second write names only `a.jpg`, by the path of its copy:
  // that is not copied again, and `b.jpg`, named by the replaced row alone, is deleted after the
  // commit. So 2 becomes 1, and removing the bill makes it 0.
  it('are copied once, and go with the last bill that shows them', async () => {
    await create([await photo('a.jpg'), await photo('b.jpg')]);
    const [first] = (await new QualityOfflineStore().getListItemById(LOCAL))?.files ?? [];
    await create([first]);
    expect(await kept()).toBe(1);
    await does.removeNew();
    expect(await kept()).toBe(0);
  });

  // `a.jpg` has been copied by the time the missing file is met, and no row will name that copy;
  // it has to be removed there and then.
  it('leave nothing behind when one of them cannot be copied', async () => {
    await expect(
      create([await photo('a.jpg'), { name: 'gone.jpg', path: `${camera}/gone.jpg` }]),
    ).rejects.toThrow();
    expect(await rowOf(LOCAL)).toBeNull();
    expect(await kept()).toBe(0);
    // What the server has is no reason to refuse a bill.
    await create([{ name: 'gone.jpg', path: `${camera}/gone.jpg`, objectId: 'o1' }]);
    expect(await rowOf(LOCAL)).not.toBeNull();
  });
});

describe('a list', () => {
  // `MINE` finds bills 1 and 5 by this id, so it has to be that of the user whom the test device
  // enters with.
  const ME = 55;
  beforeEach(async () => {
    const list: Partial<InspectionInfo>[] = [
      { id: 1, qcState: 'staged', creatorId: ME },
      { id: 2, qcState: 'unrectified', isCc: true, qualityCheckpointId: 7 },
      { id: 3, qcState: 'delayed', isRectificationAssignment: true },
      { id: 4, qcState: 'reviewed', inspectionType: 'practice', qualityCheckpointId: 77 },
      { id: 5, qcState: 'accepted', inspectionType: 'acceptance', creatorId: ME },
    ];
    // The times rise with the ids, which makes newest first the order 5, 4, 3, 2, 1.
    for (const bill of list) await download({ ...bill, updateTime: 1_600_000_000_000 + Number(bill.id) });
  });

  // Empty lists and a check-point of `0` narrow nothing, 7 does not find 77, and a quote in a
  // value is only text. Several sources add up: `MINE` gives 5, 3, 1 and `OTHER` 4, 3, together 5,
  // 4, 3, 1. Bill 3, assigned to the user, is found under each source. The practice bill 4 goes by
  // `practiceQcStates`: `reviewed` in `qcState` does not find it when the practice states ask for
  // something else.
  it.each<[InventoryFilter | null, number[]]>([
    [null, [5, 4, 3, 2, 1]],
    [{ inspectionTypes: [], qcState: [], sources: [] }, [5, 4, 3, 2, 1]],
    [{ inspectionTypes: ['inspection', 'practice'] }, [4, 3, 2, 1]],
    [{ qualityCheckpointId: 7 }, [2]],
    [{ checkpointId: '7' }, [2]],
    [{ qualityCheckpointId: '0' }, [5, 4, 3, 2, 1]],
    [{ qualityCheckpointId: "7' OR '1'='1" }, []],
    [{ sources: ['MINE'] }, [5, 3, 1]],
    [{ sources: ['CC'] }, [3, 2]],
    [{ sources: ['OTHER'] }, [4, 3]],
    [{ sources: ['MINE', 'OTHER'] }, [5, 4, 3, 1]],
    [{ qcState: ['staged'], practiceQcStates: ['reviewed'] }, [4, 1]],
    [{ qcState: ['reviewed'], practiceQcStates: ['staged'] }, []],
    [{ qcState: ['reviewed'], practiceQcStates: ['practiceReviewed'] }, [4]],
    [{ qcState: ['unrectified'] }, [2]],
    [{ qcState: ['delayed'], sources: ['MINE'] }, [3]],
  ])('by %j', async (filter, ids) => {
    const { content } = await new QualityOfflineStore().queryList(filter, 0, 20);
    expect(content.map(({ id }) => id)).toEqual(ids);
  });

  it('tells its last page', async () => {
    const pages = await Promise.all(
      [0, 1, 2].map(page => new QualityOfflineStore().queryList(null, page, 2)),
    );
    expect(pages.map(({ content, last }) => [content.map(({ id }) => id), last])).toEqual([
      [[5, 4], false],
      [[3, 2], false],
      [[1], true],
    ]);
  });

  // The hazard ids are stored in one text with blanks between them, here `7 19 `, and `0` for the
  // bill without items. Looking for 9 must find nothing, although 19 ends in it and a bill has
  // that id.
  it('of safety bills finds each of their hazard items', async () => {
    const store = new SecurityOfflineStore();
    await download({ id: 8, lurkingPerilItems: [{ id: 7 }, { id: 19 }] }, store);
    await download({ id: 9 }, store);
    const found = await Promise.all([7, 19, 9].map(checkpointId => store.queryList({ checkpointId }, 0, 20)));
    expect(found.map(({ content }) => content.length)).toEqual([1, 1, 0]);
  });
});

describe('once the server has taken a change', () => {
  // The entry as a sender would have read it. Its revision is what `markSent` compares, so it has
  // to be fetched before a later change is written.
  const sentEntry = async (id: string | number) => (await entryOf(id)) as SyncTaskRecord;

  it('a download may replace the bill again', async () => {
    await does.download();
    await does.repair();
    await new QualityOfflineStore().markSent(await sentEntry(SERVER));
    expect((await entryOf(SERVER))?.state).toBe(SYNC_DONE);
    await download({ qcState: 'unreviewed' });
    expect((await rowOf(SERVER))?.qcState).toBe('unreviewed');
  });

  // `submit` has given the entry a newer revision than `sent` carries, so the answer closes
  // neither the row nor the entry.
  it('a later change goes on waiting', async () => {
    await does.download();
    await does.save();
    const sent = await sentEntry(SERVER);
    await does.submit();
    await new QualityOfflineStore().markSent(sent);
    expect(await entryOf(SERVER)).toMatchObject({ state: SYNC_WAITING, qcState: QC_STATE_Q_EDIT_SUBMIT });
    expect((await rowOf(SERVER))?.submitState).toBe('true');
  });

  // The row and entry under the local id are replaced by those under the new one, which comes back
  // as text. The entry keeps the local id, and by that a page that is still open finds its bill.
  it('a new bill is known by its server id', async () => {
    await does.saveNew();
    const store = new QualityOfflineStore();
    await store.markSent(await sentEntry(LOCAL), { id: 9001, code: 'ZJ-9001' });
    expect([await rowOf(LOCAL), await entryOf(LOCAL)]).toEqual([null, null]);
    expect(await entryOf(9001)).toMatchObject({ state: SYNC_DONE, title: 'ZJ-9001' });
    expect(await store.findServerId(LOCAL)).toBe('9001');
    expect(await new SecurityOfflineStore().findServerId(LOCAL)).toBeNull();
  });

  it.each([true, false])(
    'a form that comes back without the id of its bill knows it (sent: %s)',
    async isSent => {
      // No bill id is passed: the key and the description are what the bill can be recognised by,
      // while `area` may change.
      const save = (description: string, area: string) =>
        new QualityOfflineStore().createSaveInspection(PROJECT, 'inspection', { description, area }, 'key');
      const { id } = (await save('裂缝', '')).data;
      if (isSent)
        await new QualityOfflineStore().markSent(await sentEntry(id), { id: 9001, code: 'ZJ-9001' });
      const known = isSent ? '9001' : id;
      expect((await save('裂缝', '2层')).data.id).toBe(known);
      expect((await entryOf(known))?.repeatKey).toBe(isSent ? undefined : 'key');
      // Filled in for the next bill, it must not take the place of the first.
      const next = (await save('漏水', '')).data.id;
      expect([next === known, (await entryOf(next))?.repeatKey === 'key']).toEqual([false, false]);
    },
  );

  // The waiting words move to the new id and turn from a create into an edit. The ids inside the
  // submit info have to follow, or the edit would be sent for a bill that the server does not
  // know.
  it('a new bill that was changed meanwhile waits as an edit, not as a second bill', async () => {
    await does.saveNew();
    const sent = await sentEntry(LOCAL);
    await does.submitNew();
    const store = new QualityOfflineStore();
    await store.markSent(sent, { id: 9001, code: 'ZJ-9001' });
    expect(await rowOf(LOCAL)).toBeNull();
    expect(await rowOf(9001)).toMatchObject({ qcState: QC_STATE_Q_EDIT_SUBMIT, submitState: 'true' });
    expect(await entryOf(9001)).toMatchObject({ state: SYNC_WAITING, qcState: QC_STATE_Q_EDIT_SUBMIT });
    expect(await store.getSubmitInfoById(9001)).toMatchObject({ fileId: 9001, props: { inspectId: 9001 } });
  });

  // The entry handed over is the current one, but the revision is that of the first try. Going by
  // the entry's own revision would count the submit as sent and lose it.
  it('a new bill whose first answer got lost sends what was changed since', async () => {
    await does.saveNew();
    const store = new QualityOfflineStore();
    const first = await sentEntry(LOCAL);
    await does.submitNew();
    // The server answers the second try with the bill that it made of the first one.
    await store.markSent(await sentEntry(LOCAL), { id: 9001, code: 'ZJ-9001' }, first.revision);
    expect(await entryOf(9001)).toMatchObject({ state: SYNC_WAITING, qcState: QC_STATE_Q_EDIT_SUBMIT });
  });

  it('a new bill that is deleted in the same moment is deleted there, too', async () => {
    await does.saveNew();
    const sent = await sentEntry(LOCAL);
    const store = new QualityOfflineStore();
    const openTry = { since: 0, qcState: QC_STATE_Q_NEW_SAVE, inspectionType: 'inspection', body: {} };
    // The open try tells that the server may have the bill already. Without one, removing a bill
    // made here just drops it, as in the table further up.
    await store.noteTry(sent, openTry, 'key');
    // The tables take what they are asked in turns: whatever the deletion reads beforehand is old when it writes.
    await Promise.all([does.removeNew(), store.markSent(sent, { id: 9001, code: 'ZJ-9001' })]);
    expect(await entryOf(9001)).toMatchObject({ state: SYNC_WAITING, qcState: QC_STATE_Q_DELETE });
  });

  // `forget` deletes the row, the copy and the waiting entry; the finished entry is written after
  // that, which is why the log still has the title.
  it('a deleted bill is gone, and only the log names it', async () => {
    await does.download();
    await does.remove();
    await new QualityOfflineStore().markSent(await sentEntry(SERVER));
    expect(await new QualityOfflineStore().getValueInfoById(SERVER)).toBeNull();
    expect(await entryOf(SERVER)).toMatchObject({ state: SYNC_DONE, title: 'ZJ-1' });
  });
});

// `retireFailure` marks the refused entry as done anew. A download of `reviewed` then replaces the
// row; `unreviewed` is the state before the review, so the refused words may still be needed and
// stay.
it.each([
  ['renews its copy', 'reviewed', 'reviewed'],
  ['keeps its words while that is only begun', 'unreviewed', QC_STATE_REVIEW_NEW_SUBMIT],
])('a refused review that its user does anew on the server %s', async (_name, qcState, expected) => {
  const store = new QualityOfflineStore();
  await download({ qcState: 'unreviewed' });
  await does.review();
  await store.markRefused((await entryOf(SERVER)) as SyncTaskRecord, { showDetail: true });
  await store.retireFailure(SERVER);
  await download({ qcState });
  expect((await rowOf(SERVER))?.qcState).toBe(expected);
  // With the entry given, `restore` also works on a row that no longer waits. In the first case
  // just the entry is left to delete, in the second the copy comes back too.
  await store.restore(SERVER, (await entryOf(SERVER)) as SyncTaskRecord);
  expect([(await rowOf(SERVER))?.qcState, await entryOf(SERVER)]).toEqual([qcState, null]);
});

describe('long after a bill was closed', () => {
  const NOW = 1_700_000_000_000;
  const closed = { qcState: 'reviewed', files: [{ objectId: 'photo-1' }] };
  const store = () => new QualityOfflineStore();
  // Passes the list row as well, so the bill's own state decides: chosen while open it is here for
  // work and may be cleared once closed, chosen when closed it is here to be read and stays.
  const choose = (changes: Partial<InspectionInfo>) => {
    const detail = { inspectionInfo: info(changes), progressInfos: [] };
    return store().saveDownloaded({ detail, item: toListRow(detail.inspectionInfo) });
  };
  // The uploads name the same photo as the closed bill, so an entry that still waits has a claim
  // on the picture even after the bill is gone.
  const log = (id: number, state: SyncState) =>
    new SyncRecordTable().saveRecord(
      { id, type: 'quality', uploads: { 'bills/1.jpg': { objectId: 'photo-1' } } },
      state,
    );
  const picture = () => new DirManager().getOriginImagePathById('photo-1');

  // These inputs are held in memory outside the tables and would keep the bill of the next case as
  // well.
  afterEach(() => keptInputs.clear());

  it.each<[string, () => unknown, boolean]>([
    [
      'was repaired from here',
      async () => {
        await download();
        await log(SERVER, SYNC_DONE);
        await download(closed);
      },
      false,
    ],
    ['has a change that was refused', () => download(closed).then(() => log(SERVER, SYNC_FAILED)), true],
    ['shares a photo with what waits', () => download(closed).then(() => log(7, SYNC_WAITING)), false],
    ['was taken along when it was open', () => choose({}).then(() => download(closed)), false],
    ['was open here when it was chosen to be read', () => choose({}).then(() => choose(closed)), true],
    ['was opened', () => download(closed), false],
    ['was chosen to be read', () => choose(closed), true],
    ['was closed of late', () => download({ ...closed, updateTime: NOW + 1 }), true],
    ['has no date that is understood', () => download({ ...closed, updateTime: '早' as never }), true],
    ['is still open', () => download({ files: closed.files }), true],
    ['has a change that waits', () => download(closed).then(does.review), true],
    ['has a form that waits', () => download(closed).then(() => keptInputs.set(`["${SERVER}"]`, {})), true],
    [
      'shares a photo',
      () => download({ ...closed, id: 7, qcState: 'staged' }).then(() => download(closed)),
      false,
    ],
  ])('what %s is kept or not', async (how, come, isKept) => {
    // Written first, since a picture that was not there would look like one that was cleared.
    await files.writeText(picture(), 'a photo');
    await come();
    await store().clearClosed(NOW);
    expect(await store().exist(SERVER)).toBe(isKept);
    // The label decides here, too: in cases whose name begins with `shares a photo` the bill goes
    // but the picture stays. Renaming one changes what is expected of it.
    expect(await files.exists(picture())).toBe(isKept || how.startsWith('shares a photo'));
  });
});

// After `markSent` no row has the local id of the second bill; it lives on as `localId` in the
// entry of 9001. The clock still shows the same millisecond for the third bill, so ids taken from
// the time and checked against rows alone would repeat it.
it('gives no new bill the id of one that was sent, also after the clock was put back', async () => {
  const create = async () =>
    (await new QualityOfflineStore().createSaveInspection(PROJECT, 'inspection', {})).data.id;
  const clock = jest.spyOn(Date, 'now').mockReturnValue(1_800_000_000_000);
  const waiting = await create();
  clock.mockReturnValue(1_700_000_000_000);
  const sent = await create();
  await new QualityOfflineStore().markSent((await entryOf(sent)) as SyncTaskRecord, {
    id: 9001,
    code: 'ZJ-9001',
  });
  const next = await create();
  clock.mockRestore();
  expect(new Set([waiting, sent, next]).size).toBe(3);
});

// The second write brings the key `other`, but the bill keeps the one it was first written with.
it('keeps one key for a create, however often the bill is written before it is sent', async () => {
  await does.saveNew();
  await does.submitNew();
  expect((await entryOf(LOCAL))?.repeatKey).toBe('key');
});
