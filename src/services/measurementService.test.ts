/*
 * Runs the measurement service against a test server and the device's own database, with the mode
 * switched by hand between network and offline. A bill is made or changed in one mode, the
 * database is often closed in between to play a restart, and then its row, its sync entries or the
 * server's answer is read back. Most offline tests begin with `createOffline`, which leaves the
 * device offline with one bill under the id `LOCAL`. The tests of a server bill begin instead with
 * a downloaded copy. Steps depend on the mode left by the step before them, so their order
 * matters.
 */
import type { Id, InspectionDetail } from '@/core/billTypes';
import type { MeasurementBody, MeasurementInfo, MeasurementItemRecord } from '@/core/measurementTypes';
import { sleep } from '@/core/sleep';
import { storage } from '@/core/storage';
import {
  QC_STATE_MEASUREMENT_QUALIFIED,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_Q_NEW_SUBMIT,
  QC_STATE_QUALIFIED,
  QC_STATE_REVIEW_NEW_SAVE,
  QC_STATE_REVIEW_NEW_SUBMIT,
} from '@/framework/constants';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { MeasurementOfflineStore } from '@/offline/bills/MeasurementOfflineStore';
import { DbSchema } from '@/offline/DbSchema';
import { SYNC_DONE, SYNC_WAITING, SyncRecordTable, type SyncTaskRecord } from '@/offline/SyncRecordTable';
import { TableDao } from '@/offline/TableDao';
import { files } from '@/platform/files';
import { freshServer } from '../../server/testServer';
import * as measurement from './measurementService';
import { OfflineSyncManager } from './replay/OfflineSyncManager';

const server = freshServer('supervisor');
const PROJECT = 1001;
/**
 * A bill made offline gets the negated clock time as its id. With the clock held at T the id is
 * known beforehand: 1700000000000 gives '-1700000000000'.
 */
const T = 1_700_000_000_000;
const LOCAL = `-${T}`;

/**
 * Reads the table itself and not through the service, so the mode has no influence on what is
 * seen. The dao is made anew for each call, which lets it be used after a restart.
 */
const row = (id: Id) => new TableDao(DbSchema.getMeasurementName()).queryRow(id);
const entries = () => new SyncRecordTable().getAllRecords();
const store = () => new MeasurementOfflineStore();
/**
 * Sets the mode and does not ask for it: true is network mode, although the storage method is
 * named after the offline state.
 */
const isOnline = (value: boolean) => storage.setOfflineState(value);
/** The app is killed and started again: whatever is kept lies in its files. */
const restart = () => DbSchema.close();

// A test that fails while the clock is held would otherwise pass the fixed time on to the next
// one.
afterEach(() => jest.restoreAllMocks());

/**
 * Neither item has a result yet, so whatever is found measured later comes from the changes that a
 * test makes.
 */
const BILL: MeasurementBody = {
  baseInfo: {
    buildingName: 'B1',
    floorName: 'F05',
    elementName: 'W1',
    items: [
      { itemId: 1, itemName: '截面尺寸' },
      { itemId: 2, itemName: '表面平整度' },
    ],
  },
};

/**
 * One item with a single point and a single value. `more` is spread last, so it can add fields
 * such as `files` or replace the ones above.
 */
const measured = (itemId: Id, value: string, more = {}): MeasurementItemRecord => ({
  itemId,
  isOk: true,
  measurementRecords: [{ isOk: true, measureValues: [{ index: 0, value }] }],
  ...more,
});

const createOffline = async () => {
  isOnline(false);
  // The clock is held just for the creation, as the id is taken from it.
  jest.spyOn(Date, 'now').mockReturnValue(T);
  const { data } = await measurement.createSaveMeasurementInspection(PROJECT, BILL, 'key');
  // From here on time runs again, so later steps get real times.
  jest.restoreAllMocks();
  return data.id;
};

/**
 * Goes through the service, so the answer comes from the device or the server according to the
 * mode set before.
 */
