/*
 * Sends work that was done offline to a test server, and checks what the server and the log on the
 * device hold afterwards. A typical test writes bills while the stored state says offline, so that
 * they wait in the tables, then sets a fault for a path and runs the sync manager once or more.
 * Faults can drop a request before or after the server has stored it, delay it, or put another
 * answer in its place. What counts in the end is read from the server directly, past the app's own
 * tables, and compared with the states of the log. The order matters: a fault has to be set before
 * the request that it is meant for, and the log belongs to the user and project that are current
 * when it is read.
 */
import type { PickedFile } from '@/api/attachment';
import type { BillBody, BillFile, Id } from '@/core/billTypes';
import type { InspectionForm } from '@/core/inspectionFormTypes';
import type { MeasurementInfo, MeasurementItemRecord } from '@/core/measurementTypes';
import { storage } from '@/core/storage';
import { QC_STATE_REVIEW_NEW_SUBMIT } from '@/framework/constants';
import { LocalDatabase } from '@/framework/LocalDatabase';
import { MeasurementOfflineStore } from '@/offline/bills/MeasurementOfflineStore';
import { QualityOfflineStore } from '@/offline/bills/QualityOfflineStore';
import { SecurityOfflineStore } from '@/offline/bills/SecurityOfflineStore';
import { DbSchema } from '@/offline/DbSchema';
import { InspectionFormCache } from '@/offline/inspectionForms/InspectionFormCache';
import { InspectionFormOfflineStore } from '@/offline/inspectionForms/InspectionFormOfflineStore';
import { SYNC_DONE, SYNC_FAILED, SYNC_WAITING, SyncRecordTable } from '@/offline/SyncRecordTable';
import { emptyDevice } from '@/offline/testDevice';
import { files } from '@/platform/files';
import { http } from '@/platform/http';
import { setNetworkState } from '@/platform/network.node';
import { platform } from '@/platform/platform';
import { freshServer } from '../../../server/testServer';
import { noteComeBack } from '../bills/openCreates';
import { takeTurns } from '../bills/takeTurns';
import * as forms from '../inspectionFormService';
import * as measurement from '../measurementService';
import { sendPhotos } from '../photos';
import * as quality from '../qualityService';
import * as safety from '../safetyService';
import { readValue, toValue } from './chaos/BillWork';
import { listUnsentWork } from './listUnsentWork';
import { OfflineSyncManager } from './OfflineSyncManager';

const server = freshServer('supervisor');
/**
 * The same numbers stand for bills of several kinds: DRAFT is a quality draft and also the safety
 * bill that `workOffline` deletes, and UNREVIEWED is used with quality and with measurement.
 */
const PROJECT = 1001;
const DRAFT = 9003;
const UNREVIEWED = 9001;

/** They come in the background, and must not come into the next test. */
const pictures = () => takeTurns('pictures', async () => undefined);
/**
 * The value that is stored is true while the app is online, although the setter speaks of offline:
 * `offline` passes false before its work and true after it.
 */
const isOnline = (value: boolean) => storage.setOfflineState(value);
/**
 * Each run has a manager of its own, so what a second run knows of the first must come from
 * storage or from something held outside the manager.
 */
const run = () => new OfflineSyncManager().syncList();
/**
 * Opens the log of the user and project that are current at the call. A test that has changed
 * either of them reads another log here.
 */
const entries = () => new SyncRecordTable().getAllRecords();
const states = async () => (await entries()).map(({ state }) => state);
/**
 * Speaks to the server as `owner`, who is not the user of the app. A refusal comes back as an
 * object with its status in `refused` and does not throw, so tests can compare it with 404.
 */
const ask = (path: string, method = 'GET', body?: object) => server.ask('owner', method, path, body);
/**
 * `more` is spread last, so `times: 3` in it wins over the single time given here. The path may be
 * just the beginning of the real one, as with `/trell`.
 */
const fault = (path: string, more: object) => server.control('faults', { path, times: 1, ...more });

/**
 * The text of the file is its own name, so a test can tell by reading it which photo it has. The
 * name also serves as `md5`, which is no real digest here.
 */
const photo = async (name: string): Promise<BillFile> => {
  const path = `${files.cacheRoot}/camera/${name}`;
  await files.writeText(path, name);
  return { name, path, length: name.length, md5: name };
};

/** The answer comes when the faults are ended. */
const HELD = { method: 'POST', delayMs: 60_000, afterStore: true };
type Request = { method: string; path: string };
/**
 * Finds the first request under the path that is not a GET, or nothing while none has come. Its
 * status is 0 as long as the answer is held back, which is how tests notice that a request is on
 * its way.
 */
const findSent = async (path: string): Promise<{ status: number } | undefined> =>
  (await server.control('log')).find(
    (entry: { method: string; path: string }) => entry.method !== 'GET' && entry.path.startsWith(path),
  );
/**
 * Asks again every 10 ms and has no limit of its own: a condition that is not met ends in the
 * timeout of Jest.
 */
const until = async (isSo: () => Promise<boolean>) => {
  while (!(await isSo())) await new Promise(done => setTimeout(done, 10));
};

/**
 * The description begins with 墙面, by which `made` finds the bills of these tests again. The date
 * lies 86,400,000 ms, one day, after the loading of this module, so the server doesn't refuse the
 * bill as overdue.
 */
const BILL: BillBody = {
  description: '墙面空鼓',
  inspectionType: 'inspection',
  needRectification: true,
  responsibleUserId: 502,
  lastRectificationDate: Date.now() + 86_400_000,
};

const offline = async <Result>(work: () => Promise<Result>): Promise<Result> => {
  isOnline(false);
  try {
    // The `await` is needed: without it `finally` would set the state back as soon as the promise
    // exists, and the rest of the work would run online.
    return await work();
  } finally {
    isOnline(true);
  }
};

const create = (changes: object = {}, type = 'inspection') =>
  offline(async () => {
    const bill = { ...BILL, ...changes };
    // A new key for each call lets two bills with equal words count as two. Tests about repeating
    // the same form pass a fixed key such as 'form' instead.
    return (await quality.createSubmitInspection(PROJECT, type, bill, `key${Math.random()}`)).data.id;
  });

/**
 * Like `create`, but the bill remains a draft, which the server shows as `staged` and not as
 * `unrectified`.
 */
const save = (changes: object = {}) =>
  offline(async () => {
    const bill = { ...BILL, ...changes };
    return (await quality.createSaveInspection(PROJECT, 'inspection', bill, `key${Math.random()}`)).data.id;
  });

/** What another user sees of the bills that were made here. */
const made = async (kind = 'quality') => {
  // Gives one row for each bill: description, state and number of photos, 0 where the bill has no
  // list of them. A bill that was made twice shows as a second row.
  const { content } = await ask(`/${kind}/${PROJECT}/${kind}Inventory/all?page=0&size=99`);
  return content
    .filter(({ description }: BillBody) => description?.startsWith('墙面'))
    .map(({ description, qcState, files: photos }: BillBody) => [description, qcState, photos?.length ?? 0]);
};

beforeEach(() => {
  // On `web` listUnsentWork may answer an empty list without looking at the tables.
  platform.os = 'android';
  setNetworkState({ type: 'wifi', isConnected: true });
});
afterEach(async () => {
  jest.restoreAllMocks();
  // The empty turn comes after the pictures that are already in the same queue, so waiting for it
  // waits for them. The mocks are taken away before, so that none of them can hold up or refuse
  // this rest of the work.
  await pictures();
});

const COMMIT = `/quality/${PROJECT}/qualityInspection/commit`;

// The first row sets its fault on a path that no request takes, and so shows the plain course. The
// others break one step each: the bill itself, the code for the photos, the photos, or the reading
// of the bill after it was sent.
describe('one bill reaches the server when', () => {
  it.each<[string, string, object]>([
    ['nothing goes wrong', '/elsewhere', {}],
    ['the connection breaks before it arrives', COMMIT, { drop: true }],
    ['the answer is lost after it was stored', COMMIT, { drop: true, afterStore: true }],
    ['a gateway answers in place of the server', COMMIT, { status: 502, body: '<html>' }],
    ['a gateway answers after it was stored', COMMIT, { status: 504, body: '<html>', afterStore: true }],
    ['the photo gets no code', '/tolvex/attachment/operationCode', { drop: true }],
    ['the photo breaks off', '/trell/v1/insecure/objects', { drop: true }],
    ['it cannot be read again', `/quality/${PROJECT}/qualityInventory`, { drop: true }],
  ])('%s', async (_name, path, how) => {
    const id = await create({ files: [await photo('a.jpg'), await photo('b.jpg')] });
    await fault(path, how);
    // The first run meets the fault. The second takes up what was left waiting, and must not send
    // a bill again that the server has stored without its answer getting through.
    await run();
    await run();
    expect(await made()).toEqual([['墙面空鼓', 'unrectified', 2]]);
    const [entry] = await entries();
    // The entry has taken the id of the server and still knows the local one, by which open pages
    // may ask for the bill.
    expect([entry.state, entry.localId, entry.title]).toEqual([SYNC_DONE, id, `ZJ-${entry.id}`]);
    const copy = await new QualityOfflineStore().getDetail(entry.id);
    expect(copy?.inspectionInfo?.qcState).toBe('unrectified');
    // The copies of the photos that were kept for sending have to be gone once the bill is
    // through.
    expect(await files.list(`${files.lastingRoot}/bills`)).toEqual([]);
  });
});

