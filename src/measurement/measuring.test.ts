/*
 * Runs the actions by which a bill is set up, measured, submitted and reviewed against a test
 * server, and compares what the user is told, what the store holds and what the server keeps.
 * `begin` creates and opens a bill, `measure` saves one item, and `submit` or `submitReview` ends
 * what was opened last. `server.control` makes the server lose or refuse answers, `server.ask`
 * acts as another phone or another user. `storage.setOfflineState` takes the network away, and
 * `OfflineSyncManager` sends later what has waited. Helpers without a key work on the bill opened
 * last, so the order of opening matters.
 */
import { applyMiddleware, combineReducers, createStore } from 'redux';
import { thunk } from 'redux-thunk';
import { getDocsVersionLastReleased } from '@/api/documents';
import type { Id, InspectionInfo } from '@/core/billTypes';
import { forgetLeftPhotos } from '@/core/formPhotos';
import type {
  Judgement,
  MeasurementBody,
  MeasurementInfo,
  MeasurementItemRecord,
} from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { updateDataReducer } from '@/core/updateData';
import { DOCTYPE_MODEL } from '@/framework/constants';
import { Toast } from '@/framework/Toast';
import { MeasurementOfflineStore } from '@/offline/bills/MeasurementOfflineStore';
import { measurementDrafts } from '@/offline/bills/measurementDrafts';
import { files as device } from '@/platform/files';
import type { RelevantModel } from '@/services/bimPages';
import { fromToday, renewDeadline } from '@/services/measurementDeadline';
import { getMeasurementInventoryDetail } from '@/services/measurementService';
import { OfflineSyncManager } from '@/services/replay/OfflineSyncManager';
import { makeBuilding } from '../../server/models/buildingModel';
import { freshServer } from '../../server/testServer';
import {
  editSubmit,
  saveInspection,
  saveParticipants,
  submitFromList,
} from './edit/measurementDetailActions';
import {
  findWork,
  type MeasurementState,
  measurementReducers,
  patchBasicInfo,
  patchWork,
  type ReviewState,
  type Work,
} from './measurementSlices';
import { draftOwnerOf, next, save } from './record/measurementRecordActions';
import { submitInspection } from './review/measurementReviewActions';
import { dispatchModelInfo, fetchBasicInfo, startMeasure } from './setup/measurementBasicInfoActions';
import { fetchInspectionDetail, filterUnqualifiedRecords } from './work/loadWork';

const server = freshServer('supervisor');
const PROJECT = 1001;
const DAY_MS = 86_400_000;
const BILLS = '/measurement/1001/measurementInspection';
const REVIEWS = '/measurement/1001/measurementReviews';
/** Of 监理甲, rectified; its first item has failed. */
const UNREVIEWED = 9001;

/**
 * Uses the real reducers and thunk, so the actions run as they do in the app. A test that calls it
 * again restarts the app: nothing of the old state is carried over, and what is shown afterwards
 * has to come from the server or the device.
 */
const openStore = () =>
  createStore(
    combineReducers({ ...measurementReducers, updateData: updateDataReducer }),
    applyMiddleware(thunk),
  );
let store: ReturnType<typeof openStore>;
let messages: string[];
const replace = jest.fn();
const goBack = jest.fn();
const navigation = { isFocused: () => true, goBack, replace, dispatch: jest.fn() } as unknown as Navigation;

/**
 * The type of the store knows plain actions only, hence the casts. The promise is real, because
 * redux-thunk returns from `dispatch` what the thunk itself returns.
 */
const run = <Result = void>(action: unknown) => store.dispatch(action as never) as unknown as Promise<Result>;
const state = () => store.getState() as unknown as MeasurementState;
/** What was opened last, or what a page further down works on. */
const opened = () => state().measurementRecord.opened;
/**
 * The default key is worked out at each call, so it follows whatever was opened last. The cast
 * hides that `findWork` gives undefined for a key under which nothing was opened.
 */
const work = (key = opened()) => findWork(state(), key) as Work;
/**
 * `patchWork` replaces `review` as a whole, so the present one is spread first; otherwise its
 * detail and `repeatKey` would be lost. A review has to be open.
 */
const decide = (changes: Partial<ReviewState>) =>
  run(patchWork(opened(), { review: { ...(work().review as ReviewState), ...changes } }));
const submit = () => run(editSubmit(navigation, opened()));
const submitReview = () => run(submitInspection(navigation, opened()));
/**
 * The contractor reports the defects as repaired, after which the supervisor can open a review of
 * the bill.
 */
const repair = (inspectionId: Id) =>
  server.ask('contractor', 'POST', '/measurement/1001/measurementRectification/commit', {
    inspectionId,
    description: '已打磨',
    files: [],
  });
/**
 * Asks the service and not the store, so a test sees what was kept and not what the pages hold.
 * The runs without a network use it too.
 */
const infoOf = async (id: Id) =>
  (await getMeasurementInventoryDetail(PROJECT, id))?.inspectionInfo as MeasurementInfo;
/**
 * With `afterStore` the server keeps the change before the answer is dropped, so the app sees a
 * failure although the change was made. `times: 1` lets the next request through again.
 */