const infoOf = async (id: Id) =>
  (await measurement.getMeasurementInventoryDetail(PROJECT, id))?.inspectionInfo as MeasurementInfo;

/** As the replay does it. */
const send = async (id: Id) => {
  // The mode is changed first, since the creation below has to reach the server.
  isOnline(true);
  const sent = (await store().getSyncRecord(id)) as SyncTaskRecord;
  // What is sent is the stored body, with all changes merged into it, and not the one that a test
  // passed in last.
  const { projectId, props } = (await store().getSubmitInfoById(id)) ?? {};
  const answer = await measurement.measurementBills.createSubmitInspection(
    projectId as Id,
    'inspection',
    props as MeasurementBody,
    sent.repeatKey as string,
  );
  // Marking comes after the answer, because it needs the server's id: the local row goes, and the
  // entry changes from the local id to the new one.
  await store().markSent(sent, answer.data);
  return answer.data;
};

it('measures a bill without a network, over restarts, and sends it as one', async () => {
  expect(await createOffline()).toBe(LOCAL);
  expect(await row(LOCAL)).toMatchObject({ qcState: QC_STATE_Q_NEW_SAVE, submitState: 'true' });
  // The title is put together from building, floor and element: 'B1', '_F05' and ' W1 ', with the
  // blank at the end belonging to it.
  expect(await entries()).toMatchObject([{ id: LOCAL, title: 'B1_F05 W1 ', state: SYNC_WAITING }]);
  restart();
  // Pages hand ids on as texts or as numbers.
  await measurement.editSaveMeasurementInspection(PROJECT, Number(LOCAL), { records: [measured(1, '3')] });
  restart();
  // A state without a result does not finish the bill: after this save it still counts as saved,
  // not as submitted.
  const stateInfo = { inspectionId: LOCAL, isOk: null, needRectification: false };
  await measurement.editSaveMeasurementInspection(PROJECT, LOCAL, { records: [measured(2, '5')], stateInfo });
  expect((await row(LOCAL))?.qcState).toBe(QC_STATE_Q_NEW_SAVE);
  restart();
  // The items read back serve as the records of the submission. They hold both values, though each
  // was saved by itself and a restart lay between.
  const records = (await infoOf(LOCAL)).items ?? [];
  await measurement.editSubmitMeasurementInspection(PROJECT, LOCAL, {
    stateInfo: { ...stateInfo, isOk: true, records },
  });
  restart();
  expect((await row(LOCAL))?.qcState).toBe(QC_STATE_Q_NEW_SUBMIT);
  expect(await entries()).toMatchObject([{ id: LOCAL, title: 'B1_F05 W1 ', qcState: QC_STATE_Q_NEW_SUBMIT }]);
  // Four writes have become one body: the base data of the creation, the result of the submission
  // and the records of both saves.
  expect((await store().getSubmitInfoById(LOCAL))?.props).toMatchObject({
    ...BILL,
    stateInfo: { isOk: true },
    records: [measured(1, '3'), measured(2, '5')],
  });

  const { id, code } = await send(LOCAL);
  expect(await row(LOCAL)).toBeNull();
  // The local title gives way to the code that the server gave the bill.
  expect(await entries()).toMatchObject([{ id: String(id), title: code, state: SYNC_DONE }]);
  expect(await infoOf(id)).toMatchObject({
    qcState: 'qualified',
    buildingName: 'B1',
    items: [measured(1, '3'), measured(2, '5')],
  });
});

it('lists bills with their items’ results as the server does', async () => {
  await createOffline();
  // Just the first of the two items is measured, so the list has a result to show for that one
  // alone.
  await measurement.editSaveMeasurementInspection(PROJECT, LOCAL, { records: [measured(1, '3')] });
  const { content } = (await measurement.measurementBills.getAll(PROJECT, 0, 10)).data;
  expect(content).toMatchObject([
    {
      id: LOCAL,
      buildingName: 'B1',
      items: [{ itemName: '截面尺寸', isOk: true }, { itemName: '表面平整度' }],
    },
  ]);
  isOnline(true);
  // The filter is given in the server's words for states, and every bill in the answer has to
  // carry the one asked for.
  const online = (await measurement.measurementBills.getAll(PROJECT, 0, 10, { qcState: ['qualified'] })).data;
  expect(online.content.map(({ qcState }) => qcState)).toEqual(['qualified', 'qualified']);
});