it('sends each piece of work and each photo once', async () => {
  const names = ['墙面甲', '墙面乙', '墙面丙'];
  for (const name of names)
    await create({ description: name, files: [await photo(`${name}1.jpg`), await photo(`${name}2.jpg`)] });
  // Of the first bill one photo arrives before the store of the photos goes.
  await fault('/trell', {});
  // The two faults are used up in the order in which they were set. The first changes nothing and
  // lets one photo pass, then three requests are dropped. That stops all three bills, so all of
  // them wait after the first run.
  await fault('/trell', { drop: true, times: 3 });
  await run();
  expect(await states()).toEqual([SYNC_WAITING, SYNC_WAITING, SYNC_WAITING]);
  await run();
  const log: { path: string; body: BillBody; status: number }[] = await server.control('log');
  // Counts requests that were answered with 200, so the dropped ones don't disturb the sum.
  const sent = (path: string) => log.filter(entry => entry.path.startsWith(path) && entry.status === 200);
  // Some bills are on their way side by side.
  expect(
    sent(COMMIT)
      .map(({ body }) => body.description)
      .sort(),
  ).toEqual([...names].sort());
  // Three bills with two photos each make 6. If the photo that arrived in the first run were sent
  // once more with its bill, there would be 7.
  expect(sent('/trell')).toHaveLength(6);
});

// The expectations are the same for all three kinds. Where a server takes no notice of repeat
// keys, the app has to find out from the server's data whether a request without an answer was
// stored.
describe.each([{}, { ignoresRepeatKeys: true }, { isPlain: true }])('with a server of the kind %j', kind => {
  beforeEach(() => server.control('settings', kind));

  // In the first row the work has not been stored, in the other three it has. The app sees a
  // failure or a useless answer each time and can't tell these cases apart by that alone.
  const LOST: [string, object][] = [
    ['before the work', { drop: true }],
    ['after it', { drop: true, afterStore: true }],
    ['in an error of the server after it', { status: 500, afterStore: true }],
    ['behind the page of a public network', { status: 200, body: '<html>', afterStore: true }],
  ];
  // A run leaves refused entries alone, and an error 500 makes an entry count as refused. So those
  // are sent one by one here, as their user would do it by hand.
  const sendAgain = async () => {
    await run();
    for (const record of await entries())
      if (record.state === SYNC_FAILED) await new OfflineSyncManager().sync(record);
  };

  it.each(LOST)('makes two of two equal bills when an answer is lost %s', async (_name, how) => {
    await create({ files: [await photo('a.jpg')] });
    await create({ files: [await photo('b.jpg')] });
    await create();
    await create();
    // Three of the four submissions lose their answer, so at least one of each equal pair is hit.
    // The other one of the pair must not be taken for it.
    await fault(COMMIT, { ...how, times: 3 });
    await sendAgain();
    await sendAgain();
    const bills = (await ask(`/quality/${PROJECT}/qualityInventory/all?page=0&size=4`)).content;
    const photos = bills.map(({ files: [file] = [] }: { files?: BillFile[] }) => file?.name);
    // `sort` puts undefined at the end, so the two bills without a photo come last whatever order
    // the server gives. These two differ in nothing but their key, and just their number shows
    // whether one was taken for the other.
    expect([photos.sort(), (await made()).length]).toEqual([['a.jpg', 'b.jpg', undefined, undefined], 4]);
  });

  // Two measurements of the same place are begun with the same words. The first is on the server
  // with the value 601, the second is made offline.
  it.each(['delete', 'measure'])('leaves a bill that began with the same words alone: %s', async what => {
    const place = { baseInfo: { elementName: 'KZ1', items: [{ itemId: 1 }] } };
    const measured = (value: string) => ({ records: [{ itemId: 1, ...toValue(value), isOk: true }] });
    const first = (await measurement.createSaveMeasurementInspection(PROJECT, place, 'first')).data.id;
    await measurement.editSaveMeasurementInspection(PROJECT, first, measured('601'));
    // The app is started anew.
    await DbSchema.close();
    const second = (
      await offline(() => measurement.createSaveMeasurementInspection(PROJECT, place, 'second'))
    ).data.id;
    // The second bill is dropped before it is stored, so the server has just the first one with
    // these words. If the app took that for its own, the next step would delete it or write 588
    // over 601.
    await fault(`/measurement/${PROJECT}/measurementInspection`, { drop: true });
    await run();
    await offline(() =>
      what === 'delete'
        ? measurement.createDeleteMeasurementInspection(PROJECT, second)
        : measurement.editSaveMeasurementInspection(PROJECT, second, measured('588')),
    );
    await run();
    const { content } = await ask(`/measurement/${PROJECT}/measurementInventory/all?page=0&size=99`);
    // An empty list makes bills of other places vanish from the result, while a value stays as one
    // member.
    const values = content.flatMap(({ elementName, items }: MeasurementInfo) =>
      elementName === 'KZ1' ? readValue(items?.[0]) : [],
    );
    expect(values.sort()).toEqual(what === 'delete' ? ['601'] : ['588', '601']);
  });

  it.each(LOST)('rectifies a bill once when the answer is lost %s', async (_name, how) => {
    await server.enter('contractor');
    const { content } = await ask(
      `/quality/${PROJECT}/qualityInventory/all?page=0&size=9&qcState=unrectified`,
    );
    // The contractor does the repair, so a bill is taken whose responsible user is 502.
    const bill = content.find(({ responsibleUserId }: BillBody) => responsibleUserId === 502);
    const path = `/quality/${PROJECT}/qualityInventory/${bill.id}/detail`;
    // The repair is written offline and needs the bill on this device.
    await new QualityOfflineStore().saveDownloaded({ detail: await ask(path) });
    const files = [await photo('a.jpg')];
    const step = { inspectionId: bill.id, flawId: bill.id, description: '已修补', files };
    await offline(() => quality.createSubmitRepair(PROJECT, step, 'repair'));
    await fault(`/quality/${PROJECT}/qualityRectification`, how);
    await sendAgain();
    await sendAgain();
    // `toMatchObject` takes a list only if its length is the same, so a repair that was stored
    // twice fails here.
    expect((await ask(path)).progressInfos).toMatchObject([
      { description: '已修补', files: [{ name: 'a.jpg' }] },
    ]);
    expect(await states()).toEqual([SYNC_DONE]);
  });

  it.each(LOST)(
    'deletes a draft everywhere when the answer to its making was lost %s',
    async (_name, how) => {
      const id = await save();
      await fault(`/quality/${PROJECT}/qualityInspection`, how);
      await run();
      await offline(() => quality.createDeleteInspection(PROJECT, 'inspection', id));
      await sendAgain();
      // An entry may be gone or done by now, according to whether the draft had reached the
      // server. What must not be left is one that waits or was refused.
      expect([await made(), (await states()).filter(state => state !== SYNC_DONE)]).toEqual([[], []]);
    },
  );

  it('leaves one draft when its user goes on with it from the list after a lost answer', async () => {
    await save();
    await fault(`/quality/${PROJECT}/qualityInspection`, { drop: true, afterStore: true });
    await run();
    const [draft] = (await ask(`/quality/${PROJECT}/qualityInventory/all?page=0&size=1`)).content;
    const bill = { ...BILL, description: '墙面改过' };
    // The user opens the server's copy by the server's id, while the log still has the first words
    // waiting under the local one.
    await quality.editSaveInspection(PROJECT, draft.id, 'inspection', bill);
    // This run must recognise the draft although its words have changed by now. It may neither
    // make a second draft nor write 墙面空鼓 over 墙面改过.
    await run();
    expect(await made()).toEqual([['墙面改过', 'staged', 0]]);
  });

  it('sends what its user has written into the copy of a draft whose answer got lost', async () => {
    await save();
    await fault(`/quality/${PROJECT}/qualityInspection`, { drop: true, afterStore: true });
    await run();
    const [draft] = (await ask(`/quality/${PROJECT}/qualityInventory/all?page=0&size=1`)).content;
    await new QualityOfflineStore().saveDownloaded({ detail: { inspectionInfo: draft, progressInfos: [] } });
    const [entry] = await entries();
    const bill = { ...BILL, description: '墙面改过' };
    await offline(() => quality.editSaveInspection(PROJECT, draft.id, 'inspection', bill));
    // `entry` was read before the change, so it is older than what waits now. The newer words have
    // to go out all the same, into the one draft that the server has.
    await new OfflineSyncManager().sync(entry);
    await run();
    expect([await made(), await states()]).toEqual([[['墙面改过', 'staged', 0]], [SYNC_DONE]]);
  });

  it('knows a bill that was saved, then submitted online, when it is submitted offline once more', async () => {
    const path = `/quality/${PROJECT}/qualityInspection`;
    await fault(path, { drop: true, afterStore: true, times: 2 });
    // One list of arguments for all three calls: the words and the key 'form' are the same whether
    // the bill is saved, submitted online or submitted offline.
    const form = [PROJECT, 'inspection', BILL, 'form'] as const;
    await expect(quality.createSaveInspection(...form)).rejects.toThrow();
    await expect(quality.createSubmitInspection(...form)).rejects.toThrow();
    await offline(() => quality.createSubmitInspection(...form));
    await run();
    expect([await made(), await states()]).toEqual([[['墙面空鼓', 'unrectified', 0]], [SYNC_DONE]]);
  });

  // The server has the bill as submitted already, with the words 墙面空鼓. The same words again count
  // as arrived. Other words can't be written into a submitted bill, so they are refused and told
  // to the user, and the server's bill stays as it was.
  it.each([
    ['with the same words', '墙面空鼓', SYNC_DONE],
    ['with other ones', '墙面渗水', SYNC_FAILED],
  ])('knows a draft whose submission online got no answer, offline %s', async (_name, description, state) => {
    await download();
    await fault(`/quality/${PROJECT}/qualityInspection/${DRAFT}`, { drop: true, afterStore: true });
    const submit = (bill: BillBody) => quality.editSubmitInspection(PROJECT, DRAFT, 'inspection', bill);
    await expect(submit(BILL)).rejects.toThrow();
    await offline(() => submit({ ...BILL, description }));
    await run();
    expect([await made(), await states()]).toEqual([[['墙面空鼓', 'unrectified', 0]], [state]]);
  });

  it.each([
    ['the same', '588', SYNC_DONE],
    ['another value', '589', SYNC_FAILED],
  ])(
    'knows a measurement that was ended here with its last item, then with %s',
    async (_name, last, state) => {
      const path = `/measurement/${PROJECT}/measurementInspection`;
      const item = (itemId: number, value: string) => ({ itemId, isOk: true, ...toValue(value) });
      const baseInfo = { elementName: 'KZ1', items: [{ itemId: 1 }, { itemId: 2 }] };
      const begun = { baseInfo, records: [item(1, '601')] };
      const { id } = await server.ask('supervisor', 'POST', path, begun);
      const detail = await ask(`/measurement/${PROJECT}/measurementInventory/${id}/detail`);
      await new MeasurementOfflineStore().saveDownloaded({ detail });
      const end = (value: string) => {
        const body = { records: [item(2, value)], stateInfo: { isOk: true } };
        return offline(() => measurement.editSubmitMeasurementInspection(PROJECT, id, body));
      };
      await end('588');
      // The measurement is ended on the server with 588, and this device doesn't learn of it.
      await fault(path, { method: 'PATCH', drop: true, afterStore: true });
      await run();
      // Ending it with 588 once more is the same work and counts as done. With 589 it is other
      // work on a measurement that is closed by now, and must show as refused instead of passing
      // for done.
      await end(last);
      await run();
      expect(await states()).toEqual([state]);
    },
  );

  it.each(LOST)('deletes a form when the answer is lost %s', async (_name, how) => {
    const { data } = await forms.getInspectionFormDetail(PROJECT, 9001);
    await new InspectionFormOfflineStore().saveDownloaded(data as InspectionForm);
    await offline(() => forms.deleteInspectionForm(PROJECT, 9001));
    await fault(`/vk-business/${PROJECT}/inspectionForms/9001`, how);
    await sendAgain();
    await sendAgain();
    // Where the first try was stored, the repeat met a form that was gone already. That has to end
    // as done, since the app's own try may have deleted it.
    const { refused } = await ask(`/vk-business/${PROJECT}/inspectionForms/9001`);
    expect([refused, await states()]).toEqual([404, [SYNC_DONE]]);
  });

  // Checks just the first item of the form's current procedure. The procedure is read offline, so
  // tests call `download` before, which puts the procedure items on the device.
  const check = (id: Id, description: string) =>
    offline(async () => {
      const { procedureId, procedureName, procedureItems } = (
        await forms.getInspectionFormCurrentProcedure(PROJECT, id)
      ).data;
      const checkedProcedureItems = procedureItems.slice(0, 1);
      const words = { procedureId, procedureName, checkedProcedureItems, description };
      const record = { ...words, checkDate: Date.now(), checkUsers: [{ userId: 501, userName: '' }] };
      // The description is the repeat key as well, so each check within a test needs words of its
      // own.
      await forms.submitInspectionFormRecords(PROJECT, id, record, description);
    });

  /** What was checked in each form of the place. */
  const listChecks = async () => {
    const all: InspectionForm[] = await ask(`/vk-business/${PROJECT}/inspectionForms`);
    return all
      .filter(({ position }) => position === FORM.position)
      .map(({ procedures = [] }) =>
        procedures.flatMap(({ records = [] }) => records.map(({ description }) => description)),
      );
  };

  it.each(LOST)('keeps each check of a form when an answer is lost %s', async (_name, how) => {
    await download();
    const { data } = await offline(() => forms.addInspectionForm(PROJECT, FORM, 'form'));
    await check(data.id as Id, '第一次');
    await fault(`/vk-business/${PROJECT}/inspectionForms/inBatch`, how);
    await run();
    // The second check is added while it is unknown whether the form with the first one has
    // arrived.
    await check(data.id as Id, '第二次');
    await sendAgain();
    await sendAgain();
    // One inner list is one form. A form made twice would give a second list, and a check sent
    // twice a third text.
    expect(await listChecks()).toEqual([['第一次', '第二次']]);
  });

  it('knows its form again when the server writes down the place in its own way', async () => {
    await download();
    const { data } = await offline(() =>
      forms.addInspectionForm(PROJECT, { ...FORM, building: 'A & B  楼' }, 'form'),
    );
    await check(data.id as Id, '第一次');
    const path = `/vk-business/${PROJECT}/inspectionForms`;
    await fault(`${path}/inBatch`, { drop: true, afterStore: true });
    await run();
    const all: InspectionForm[] = await ask(path);
    const made = all.find(({ position }) => position === FORM.position);
    // The place is the same, but its ampersand is escaped and its two blanks have become one.
    // Comparing the texts letter by letter would not find the form, and the batch would make
    // another.
    await ask(`${path}/${made?.id}`, 'PUT', { building: 'A &amp; B 楼', position: FORM.position });
    await sendAgain();
    expect([await listChecks(), await states()]).toEqual([[['第一次']], [SYNC_DONE]]);
  });

  it.each(LOST)(
    'adds the checks once to the form that a colleague has made for the same place when an answer is lost %s',
    async (_name, how) => {
      await download();
      const { data } = await offline(() => forms.addInspectionForm(PROJECT, FORM, 'form'));
      await check(data.id as Id, '第一次');
      const path = `/vk-business/${PROJECT}/inspectionForms`;
      // This form exists before the phone sends its own one for the same place, so the checks made
      // here have to go into it.
      const { id } = await ask(path, 'POST', FORM);
      // The colleague's form is on this phone, too, and something of it waits.
      await new InspectionFormOfflineStore().saveDownloaded(await ask(`${path}/${id}`));
      await check(id, '另一次');
      await fault(`${path}/${id}/records`, { ...how, times: 2 });
      await sendAgain();
      await check(data.id as Id, '第二次');
      await sendAgain();
      await sendAgain();
      // `others` has to be empty: the place keeps one form, and all three checks are in it, each
      // once. They are sorted because their order depends on which answers were lost.
      const [texts, ...others] = await listChecks();
      expect([texts.sort(), others]).toEqual([['另一次', '第一次', '第二次'].sort(), []]);
      // There were two entries, one for the form made here and one for the colleague's. They end
      // as a single one, since both turn out to be the same form.
      expect(await states()).toEqual([SYNC_DONE]);
    },
  );
});

