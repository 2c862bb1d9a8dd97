/*
 * Runs the quality service against a test server and the device's own tables, first without a
 * network and then after it has come back. Offline, a bill or rectification has to be kept as a
 * table row together with a sync entry, and nothing may reach the server. Online, the tests follow
 * how a kept bill is sent once, what remains when the server refuses, delays or loses an answer,
 * and which state of a bill the device ends up with. The tables are read directly, so stored data
 * is checked beside the service's answers.
 */
import type { InspectionDetail } from '@/core/billTypes';
import { storage } from '@/core/storage';
import {
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_Q_NEW_SUBMIT,
  QC_STATE_REPAIR_NEW_SUBMIT,
} from '@/framework/constants';
import { QualityOfflineStore } from '@/offline/bills/QualityOfflineStore';
import { DbSchema } from '@/offline/DbSchema';
import { SYNC_DONE, SYNC_WAITING, SyncRecordTable } from '@/offline/SyncRecordTable';
import { TableDao } from '@/offline/TableDao';
import { enterProject } from '@/offline/testDevice';
import { freshServer } from '../../server/testServer';
import * as quality from './qualityService';

const server = freshServer();
/**
 * A fixed moment for the clock. The id of a bill made offline is an underscore followed by these
 * milliseconds, which is why LOCAL can be known beforehand.
 */
const T = 1_700_000_000_000;
const LOCAL = `_${T}`;
const row = (id: string | number) => new TableDao(DbSchema.getQualityName()).queryRow(id);
const entries = () => new SyncRecordTable().getAllRecords();
/** The app is killed and started again: whatever is kept lies in its files. */
const restart = () => DbSchema.close();

/**
 * The setter takes true for online, whatever its name suggests.
 */
const isOnline = (value: boolean) => storage.setOfflineState(value);

// Gives Date.now back its real behaviour; otherwise the frozen clock of one test would reach into
// the next.
afterEach(() => jest.restoreAllMocks());

describe('without a network', () => {
  beforeEach(() => {
    enterProject();
    isOnline(false);
  });
  // Holds for each test of this block: a single request fails it, even one whose answer nobody
  // looks at.
  afterEach(async () => expect(await server.control('log')).toEqual([]));

  it('keeps a new bill over a restart, and one of it however often it is written', async () => {
    jest.spyOn(Date, 'now').mockReturnValue(T);
    const bill = { inspectionType: 'inspection', description: '裂缝', qualityCheckpointId: 7 };
    const { data } = await quality.createSaveInspection('42', 'inspection', bill, 'key');
    expect(data.id).toBe(LOCAL);
    // The number 7 given above comes back from the table as the text '7'.
    expect(await row(LOCAL)).toMatchObject({ qualityCheckpointId: '7', submitState: 'true' });
    // T is 22:13 on 14 November 2023 in UTC, so this subtitle holds only in a time zone eight
    // hours ahead.
    expect(await entries()).toMatchObject([
      { id: LOCAL, type: 'quality', state: SYNC_WAITING, subTitle: '2023-11-15 06:13' },
    ]);
    restart();
    const { content, last } = (await quality.getQualityInspectionAll('42', 0, 20)).data;
    expect([content.map(({ id, qcState }) => [id, qcState]), last]).toEqual([
      [[LOCAL, QC_STATE_Q_NEW_SAVE]],
      true,
    ]);

    // Naming LOCAL as inspectId makes this the same bill. Its row and its entry change from saved
    // to submitted, and the check of the entries fails if a second one appears.
    await quality.createSubmitInspection('42', 'inspection', { ...bill, inspectId: LOCAL }, 'key');
    expect((await row(LOCAL))?.qcState).toBe(QC_STATE_Q_NEW_SUBMIT);
    expect(await entries()).toMatchObject([{ id: LOCAL, qcState: QC_STATE_Q_NEW_SUBMIT }]);

    // The entry has to go with the row, or a deleted bill would still be waiting to be sent.
    const answer = await quality.createDeleteInspection('42', 'inspection', LOCAL);
    expect([answer, await row(LOCAL), await entries()]).toEqual([{ data: { msg: 'msg' } }, null, []]);
  });

  it('keeps a rectification until it is sent or given up', async () => {
    const inspectionInfo = {
      id: 501,
      code: 'ZJ-1',
      qcState: 'unrectified',
      inspectionType: 'inspection',
      updateTime: T,
    };
    await new QualityOfflineStore().saveDownloaded({ detail: { inspectionInfo, progressInfos: [] } });
    // Taken before the rectification is written, to be compared with the restored row at the end.
    const before = await row(501);
    const body = { description: '已整改', inspectionId: 501, flawId: 501, files: [] };
    await quality.createSubmitRepair('42', body, 'key');
    restart();

    const state = QC_STATE_REPAIR_NEW_SUBMIT;
    const detail = (await quality.getQualityInspectionDetail('42', 501)) as InspectionDetail;
    expect(detail.inspectionInfo?.qcState).toBe(state);
    // The unsent rectification already shows among the progress of the bill, with 0 for an id.
    expect(detail.progressInfos).toMatchObject([
      { id: 0, billType: '整改', handlerId: '55', description: '已整改' },
    ]);
    expect((await row(501))?.qcState).toBe(state);
    expect(await entries()).toMatchObject([{ id: 501, title: 'ZJ-1', qcState: state, repeatKey: 'key' }]);
    const store = new QualityOfflineStore();
    expect((await store.getListItemById(501))?.qcState).toBe(state);
    // The body is kept just as it was given, together with its project, so that it can still be
    // sent after a restart.
    expect(await store.getSubmitInfoById(501)).toEqual({ projectId: '42', props: body });

    // Giving up has to bring back the whole row, its earlier state included, and take away the
    // sync entry.
    await store.restore(501);
    expect([await row(501), await entries()]).toEqual([before, []]);
  });

  it('tells that an assignment and a search need the network', async () => {
    const assignment = { inspectionId: 501, assignmentUsers: [{ userIdTo: 1, userNameTo: 'x' }] };
    // Offline the calls differ: assignment and search reject, each with its own wording, the
    // summary answers an empty list, and a detail that is not on the device is null.
    await expect(quality.qualityRectificationAssignment(42, assignment)).rejects.toThrow('网络');
    await expect(quality.searchQualityData(42, 'x', 0, 20)).rejects.toThrow('离线');
    expect(await quality.getInspectionAndPracticeSummary(42)).toEqual({ data: [] });
    expect(await quality.getQualityInspectionDetail(42, 999)).toBeNull();
  });
});