const loseAnswer = (path: string, method: string) =>
  server.control('faults', { path, method, drop: true, afterStore: true, times: 1 });

beforeEach(() => {
  store = openStore();
  messages = [];
  // `begin` reads the first call of `replace`, so the calls of an earlier test have to be gone.
  jest.clearAllMocks();
  // The texts are collected in order, so that a test can compare the whole list and notice a
  // message too many.
  jest.spyOn(Toast, 'info').mockImplementation(text => void messages.push(text));
});
afterEach(() => jest.restoreAllMocks());

const SUPERVISION = { code: 'Domvale_Measurement_Dept_Type_Supervision', name: '监理方' };
const OWNER = { code: 'Domvale_Measurement_Dept_Type_Domvale', name: '建设方' };
const ITEMS = [
  { id: 1, name: '截面尺寸' },
  { id: 2, name: '表面平整度' },
];

/**
 * Fills the setup with a place, a role and the items, both of them by default. The patch is merged
 * into what is there, so a field that is not named here, such as `repeatKey`, survives a second
 * call.
 */
const choose = (selectedItems = ITEMS) =>
  store.dispatch(
    patchBasicInfo({
      selectedPartial: { id: 1, name: '主体结构' },
      areaInfo: { selectedBuilding: { id: 5, name: '1#楼' }, selectedFloor: { id: 5001, name: '1层' } },
      userParticipant: [SUPERVISION],
      selectedItems,
    }),
  );

const begin = async (): Promise<Id> => {
  choose();
  await run(startMeasure(navigation));
  // The id comes from the parameters with which `startMeasure` opened the next page. As the first
  // call is read, a second `begin` in the same test would find the first bill again.
  const { id } = replace.mock.calls[0][1].item.value;
  await run(fetchInspectionDetail(id));
  return id;
};

/**
 * Takes over the rest of the record from the store, such as the ids of the item, and replaces its
 * result and points. One point is enough, since `isOk` is given here and not judged.
 */
const measured = (index: number, isOk: Judgement, value = '1', key = opened()): MeasurementItemRecord => ({
  ...work(key).records[index],
  isOk,
  measurementRecords: [{ isOk, measureValues: [{ index: 0, value }] }],
});
/**
 * The key goes to `measured` as well as to `save`; otherwise an item of the bill opened last could
 * be written into another one.
 */
const measure = (index: number, isOk: Judgement, value?: string, key = opened()) =>
  run(save(navigation, key, measured(index, isOk, value, key)));

/**
 * Built anew at each call, so the deadline lies one day after that call and not after the start of
 * the tests.
 */
const rectification = () => ({
  lastRectificationDate: Date.now() + DAY_MS,
  constructionCompanyId: 2,
  constructionCompanyName: '施工公司甲',
  responsibleUserId: 502,
  responsibleUserName: '施工甲',
});
const setRectification = () => run(saveInspection(navigation, opened(), rectification()));

/** Of a bill whose items have both failed. */
const beginReview = async (): Promise<Id> => {
  const id = await begin();
  await measure(0, false);
  await measure(1, false);
  // With somebody set to rectify it, a failed bill can go to the contractor once it is submitted.
  // Tests that leave this out expect a failed bill to end as 'unqualified' instead.
  await setRectification();
  await submit();
  await repair(id);
  await run(filterUnqualifiedRecords(id));
  return id;
};

// The same steps have to lead to the same bill with and without a network; the message of success
// differs by the line that says it still waits on the device.
describe.each([
  ['online', true],
  ['offline', false],
])('%s', (_name, isOnline) => {
  const done = isOnline ? '提交成功' : '提交成功\n已存本机，恢复网络模式后自动上传';

  beforeEach(async () => {
    // The bill is fetched and stored on the device while the network is still there, because
    // without one its review has to start from that copy.
    const detail = await getMeasurementInventoryDetail(PROJECT, UNREVIEWED);
    if (detail) await new MeasurementOfflineStore().saveDownloaded({ detail });
    // `true` means that there is a network.
    storage.setOfflineState(isOnline);
  });

  it('a bill is set up, measured item by item and ends with who has to rectify it', async () => {
    const id = await begin();
    await setRectification();
    // `next` saves the item and goes on to the following one, which moves `editIndex` from 0 to 1.
    await run(next(opened(), measured(0, true)));
    expect(work().editIndex).toBe(1);
    // The second item has no result yet, so the bill is refused with a message and stays open for
    // the steps below.
    await submit();
    expect(messages).toEqual(['请填写完整测量信息']);
    await measure(1, false, '9');
    // The participants replace those of the setup: the supervision was chosen there, and the owner
    // alone is expected in the end.
    await run(saveParticipants(navigation, opened(), [OWNER]));
    // The second item was saved with '9' before; the later '12' has to win.
    await measure(1, false, '12');
    await submit();
    expect(messages.at(-1)).toBe(done);
    expect(await infoOf(id)).toMatchObject({
      buildingName: '1#楼',
      deptTypes: [OWNER],
      isOk: false,
      needRectification: true,
      responsibleUserId: 502,
      items: [
        { isOk: true },
        { isOk: false, measurementRecords: measured(1, false, '12').measurementRecords },
      ],
    });
  });

  it('a bill whose items pass in the end has nothing to rectify', async () => {
    const id = await begin();
    await measure(0, true);
    await measure(1, false);
    // Set while the second item still fails. Once it passes, the need to rectify and the
    // responsible user have to disappear from the bill again.
    await setRectification();
    await measure(1, true);
    await submit();
    expect(await infoOf(id)).toMatchObject({ isOk: true, needRectification: false, responsibleUserId: null });
  });

  it('the failed items of a rectified bill are measured again', async () => {
    await run(filterUnqualifiedRecords(UNREVIEWED));
    expect(work().records.map(({ itemName }) => itemName)).toEqual(['截面尺寸']);
    await measure(0, false, '580');
    await measure(0, true, '601');
    // The app is killed in between.
    store = openStore();
    // The new store knows nothing of the review, so '601' can only come from what was saved of it,
    // and it has to win over the earlier '580'.
    await run(filterUnqualifiedRecords(UNREVIEWED));
    expect(work().records).toMatchObject([
      { isOk: true, measurementRecords: [{ measureValues: [{ value: '601' }] }] },
    ]);
    await submitReview();
    expect(messages).toEqual([done]);
    const detail = await getMeasurementInventoryDetail(PROJECT, UNREVIEWED);
    expect(detail?.progressInfos?.at(-1)).toMatchObject({ billType: '复查', status: 'closed', isOk: true });
  });
});

