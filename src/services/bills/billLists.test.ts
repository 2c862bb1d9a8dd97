/*
 * Checks that lists, counts and searches of quality bills join what the server has with what waits
 * on this device. The tests run against a test server whose faults can be set and whose request
 * log can be read. A typical test keeps bills on the device, writes to them offline, goes online
 * again, in some cases syncs, and then compares the merged rows. The later tests cover refused
 * steps, busy or unreadable tables and the number of requests.
 */
import type { BillListRow, InventoryFilter } from '@/core/billTypes';
import { sleep } from '@/core/sleep';
import { storage } from '@/core/storage';
import type { PageResult } from '@/core/types';
import {
  PENDING,
  QC_STATE_Q_EDIT_SUBMIT,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_Q_NEW_SUBMIT,
  QC_STATE_REVIEW_NEW_SUBMIT,
} from '@/framework/constants';
import { Toast } from '@/framework/Toast';
import { QualityOfflineStore } from '@/offline/bills/QualityOfflineStore';
import { DbSchema } from '@/offline/DbSchema';
import { platform } from '@/platform/platform';
import { Paging } from '@/ui/lists/paging';
import { freshServer } from '../../../server/testServer';
import { qualityBills } from '../qualityService';
import { OfflineSyncManager } from '../replay/OfflineSyncManager';
import { billSources } from './sources';
import { withUnsent } from './withUnsent';

const server = freshServer('supervisor');
const PROJECT = 1001;
const UNREVIEWED = 9001;
const DRAFT = 9003;
const UNRECTIFIED = 9004;
const ROOT = `/quality/${PROJECT}`;

const read = (id: number) => server.ask('owner', 'GET', `${ROOT}/qualityInventory/${id}/detail`);
/**
 * Offline edits, reviews and repairs need a copy of their bill on the device, so the tests call
 * this while they are still online.
 */
const keep = async (...ids: number[]) => {
  for (const id of ids) await new QualityOfflineStore().saveDownloaded({ detail: await read(id) });
};
/**
 * False puts the app offline and true brings it back online, so the flag reads the other way round
 * from its name.
 */
const offline = async (work: () => Promise<unknown>) => {
  storage.setOfflineState(false);
  await work();
  storage.setOfflineState(true);
};

const BILL = {
  description: '墙面空鼓',
  inspectionType: 'inspection',
  needRectification: true,
  responsibleUserId: 502,
  lastRectificationDate: Date.now() + 86_400_000,
};
/**
 * The repeat key tells one creation from another, so two bills made in the same test need
 * different keys.
 */
const create = (description: string, repeatKey: string) =>
  qualityBills.createSubmitInspection(PROJECT, 'inspection', { ...BILL, description }, repeatKey);

const list = async (filter: InventoryFilter = {}) =>
  (await qualityBills.getAll(PROJECT, 0, 50, filter)).data.content;
/**
 * A row without a state counts as not waiting, since the default is an empty string.
 */
const listWaiting = async (filter?: InventoryFilter) =>
  (await list(filter))
    .filter(({ qcState = '' }) => qcState.startsWith(PENDING))
    .map(({ qcState }) => qcState);

// The service keeps no copies of its own accord when the platform is `web`, so these tests run as
// a device.
beforeEach(() => {
  platform.os = 'android';
});