describe('when the network is back', () => {
  // Due one day, or 86,400,000 milliseconds, after the tests are loaded, because a date in the
  // past makes the server refuse the bill.
  const bill = {
    description: '裂缝',
    responsibleUserId: 502,
    needRectification: true,
    lastRectificationDate: Date.now() + 86_400_000,
  };
  // Switches back to online before it returns, so the caller gets a local id whose bill is still
  // waiting to be sent.
  const saveOffline = async () => {
    isOnline(false);
    const { data } = await quality.createSaveInspection(1001, 'inspection', bill, 'key');
    isOnline(true);
    return data.id;
  };
  // Counts POST requests only, so that reads in between do not change the number.
  const posts = async () =>
    (await server.control('log')).filter(({ method }: { method: string }) => method === 'POST').length;

  beforeEach(() => server.enter('supervisor'));

  it('sends a bill whose form was still open once, and leaves nothing to be sent', async () => {
    const localId = await saveOffline();
    const before = await posts();
    // A form that stayed open still bears the local id, and it comes with another repeat key than
    // the first save.
    const opened = { ...bill, id: localId, inspectId: localId };
    const { data } = await quality.createSaveInspection(1001, 'inspection', opened, 'other');
    // The local row is gone, and the one entry left bears the server's id as text and counts as
    // done.
    expect([await row(localId), await entries()]).toMatchObject([
      null,
      [{ id: `${data.id}`, state: SYNC_DONE }],
    ]);

    // The form names the local id although the bill has meanwhile been sent. The service has to
    // find the server's bill through it, and a difference of one POST shows that submitting did
    // not create a second bill.
    const again = await quality.createSubmitInspection(1001, 'inspection', opened, 'other');
    expect([again.data.id, (await posts()) - before]).toEqual([data.id, 1]);
    const detail = await quality.getQualityInspectionDetail(1001, data.id, 'inspection');
    expect(detail?.inspectionInfo).toMatchObject({ qcState: 'unrectified', creatorId: 501 });
  });

  it('keeps a bill waiting that the server refused', async () => {
    const localId = await saveOffline();
    // The value 1 is a moment in 1970, so the due date is long past and the server refuses.
    const expired = { ...bill, inspectId: localId, lastRectificationDate: 1 };
    await expect(quality.createSubmitInspection(1001, 'inspection', expired, 'k')).rejects.toThrow();
    // The refused submit must leave no mark on the stored bill, which stays a saved draft.
    expect((await row(localId))?.qcState).toBe(QC_STATE_Q_NEW_SAVE);
    expect((await entries())[0]?.state).toBe(SYNC_WAITING);
  });

  it('shows the bill of this device while a failed one is being corrected', async () => {
    const inspectionInfo = { id: 9001, description: '这台手机上的' };
    await new QualityOfflineStore().saveDownloaded({ detail: { inspectionInfo } });
    // Stored without a description, so a text for 9002 can only have come from the server.
    await new QualityOfflineStore().saveDownloaded({ detail: { inspectionInfo: { id: 9002 } } });
    storage.setFailItem({ id: 9001, type: 'quality' });
    // While this flag is set, the bill named as the fail item is read from the device; others
    // still come from the server.
    storage.setFailState(true);
    const read = async (id = 9001) =>
      (await quality.getQualityInspectionDetail(1001, id, 'inspection'))?.inspectionInfo?.description;
    expect([await read(), await read(9002)]).toEqual(['这台手机上的', expect.any(String)]);
    // Taking back the flag is enough to read 9001 from the server again, though the fail item is
    // still set.
    storage.setItem('FailState', false);
    expect(await read()).toContain('地下室');
  });

  it('keeps the newest of several changes on this device, however late an earlier answer comes', async () => {
    const store = new QualityOfflineStore();
    const detail = await quality.getQualityInspectionDetail(1001, 9003, 'inspection');
    await store.saveDownloaded({ detail: detail as InspectionDetail });
    const path = '/quality/1001/qualityInventory/9003/detail';
    // Holds back one answer for the detail by 300 ms, so that the look after the first edit is
    // answered later than the second edit is made.
    await server.control('faults', { path, delayMs: 300, times: 1, afterStore: true });
    const edit = (description: string) =>
      quality.editSaveInspection(1001, 9003, 'inspection', { ...bill, description });
    await edit('裂缝');
    // Leaves the first edit time to ask for the detail and run into the delay before the second
    // one starts.
    await new Promise(done => setTimeout(done, 50));
    await edit('裂缝已加深');
    // Longer than the delay of 300 ms. Without this wait the check could pass before the late
    // answer had a chance to overwrite anything.
    await new Promise(done => setTimeout(done, 500));
    expect((await store.getDetail(9003))?.inspectionInfo?.description).toBe('裂缝已加深');
  });

  it('keeps a new draft as it was submitted, though the look at the draft is answered later', async () => {
    const path = '/quality/1001/qualityInventory';
    // With a delay of a minute, the look at the new draft cannot be answered before the submit
    // below.
    await server.control('faults', { path, delayMs: 60_000, times: 1, afterStore: true });
    const { data } = await quality.createSaveInspection(1001, 'inspection', bill, 'key');
    const submitted = { ...bill, inspectId: data.id, description: '裂缝已加深' };
    await quality.editSubmitInspection(1001, data.id, 'inspection', submitted);
    await server.control('faults', []);
    const store = new QualityOfflineStore();
    // The detail may be stored only after the submit has returned, so the store is asked every 10
    // ms until it is there.
    while (!(await store.getDetail(data.id))?.inspectionInfo) await new Promise(done => setTimeout(done, 10));
    expect((await store.getDetail(data.id))?.inspectionInfo).toMatchObject({
      qcState: 'unrectified',
      description: '裂缝已加深',
    });
  });

  it.each(['submitted', 'deleted'])('does not call a draft refused that the first try has %s', async deed => {
    const path = '/quality/1001/qualityInspection/9003';
    // The request is carried out and only its answer gets lost, once, so the caller cannot know
    // that the deed is done.
    await server.control('faults', { path, drop: true, afterStore: true, times: 1 });
    const work = () =>
      deed === 'deleted'
        ? quality.createDeleteInspection(1001, 'inspection', 9003)
        : quality.editSubmitInspection(1001, 9003, 'inspection', bill);
    await expect(work()).rejects.toThrow();
    // This try meets a bill that is no longer a draft, or no longer there, and has to count as a
    // success.
    await work();
    // The system itself may send a request twice.
    await work();
  });

  it('calls no bill deleted while a part of the server is away, which then knows no address', async () => {
    // For a deletion, 404 could also mean that the bill is already gone. Here every address below
    // /quality/ answers it, so the status alone must not pass as proof.
    await server.control('faults', { path: '/quality/', status: 404 });
    await expect(quality.createDeleteInspection(1001, 'inspection', 9003)).rejects.toThrow();
  });

  it('deletes a bill that only this device knows without asking the server', async () => {
    const localId = await saveOffline();
    // The mode is online again by now, so an unchanged log shows that the local id alone keeps the
    // deletion on the device.
    const before = (await server.control('log')).length;
    await quality.createDeleteInspection(1001, 'inspection', localId);
    expect([await row(localId), await entries(), (await server.control('log')).length]).toEqual([
      null,
      [],
      before,
    ]);
  });
});