it('keeps the photos of the measured points', async () => {
  await createOffline();
  const path = `${files.cacheRoot}/camera/a.jpg`;
  // Plain text serves as the photo, so that its content can be compared later.
  await files.writeText(path, 'photo');
  const photo = { name: 'a.jpg', path, randomKey: 1 };
  const stateInfo = { isOk: true, records: [measured(1, '3', { files: [photo] })] };
  await measurement.editSubmitMeasurementInspection(PROJECT, LOCAL, { stateInfo });
  // The camera's file goes before the restart. The bill can show its photo afterwards only if it
  // was copied elsewhere when the bill was submitted.
  await files.unlink(path);
  restart();
  const props = (await store().getSubmitInfoById(LOCAL))?.props as MeasurementBody;
  const [kept] = props.records?.[0].files ?? [];
  expect(await files.readText(kept.path as string)).toBe('photo');
  // The kept copy belongs to the bill: deleting the bill removes the file together with the row
  // and the entry.
  await measurement.createDeleteMeasurementInspection(PROJECT, LOCAL);
  expect(await files.exists(kept.path as string)).toBe(false);
  expect([await row(LOCAL), await entries()]).toEqual([null, []]);
});

it('sends a bill made offline with its first change in network mode, and goes on under its old id', async () => {
  await createOffline();
  isOnline(true);
  await measurement.editSaveMeasurementInspection(PROJECT, LOCAL, { records: [measured(1, '3')] });
  // The one change has sent the creation as well. The entry stays and keeps `localId`, by which
  // the old id still leads to the bill.
  expect(await entries()).toMatchObject([{ localId: LOCAL, state: SYNC_DONE }]);
  // The id that the server gave, needed below to ask it directly.
  const [{ id }] = await entries();
  isOnline(false);
  // Also when the network goes once more, and for more than one change.
  await measurement.editSaveMeasurementInspection(PROJECT, LOCAL, { records: [measured(2, '5')] });
  // A second value for the same item replaces the first, 5 becoming 6, while the 3 of the other
  // item, which is on the server already, stays.
  await measurement.editSaveMeasurementInspection(PROJECT, LOCAL, { records: [measured(2, '6')] });
  expect((await infoOf(LOCAL)).items).toMatchObject([measured(1, '3'), measured(2, '6')]);
  isOnline(true);
  // An empty list of records takes nothing away: both measured items are still expected on the
  // server afterwards.
  const stateInfo = { isOk: true, records: [] };
  await measurement.editSubmitMeasurementInspection(PROJECT, LOCAL, { stateInfo });
  const path = `/measurement/1001/measurementInventory/${id}/detail`;
  // Asks the server itself as another user, so nothing kept on this device can stand in the
  // answer.
  expect((await server.ask('owner', 'GET', path)).inspectionInfo).toMatchObject({
    qcState: 'qualified',
    items: [measured(1, '3'), measured(2, '6')],
  });
});

it('tells why a corrected bill is refused again, and keeps it', async () => {
  await createOffline();
  isOnline(true);
  // Rectification is demanded but nobody is named for it, which the server refuses with status 400
  // and the name of the field.
  const stateInfo = { isOk: false, needRectification: true, lastRectificationDate: Date.now() };
  const submit = measurement.editSubmitMeasurementInspection(PROJECT, LOCAL, { stateInfo });
  await expect(submit).rejects.toMatchObject({
    response: { status: 400 },
    message: expect.stringContaining('responsibleUserId'),
  });
  // The refusal must not cost the user the bill: it can still be read under its local id.
  expect(await infoOf(LOCAL)).toMatchObject({ buildingName: 'B1' });
});