describe('the last content wins when a bill is changed', () => {
  const change = (id: Id, description: string) =>
    offline(() => quality.editSubmitInspection(PROJECT, id, 'inspection', { ...BILL, description }));

  it.each<[string, object]>([
    ['before an answer that got lost is asked for again', { drop: true, afterStore: true }],
    ['after a try that never arrived', { drop: true }],
  ])('%s', async (_name, how) => {
    const id = await save();
    await fault(`/quality/${PROJECT}/qualityInspection`, how);
    await run();
    // The change still names the draft by its local id, for the app has had no answer that tells
    // the server's one.
    await change(id, '墙面开裂');
    await run();
    expect(await made()).toEqual([['墙面开裂', 'unrectified', 0]]);
    expect(await states()).toEqual([SYNC_DONE]);
  });

  it('while it is on its way', async () => {
    const id = await save();
    // The change comes after 100 ms and the answer after 200, so the draft is changed while its
    // old words are under way.
    await fault(`/quality/${PROJECT}/qualityInspection`, { delayMs: 200 });
    const sending = run();
    await new Promise(done => setTimeout(done, 100));
    await change(id, '墙面开裂');
    // No second run follows. The run that is under way must notice itself that the entry has
    // changed since it was sent, and send it again.
    await sending;
    expect(await made()).toEqual([['墙面开裂', 'unrectified', 0]]);
    expect(await states()).toEqual([SYNC_DONE]);
  });

  it('in its form, which is still open when the network is back', async () => {
    const id = await save();
    await fault(`/quality/${PROJECT}/qualityInspection`, { drop: true, afterStore: true });
    await run();
    // The page knows the bill by its local id alone, and it comes with a new key. So it is the id
    // that has to lead to the entry that still waits, though this submission is made online.
    const opened = { ...BILL, id, inspectId: id, description: '墙面开裂' };
    await quality.createSubmitInspection(PROJECT, 'inspection', opened, 'other');
    await run();
    expect(await made()).toEqual([['墙面开裂', 'unrectified', 0]]);
    expect(await states()).toEqual([SYNC_DONE]);
  });

  it('offline, after the answer to a save in online mode got lost', async () => {
    // Both saves have the key 'form', the one thing that ties the offline save to the one online
    // whose answer was lost.
    const saveAs = (description: string) =>
      quality.createSaveInspection(PROJECT, 'inspection', { ...BILL, description }, 'form');
    await fault(`/quality/${PROJECT}/qualityInspection`, { drop: true, afterStore: true });
    await expect(saveAs('墙面空鼓')).rejects.toThrow();
    await offline(() => saveAs('墙面开裂'));
    await run();
    expect(await made()).toEqual([['墙面开裂', 'staged', 0]]);
    expect(await states()).toEqual([SYNC_DONE]);
  });

  it('offline, after a change online never arrived', async () => {
    const saveAs = (changes: object) =>
      quality.createSaveInspection(PROJECT, 'inspection', { ...BILL, ...changes }, 'form');
    const path = `/quality/${PROJECT}/qualityInspection`;
    await fault(path, { drop: true, afterStore: true });
    await expect(saveAs({})).rejects.toThrow();
    // The second save is expected as a PUT, that is, as a change of the draft which the first one
    // has left on the server. This one is dropped before it is stored.
    await fault(path, { method: 'PUT', drop: true });
    await expect(saveAs({ description: '墙面开裂' })).rejects.toThrow();
    // The server still has the first words, while two saves have gone wrong in different ways. The
    // third must end in the same draft with the last words.
    await offline(() => saveAs({ description: '墙面开裂', segmentId: 2 }));
    await run();
    expect(await made()).toEqual([['墙面开裂', 'staged', 0]]);
  });

  it('online, where it opens with the words that still wait', async () => {
    await download();
    await offline(() =>
      quality.editSaveInspection(PROJECT, DRAFT, 'inspection', { ...BILL, description: '墙面甲' }),
    );
    const opened = await quality.getQualityInspectionDetail(PROJECT, DRAFT);
    expect(opened?.inspectionInfo?.description).toBe('墙面甲');
    await quality.editSaveInspection(PROJECT, DRAFT, 'inspection', { ...BILL, description: '墙面乙' });
    expect([await made(), await states()]).toEqual([[['墙面乙', 'staged', 0]], [SYNC_DONE]]);
    // The online save has settled the waiting entry already. This run must find nothing to do, or
    // it would put 墙面甲 back over 墙面乙.
    await run();
    expect(await made()).toEqual([['墙面乙', 'staged', 0]]);
  });

  it.each(['offline', 'online'])('%s in a page that was opened before it was sent', async mode => {
    const id = await save({ files: [await photo('a.jpg')] });
    // The page is opened before the run, so its photo is described as it was on the phone. After
    // the run it must lead to the photo that the server has: the bill has to end with one, not
    // with none or two.
    const opened = await offline(() => quality.getQualityInspectionDetail(PROJECT, id));
    const files = opened?.inspectionInfo?.files ?? [];
    await run();
    expect(await made()).toEqual([['墙面空鼓', 'staged', 1]]);
    const changed = { ...BILL, id, description: '墙面开裂', files };
    const submit = () => quality.createSubmitInspection(PROJECT, 'inspection', changed, 'page');
    if (mode === 'offline') await offline(submit);
    else {
      changed.files = await sendPhotos(files as PickedFile[]);
      await submit();
    }
    await run();
    expect([await made(), await states()]).toEqual([[['墙面开裂', 'unrectified', 1]], [SYNC_DONE]]);
  });

  it('into one of another type', async () => {
    const id = await save();
    await fault(`/quality/${PROJECT}/qualityInspection`, { drop: true, afterStore: true });
    await run();
    // The server has stored the draft as an inspection without the app knowing. Saved as an
    // acceptance, it must still be one bill and not one of each type.
    const bill = { ...BILL, inspectId: id, inspectionType: 'acceptance' };
    await offline(() => quality.createSaveInspection(PROJECT, 'acceptance', bill, 'other'));
    await run();
    expect(await made()).toEqual([['墙面空鼓', 'staged', 0]]);
  });
});