describe('with work that waits here', () => {
  // Four pieces of work wait afterwards: a new submitted bill, a new saved draft, a submitted edit
  // of bill 9003 and a review of bill 9001. The detail of 9003 is read before going offline
  // because it comes from the server.
  beforeEach(async () => {
    await keep(UNREVIEWED, DRAFT);
    const { inspectionInfo } = await read(DRAFT);
    await offline(async () => {
      await create('墙面空鼓', 'new');
      await qualityBills.createSaveInspection(PROJECT, 'inspection', BILL, 'saved');
      // `BILL` is spread last, so the edited bill takes over its description, which the search
      // test relies on.
      await qualityBills.editSubmitInspection(PROJECT, DRAFT, 'inspection', { ...inspectionInfo, ...BILL });
      const review = { inspectionId: UNREVIEWED, status: 'closed', description: '合格' };
      await qualityBills.createSubmitReview(PROJECT, review, 'review');
    });
  });

  const all = [
    QC_STATE_REVIEW_NEW_SUBMIT,
    QC_STATE_Q_EDIT_SUBMIT,
    QC_STATE_Q_NEW_SAVE,
    QC_STATE_Q_NEW_SUBMIT,
  ];
  // Each row gives a filter and the waiting states it must let through. Bill 9003 is missing from
  // the drafts because its submitted edit waits here, and bill 9001 is missing from the unreviewed
  // ones because its review does. With a filter on the company nothing waiting is listed, as this
  // device can't decide it.
  it.each<[string, InventoryFilter, string[]]>([
    ['all', {}, all],
    ['drafts', { qcState: ['staged'], practiceQcStates: ['staged'] }, [QC_STATE_Q_NEW_SAVE]],
    ['what is to be reviewed', { qcState: ['unreviewed'] }, []],
    ['acceptances', { inspectionTypes: ['acceptance'] }, []],
    ['a unit, which only the server can tell', { constructionCompanyId: 1 }, []],
  ])('lists it as this device has it: %s', async (_name, filter, states) => {
    expect((await listWaiting(filter)).sort()).toEqual([...states].sort());
    const rows = await list(filter);
    // Ids are compared as strings, so a bill listed once with a number and once with a string
    // would still be noticed as a duplicate.
    expect(new Set(rows.map(({ id }) => String(id))).size).toBe(rows.length);
    // The count takes another path than the list, namely the server's total plus the changes of
    // this device, and both must agree under each filter.
    expect(await qualityBills.count(PROJECT, filter)).toBe(rows.length);
    // The server still returns its own rows for 9001 and 9003. If they are listed at all, it must
    // be in their waiting state, not in the one the server knows.
    const stale = rows.filter(
      ({ id, qcState }) => [UNREVIEWED, DRAFT].includes(Number(id)) && !qcState?.startsWith(PENDING),
    );
    expect(stale).toEqual([]);
  });

  // With two rows a page, waiting bills and server rows have to be merged across page borders. The
  // joined pages must give the same ids in the same order as one page of 50.
  it('names each bill once on short pages, the newest change first', async () => {
    const paging = new Paging<BillListRow>({
      fetchData: async page => (await qualityBills.getAll(PROJECT, page, 2)).data,
      keyOf: ({ id }) => id,
    });
    await paging.start();
    while (paging.state.hasMore && !paging.state.failed) await paging.loadNext();
    const listed = paging.state.rows.map(({ id }) => id);
    expect(listed).toEqual((await list()).map(({ id }) => id));
  });

  // The summary can hold several entries for one state, as the changes of this device are appended
  // to the server's numbers. Hence the entries are added up before they are compared with the
  // length of the list.
  it('counts it in the state in which it is here', async () => {
    const count = async (...states: string[]) =>
      (await qualityBills.getInspectionAndPracticeSummary(PROJECT)).data
        .filter(({ qcState }) => states.includes(qcState))
        .reduce((total, one) => total + one.count, 0);
    const staged = await list({ qcState: ['staged'], practiceQcStates: ['staged'] });
    expect(await count('staged', 'practiceStaged', QC_STATE_Q_NEW_SAVE)).toBe(staged.length);
    expect(await count('unreviewed')).toBe((await list({ qcState: ['unreviewed'] })).length);
  });

  it('finds it by its words', async () => {
    const { data } = await qualityBills.search(PROJECT, '墙面空鼓', 0, 20);
    // Three of the four waiting pieces carry the searched words: the new bill, the saved draft and
    // the edited 9003. The review of 9001 is not found, although its own text waits here too.
    expect(data.content.map(({ qcState }) => qcState).sort()).toEqual(
      [QC_STATE_Q_EDIT_SUBMIT, QC_STATE_Q_NEW_SAVE, QC_STATE_Q_NEW_SUBMIT].sort(),
    );
  });
});

describe('a new bill that the server has, and whose answer got lost', () => {
  const send = () => new OfflineSyncManager().syncList();
  const find = ({ content }: PageResult<BillListRow>) =>
    content.filter(({ description }) => description === BILL.description);
  beforeEach(async () => {
    await offline(() => create('墙面空鼓', 'new'));
    // The server stores the bill first and then drops the answer, so the device must go on
    // treating it as unsent while the server already lists it.
    const lost = { method: 'POST', path: `${ROOT}/qualityInspection`, drop: true, afterStore: true };
    await server.control('faults', lost);
  });

  it('is listed once', async () => {
    await send();
    const { data } = await qualityBills.getAll(PROJECT, 0, 50);
    // `toMatchObject` with an array also checks its length, so a second row with this description
    // would fail the test.
    expect(find(data)).toMatchObject([{ qcState: QC_STATE_Q_NEW_SUBMIT }]);
  });

  it('is listed once when it sets out while the list is read', async () => {
    const source = billSources.quality;
    // The sync runs inside the request for the list. The bill thus reaches the server after the
    // merge has begun and before the list is read, and it must still not show up twice.
    const { data } = await withUnsent(source, { projectId: PROJECT }, async () => {
      await send();
      return source.calls.getAll(PROJECT, 0, 50);
    });
    expect(find(data)).toMatchObject([{ qcState: QC_STATE_Q_NEW_SUBMIT }]);
  });
});

it('calls nothing waiting that has arrived, although the signal went before the bill was read again', async () => {
  await offline(() => create('墙面空鼓', 'new'));
  // Sending succeeds, but reading the bill afterwards fails, so the device is left with its own
  // copy. The list is then read offline to see that copy: it must be marked as sent and not as
  // refused.
  await server.control('faults', { method: 'GET', path: `${ROOT}/qualityInventory`, drop: true });
  await new OfflineSyncManager().syncList();
  await offline(async () => expect(await list()).toMatchObject([{ isSent: true, isRefused: false }]));
});