// The plain server says no more than it must and takes a list of items for the whole one, as the
// names of the tests further down put it. The outcome has to be the same with either server.
describe.each([false, true])('when an answer gets lost (plain server: %s)', isPlain => {
  beforeEach(() => server.control('settings', { isPlain }));

  const staged = async () =>
    (await server.ask('supervisor', 'GET', '/measurement/1001/measurementInventory/all?qcState=staged'))
      .content;

  it('there is one bill, with what was chosen last', async () => {
    const before = (await staged()).length;
    // The bill is created with one item, but the app is told nothing of it: it reports a failure
    // and opens no page.
    await loseAnswer(BILLS, 'POST');
    choose([ITEMS[0]]);
    await run(startMeasure(navigation));
    expect([messages, replace.mock.calls]).toEqual([['保存数据失败'], []]);
    choose();
    // Two starts at the same moment, as from a double tap, may open one page between them.
    await Promise.all([run(startMeasure(navigation)), run(startMeasure(navigation))]);
    expect(replace).toHaveBeenCalledTimes(1);
    const bills = await staged();
    // One bill more than before, with two items in it: the second try has found the bill of the
    // first and brought it up to date instead of adding another.
    expect([bills.length - before, bills[0].items.length]).toEqual([1, 2]);
  });

  it('a bill that was submitted is told to be', async () => {
    const id = await begin();
    await measure(0, true);
    await measure(1, true);
    await loseAnswer(`${BILLS}/${id}/commit`, 'PATCH');
    // The server has kept this first submission although it is reported as failed. The second call
    // has to find that out and report success, not an error about a bill that is already closed.
    await submit();
    await submit();
    expect(messages).toEqual(['提交测量数据失败', '提交成功']);
  });

  // With nothing added, the second try equals what the server has kept and counts as a success.
  // With a description added in between, the user has to learn that his later change had no
  // effect.
  it.each([
    ['', '提交成功'],
    ['仍有偏差', '该单据此前已提交成功，之后的修改没有生效'],
  ])('a review that was submitted is told to be, with "%s" added since', async (description, told) => {
    await run(filterUnqualifiedRecords(UNREVIEWED));
    await measure(0, false, '580');
    await loseAnswer(REVIEWS, 'PATCH');
    await submitReview();
    decide({ description });
    await submitReview();
    expect(messages).toEqual(['提交复查单失败', told]);
  });

  it('a bill that was finished elsewhere is not told to be as it is here', async () => {
    const id = await begin();
    await measure(0, true);
    await measure(1, true);
    const records = [{ itemId: 1, isOk: false }];
    // This commit lets the first item fail while it passes here, so a plain '提交成功' would tell the
    // user something that is not true of the bill.
    await server.ask('supervisor', 'PATCH', `${BILLS}/${id}/commit`, { stateInfo: { isOk: false, records } });
    await submit();
    expect(messages).toEqual(['该单据此前已提交成功，之后的修改没有生效']);
  });

  it('a review begins with what was measured last', async () => {
    await run(filterUnqualifiedRecords(UNREVIEWED));
    // The server keeps the review that begins with '580', but the app does not hear of it. The
    // next save has to reach that same review and put '601' in its place.
    await loseAnswer(REVIEWS, 'POST');
    await measure(0, false, '580');
    await measure(0, true, '601');
    const { items } = await server.ask('supervisor', 'GET', `${REVIEWS}/staged?inspectionId=${UNREVIEWED}`);
    expect(items).toMatchObject([
      { isOk: true, measurementRecords: [{ measureValues: [{ value: '601' }] }] },
    ]);
  });
});