describe('a draft that its author has changed elsewhere, too, keeps both', () => {
  const PATH = `/quality/${PROJECT}/qualityInspection/${DRAFT}`;
  const LOST = { method: 'PUT', drop: true, afterStore: true };
  const change = (changes: object) =>
    offline(() => quality.editSaveInspection(PROJECT, DRAFT, 'inspection', { ...BILL, ...changes }));
  const read = async () =>
    (await ask(`/quality/${PROJECT}/qualityInventory/${DRAFT}/detail`)).inspectionInfo as BillBody;
  // Writes as the same user from another device. It reads the whole draft first and changes only
  // what is given, so the rest goes back as it was.
  const changeElsewhere = async (changes: object) =>
    server.ask('supervisor', 'PUT', PATH, { ...(await read()), ...changes });
  const sendWith = async (how: object) => {
    await fault(PATH, how);
    await run();
  };
  const [A, B, C] = ['a', 'b', 'c'].map(objectId => ({ objectId, name: `${objectId}.jpg` }));

  beforeEach(async () => {
    await server.control('settings', { isPlain: false });
    await changeElsewhere({ ...BILL, buildingId: 5, files: [A, B] });
    await download();
    // Against the downloaded draft this changes the words, takes photo A away and adds d.jpg. The
    // building is left at 5.
    await change({ description: '墙面甲', buildingId: 5, files: [B, await photo('d.jpg')] });
    // Elsewhere the building becomes 7 and C is added. Together that has to give building 7 with
    // the photos b, c and d: A was removed here, C came from there, d from here.
    await changeElsewhere({ buildingId: 7, files: [A, B, C] });
  });

  it.each<[string, () => Promise<unknown>, object]>([
    ['at once', async () => undefined, { description: '墙面甲' }],
    [
      'after a try that never arrived, and other words',
      async () => {
        // With `afterStore` false the request is lost on its way, so the server still has none of
        // the changes made here.
        await sendWith({ ...LOST, afterStore: false });
        await change({ description: '墙面乙', buildingId: 5, files: [B, await photo('d.jpg')] });
      },
      { description: '墙面乙' },
    ],
    [
      'after two lost answers, and back to the first words',
      async () => {
        await sendWith(LOST);
        await change({ description: '墙面乙', buildingId: 5, files: [B, await photo('d.jpg')] });
        await sendWith(LOST);
        // These are the words of the downloaded draft again. Measured against that draft they
        // would look untouched, and 墙面乙 from the lost tries would stay. withArrived sets the
        // beginning to 墙面乙 because the server has it, and so the return to 墙面空鼓 counts as a
        // change.
        await change({ buildingId: 5, files: [B, await photo('d.jpg')] });
      },
      { description: BILL.description },
    ],
    [
      'after a lost answer and newer words elsewhere',
      async () => {
        await sendWith(LOST);
        // 墙面甲 had reached the server before 墙面丙 was written there, so 墙面丙 is the newer text and
        // has to stay when the entry is sent again.
        await changeElsewhere({ description: '墙面丙', segmentId: 2 });
      },
      { description: '墙面丙', segmentId: 2 },
    ],
    [
      'after a try that never arrived, and a lost answer to its submission',
      async () => {
        await sendWith({ ...LOST, afterStore: false });
        const bill = { ...BILL, description: '墙面乙', buildingId: 5, files: [B, await photo('d.jpg')] };
        await offline(() => quality.editSubmitInspection(PROJECT, DRAFT, 'inspection', bill));
        await sendWith(LOST);
      },
      { description: '墙面乙', qcState: 'unrectified' },
    ],
    [
      'after a lost answer to its submission, which is made once more',
      async () => {
        // The same file with the same `randomKey` goes into both submissions, so d.jpg must be
        // found again and not be added a second time.
        const files = [B, { ...(await photo('d.jpg')), randomKey: 'd' }];
        const bill = { ...BILL, buildingId: 5, files };
        const submit = () => offline(() => quality.editSubmitInspection(PROJECT, DRAFT, 'inspection', bill));
        await submit();
        await sendWith(LOST);
        await submit();
      },
      { qcState: 'unrectified' },
    ],
  ])('%s', async (_name, meanwhile, expected) => {
    await meanwhile();
    await run();
    const { files: photos, segmentId, buildingId, ...bill } = await read();
    // Some servers write ids as texts.
    const ids = { segmentId: Number(segmentId), buildingId: Number(buildingId) };
    // A bill without a segment gives NaN here, which matters just to the row that expects one. The
    // building is 7 in each row because nobody changed it on this device.
    expect({ ...bill, ...ids }).toMatchObject({ ...expected, buildingId: 7 });
    expect(photos?.map(({ name }) => name).sort()).toEqual(['b.jpg', 'c.jpg', 'd.jpg']);
    expect(await states()).toEqual([SYNC_DONE]);
  });
});