/**
 * Leaves one repair of bill 9004 waiting, made as the contractor, and returns its body so that a
 * test can send the same repair past the app.
 */
const repairOffline = async () => {
  await server.enter('contractor');
  await keep(UNRECTIFIED);
  const repair = { inspectionId: UNRECTIFIED, flawId: UNRECTIFIED, description: '已补筋', files: [] };
  await offline(() => qualityBills.createSubmitRepair(PROJECT, repair, 'repair'));
  return repair;
};

it('shows a refused repair until somebody has done it', async () => {
  const repair = await repairOffline();
  // The fault holds for one request, so the repair sent further down is not refused again.
  const refusal = { method: 'POST', path: `${ROOT}/qualityRectification`, status: 400, times: 1 };
  await server.control('faults', { ...refusal, body: { message: '整改描述过短' } });
  await new OfflineSyncManager().syncList();
  const find = async () => (await list()).find(({ id }) => id === UNRECTIFIED);
  expect(await find()).toMatchObject({ isRefused: true });
  // This goes straight to the server, as if somebody had done the repair on another device. The
  // refused one kept here must then no longer mark the row.
  await server.ask('contractor', 'POST', `${ROOT}/qualityRectification/commit`, repair);
  expect(await find()).toMatchObject({ qcState: 'unreviewed' });
  expect((await find())?.isRefused).toBeUndefined();
});

it('offers the next repair of a bill that was sent back after a colleague was first', async () => {
  const repair = await repairOffline();
  const done = { ...repair, description: '同事已补筋' };
  // The colleague's repair is on the server before the sync starts, so the waiting one comes too
  // late. Its id is needed for the review that sends the bill back.
  const { id } = await server.ask('contractor', 'POST', `${ROOT}/qualityRectification/commit`, done);
  await new OfflineSyncManager().syncList();
  const lastRectificationDate = Date.now() + 86_400_000;
  const review = {
    inspectionId: UNRECTIFIED,
    rectificationId: id,
    status: 'notAccepted',
    lastRectificationDate,
  };
  await server.ask('supervisor', 'POST', `${ROOT}/qualityReviews/commit`, review);
  // The bill is open for a repair again. Were the late repair still shown as refused, it would
  // hide that a new one is due.
  const row = (await list()).find(({ id }) => id === UNRECTIFIED);
  expect([row?.qcState, row?.isRefused]).toEqual(['unrectified', undefined]);
});

it("asks the server while the tables are busy, and doesn't ask twice", async () => {
  const before = (await server.control('log')).length;
  const asked = async () =>
    (await server.control('log')).slice(before).map(({ path }: { path: string }) => path);
  // Replaced as soon as the promise below is made; calling it ends the transaction that keeps the
  // tables busy.
  let free = () => {};
  const isFree = new Promise<void>(done => {
    free = done;
  });
  const work = DbSchema.getRealm().transaction(() => isFree);
  const reading = [list(), qualityBills.getDetail(PROJECT, UNREVIEWED)];
  // Both requests must reach the server while the transaction is still open. If the reads waited
  // for the tables first, this loop would not end and the test would run into its time limit.
  while ((await asked()).length < reading.length) await sleep(10);
  free();
  await Promise.all([work, ...reading]);
  // Once the tables are free, the reads must use the answers they already have; a second request
  // would make the log longer.
  expect(await asked()).toHaveLength(reading.length);
});

it('shows what the server has when the tables can not be read, and says so', async () => {
  const tell = jest.spyOn(Toast, 'info').mockImplementation();
  // Each query of the tables fails from here on, so whatever the reads return can only come from
  // the server.
  const broken = jest.spyOn(DbSchema.getRealm(), 'query').mockRejectedValue(new Error('disk I/O error'));
  const rows = await list();
  const detail = await qualityBills.getDetail(PROJECT, UNREVIEWED);
  // Restored before the checks, so that a failed check doesn't leave broken tables to the tests
  // that follow.
  broken.mockRestore();
  expect([rows.length > 0, detail?.inspectionInfo?.id]).toEqual([true, UNREVIEWED]);
  expect(tell).toHaveBeenCalledWith(expect.stringContaining('本机数据读取失败'));
  tell.mockRestore();
});

it('asks no more than before when nothing waits', async () => {
  const before = (await server.control('log')).length;
  await list();
  await qualityBills.count(PROJECT, { qcState: ['unrectified'] });
  const asked: { path: string }[] = (await server.control('log')).slice(before);
  // Exactly two requests are allowed, one for the page of 50 and one of size 1 for the count. A
  // request without a size would appear as undefined and fail the comparison.
  expect(asked.map(({ path }) => /&size=\d+/.exec(path)?.[0])).toEqual(['&size=50', '&size=1']);
});