it('what is measured follows the element that is picked last', async () => {
  const docs = storage.docBaseUrl(DOCTYPE_MODEL);
  const { versionId } = (await getDocsVersionLastReleased(PROJECT, docs)).data ?? {};
  storage.setLatestVersionId(PROJECT, versionId as Id, docs);
  const { elements } = makeBuilding();
  const pick = (family: string): RelevantModel => ({
    strovaFileId: 4101,
    buildingId: 5,
    elementId: elements.find(element => element.family === family)?.id,
  });
  const [column, slab, beam] = ['混凝土矩形柱', '现浇楼板', '混凝土矩形梁'].map(pick);
  // Element, name of its type and whether there are items to measure: the three have to belong
  // together at any moment.
  const shown = () => {
    const { relevantModel, selectedElementType, selectedItems } = state().measurementBasicInfo.basicInfo;
    return [relevantModel.elementId, selectedElementType?.name, selectedItems.length > 0];
  };
  const take = async (element: RelevantModel) => {
    await run(dispatchModelInfo(element));
    return shown();
  };
  // Begins without items, so that those seen later must come from the type of the picked element.
  choose([]);
  await run(fetchBasicInfo());
  expect(await take(column)).toEqual([column.elementId, '混凝土矩形柱', true]);
  // A single lost request must not matter: the slab is still expected with its type and items.
  await server.control('faults', { path: '/model/1001/', method: 'GET', drop: true, times: 1 });
  // Not awaited yet, so that the state in between can be looked at: the new element is there,
  // while type and items of the column are already cleared.
  const taken = take(slab);
  // Nobody may begin with what was measured at the column.
  expect(shown()).toEqual([slab.elementId, undefined, false]);
  expect(await taken).toEqual([slab.elementId, '现浇楼板', true]);
  // With two lost requests the type of the column stays unknown. The pick before it then has to
  // come back whole, with the element, type and items of the slab.
  await server.control('faults', { path: '/tolvex/model/data/', method: 'GET', drop: true, times: 2 });
  expect(await take(column)).toEqual([slab.elementId, '现浇楼板', true]);
  // No building says what it is.
  expect(await take({ ...beam, buildingId: undefined })).toEqual([beam.elementId, undefined, false]);
  // Brings back a type and items, so that the following pick without an element can be seen to
  // clear them.
  await take(column);
  expect(await take({ ...beam, elementId: undefined })).toEqual([undefined, undefined, false]);
});

it('each page writes to its own bill, whatever was opened above it', async () => {
  const id = await begin();
  // Remembered before the review is opened, since `opened()` names the review from then on.
  const bill = opened();
  await run(filterUnqualifiedRecords(UNREVIEWED));
  const review = opened();
  await measure(0, true, '7', bill);
  await measure(1, true, '8', bill);
  await measure(0, false, '580', review);
  // Submits the bill that lies below, although the review is what was opened last.
  await run(editSubmit(navigation, bill));
  const valuesOf = (items?: MeasurementItemRecord[] | null) =>
    items?.map(({ measurementRecords }) => measurementRecords?.[0].measureValues?.[0].value);
  const { items } = await server.ask('supervisor', 'GET', `${REVIEWS}/staged?inspectionId=${UNREVIEWED}`);
  expect([valuesOf((await infoOf(id)).items), valuesOf(items)]).toEqual([['7', '8'], ['580']]);
});