describe('what others write meanwhile stays', () => {
  // Without its key a draft that somebody has written on would be made once more.
  beforeEach(() => server.control('settings', { isPlain: false }));

  const SAVES = `/quality/${PROJECT}/qualityInspection`;
  const PLACE = { segmentId: 1, buildingId: 5, buildingName: '1#楼' };
  // Hands over the whole form as a page does, place included. Fields that the user has not touched
  // come along with their old values, and must not win over newer ones on the server.
  const rewrite = async (id: Id, changes: object) =>
    offline(() => quality.editSaveInspection(PROJECT, id, 'inspection', { ...BILL, ...PLACE, ...changes }));
  // The fault is for POST alone, so it hits the making of the draft and not a change of one that
  // exists.
  const lose = async (how: object) => {
    await fault(SAVES, { method: 'POST', drop: true, ...how });
    await run();
  };

  it.each<[string, (id: Id, files: BillFile[]) => Promise<unknown>]>([
    ['once', async () => lose({ afterStore: true })],
    [
      'twice, with other words',
      async (id, photos) => {
        await lose({ afterStore: true });
        await rewrite(id, { description: '墙面乙', files: photos });
        // This second try is dropped before it is stored. The server therefore keeps the words of
        // the first one, while two tries without an answer are noted here.
        await lose({});
      },
    ],
    [
      'after a try that never arrived',
      async (id, photos) => {
        await lose({});
        await rewrite(id, { description: '墙面乙', files: photos });
        await lose({ afterStore: true });
      },
    ],
  ])('in a draft that was made here, after its answer got lost %s', async (_name, tryToSend) => {
    const photos = [{ ...(await photo('a.jpg')), randomKey: 'a' }];
    const id = await save({ ...PLACE, files: photos });
    await tryToSend(id, photos);
    const [draft] = (await ask(`/quality/${PROJECT}/qualityInventory/all?page=0&size=1`)).content;
    const path = `/quality/${PROJECT}/qualityInventory/${draft.id}/detail`;
    const { inspectionInfo } = await ask(path);
    const elsewhere = { remark: '加急', buildingId: 7, buildingName: '3#楼' };
    const others = [...inspectionInfo.files, { objectId: 'b', name: 'b.jpg' }];
    // Somebody else adds a remark and the photo b.jpg and moves the bill to building 7.
    await ask(`${SAVES}/${draft.id}`, 'PUT', { ...inspectionInfo, ...elsewhere, files: others });
    const added = { ...(await photo('c.jpg')), randomKey: 'c' };
    await rewrite(id, { description: '墙面乙', segmentId: 2, files: [...photos, added] });
    await run();
    const { files: kept, ...bill } = (await ask(path)).inspectionInfo;
    // The segment was changed from 1 to 2 here and the words to 墙面乙, so both stay. Building 5 is
    // what the draft began with, so 7 comes from the server, together with its name 3#楼.
    expect(bill).toMatchObject({ ...elsewhere, description: '墙面乙', segmentId: 2, qcState: 'staged' });
    expect(kept.map(({ name }: BillFile) => name).sort()).toEqual(['a.jpg', 'b.jpg', 'c.jpg']);
    expect([(await made()).length, await states()]).toEqual([1, [SYNC_DONE]]);
  });

  it('among the photos of an item that was measured here', async () => {
    const path = `/measurement/${PROJECT}/measurementInspection`;
    const [a, b] = ['a', 'b'].map(objectId => ({ objectId, name: `${objectId}.jpg` }));
    const measured = (value: string, photos: BillFile[]) => ({
      records: [{ itemId: 1, isOk: true, ...toValue(value), files: photos }],
    });
    const measure = (id: Id, value: string, photos: BillFile[]) =>
      offline(() => measurement.editSaveMeasurementInspection(PROJECT, id, measured(value, photos)));
    const place = { baseInfo: { elementName: 'KZ1', items: [{ itemId: 1 }] } };
    const made = await offline(() => measurement.createSaveMeasurementInspection(PROJECT, place, 'page'));
    await measure(made.data.id, '601', [a]);
    await fault(path, { drop: true, afterStore: true });
    await run();
    const [{ id }] = (await ask(`/measurement/${PROJECT}/measurementInventory/all?page=0&size=1`)).content;
    const read = () => ask(`/measurement/${PROJECT}/measurementInventory/${id}/detail`);
    const addElsewhere = async (photo: BillFile) => {
      const [item] = (await read()).inspectionInfo.items;
      await ask(`${path}/${id}`, 'PATCH', { records: [{ ...item, files: [...item.files, photo] }] });
    };
    await addElsewhere(b);
    await measure(made.data.id, '602', [a, await photo('c.jpg')]);
    await run();
    // The server has the photos a, b and c at this point, and gets d without this device hearing
    // of it.
    await addElsewhere({ objectId: 'd', name: 'd.jpg' });
    // Against a, b and c this list lacks c.jpg, so that one is removed. It lacks d.jpg as well,
    // but this device has not known that photo, so it stays. The result is a, b and d.
    await measure(id, '603', [a, b]);
    await run();
    const [item] = (await read()).inspectionInfo.items;
    expect([readValue(item), item.files.map(({ name }: BillFile) => name).sort()]).toEqual([
      '603',
      ['a.jpg', 'b.jpg', 'd.jpg'],
    ]);
  });

  it('but no photo of an item that was removed before its bill could be read again', async () => {
    const photos = await Promise.all(['a.jpg', 'b.jpg'].map(photo));
    const measured = (files: BillFile[]) => ({ records: [{ itemId: 1, isOk: true, files }] });
    const place = { baseInfo: { elementName: 'KZ1', items: [{ itemId: 1 }] }, ...measured(photos) };
    await offline(() => measurement.createSaveMeasurementInspection(PROJECT, place, 'page'));
    const root = `/measurement/${PROJECT}/measurementInventory`;
    // The measurement is stored, but reading it back fails, so the copy on this device is made up
    // of what was sent.
    await fault(root, { drop: true, times: 2 });
    await run();
    // Ends what is left of the fault, for the next line asks under the same path.
    await server.control('faults', []);
    const [{ id }] = (await ask(`${root}/all?page=0&size=1`)).content;
    const info: MeasurementInfo = (await new MeasurementOfflineStore().getDetail(id))?.inspectionInfo ?? {};
    const [first] = info.items?.[0].files ?? [];
    // b.jpg was sent from here, so leaving it out means that the user has removed it. It must not
    // come back as a photo that somebody else has added.
    await offline(() => measurement.editSaveMeasurementInspection(PROJECT, id, measured([first])));
    await run();
    expect((await ask(`${root}/${id}/detail`)).inspectionInfo.items).toMatchObject([
      { files: [{ name: 'a.jpg' }] },
    ]);
  });

  const CHOSEN = { needRectification: true, constructionCompanyId: 2, responsibleUserId: 502 };
  const NOBODY = { needRectification: false, constructionCompanyId: null, responsibleUserId: null };

  it.each<[string, boolean, object]>([
    ['fails', false, CHOSEN],
    ['fails, with nobody named before', false, {}],
    ['passes', true, CHOSEN],
  ])('in who has to rectify a measurement, as long as it is needed: it %s', async (_name, isOk, known) => {
    const path = `/measurement/${PROJECT}/measurementInspection`;
    const baseInfo = { elementName: 'KZ1', items: [{ itemId: 1 }] };
    const { id } = await server.ask('supervisor', 'POST', path, { baseInfo, stateInfo: known });
    const read = () => ask(`/measurement/${PROJECT}/measurementInventory/${id}/detail`);
    await new MeasurementOfflineStore().saveDownloaded({ detail: await read() });
    const others = { ...CHOSEN, constructionCompanyId: 3, responsibleUserId: 503 };
    await ask(`${path}/${id}`, 'PATCH', { stateInfo: others });
    // With nobody named before, a failing result carries `false` and two nulls. withNewestParts
    // treats these like the empty fields at the beginning, so they are no change, and company 3
    // with user 503 stays. A passing result goes as it is, and therefore clears who had to
    // rectify.
    const stateInfo = { ...NOBODY, ...(!isOk && known), isOk };
    const records = [{ itemId: 1, isOk }];
    await offline(() => measurement.editSaveMeasurementInspection(PROJECT, id, { records, stateInfo }));
    await run();
    expect((await read()).inspectionInfo).toMatchObject({ isOk, ...(isOk ? NOBODY : others) });
  });

  it.each([
    ['at once', false],
    ['after a lost answer, and back to the first ones', true],
  ])('in the place of a measurement whose parties are changed here: %s', async (_name, isTakenBack) => {
    const path = `/measurement/${PROJECT}/measurementInspection`;
    const place = { buildingId: 5, floorId: 51, items: [{ itemId: 1 }] };
    const parties = (code: string) => ({ baseInfo: { ...place, deptTypes: [{ code }] } });
    const { id } = await server.ask('supervisor', 'POST', path, parties('O'));
    const read = () => ask(`/measurement/${PROJECT}/measurementInventory/${id}/detail`);
    await new MeasurementOfflineStore().saveDownloaded({ detail: await read() });
    const change = (code: string) =>
      offline(() => measurement.editSaveMeasurementInspection(PROJECT, id, parties(code)));
    await change('C');
    // Meanwhile the place moves from building 5 to 7 and gets a second item. The device has
    // changed nothing but `deptTypes`, though it sends the whole place along.
    const elsewhere = { buildingId: 7, floorId: 71, items: [{ itemId: 1 }, { itemId: 2, isOk: true }] };
    await ask(`${path}/${id}`, 'PATCH', { baseInfo: elsewhere });
    if (isTakenBack) {
      await fault(path, { method: 'PATCH', drop: true, afterStore: true });
      await run();
      // O is what the measurement began with, but the server has C from the try whose answer was
      // lost. The beginning is moved on to C first, so O counts as a change and is written.
      await change('O');
    }
    await run();
    const deptTypes = [{ code: isTakenBack ? 'O' : 'C' }];
    expect((await read()).inspectionInfo).toMatchObject({ ...elsewhere, deptTypes });
  });

  it('but nothing that was written into a measurement here and taken back after a lost answer', async () => {
    const path = `/measurement/${PROJECT}/measurementInspection`;
    const write = (photo: string, stateInfo: object) => ({
      records: [{ itemId: 1, isOk: false, files: [{ objectId: photo, name: photo }] }],
      stateInfo: { ...stateInfo, isOk: false },
    });
    const baseInfo = { elementName: 'KZ1', items: [{ itemId: 1 }] };
    const { id } = await server.ask('supervisor', 'POST', path, { baseInfo, ...write('a', CHOSEN) });
    const read = () => ask(`/measurement/${PROJECT}/measurementInventory/${id}/detail`);
    await new MeasurementOfflineStore().saveDownloaded({ detail: await read() });
    const loseWith = async (body: BillBody, how: object) => {
      await offline(() => measurement.editSaveMeasurementInspection(PROJECT, id, body));
      await fault(path, { method: 'PATCH', drop: true, ...how });
      await run();
    };
    // Photo b and company 3 reach the server, unknown to this device.
    await loseWith(write('b', { ...CHOSEN, constructionCompanyId: 3, responsibleUserId: 503 }), {
      afterStore: true,
    });
    // Photo c and company 2 are dropped on their way. Company 2 equals the downloaded bill but
    // differs from the 3 that has arrived, so it counts as changed and wins. Photo b came from
    // here, too, so leaving it out removes it.
    await loseWith(write('c', CHOSEN), {});
    await run();
    const { items, ...bill } = (await read()).inspectionInfo;
    expect(bill).toMatchObject(CHOSEN);
    expect(items[0].files).toMatchObject([{ name: 'c' }]);
  });
});