describe('a bill of the server, without a network', () => {
  const UNREVIEWED = 9001;
  // The bill has to be read before the mode is changed, as the copy on the device is made from
  // that answer.
  const begin = async () => {
    const detail = await measurement.getMeasurementInventoryDetail(PROJECT, UNREVIEWED);
    if (detail) await store().saveDownloaded({ detail });
    isOnline(false);
  };
  beforeEach(begin);

  // Names the bill and the rectification that is reviewed. The tests below expect both ids to last
  // through saving and submitting.
  const baseInfo = { inspectionId: UNREVIEWED, rectificationId: 9001001 };
  // The review id 0 stands for a review that is not begun, so repeated saves go the way of a
  // creation, with the same key.
  const save = (itemId: Id, value: string) =>
    measurement.editSaveMeasurementReview(
      PROJECT,
      0,
      { baseInfo, records: [measured(itemId, value)] },
      'key',
    );

  it('is reviewed item by item and submitted with all of them', async () => {
    // An id here would be taken for that of a review that the server knows.
    expect((await save(1, '7')).data.id).toBe(0);
    // The same item once more: the review read back after the restart holds 8 and no longer 7.
    await save(1, '8');
    expect((await row(UNREVIEWED))?.qcState).toBe(QC_STATE_REVIEW_NEW_SAVE);
    restart();
    const staged = (await measurement.getMeasurementReviewInfo(PROJECT, UNREVIEWED))?.data;
    expect(staged).toMatchObject({ ...baseInfo, items: [{ ...measured(1, '8'), type: 'review', baseInfo }] });

    // The form passes 0 as the rectification here. In the stored body it has become 9001001, the
    // id from the `baseInfo` of the earlier saves.
    const stateInfo = { inspectionId: UNREVIEWED, isOk: true, status: 'closed', rectificationId: 0 };
    // The bill is named in `stateInfo` alone, so the service has to find its id there.
    const submitted = { stateInfo, records: [measured(1, '8'), measured(2, '1')] };
    await measurement.editSubmitMeasurementReview(PROJECT, undefined, submitted, 'key');
    expect((await row(UNREVIEWED))?.qcState).toBe(QC_STATE_REVIEW_NEW_SUBMIT);
    const { props } = (await store().getSubmitInfoById(UNREVIEWED)) ?? {};
    expect(props).toMatchObject({ baseInfo, stateInfo: { ...stateInfo, rectificationId: 9001001 } });
    expect((props as MeasurementBody).records).toMatchObject([measured(1, '8'), measured(2, '1')]);
    const detail = await measurement.getMeasurementInventoryDetail(PROJECT, UNREVIEWED);
    // The review is added behind the rectification, so the newest step is the last one.
    expect(detail?.progressInfos?.map(({ billType }) => billType)).toEqual(['整改', '复查']);
    expect(detail?.progressInfos?.at(-1)).toMatchObject({ isOk: true, status: 'closed' });
  });

  it('is accepted by hand, unless something else of it waits', async () => {
    await measurement.qualifiedMeasurementInspection(PROJECT, UNREVIEWED);
    expect(await row(UNREVIEWED)).toMatchObject({ qcState: QC_STATE_MEASUREMENT_QUALIFIED });
    expect(await infoOf(UNREVIEWED)).toMatchObject({ isOk: true, isManualSet: true });
    // One waiting step blocks another kind of step on the same bill until it has been sent.
    await expect(save(1, '7')).rejects.toThrow('未同步');
  });

  it('is as the server has it once its acceptance was sent', async () => {
    await server.enter('owner');
    await begin();
    await measurement.qualifiedMeasurementInspection(PROJECT, UNREVIEWED);
    isOnline(true);
    await new OfflineSyncManager().syncList();
    // Once synchronised, the row no longer has the state of an acceptance made here but the
    // server's own.
    expect(await row(UNREVIEWED)).toMatchObject({ qcState: QC_STATE_QUALIFIED });
  });

  it('is not called kept here when only its earlier work is', async () => {
    await measurement.qualifiedMeasurementInspection(PROJECT, UNREVIEWED);
    isOnline(true);
    // POST requests to these paths fail as if the network were gone, although the device is in
    // network mode.
    await server.control('faults', { path: '/measurement', method: 'POST', drop: true });
    const rectification = { inspectionId: UNREVIEWED, description: '已打磨' };
    const sending = measurement.createSubmitMeasurementRectification(PROJECT, rectification, 'key');
    await expect(sending).rejects.toThrow('网络请求失败');
    // The row still shows the acceptance from before. The rectification was not kept, so the error
    // has to speak of the network.
    expect((await row(UNREVIEWED))?.qcState).toBe(QC_STATE_MEASUREMENT_QUALIFIED);
  });

  it('cannot be handed to somebody', async () => {
    const assignment = {
      inspectionId: UNREVIEWED,
      assignmentUsers: [{ userIdTo: 503, userNameTo: '施工乙' }],
    };
    // An assignment is not stored for later; without a network it is refused at once.
    await expect(measurement.measurementRectificationAssignment(PROJECT, assignment)).rejects.toThrow('网络');
  });
});