describe('when the user has gone on with his other phone', () => {
  const RELOADED = expect.stringContaining('已载入最新内容');
  // What the other phone has measured. It has no `itemId`, so it can be combined with that of
  // either item and also serves as the expected record.
  const failing = { isOk: false, measurementRecords: [{ isOk: false, measureValues: [{ value: '650' }] }] };
  // Goes to the server past the store, so the app goes on believing that what it loaded is still
  // the latest.
  const measureElsewhere = (id: Id) =>
    server.ask('supervisor', 'PATCH', `${BILLS}/${id}`, {
      records: [{ itemId: 1, ...failing }],
      stateInfo: { isOk: false },
    });
  // Afterwards both items pass in the store, while on the server the first one fails with '650'.
  const beginBoth = async () => {
    const id = await begin();
    await measure(0, true);
    await measure(1, true);
    await measureElsewhere(id);
    return id;
  };

  it('a bill is submitted with what was measured last', async () => {
    const id = await beginBoth();
    // The first try meets a newer bill: it loads that one, tells the user and commits nothing. The
    // second is made with the reloaded items in view and ends the bill.
    await submit();
    expect([messages, (await infoOf(id)).committed]).toEqual([[RELOADED], false]);
    expect(work().records).toMatchObject([failing, { isOk: true }]);
    await submit();
    expect(await infoOf(id)).toMatchObject({
      committed: true,
      isOk: false,
      items: [failing, { isOk: true }],
    });
  });

  it('a bill that fails by another item is shown first', async () => {
    await server.control('settings', { isPlain: true });
    const id = await begin();
    await measure(0, true);
    await measure(1, false);
    // The bill fails as a whole both here and there, so comparing the overall result would show no
    // difference: here the second item fails, there the first.
    const records = [
      { itemId: 1, ...failing },
      { itemId: 2, isOk: true },
    ];
    await server.ask('supervisor', 'PATCH', `${BILLS}/${id}`, { records });
    await submit();
    expect([messages, work().records]).toMatchObject([[RELOADED], [failing, { isOk: true }]]);
  });

  it('a bill that passes by now goes to nobody, whatever was set for its rectification', async () => {
    await server.control('settings', { isPlain: true });
    const id = await begin();
    await measure(0, true);
    await measure(1, false);
    await server.ask('supervisor', 'PATCH', `${BILLS}/${id}`, { records: [{ itemId: 2, isOk: true }] });
    // Decided from the old view, in which the second item still fails. In the end the bill passes,
    // and the rectification set here must not make it 'unrectified'.
    await setRectification();
    await submit();
    await submit();
    expect([messages, (await infoOf(id)).qcState]).toEqual([[RELOADED, '提交成功'], 'qualified']);
  });

  it.each([
    ['that says which state it has', false],
    ['that says only what it must', true],
  ])(
    'what was measured without a network is judged together with it, by a server %s',
    async (_name, isPlain) => {
      await server.control('settings', { isPlain });
      const id = await begin();
      await measure(0, true);
      storage.setOfflineState(false);
      await measure(1, true, '3');
      // The two changes touch different items: the first on the server, the second on this device,
      // where it still waits.
      await measureElsewhere(id);
      storage.setOfflineState(true);
      await submit();
      // Still 'staged': what was measured here is joined with what the other phone has sent, and
      // the user sees both before the bill is closed.
      expect([messages, (await infoOf(id)).qcState]).toEqual([[RELOADED], 'staged']);
      expect(work().records).toMatchObject([failing, { isOk: true }]);
      await submit();
      expect(await infoOf(id)).toMatchObject({ qcState: 'unqualified', items: [failing, { isOk: true }] });
    },
  );

  it.each([false, true])(
    'a bill that was submitted without a network waits until he has seen it (plain server: %s)',
    async isPlain => {
      await server.control('settings', { isPlain });
      const id = await begin();
      await measure(0, true);
      await measure(1, true);
      await run(fetchInspectionDetail(id));
      const detail = await getMeasurementInventoryDetail(PROJECT, id);
      if (detail) await new MeasurementOfflineStore().saveDownloaded({ detail });
      storage.setOfflineState(false);
      // Nothing reaches the server yet. The submission waits on the device and cannot know of the
      // measurement that follows on the other phone.
      await submit();
      await measureElsewhere(id);
      storage.setOfflineState(true);
      // The waiting submission rests on a bill that has changed since, so sending it now must not
      // close the bill.
      await new OfflineSyncManager().syncList();
      await run(fetchInspectionDetail(id));
      expect(work()).toMatchObject({ info: { isOk: false }, records: [failing, { isOk: true }] });

      // The other phone goes on once more, with the results of the two items exchanged. Having
      // seen the bill once is therefore not enough; the next submission has to stop again.
      const records = [
        { itemId: 1, isOk: true },
        { itemId: 2, ...failing },
      ];
      await server.ask('supervisor', 'PATCH', `${BILLS}/${id}`, { records });
      await submit();
      expect([messages.at(-1), work().records]).toMatchObject([RELOADED, [{ isOk: true }, failing]]);
      await submit();
      expect([messages.at(-1), await infoOf(id)]).toMatchObject([
        '提交成功',
        { qcState: 'unqualified', items: [{ isOk: true }, failing] },
      ]);
    },
  );

  it.each([false, true])('a review ends with what was measured last (plain server: %s)', async isPlain => {
    await server.control('settings', { isPlain });
    await run(filterUnqualifiedRecords(UNREVIEWED));
    await measure(0, true);
    const { id } = await server.ask('supervisor', 'GET', `${REVIEWS}/staged?inspectionId=${UNREVIEWED}`);
    // Changes the review by its own id, past the store: its item passes here, while on the server
    // it now fails with '650'.
    await server.ask('supervisor', 'PATCH', `${REVIEWS}/${id}`, { records: [{ itemId: 1, ...failing }] });
    await submitReview();
    expect([messages, work().records]).toMatchObject([[RELOADED], [failing]]);
    await submitReview();
    const { progressInfos } = (await getMeasurementInventoryDetail(PROJECT, UNREVIEWED)) ?? {};
    expect(progressInfos?.at(-1)).toMatchObject({ status: 'notAccepted', items: [failing] });
  });

  it.each([
    ['first', false],
    ['second', true],
  ])(
    'the %s review that he has begun there meanwhile keeps what was measured in it',
    async (_name, isSecond) => {
      await server.control('settings', { isPlain: true });
      const inspectionId = await beginReview();
      // For a second round the first review has to fail, be submitted and be followed by another
      // repair before the next one can be opened.
      if (isSecond) {
        await measure(0, false, '610');
        await measure(1, false, '9');
        await submitReview();
        await repair(inspectionId);
        await run(filterUnqualifiedRecords(inspectionId));
      }
      // Taken from the opened records, so that the review begun on the other phone belongs to the
      // same rectification as the one shown here.
      const { rectificationId } = work().records[0];
      const passing = { isOk: true, measurementRecords: [{ isOk: true, measureValues: [{ value: '2' }] }] };
      const records = [
        { itemId: 1, ...failing },
        { itemId: 2, ...passing },
      ];
      const baseInfo = { inspectionId, rectificationId };
      await server.ask('supervisor', 'POST', REVIEWS, { baseInfo, records });
      // Only the first item is measured here, so its '601' has to win over the failing value from
      // the other phone, while the passing second item has to be taken over from there.
      await measure(0, true, '601');
      await submitReview();
      expect([messages.at(-1), work().records]).toMatchObject([RELOADED, [{ isOk: true }, passing]]);
      await submitReview();
      expect((await infoOf(inspectionId)).qcState).toBe('reviewed');
    },
  );

  it('an item is only replaced by who knows what he replaces', async () => {
    const id = await beginBoth();
    // Measured from the old view, in which the item still passes with '1'. The save gives way to
    // the failing result from the other phone, and the user is told.
    await measure(0, true, '2');
    expect([messages, (await infoOf(id)).items]).toMatchObject([[RELOADED], [failing, { isOk: true }]]);
    // The same value again, this time with the failing result in view, so it may replace it; the
    // count of messages stays at one.
    await measure(0, true, '2');
    expect([messages.length, (await infoOf(id)).isOk]).toEqual([1, true]);
  });

  it('a bill that passes by now has nothing to rectify', async () => {
    const id = await begin();
    await measure(0, true);
    await measure(1, false);
    await server.ask('supervisor', 'PATCH', `${BILLS}/${id}`, { records: [{ itemId: 2, isOk: true }] });
    // Set from the old view, in which the second item still fails. Two calls are needed to get
    // past the reload, of which one message is expected in all.
    await setRectification();
    await setRectification();
    expect([messages, await infoOf(id)]).toMatchObject([
      [RELOADED],
      { isOk: true, needRectification: false },
    ]);
  });

  it('a review goes on from there', async () => {
    await run(filterUnqualifiedRecords(UNREVIEWED));
    // `measured` is used here for nothing but the `rectificationId`, which it takes over from the
    // record in the store.
    const baseInfo = { inspectionId: UNREVIEWED, rectificationId: measured(0, true).rectificationId };
    await server.ask('supervisor', 'POST', REVIEWS, { baseInfo, records: [{ itemId: 1, ...failing }] });
    // The store knows nothing of the review begun elsewhere, so this save gives way to it. The
    // next one replaces its result knowingly and needs no further message.
    await measure(0, true);
    expect([messages, work().records]).toMatchObject([[RELOADED], [failing]]);
    await measure(0, true);
    expect([messages.length, work().records]).toMatchObject([1, [{ isOk: true }]]);
  });

  it('his own lost answers and his work without a network count', async () => {
    const id = await begin();
    await loseAnswer(`${BILLS}/${id}`, 'PATCH');
    await measure(0, true);
    // The server differs from the store through the save before, whose answer was lost. That
    // change is his own, so this one has to go through without a reload.
    await measure(0, false);
    storage.setOfflineState(false);
    await measure(1, true);
    await measureElsewhere(id);
    storage.setOfflineState(true);
    // The other phone has touched the first item only. Saving the second again replaces his own
    // value from the time without a network, so no reload is expected here either.
    await measure(1, true, '3');
    expect(messages).toEqual(['保存测量数据失败']);
    expect((await infoOf(id)).items).toMatchObject([failing, { isOk: true }]);
  });
});