it('goes on with a review of which the server has kept a part', async () => {
  const baseInfo = { inspectionId: UNREVIEWED, rectificationId: 9001001 };
  const records = [{ itemId: 1, isOk: true }];
  const detail = await ask(`/measurement/${PROJECT}/measurementInventory/${UNREVIEWED}/detail`);
  await new MeasurementOfflineStore().saveDownloaded({ detail });
  await offline(() => measurement.editSaveMeasurementReview(PROJECT, null, { baseInfo, records }, 'review'));
  await fault(`/measurement/${PROJECT}/measurementReviews`, { drop: true, afterStore: true });
  await run();
  const stateInfo = { inspectionId: UNREVIEWED, isOk: true, status: 'closed' };
  // The review is submitted with another key and still without an id, although the server has kept
  // its draft.
  await offline(() =>
    measurement.editSubmitMeasurementReview(PROJECT, null, { baseInfo, stateInfo, records }, 'other'),
  );
  await run();
  const { inspectionInfo, progressInfos } = await ask(
    `/measurement/${PROJECT}/measurementInventory/${UNREVIEWED}/detail`,
  );
  // Two progress entries are the rectification and one review. A third would mean that the
  // submission was made beside the draft instead of from it.
  expect([inspectionInfo.qcState, progressInfos.length, await states()]).toEqual([
    'reviewed',
    2,
    [SYNC_DONE],
  ]);
});

describe('a review that is measured item by item', () => {
  const baseInfo = { inspectionId: UNREVIEWED, rectificationId: 9001001 };
  const root = `/measurement/${PROJECT}/measurement`;
  /** As long as the page doesn't know the review's id, it sends all items. */
  const keep = (values: string[], key: string) => {
    // Spreading an empty text adds nothing, so an item with '' goes along without a value, as one
    // that is not measured yet.
    const records = values.map((value, index) => ({
      itemId: index + 1,
      isOk: true,
      ...(value && toValue(value)),
    }));
    return offline(() => measurement.editSaveMeasurementReview(PROJECT, 0, { baseInfo, records }, key));
  };
  beforeEach(async () => {
    const detail = await ask(`${root}Inventory/${UNREVIEWED}/detail`);
    await new MeasurementOfflineStore().saveDownloaded({ detail });
  });

  it.each([
    ['while the first item is on its way', true],
    ['before the bill was read anew', false],
  ])('keeps the second item, measured %s', async (_name, isUnderWay) => {
    await keep(['甲', ''], 'page');
    // Either the answer to the first item is held back, or the review arrives and the bill can't
    // be read again afterwards. In both cases the page has not learnt the id of the review and
    // sends all items under a new key.
    if (isUnderWay) await fault(`${root}Reviews`, HELD);
    else await fault(`${root}Inventory`, { drop: true, times: 9 });
    const sending = run();
    await until(async () => (await findSent(`${root}Reviews`))?.status === (isUnderWay ? 0 : 200));
    // Here the run has to be over before the second item is measured. In the other case it must
    // still be open, so it is awaited further down.
    if (!isUnderWay) await sending;
    await keep(['甲', '乙'], 'opened again');
    // Lets the held answer go, for which the run would otherwise wait 60 seconds.
    await server.control('faults', []);
    await sending;
    await run();
    const staged = `${root}Reviews/staged?inspectionId=${UNREVIEWED}`;
    const { items } = await server.ask('supervisor', 'GET', staged);
    expect(items.map(readValue)).toEqual(['甲', '乙']);
  });

  it('stays one review when its page goes on online, and the server knows no repeat keys', async () => {
    await server.control('settings', { ignoresRepeatKeys: true });
    await keep(['甲', ''], 'page');
    await run();
    const records = ['甲', '乙'].map((value, index) => ({
      itemId: index + 1,
      isOk: true,
      ...toValue(value),
    }));
    // Neither the id 0 nor the key tells this server that the review exists. The app itself has to
    // find the draft and go on with it.
    await measurement.editSaveMeasurementReview(PROJECT, 0, { baseInfo, records }, 'page');
    const staged = `${root}Reviews/staged?inspectionId=${UNREVIEWED}`;
    const { items } = await server.ask('supervisor', 'GET', staged);
    expect(items.map(readValue)).toEqual(['甲', '乙']);
  });

  it('is on this device as it was kept last, however late an earlier answer comes', async () => {
    const staged = `${root}Reviews/staged`;
    // The answer is made at once and handed over 300 ms later, so it tells of the time before 甲
    // was saved.
    await fault(staged, { delayMs: 300, afterStore: true });
    // Starts the reading of the staged review in the background. It is not awaited, because the
    // save below has to overtake it.
    measurement.measurementBills.keepCopy(await ask(`${root}Inventory/${UNREVIEWED}/detail`));
    await until(async () =>
      (await server.control('log')).some(({ path }: Request) => path.startsWith(staged)),
    );
    const records = [{ itemId: 1, isOk: true, ...toValue('甲') }];
    await measurement.editSaveMeasurementReview(PROJECT, 0, { baseInfo, records }, 'page');
    // The signal goes before the bill is read anew.
    await fault('/measurement', { drop: true, times: 99 });
    // An empty turn under the key of the bill ends after the turns before it. By then the late
    // answer has been dealt with, and had its chance to overwrite the copy.
    await takeTurns(`measurement:${UNREVIEWED}`, async () => undefined);
    const kept = await offline(() => measurement.getMeasurementReviewInfo(PROJECT, UNREVIEWED));
    expect(kept?.data).toMatchObject({ items: [toValue('甲')] });
  });

  it('leaves alone what was measured in a draft that this device does not know', async () => {
    const bill = await ask(`${root}Inventory/${UNREVIEWED}/detail`);
    const records = bill.inspectionInfo.items.map(({ itemId, isOk }: MeasurementItemRecord) => ({
      itemId,
      isOk,
    }));
    const [first, second, ...others] = records;
    const begin = { baseInfo, records: [{ ...first, ...toValue('甲') }, second, ...others] };
    await server.ask('supervisor', 'POST', `${root}Reviews`, { ...begin, inspectionId: UNREVIEWED });
    // The page has begun from the bill and doesn't know of the draft, so it sends the first item
    // without a value. That must not clear 甲, which was measured in the draft.
    const goOn = { baseInfo, records: [first, { ...second, ...toValue('乙') }, ...others] };
    await offline(() => measurement.editSaveMeasurementReview(PROJECT, 0, goOn, 'page'));
    await run();
    const { items } = await server.ask(
      'supervisor',
      'GET',
      `${root}Reviews/staged?inspectionId=${UNREVIEWED}`,
    );
    expect(items.slice(0, 2).map(readValue)).toEqual(['甲', '乙']);
  });

  it('is submitted while its draft is on its way', async () => {
    await keep(['甲', ''], 'page');
    await fault(`${root}Reviews`, HELD);
    const sending = run();
    await until(async () => (await findSent(`${root}Reviews`))?.status === 0);
    const stateInfo = { inspectionId: UNREVIEWED, rectificationId: 9001001, isOk: true, status: 'closed' };
    const submitting = measurement.editSubmitMeasurementReview(PROJECT, 0, { stateInfo }, 'page');
    // Waits until the log has noted the submission while the request for the draft is still open.
    // If the answer came earlier, the draft could be through before, and the two would not meet.
    await until(async () => (await entries())[0].qcState === QC_STATE_REVIEW_NEW_SUBMIT);
    await server.control('faults', []);
    await Promise.all([sending, submitting]);
    const { inspectionInfo } = await ask(`${root}Inventory/${UNREVIEWED}/detail`);
    expect([inspectionInfo.qcState, await states()]).toEqual(['reviewed', [SYNC_DONE]]);
  });
});