it('renews the copy of a bill with the review that was begun online', async () => {
  const detail = await measurement.getMeasurementInventoryDetail(PROJECT, 9001);
  if (detail) await store().saveDownloaded({ detail });
  // Passing null as the review id begins the review on the server, whose id the copy must then
  // have.
  const body = { baseInfo: { inspectionId: 9001, rectificationId: 9001001 }, records: [measured(1, '7')] };
  const { data } = await measurement.editSaveMeasurementReview(PROJECT, null, body, 'key');
  const copy = async () => (await store().getReviewEditInfo(9001))?.data;
  // The answer does not wait for the copy to be renewed, so the test looks for it up to 50 times,
  // 20 ms apart, about one second in all.
  for (let tries = 0; tries < 50 && !(await copy()); tries += 1)
    await new Promise(done => setTimeout(done, 20));
  expect(await copy()).toMatchObject({ id: data.id, items: [measured(1, '7')] });
});

it('keeps what the items of an opened bill are judged by', async () => {
  const detail = (await measurement.getMeasurementInventoryDetail(PROJECT, 9001)) as InspectionDetail;
  // Returns nothing to wait for, as the standards are fetched in the background.
  measurement.measurementBills.keepCopy(detail);
  // Items are fetched one after the other, so once the last is there the earlier ones have had
  // their turn.
  const { itemId } = (detail.inspectionInfo as MeasurementInfo).items?.at(-1) ?? { itemId: 0 };
  while (!(await new BasicDataCache().getMeasurementItem(itemId))) await sleep(10);
  // Not before the standard has arrived: offline the service would read the cache and fetch
  // nothing.
  isOnline(false);
  const standard = await server.ask('owner', 'GET', `/measurement/measurementItems/${itemId}`);
  expect(await measurement.getMeasurementItem(itemId)).toEqual({ data: standard });
});

// Each row has a call and the end of the path it must ask for. In the last one '&' and '#' have to
// become %26 and %23, or they would cut the search words short.
it.each<[string, () => Promise<unknown>, string]>([
  [
    'a list of a state',
    () => measurement.measurementBills.getAll(7, 0, 10),
    'all?sort=updateTime,desc&page=0&size=10&qcState=',
  ],
  [
    'elements',
    () => measurement.getListByElementIds(7, 5, 0, [11, 12, 13]),
    'all/model/5/elements/Inspections?partialId=0&elementIds=11,12,13',
  ],
  [
    'odd words',
    () => measurement.searchMeasurementInventoryFuzzyMatchResults(7, 'A&B#1', 0, 10),
    'fuzzyMatchResults?keywords=A%26B%231&page=0&size=10',
  ],
])('asks the server for %s', async (_name, call, path) => {
  // Just the request counts, so a refusal of project 7 is of no matter.
  await call().catch(() => undefined);
  const log: { path: string }[] = await server.control('log');
  expect(log.map(request => request.path)).toContain(`/measurement/7/measurementInventory/${path}`);
});