it.each([
  ['takes some items', false],
  ['takes a list for the whole one', true],
])(
  'a change that was given up after a lost answer is not submitted where the server %s',
  async (_name, isPlain) => {
    await server.control('settings', { isPlain });
    const id = await begin();
    await measure(0, true);
    await measure(1, true);
    await run(fetchInspectionDetail(id));
    await loseAnswer(`${BILLS}/${id}`, 'PATCH');
    // The server keeps this '9' although the save is reported as failed, so the page still shows
    // the '1' that passed. The user does not repeat it but goes on to the second item.
    await measure(0, false, '9');
    await measure(1, true, '2');
    await submit();
    // What the user saw is what counts: '1' has to be back in place of the '9' that the server had
    // kept, and the bill passes.
    expect(await infoOf(id)).toMatchObject({
      qcState: 'qualified',
      isOk: true,
      items: [{ isOk: true, measurementRecords: [{ measureValues: [{ value: '1' }] }] }, { isOk: true }],
    });
  },
);

describe('a deadline of yesterday', () => {
  const late = () => ({ ...rectification(), lastRectificationDate: Date.now() - DAY_MS });
  // The id is needed to submit from the row; the other two work on the opened bill. The last one
  // hands over the late deadline with the submission itself, while there is no network.
  const ends: [name: string, isOnline: boolean, end: (id: Id) => Promise<unknown>][] = [
    ['from its page', true, submit],
    ['from its row', true, submitFromList],
    ['without a network', false, () => run(editSubmit(navigation, opened(), late()))],
  ];
  it.each(ends)('becomes one of today when the bill is submitted %s', async (_name, isOnline, end) => {
    const id = await begin();
    await measure(0, true);
    await measure(1, false);
    await run(saveInspection(navigation, opened(), late()));
    const detail = await getMeasurementInventoryDetail(PROJECT, id);
    if (detail) await new MeasurementOfflineStore().saveDownloaded({ detail });
    storage.setOfflineState(isOnline);
    await end(id);
    storage.setOfflineState(true);
    // Sends the submission of the run without a network, whose deadline has to be renewed as well.
    // The days are compared as text below, since the time of day is left open.
    await new OfflineSyncManager().syncList();
    const { qcState, lastRectificationDate } = await infoOf(id);
    expect([qcState, new Date(lastRectificationDate ?? 0).toDateString()]).toEqual([
      'unrectified',
      new Date().toDateString(),
    ]);
  });

  it('stays where a later day was chosen, and the change has waited longer', () => {
    // The change is two days old and the deadline one, so the chosen day still lay ahead when it
    // was chosen. `toBe` asks for the very same object back, not for an equal copy.
    const chosen = { needRectification: true, lastRectificationDate: Date.now() - DAY_MS };
    expect(renewDeadline(chosen, Date.now() - 2 * DAY_MS)).toBe(chosen);
    // Some servers keep a day as its text.
    expect(fromToday('2099-03-05')).toBe(new Date(2099, 2, 5).getTime());
  });
});