it('does not bring back a bill that was deleted while it was on its way', async () => {
  const id = await save();
  await fault(`/quality/${PROJECT}/qualityInspection`, { delayMs: 200 });
  const sending = run();
  await new Promise(done => setTimeout(done, 100));
  // The draft has been sent but the app has no answer yet, so the deletion can name just the local
  // id. It must reach the draft that the server makes in the meantime.
  await quality.createDeleteInspection(PROJECT, 'inspection', id);
  await sending;
  await run();
  expect(await made()).toEqual([]);
});

/** Work on bills of every kind, and how the server has to look after it. */
const workOffline = async () => {
  await create({ files: [await photo('a.jpg')] });
  // `create` stands before this block because it sets the state back to online when it ends.
  // Called inside, it would leave the rest of the block online.
  await offline(async () => {
    const draft = { ...BILL, description: '墙面改过' };
    await quality.editSubmitInspection(PROJECT, DRAFT, 'inspection', draft);
    const review = { inspectionId: UNREVIEWED, status: 'closed', files: [await photo('b.jpg')] };
    await quality.createSubmitReview(PROJECT, review, 'review');
    await safety.createDeleteSafetyInspection(PROJECT, 'inspection', DRAFT);
    await forms.addInspectionForm(PROJECT, FORM, 'form');
  });
};
/**
 * The position is what tests look for in the server's list. Functions further up use this
 * constant, too, which works because they run after the whole module was loaded.
 */
const FORM = { segmentId: 2, segmentName: '二标段', building: '2#楼', position: '屋面' };

/**
 * Puts on the device what offline work starts from: the bills that are changed, answered or
 * deleted, and the procedure items for forms.
 */
const download = async () => {
  for (const [store, kind, ids] of [
    [new QualityOfflineStore(), 'quality', [DRAFT, UNREVIEWED]],
    [new SecurityOfflineStore(), 'safety', [DRAFT]],
  ] as const)
    for (const id of ids)
      await store.saveDownloaded({ detail: await ask(`/${kind}/${PROJECT}/${kind}Inventory/${id}/detail`) });
  const procedures = await ask(`/vk-business/${PROJECT}/inspectionForms/procedureItems`);
  await new InspectionFormCache().saveInspectionFormProcedureItems(PROJECT, procedures);
};

/**
 * Sums up each piece of `workOffline` as the server has it. Lost work lacks its row or state, and
 * doubled work shows as another bill, a third progress entry or a second form.
 */
const serverState = async () => {
  const { inspectionInfo, progressInfos } = await ask(
    `/quality/${PROJECT}/qualityInventory/${UNREVIEWED}/detail`,
  );
  const deleted = await ask(`/safety/${PROJECT}/safetyInventory/${DRAFT}/detail`);
  const list: (typeof FORM)[] = await ask(`/vk-business/${PROJECT}/inspectionForms?segmentId=2`);
  return {
    bills: (await made()).sort(),
    review: [inspectionInfo.qcState, progressInfos.length, progressInfos.at(-1).files.length],
    deleted: deleted.refused,
    forms: list.filter(({ position }) => position === FORM.position).length,
  };
};

/**
 * `sort` compares the rows as texts, and 改 comes before 空. In `review` the numbers are two
 * progress entries and the one photo of the last.
 */
const DONE = {
  bills: [
    ['墙面改过', 'unrectified', 0],
    ['墙面空鼓', 'unrectified', 1],
  ],
  review: ['reviewed', 2, 1],
  deleted: 404,
  forms: 1,
};

/** From the step of that number on nothing works any more, as if the app had been killed. */
const killAt = (step: number) => {
  let steps = 0;
  // Counts each call of the methods cut below. With step 3 the first two calls work, and the third
  // and all later ones fail.
  const isAlive = () => {
    steps += 1;
    return steps < step;
  };
  const cut = <Target extends object>(target: Target, names: (keyof Target)[]) => {
    for (const name of names) {
      const original = target[name] as (...args: unknown[]) => unknown;
      // This is a `function` and no arrow because the methods of the prototype need the `this` of
      // the database on which they are called. The original is not called from the fatal step on,
      // so that step leaves nothing behind.
      jest.spyOn(target, name as never).mockImplementation(function (this: unknown, ...args: unknown[]) {
        return isAlive() ? original.apply(this, args) : Promise.reject(new Error('killed'));
      } as never);
    }
  };
  cut(LocalDatabase.prototype, ['transaction', 'query', 'updateData', 'deleteData']);
  cut(http, ['request']);
  // Tells whether the run has ended before its fatal step. If it needs 40 calls, this is false for
  // step 40 and true for step 41, which ends the loop of the test.
  return () => steps < step;
};

it('loses and doubles nothing, wherever the app is killed', async () => {
  // Each round starts anew on an empty device and a reset server, and breaks off one step later
  // than the round before. The number of rounds follows from the work and is written down nowhere.
  for (let step = 1, isOver = false; !isOver; step += 1) {
    // Pictures of the last round that still load would otherwise write into the emptied device.
    await pictures();
    await emptyDevice();
    await server.control('reset', {});
    await server.enter('supervisor');
    await download();
    await workOffline();
    // Set after the offline work is stored, so just the sending is cut.
    const isThrough = killAt(step);
    await run().catch(() => undefined);
    isOver = isThrough();
    jest.restoreAllMocks();
    // Closes the tables as the end of the app would, so that the next run opens them afresh and
    // goes by what was really written.
    DbSchema.close();
    await run();
    // The step stands on both sides, so a failing comparison shows at which step the app was
    // killed.
    expect([step, await serverState()]).toEqual([step, DONE]);
    expect([step, ...new Set(await states())]).toEqual([step, SYNC_DONE]);
  }
}, 120_000);

it('keeps a bill whose form has come back and is filled in for the next one', async () => {
  const save = (description: string) =>
    quality.createSaveInspection(PROJECT, 'inspection', { ...BILL, description }, 'back');
  await offline(() => save('墙面空鼓'));
  await run();
  noteComeBack('back');
  const first = ['墙面空鼓', 'staged', 0];
  if (process.env.PLAIN) {
    // A server that knows no keys makes the next one at once.
    await save('墙面渗水');
    expect(await made()).toEqual([['墙面渗水', 'staged', 0], first]);
  } else {
    // The form has the key of the first bill but other words. The save stops with a message that
    // submitting again will add a bill, and until then the first one remains as it is.
    await expect(save('墙面渗水')).rejects.toThrow('再次提交将新增一张');
    expect(await made()).toEqual([first]);
  }
});

it('runs once at a time, and does not miss what came meanwhile', async () => {
  await create();
  await fault(COMMIT, { delayMs: 200 });
  // Both runs begin with the same bill waiting. If each worked for itself, the bill would be sent
  // twice.
  const runs = [run(), run()];
  await new Promise(done => setTimeout(done, 100));
  await create({ description: '墙面又一张' });
  await Promise.all([...runs, run(), run()]);
  expect((await made()).map(([name]: string[]) => name).sort()).toEqual(['墙面又一张', '墙面空鼓'].sort());
  // Two requests for two bills, although four runs were started.
  expect((await server.control('log')).filter(({ path }: { path: string }) => path === COMMIT)).toHaveLength(
    2,
  );
});

it('ends for the user and in the project in which it began', async () => {
  await create({ files: [await photo('a.jpg')] });
  await create();
  await fault('/tolvex/attachment/operationCode', { delayMs: 200 });
  const running = run();
  // The user and the project change while the run waits for the code for its photo. The second
  // bill has to be sent after that, too, still in the name of the first user.
  await server.enter('contractor', 1002);
  await running;
  // The log of the contractor, which is the current one now, must have got nothing from the run of
  // the supervisor.
  expect(await entries()).toEqual([]);
  const { content } = await ask(`/quality/${PROJECT}/qualityInventory/all?page=0&size=2`);
  expect(content.map(({ creatorId }: BillBody) => creatorId)).toEqual([501, 501]);
  expect((await made()).length).toBe(2);
  await server.enter('supervisor');
  expect(await states()).toEqual([SYNC_DONE, SYNC_DONE]);
});

it('keeps work in the project that it names, and sends it from another one', async () => {
  storage.saveProject(1002, '');
  await create();
  // The current project is 1002, but the bill names 1001. So it lies in the tables of 1001, and
  // the log of 1002 stays empty.
  expect(await entries()).toEqual([]);
  await fault(COMMIT, HELD);
  const sending = new OfflineSyncManager().syncOthers();
  await until(async () => (await findSent(COMMIT))?.status === 0);
  // The app may end now.
  expect(storage.getUnsentProjects()).toEqual([String(PROJECT)]);
  await server.control('faults', []);
  expect([await sending, await made()]).toEqual([true, [['墙面空鼓', 'unrectified', 0]]]);
  // The project leaves the list when its work is through, and not when the sending begins. If the
  // app ended in between, the work would still be found.
  expect(storage.getUnsentProjects()).toEqual([]);
  storage.saveProject(PROJECT, '');
  expect(await states()).toEqual([SYNC_DONE]);
});

it('sends what waits in another tenant, in the name that its user has there', async () => {
  await create();
  const tenantInfo = storage.loadTenantInfo();
  // Another tenant is the current one from here on. `tenantInfo` was taken before, so that the
  // list of the first tenant can be looked up at the end.
  await server.enter('supervisor', 2001, 9002);
  expect([await new OfflineSyncManager().syncOthers(), storage.loadTenant()]).toEqual([true, '601']);
  const { content } = await ask(`/quality/${PROJECT}/qualityInventory/all?page=0&size=1`);
  expect(content).toMatchObject([{ description: BILL.description, creatorId: 501 }]);
  expect(storage.inTenant(tenantInfo, storage.getUnsentProjects)).toEqual([]);
});