it('a review that passes still tells who had to rectify the bill', async () => {
  const { responsibleUserId, constructionCompanyId, lastRectificationDate } = await infoOf(UNREVIEWED);
  await run(filterUnqualifiedRecords(UNREVIEWED));
  await measure(0, true);
  await submitReview();
  // Looks at the request and not at what became of it: the last commit of a review has to name the
  // responsible user, company and deadline even though nothing needs rectifying.
  const log: { path: string; body: MeasurementBody }[] = await server.control('log');
  expect(
    log.findLast(({ path }) => path.startsWith(REVIEWS) && path.endsWith('commit'))?.body.stateInfo,
  ).toMatchObject({
    needRectification: false,
    responsibleUserId,
    constructionCompanyId,
    lastRectificationDate,
  });
});

it.each([true, false])(
  'a review begins with what the one before it has found (where the bill names it, too: %s)',
  async isNamed => {
    const id = await beginReview();
    await measure(0, true);
    await measure(1, false, '610');
    await submitReview();
    await repair(id);
    const detail = await getMeasurementInventoryDetail(PROJECT, id);
    const info: MeasurementInfo = detail?.inspectionInfo ?? {};
    // Makes the copy on the device say that both items have failed, so that the earlier review has
    // to be consulted to learn that the first one has passed since.
    const items = info.items?.map(item => ({ ...item, isOk: false }));
    const inspectionInfo = { ...info, items } as InspectionInfo;
    await new MeasurementOfflineStore().saveDownloaded({ detail: { ...detail, inspectionInfo } });
    // The flag also decides about the network: with one the bill comes from the server, without
    // one from the altered copy.
    storage.setOfflineState(isNamed);
    await run(filterUnqualifiedRecords(id));
    expect(work().records).toMatchObject([
      { itemId: 2, isOk: false, measurementRecords: [{ isOk: false, measureValues: [{ value: '610' }] }] },
    ]);
  },
);

it('a review goes on with what other programs keep in its items', async () => {
  // The remark comes from another program. Measuring the item replaces its result and points, and
  // the remark has to be still there in the finished review.
  const records = [{ itemId: 1, isOk: false, remark: '轴线 A' }];
  await server.ask('supervisor', 'POST', REVIEWS, { baseInfo: { inspectionId: UNREVIEWED }, records });
  await run(filterUnqualifiedRecords(UNREVIEWED));
  expect(work().records).toMatchObject(records);
  await measure(0, true, '601');
  await submitReview();
  const detail = await getMeasurementInventoryDetail(PROJECT, UNREVIEWED);
  expect(detail?.progressInfos?.at(-1)).toMatchObject({ items: [{ isOk: true, remark: '轴线 A' }] });
});

it('a bill is not submitted from its row while something measured of it waits to be saved', async () => {
  const id = await begin();
  await measure(0, true);
  await measure(1, true);
  // A value that was typed but not saved. Submitting from the row would leave it behind unnoticed,
  // so the edit page is opened instead and the call answers false.
  measurementDrafts.write(id, 1, { design: '600', rows: [['650']], files: [] });
  const open = jest.spyOn(storage, 'pushNext').mockImplementation();
  expect(await submitFromList(id)).toBe(false);
  expect(open).toHaveBeenCalledWith(null, 'MeasurementEditPage', expect.anything());
  measurementDrafts.drop(id, 1);
  expect(await submitFromList(id)).toBe(true);
});

it.each([false, true])(
  'an item without enough points has no result (where null is left out: %s)',
  async isPlain => {
    await server.control('settings', { isPlain });
    await run(filterUnqualifiedRecords(UNREVIEWED));
    // The bill itself says that this item has failed. After reopening, the null of the review has
    // to win over that, even where the server leaves the field out of its answer.
    await run(save(navigation, opened(), { ...measured(0, true), isOk: null }));
    await run(filterUnqualifiedRecords(UNREVIEWED));
    expect(work().records).toMatchObject([{ isOk: null }]);
  },
);

it('what was decided in a review is there when it is opened again', async () => {
  await run(filterUnqualifiedRecords(UNREVIEWED));
  const rectification = { needRectification: false, date: Date.now() + DAY_MS };
  // This changes the store and sends nothing, so opening the review again must not overwrite the
  // decision with what the server has.
  decide({ description: '可以接受', rectification });
  await run(filterUnqualifiedRecords(UNREVIEWED));
  expect(work().review).toMatchObject({ description: '可以接受', rectification });
});

it('a review that was refused is corrected with what was measured last, here', async () => {
  await run(filterUnqualifiedRecords(UNREVIEWED));
  // '580' reaches the server, while the '601' below stays on this device until it is sent.
  await measure(0, false, '580');
  const detail = await getMeasurementInventoryDetail(PROJECT, UNREVIEWED);
  const offline = new MeasurementOfflineStore();
  if (detail) await offline.saveDownloaded({ detail });
  storage.setOfflineState(false);
  await measure(0, true, '601');
  await submitReview();
  storage.setOfflineState(true);
  // A refusal and not a lost answer: the request is turned down once with 400, so the review that
  // waited comes back to its user for correction.
  await server.control('faults', { path: REVIEWS, method: 'PATCH', status: 400, times: 1 });
  await new OfflineSyncManager().syncList();
  // As the sync list opens it.
  storage.setFailItem(await offline.getSyncRecord(UNREVIEWED));
  storage.setFailState(true);
  await run(filterUnqualifiedRecords(UNREVIEWED));
  // The page has been read, and its user takes his time.
  storage.setItem('FailState', false);
  await submitReview();
  // 'reviewed' shows that the passing '601' was submitted; with the '580' that the server had
  // before, the review would have failed.
  expect([messages.at(-1), (await infoOf(UNREVIEWED)).qcState]).toEqual(['提交成功', 'reviewed']);
});

it('a review that was finished here and not taken comes back as it was decided', async () => {
  const detail = await getMeasurementInventoryDetail(PROJECT, UNREVIEWED);
  if (detail) await new MeasurementOfflineStore().saveDownloaded({ detail });
  storage.setOfflineState(false);
  await run(filterUnqualifiedRecords(UNREVIEWED));
  await measure(0, false, '580');
  const date = Date.now() + DAY_MS;
  decide({ description: '仍有偏差', rectification: { needRectification: true, date } });
  await submitReview();
  // The decision was made in the old store. From here on it has to be read from the submission
  // that waits on the device.
  store = openStore();
  await run(filterUnqualifiedRecords(UNREVIEWED));
  expect(work().review).toMatchObject({
    description: '仍有偏差',
    rectification: { needRectification: true, date },
  });
});

it('keeps a photo for which the phone had no space to copy it', async () => {
  // Both photos lie in the lasting folder, but a draft names the first one alone, so clearing up
  // has to delete the second and leave the first.
  const [path, left] = ['1.jpg', '2.jpg'].map(name => `${device.lastingRoot}/forms/${name}`);
  for (const photo of [path, left]) await device.writeText(photo, 'photo');
  measurementDrafts.write('_1', 1, { design: '', rows: [], files: [{ name: 'a.jpg', path }] });
  await forgetLeftPhotos(storage.storageData);
  expect([await device.exists(path), await device.exists(left)]).toEqual([true, false]);
  expect(measurementDrafts.read('_1', 1)?.files).toMatchObject([{ name: 'a.jpg', path }]);
});

it('keeps what was typed and photographed, until it is saved', async () => {
  const id = await begin();
  const record = work().records[0];
  const owner = draftOwnerOf(record);
  const camera = `${device.cacheRoot}/camera/a.jpg`;
  await device.writeText(camera, 'photo');
  const photo = { name: 'a.jpg', length: 5, path: camera, randomKey: 1 };
  const [kept] = await measurementDrafts.keepPhotos([photo]);
  // The original in the cache is gone, so the text read below proves that `keepPhotos` has made a
  // copy of its own.
  await device.unlink(camera);
  measurementDrafts.write(owner, 1, { design: '600', rows: [['60'], ['']], files: [kept] });
  const draft = measurementDrafts.read(owner, 1);
  expect(draft).toMatchObject({ design: '600', rows: [['60'], ['']], files: [{ name: 'a.jpg' }] });
  expect(await device.readText(draft?.files[0].path as string)).toBe('photo');

  await run(save(navigation, opened(), { ...measured(0, true), files: draft?.files }));
  // Once the item is saved, its draft and the copied photo are gone from the device, and the item
  // names the uploaded photo by an `objectId`.
  expect(measurementDrafts.read(owner, 1)).toBeNull();
  expect((await infoOf(id)).items?.[0].files).toMatchObject([{ objectId: expect.any(String) }]);
  expect(await device.exists(kept.path as string)).toBe(false);
});