it('leaves everything waiting when the sign-in has run out', async () => {
  // Six bills wait, but three requests get the answer 401. These were under way side by side, and
  // after the first such answer the run begins no further ones.
  for (const _ of Array(6)) await create();
  storage.saveLoginToken('gone', 7);
  await run();
  expect(new Set(await states())).toEqual(new Set([SYNC_WAITING]));
  // Those that were on their way already.
  expect(
    (await server.control('log')).filter(({ status }: { status: number }) => status === 401),
  ).toHaveLength(3);
});

it('goes on with the others while one answer does not come', async () => {
  // Taken before the spy is set, otherwise the mock would call itself.
  const { request } = http;
  let answerFirst = () => {};
  const held = new Promise<void>(done => {
    answerFirst = done;
  });
  jest.spyOn(http, 'request').mockImplementation(async (url, options) => {
    if (options.body?.includes('墙面甲')) await held;
    return request(url, options);
  });
  for (const description of ['墙面甲', '墙面乙', '墙面丙', '墙面丁', '墙面戊']) await create({ description });
  const running = run();
  // Ends when four bills have arrived while the first is still held. A run that sent strictly one
  // after another would stay here until the timeout of Jest.
  while ((await made()).length < 4) await new Promise(done => setTimeout(done, 10));
  expect((await made()).map(([description]: string[]) => description)).not.toContain('墙面甲');
  answerFirst();
  await running;
  expect(new Set(await states())).toEqual(new Set([SYNC_DONE]));
});

describe('a refused change', () => {
  const failed = async () => {
    const [{ id, state, errMsg, showDetail, showSubmit }] = await entries();
    return { id, told: [state, errMsg, showDetail, showSubmit] };
  };
  // Three days back, which the server refuses because the time for the rectification is over.
  const PAST = { lastRectificationDate: Date.now() - 3 * 86_400_000 };

  it('says why, keeps the work, and is not sent again by itself', async () => {
    const id = await create({ ...PAST, files: [await photo('a.jpg')] });
    await run();
    // The user may open the bill but is not offered to send it as it is.
    expect((await failed()).told).toEqual([SYNC_FAILED, '单据同步时已超过整改期限', true, false]);
    const before = (await server.control('log')).length;
    await run();
    // The whole log is compared, reading requests included: a refused entry causes no traffic at
    // all in a later run.
    expect((await server.control('log')).length).toBe(before);
    const stored = (await new QualityOfflineStore().getSubmitInfoById(id))?.props?.files?.[0] as BillFile;
    expect(await files.readText(stored.path as string)).toBe('a.jpg');
  });

  it('is told of in other projects, also when an older app has forgotten where it was', async () => {
    storage.saveProjectRecent({ id: PROJECT, name: '滨江一期' });
    await create(PAST);
    await run();
    storage.saveProject(1002, '');
    // Brings storage into the state that an older app would leave: the list of projects is empty,
    // and the mark that it includes refused work is gone.
    storage.setItem('unsentProjects_7_9001', []);
    storage.removeItem('knowsRefused_7_9001');
    const told = [{ projectId: String(PROJECT), projectName: '滨江一期', refused: 1 }];
    expect(await listUnsentWork()).toMatchObject(told);
    storage.saveProjectRecent({ id: 1002, name: '滨江二期' });
    await new OfflineSyncManager().syncOthers();
    // Sending for other projects doesn't send the refused bill, but it finds the project again and
    // puts it back into the list.
    expect([await listUnsentWork(), storage.getUnsentProjects()]).toMatchObject([told, [String(PROJECT)]]);
  });

  it('is not sent again by a run that has seen it wait', async () => {
    await create(PAST);
    const [waiting] = await entries();
    await run();
    // `waiting` still says that the entry waits, while the stored one was refused by the run. The
    // stored state has to decide. An entry that is handed over as refused is sent, since then
    // somebody has asked for it.
    await new OfflineSyncManager().sync(waiting);
    const sent = (await server.control('log')).filter(({ path }: Request) => path === COMMIT);
    expect([sent.length, (await failed()).told[0]]).toEqual([1, SYNC_FAILED]);
  });

  it('is over when the user has done the work again in the form', async () => {
    const id = await create(PAST);
    await run();
    // handleFailItem compares type, id and revision with the log, so the item is taken from the
    // log as it stands.
    storage.setFailItem((await entries())[0]);
    await quality.createSubmitInspection(PROJECT, 'inspection', { ...BILL, inspectId: id }, 'other');
    expect([await made(), await states(), storage.getFailItem()]).toEqual([
      [['墙面空鼓', 'unrectified', 0]],
      [SYNC_DONE],
      null,
    ]);
  });

  it('is decided when the server names a rule, though its status is that of an error', async () => {
    await fault(COMMIT, { status: 500, body: { code: 'BUSINESS_EXCEPTION', message: '质检项目已停用' } });
    await create();
    await run();
    const [{ openTry }] = await entries();
    // A bare error 500 leaves open whether the work was stored. A named rule settles it, so no try
    // remains open that a later run would have to clear up.
    expect([(await failed()).told, openTry]).toEqual([
      [SYNC_FAILED, '质检项目已停用', true, true],
      undefined,
    ]);
  });

  it('of a bill that the server has lost', async () => {
    await download();
    await offline(() => quality.editSubmitInspection(PROJECT, DRAFT, 'inspection', BILL));
    await ask(`/quality/${PROJECT}/qualityInspection/${DRAFT}`, 'DELETE');
    await run();
    expect((await failed()).told).toEqual([SYNC_FAILED, '单据不存在或已被删除', false, false]);
    // The words of the user stay readable on the device though the server has no bill for them any
    // more.
    expect((await new QualityOfflineStore().getDetail(DRAFT))?.inspectionInfo?.description).toBe('墙面空鼓');
  });

  it('of a bill that was deleted after an answer got lost', async () => {
    await download();
    await offline(() => quality.editSubmitInspection(PROJECT, DRAFT, 'inspection', BILL));
    await fault(`/quality/${PROJECT}/qualityInspection`, { drop: true });
    await run();
    await ask(`/quality/${PROJECT}/qualityInspection/${DRAFT}`, 'DELETE');
    await run();
    expect((await failed()).told).toEqual([SYNC_FAILED, '单据不存在或已被删除', false, false]);
  });

  it('of a deletion that somebody else has done', async () => {
    await download();
    await offline(() => quality.createDeleteInspection(PROJECT, 'inspection', DRAFT));
    await ask(`/quality/${PROJECT}/qualityInspection/${DRAFT}`, 'DELETE');
    await run();
    // This deletion was not tried before, so the bill can't have gone through it. It is told as
    // refused with its own message, and there is nothing to open or to send again.
    expect((await failed()).told).toEqual([SYNC_FAILED, '单据已删除', false, false]);
  });

  it('can be sent again as it is', async () => {
    await fault(COMMIT, { status: 500, body: '' });
    await create();
    await run();
    expect((await failed()).told).toEqual([SYNC_FAILED, '服务器出错，请再次同步', true, true]);
    const [record] = await entries();
    // A run would pass over the refused entry. Handing it to `sync` sends it as it is.
    expect(await new OfflineSyncManager().sync(record)).toBe('sent');
    expect([await made(), await states()]).toEqual([[['墙面空鼓', 'unrectified', 0]], [SYNC_DONE]]);
  });

  it('waits again when the user has asked for it and the answer gets lost', async () => {
    await fault(COMMIT, { status: 400, body: { message: '质检项目已停用' } });
    await create();
    await run();
    await fault(COMMIT, { status: 502, body: '<html>', afterStore: true });
    expect(await new OfflineSyncManager().retry((await entries())[0])).toBe('unanswered');
    // The entry is no longer refused, because the second try may have been stored. As a waiting
    // one it is taken up by the next run, which finds the bill and doesn't make another.
    expect(await states()).toEqual([SYNC_WAITING]);
    await run();
    expect([await made(), await states()]).toEqual([[['墙面空鼓', 'unrectified', 0]], [SYNC_DONE]]);
  });

  it('of a form keeps the form', async () => {
    await download();
    const { data } = await offline(() => forms.addInspectionForm(PROJECT, FORM, 'form'));
    await fault('/vk-business', { status: 400, body: { message: '标段不存在' } });
    await run();
    expect((await failed()).told).toEqual([SYNC_FAILED, '标段不存在', undefined, true]);
    // The form is still found under its local id, with all that was filled in.
    expect(await new InspectionFormOfflineStore().getInspectionFormDetail(data.id as Id)).toMatchObject(FORM);
  });

  it('because of a photo that is gone keeps the bill from going without it', async () => {
    const id = await create({ files: [await photo('a.jpg')] });
    const stored = (await new QualityOfflineStore().getSubmitInfoById(id))?.props?.files?.[0] as BillFile;
    // Removes the copy that was kept for sending, not the picture in the camera folder.
    await files.unlink(stored.path as string);
    await run();
    // Nothing has reached the server: a bill is held back as a whole when one of its photos can't
    // be read.
    expect([await made(), (await failed()).told]).toEqual([[], [SYNC_FAILED, '图片上传失败!', true, true]]);
  });
});
