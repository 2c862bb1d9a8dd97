/*
 * Runs the quality form's loading, saving, submitting and deleting against a test server and
 * checks what a user would notice: bills stored, messages shown, pages closed. Each test gets a
 * new Redux store with the real reducers, while faults set on the server make answers fail, come
 * late or get lost. Many cases follow one pattern: load or save a bill, change it elsewhere or
 * lose an answer, write again, then look at the bills on the server. setOfflineState(true) means
 * online here and false means offline.
 */
import { applyMiddleware, combineReducers, createStore, type Dispatch } from 'redux';
import { thunk } from 'redux-thunk';
import { buildSubmitParams, toChosen } from '@/bills/create/buildSubmitParams';
import {
  getChosenUsers,
  getCreateInfo,
  type RootState,
  setNotificationUsers,
} from '@/bills/create/createState';
import type { CreateParams, Draft } from '@/bills/create/Draft';
import { fetchCreateInfo, SEGMENTS } from '@/bills/create/fetchCreateInfo';
import { fetchDeptsAndUsers } from '@/bills/create/fetchDeptsAndUsers';
import { fetchSubmitInfo } from '@/bills/create/fetchSubmitInfo';
import { isInspectionInfoModified } from '@/bills/create/isInspectionInfoModified';
import { startSelection } from '@/bills/create/selection';
import { startChoices } from '@/bills/create/startChoices';
import { submitFromList } from '@/bills/create/submitFromList';
import { deleteInspection, save, submit } from '@/bills/create/writes';
import { DateUtil } from '@/core/DateUtil';
import { keepInput } from '@/core/keptInputs';
import type { Navigation } from '@/core/Navigation';
import { sleep } from '@/core/sleep';
import { storage } from '@/core/storage';
import { type UpdateDataState, updateDataReducer } from '@/core/updateData';
import { KeptInput } from '@/forms/KeptInput';
import { AppMessageDispatcher } from '@/framework/AppMessageDispatcher';
import { Toast } from '@/framework/Toast';
import { QualityOfflineStore } from '@/offline/bills/QualityOfflineStore';
import { SYNC_DONE, SYNC_WAITING, SyncRecordTable } from '@/offline/SyncRecordTable';
import { files } from '@/platform/files';
import { toReference } from '@/services/photos';
import { OfflineSyncManager } from '@/services/replay/OfflineSyncManager';
import { freshServer } from '../../server/testServer';
import type { QualitySelection } from './QualityFirstStepRows';
import { qualityCreate, qualityCreateFeature } from './qualityCreate';

const server = freshServer('supervisor');
const DAY_MS = 86_400_000;
const COMMIT = '/quality/1001/qualityInspection/commit';
/**
 * COMMIT begins with this path, so a fault set on SAVE hits a commit too. The cases that run both
 * save and submit under one fault rely on this.
 */
const SAVE = '/quality/1001/qualityInspection';

/**
 * updateData stands beside the feature's own reducers because a test reads its updateIndex after a
 * submit.
 */
const openStore = () =>
  createStore(
    combineReducers({ ...qualityCreateFeature.reducers, updateData: updateDataReducer }),
    applyMiddleware(thunk),
  );
let store: ReturnType<typeof openStore>;
let messages: string[];
const pops = jest.fn();
/**
 * Just enough of a navigation for closing pages: the key 'stack' must come back as the target of
 * the POP action that a finished submit dispatches.
 */
const navigation = { getState: () => ({ key: 'stack' }), dispatch: pops } as unknown as Navigation;

type Thunk = (dispatch: Dispatch, getState: () => RootState) => Promise<void>;
/**
 * The store's type knows nothing of thunks, hence the casts. At run time the thunk middleware
 * returns the thunk's own promise, so awaiting run waits for the whole action.
 */
const run = (action: Thunk) => store.dispatch(action as never) as unknown as Promise<void>;
/**
 * Reads the store at each call. A test that needs the state from before an action has to keep the
 * result in a variable first.
 */
const draft = () => getCreateInfo(qualityCreate, store.getState()).inspectionInfo;
const pages = () => getCreateInfo(qualityCreate, store.getState()).UIState;
/**
 * A complete bill whose deadline is one day ahead. The clock is read at each call, so two bills
 * made one after the other can differ in lastRectificationDate alone; tests that compare contents
 * pass the first one's date on.
 */
const bill = (changes: Draft = {}): Draft => ({
  inspectionType: 'inspection',
  description: '裂缝',
  qualityCheckpointId: 2,
  qualityCheckpointName: '裂缝',
  segmentId: 1,
  segmentName: '一标段',
  buildingId: 5,
  responsibleUserId: 502,
  needRectification: true,
  lastRectificationDate: Date.now() + DAY_MS,
  ...changes,
});

interface Logged {
  method: string;
  path: string;
  body: Draft;
}
/**
 * The writes to the quality service in the order the server logged them. Photo uploads go to paths
 * under /trell and so don't appear here.
 */
const writes = async () =>
  ((await server.control('log')) as Logged[])
    .filter(({ method, path }) => method !== 'GET' && path.startsWith('/quality'))
    .map(({ method, path }) => `${method} ${path}`);
/**
 * Ids up to 9010 are left out, so that bills like 9003, which are there from the start, don't
 * count among those a test has made.
 */
const bills = async () =>
  (await qualityCreate.bills.getAll('1001', 0, 100)).data.content.filter(({ id }) => Number(id) > 9010);
/**
 * Hits one POST unless told otherwise. The given fault is spread last, so a case can set another
 * method, as the one with a lost PUT does.
 */
const failOnce = (fault: object) => server.control('faults', { method: 'POST', times: 1, ...fault });

// Messages from the dispatcher and from toasts land in one array, so a test can check their order
// whichever way they were shown. The Toast spy has to be set anew each time because afterEach
// restores all mocks.
beforeEach(() => {
  storage.setActionRights('Domvale_Integration_Quality_Check', ['ModifySelf', 'DeleteSelf']);
  store = openStore();
  messages = [];
  pops.mockClear();
  AppMessageDispatcher.subscribe(store, ({ text }) => void messages.push(text));
  jest.spyOn(Toast, 'info').mockImplementation(text => void messages.push(text));
});
afterEach(() => jest.restoreAllMocks());

describe('loading the form', () => {
  it('of a new bill starts in the segment of the last one', async () => {
    storage.setLastSegment({ id: 2, name: '二标段' });
    await run(fetchCreateInfo(qualityCreate, {}));
    expect(draft()).toMatchObject({ inspectionType: 'inspection', segmentId: 2 });
    expect([draft().buildings?.length, draft().segments?.length]).toEqual([3, 2]);
  });

  it('of a new bill offers its types although the rights are loaded anew meanwhile', async () => {
    const opening = run(fetchCreateInfo(qualityCreate, {}));
    // Runs while the form's requests are still under way, as opening isn't awaited yet. The types
    // must survive although the rights are now empty.
    storage.setActionRightsAll(1001, {});
    await opening;
    expect(draft()).toMatchObject({ inspectionType: 'inspection', inspectionTypes: [{ name: '问题整改' }] });
  });

  it('of a stored bill shows its people before any unit was loaded', async () => {
    const notificationUsers = [
      { userId: 501, userName: '监理甲', deptId: 1, deptName: '监理公司甲' },
      { userId: 504, userName: '业主甲', deptId: 4, deptName: '建设单位甲' },
      { userId: 590, userName: '业主乙', deptId: 4, deptName: '建设单位甲' },
      { userId: 502, userName: '施工甲', deptId: 2, deptName: '施工公司甲' },
    ];
    const { data } = await qualityCreate.bills.createSaveInspection(
      1001,
      'inspection',
      bill({ notificationUsers, position: '{"x":1}', positionCoordinate: 'null' }),
      'k',
    );
    const item = { value: { id: data.id, inspectionType: 'inspection' } };
    // The check point name handed in differs from the stored one. The stored one must win, since
    // the bill exists already.
    await run(fetchCreateInfo(qualityCreate, { item, qualityCheckpointName: '露筋' }));
    // The position was stored as the string '{"x":1}' and has to arrive in the draft as an object.
    expect(draft()).toMatchObject({ id: data.id, qualityCheckpointName: '裂缝', position: { x: 1 } });
    const chosen = () => getChosenUsers(qualityCreate, store.getState());
    // A key is the unit's id, a dash and the user's id: user 501 of unit 1 becomes '1-501'. The
    // order of the stored people is kept.
    expect(chosen()).toMatchObject({
      notificationUsers: ['1-501', '4-504', '4-590', '2-502'],
      users: { '4-504': { name: '业主甲' } },
    });
    const loading = run(fetchDeptsAndUsers(qualityCreate));
    // The choice changes while the units are loading: '1-501' is taken out. The answer must be
    // applied to this newer choice, or the person would come back.
    store.dispatch(setNotificationUsers(qualityCreate, ['4-504', '4-590', '2-502']));
    await loading;
    expect(chosen().deptList).toEqual([4, 1]);
    // 业主乙 has left, and the contractors aren't asked for.
    expect(chosen().notificationUsers).toEqual(['4-504', '2-502']);
  });

  it('of a stored bill without segment and units keeps the rest, and has nothing to lose', async () => {
    const { data } = await qualityCreate.bills.createSaveInspection(
      1001,
      'inspection',
      bill({ segmentId: null, buildingId: 6 }),
      'k',
    );
    await run(fetchCreateInfo(qualityCreate, { item: { value: { id: data.id } } }));
    const shown = qualityCreate.assembleCreateData(
      startSelection(qualityCreate, draft()) as QualitySelection,
    );
    const isModified = isInspectionInfoModified(qualityCreate, draft(), shown);
    const { selectedUser } = startChoices(draft());
    // The bill was stored without a segment, yet 2 is shown, because building 6 lies in it. A
    // value filled in this way mustn't count as a change, or leaving the untouched form would seem
    // to lose something.
    expect([shown.segmentId, selectedUser.userId, isModified]).toEqual([2, 502, false]);
  });

  // Each case gives what was touched this time and what the draft must then hold. A new point on
  // the drawing replaces 10/20 by 30/40, but building 6, chosen in the form, stays although the
  // drawing names 5. An element does bring its building, so 5 replaces 6 and the segment follows
  // to 1.
  it.each<[string, CreateParams, Draft]>([
    [
      'drawing, with what was chosen beside it',
      {
        relevantBlueprint: {
          drawingStrovaFileId: 4201,
          drawingPositionX: 30,
          drawingPositionY: 40,
          buildingId: 5,
        },
      },
      { drawingStrovaFileId: 4201, drawingPositionX: 30, drawingPositionY: 40, buildingId: 6, segmentId: 2 },
    ],
    [
      'drawing where nothing was touched this time',
      { relevantBlueprint: { drawingStrovaFileId: 4201, buildingId: 5 } },
      { drawingStrovaFileId: 4201, drawingPositionX: 10, drawingPositionY: 20, buildingId: 6, segmentId: 2 },
    ],
    [
      'element, in its building',
      {
        relevantModel: {
          strovaFileId: 4101,
          elementId: '5016',
          buildingId: 5,
          markerInfo: { position: { x: 1 } },
        },
      },
      { elementId: '5016', elementName: '现浇楼板 120 mm', position: { x: 1 }, buildingId: 5, segmentId: 1 },
    ],
  ])('of a new bill that has come back stands on the touched %s', async (_name, params, expected) => {
    // What the form held before it was left. The expected drafts differ from it just where the
    // touched place has a say.
    const kept = {
      drawingStrovaFileId: 4201,
      drawingPositionX: 10,
      drawingPositionY: 20,
      buildingId: 6,
      segmentId: 2,
    };
    jest.spyOn(storage, 'getModelLatestVersionId').mockReturnValue(3102);
    // The element case expects an elementName that neither the params nor the kept bill holds, so
    // it has to come from what is loaded.
    await run(fetchCreateInfo(qualityCreate, params, bill(kept)));
    expect(draft()).toMatchObject({ description: '裂缝', qualityCheckpointName: '裂缝', ...expected });
  });

  it('of a stored bill that has come back has nothing that was taken out of it', async () => {
    const place = { buildingId: 5, strovaFileId: 4101, elementId: '5016' };
    const { data } = await qualityCreate.bills.createSaveInspection(1001, 'inspection', bill(place), 'k');
    const item = { value: { id: data.id } };
    await run(fetchCreateInfo(qualityCreate, { item }));
    expect(draft()).toMatchObject(place);
    // The keys are removed altogether, not set to undefined. The stored bill still has them, so
    // loading must not take a missing key as a reason to fill in the stored value.
    const { buildingId: _building, strovaFileId: _model, elementId: _element, ...kept } = draft();
    await run(fetchCreateInfo(qualityCreate, { item }, { ...kept, segmentId: 2 }));
    const { selectedBuilding, relevantModel } = startSelection(qualityCreate, draft());
    expect([selectedBuilding.id, relevantModel.elementId]).toEqual([undefined, undefined]);
  });

  // Both faults are used up by the first load. It must show one message although two requests
  // failed, and the second load must clear the error.
  it('tells the first of two failures, and loads again', async () => {
    await server.control('faults', [
      { path: '/pmbasic/projects/1001/buildings', status: 500, times: 1 },
      { path: '/pmbasic/projects/1001/segments', status: 500, times: 1 },
    ]);
    await run(fetchCreateInfo(qualityCreate, {}));
    expect([messages, pages().createPage.error]).toEqual([['获取单体信息失败'], true]);
    await run(fetchCreateInfo(qualityCreate, {}));
    expect(pages().createPage).toMatchObject({ loading: false, error: false });
  });

  it('drops the answer for a form that was left', async () => {
    // The fault works once, so it slows the first form's request and not the second's. The answer
    // with bill 9003 then comes in when the newer form is already loaded.
    await server.control('faults', { path: '/pmbasic/projects/1001/buildings', delayMs: 200, times: 1 });
    const item = { value: { id: 9003, inspectionType: 'inspection' } };
    const old = run(fetchCreateInfo(qualityCreate, { item }));
    await run(fetchCreateInfo(qualityCreate, {}));
    await old;
    expect(draft().id).toBeUndefined();
  });

  it('has no list from a request that another form has taken over', async () => {
    // allSettled is needed because the overtaken call rejects. Giving it a list would let an old
    // form go on with data that belongs to the newer one.
    const [taken, newest] = await Promise.allSettled([SEGMENTS.load(1001), SEGMENTS.load(1001)]);
    expect([taken.status, newest]).toMatchObject(['rejected', { value: { segments: [{}, {}] } }]);
  });

  it('asks for the units once, and begins with the first ones', async () => {
    await run(fetchSubmitInfo(qualityCreate));
    expect(startChoices(draft())).toMatchObject({
      selectedCompany: { name: '监理公司甲' },
      selectedConstructionCompany: { name: '施工公司甲' },
      notifyAllConstructionDept: true,
    });
    // The second call finds the units already known. The log must still hold a single request for
    // the companies.
    await run(fetchSubmitInfo(qualityCreate));
    const paths: string[] = (await server.control('log')).map(({ path }: { path: string }) => path);
    expect(paths.filter(path => path.endsWith('/inspectionCompanys'))).toHaveLength(1);
  });
});

/**
 * Writes a real file of three bytes, since an upload has to read something, and describes it as a
 * picked photo. The name serves as randomKey too, so photos in one test need different names.
 */
const pick = async (name: string) => {
  const path = `${files.lastingRoot}/picked/${name}`;
  const file = await files.openWrite(path);
  await file.write(Uint8Array.from([1, 2, 3]));
  await file.close();
  return { name, path, length: 3, md5: 'md5', randomKey: name, url: `file://${path}` };
};

describe('submitting', () => {
  it('sends the photos first, then one bill, and closes both steps', async () => {
    const body = bill({ files: [await pick('1.jpg')] });
    // Two submits of the same body start together, as with a double tap. One commit and one
    // message must come of them.
    await Promise.all([
      run(submit(qualityCreate, navigation, body)),
      run(submit(qualityCreate, navigation, body)),
    ]);
    expect([await writes(), messages]).toEqual([[`POST ${COMMIT}`], ['提交成功']]);
    const log = (await server.control('log')) as Logged[];
    const paths = log.map(({ path }) => path.split('?')[0]);
    expect(paths.indexOf('/trell/v1/insecure/objects')).toBeLessThan(paths.indexOf(COMMIT));
    const [photo] = log.find(({ path }) => path === COMMIT)?.body.files ?? [];
    // The uploaded photo is known by its objectId. The path and url on this device have no meaning
    // for the server and must be gone from the body.
    expect([photo.name, !!photo.objectId, photo.path, photo.url]).toEqual([
      '1.jpg',
      true,
      undefined,
      undefined,
    ]);
    // Its own pages, whatever is in front.
    expect(pops.mock.calls).toEqual([[{ type: 'POP', payload: { count: 2 }, target: 'stack' }]]);
    expect(storage.getLastSegment()).toEqual({ id: 1, name: '一标段' });
    // Counted once, although submit was called twice.
    expect((store.getState().updateData as UpdateDataState).updateIndex).toBe(1);
  });

  it('stops at a photo that cannot be sent, and sends it alone the next time', async () => {
    const body = bill({ files: [await pick('1.jpg'), await pick('2.jpg')] });
    // The default of one failure is enough: the first upload fails, so no bill may be sent and the
    // pages stay open.
    await failOnce({ path: '/trell', status: 500 });
    await run(submit(qualityCreate, navigation, body));
    expect([await writes(), messages, pops.mock.calls]).toEqual([[], ['上传图片失败'], []]);
    await run(submit(qualityCreate, navigation, body));
    const uploads = ((await server.control('log')) as Logged[]).filter(({ path }) =>
      path.startsWith('/trell'),
    );
    // Three uploads for two photos: the failed request, its repeat and the other photo. A fourth
    // would mean that a photo already stored was sent again.
    expect([messages.at(-1), uploads.length]).toEqual(['提交成功', 3]);
  });

  it('tells why the server refused, and sends the mended bill', async () => {
    // One millisecond after the start of 1970, so the server refuses it. Its reason must show in
    // the message, and the form must stay open to be mended.
    await run(submit(qualityCreate, navigation, bill({ lastRectificationDate: 1 })));
    expect([messages, pops.mock.calls]).toEqual([['提交失败：整改时限不能早于当天'], []]);
    await run(submit(qualityCreate, navigation, bill()));
    // A refusal is a clear answer: no bill exists, so the mended one goes out as a second POST.
    expect([messages.at(-1), await writes()]).toEqual(['提交成功', [`POST ${COMMIT}`, `POST ${COMMIT}`]]);
  });
});

// Except in the second case, the server has stored the bill by the time its answer fails. The form
// can't tell these cases apart, so repeating the write blindly would leave two bills in three of
// them.
describe.each([
  ['lost', { drop: true, afterStore: true }],
  ['lost before the work was done', { drop: true }],
  ['replaced by a failure', { status: 502, afterStore: true }],
  ['empty', { status: 200, afterStore: true }],
])('when the first answer was %s', (_name, fault) => {
  // Each sequence is a first write whose answer fails and a second one that gets through. It runs
  // under each of the four faults, so sixteen combinations must all end with one bill.
  it.each<[string, typeof save, typeof save, string, string]>([
    ['a submit', submit, submit, '裂缝', 'unrectified'],
    ['a save', save, save, '裂缝', 'staged'],
    ['a changed save', save, save, '裂缝加长', 'staged'],
    ['a submit after a save', save, submit, '裂缝加长', 'unrectified'],
  ])('%s makes one bill with the last content', async (_case, first, second, description, qcState) => {
    await failOnce({ path: SAVE, ...fault });
    const changed = bill({ description });
    // Takes over the deadline of the changed bill. Otherwise the clock could make two bills differ
    // that are meant to have the same content.
    const original = bill({ lastRectificationDate: changed.lastRectificationDate });
    await run(first(qualityCreate, navigation, original));
    expect(messages[0]).toMatch(/失败$/);
    await run(second(qualityCreate, navigation, changed));
    expect(messages.at(-1)).toMatch(/成功$/);
    expect(await bills()).toMatchObject([{ description, qcState }]);
  });
});

it.each([{}, { isPlain: true }])(
  'says so when a bill that went out could not be changed any more, on a server %j',
  async settings => {
    await server.control('settings', settings);
    // The bill is stored as submitted but the user sees a failure. When other words follow, the
    // stored bill can't take them any more, whichever way this server answers a repeat.
    await failOnce({ path: COMMIT, drop: true, afterStore: true });
    await run(submit(qualityCreate, navigation, bill()));
    await run(submit(qualityCreate, navigation, bill({ description: '裂缝加长' })));
    expect(messages.at(-1)).toContain('之后的修改没有生效');
    expect(await bills()).toMatchObject([{ description: '裂缝' }]);
    // The first submit closed nothing. The second closes the form even though the later change was
    // lost, because the bill itself has gone out.
    expect(pops).toHaveBeenCalledTimes(1);
  },
);

it('edits a bill once it was saved, and tells later changes from the saved one', async () => {
  await run(save(qualityCreate, navigation, bill()));
  // After a save the form stays open and its draft has the server's id. From then on this id turns
  // a write from POST into PUT.
  const { id, inspectionDetail } = draft();
  expect([messages, inspectionDetail?.description, pops.mock.calls]).toEqual([['保存成功'], '裂缝', []]);
  await run(save(qualityCreate, navigation, bill({ id, description: '裂缝加长' })));
  // inspectionDetail holds the last saved content and must move along with each save, since later
  // changes are measured against it.
  expect(draft().inspectionDetail).toMatchObject({ id, description: '裂缝加长' });
  await run(submit(qualityCreate, navigation, bill({ id })));
  expect(await writes()).toEqual([`POST ${SAVE}`, `PUT ${SAVE}/${id}`, `PUT ${SAVE}/${id}/commit`]);
});

it.each(['online', 'offline'])('leaves in a draft what nobody has touched, %s', async mode => {
  const written = {
    // One unit has another name by now, the other has left the project.
    inspectionCompanyId: 1,
    inspectionCompanyName: '监理公司丙',
    constructionCompanyId: 78,
    constructionCompanyName: '施工公司丙',
    contractClause: '3.2',
    position: '3层东侧',
    files: [{ objectId: 'a', name: 'a.jpg', length: 5, targetId: 7 }] as object[] as Draft['files'],
  };
  // These override the defaults of bill(). As undefined values they drop out of the JSON, so the
  // server stores a draft in which both are open.
  const untold = { flawLevel: undefined, lastRectificationDate: undefined };
  const stored = bill({ ...written, ...untold });
  const { id } = (await qualityCreate.bills.createSaveInspection(1001, 'inspection', stored, 'k')).data;
  await run(fetchCreateInfo(qualityCreate, { item: { value: { id, inspectionType: 'inspection' } } }));
  // The choices of the second step and the copy on the device arrive after fetchCreateInfo has
  // resolved. Going on earlier would test a form that is only half loaded.
  while (pages().submitPage.loading || !(await new QualityOfflineStore().exist(id))) await sleep(10);
  const data = { ...startChoices(draft()), notificationUsers: [] };
  const chosen = toChosen(draft(), data);
  const isModified = (changes: Draft) =>
    isInspectionInfoModified(qualityCreate, { ...draft(), chosen: { ...chosen, ...changes } }, draft());
  // The first check guards what the form fills in by itself: it must not look like the user's
  // choice. The second shows that a real choice, company 2 in place of the stored 78, does count.
  expect([isModified({}), isModified({ constructionCompanyId: 2 })]).toEqual([false, true]);
  const elsewhere = { buildingId: 7, remark: '加急', files: [...(written.files ?? []), { objectId: 'b' }] };
  const path = `${SAVE}/${id}`;
  // Another phone changes the building, the remark and the files while this form is open. The form
  // still holds the old values of all three.
  await server.ask('supervisor', 'PUT', path, { ...draft().inspectionDetail, ...elsewhere });
  storage.setOfflineState(mode === 'online');
  // The user has changed the segment and nothing else, although the form hands over a whole bill.
  // Only this difference may be written over what came from elsewhere.
  await run(
    save(qualityCreate, navigation, buildSubmitParams(qualityCreate, { ...draft(), segmentId: 2 }, data)),
  );
  storage.setOfflineState(true);
  // In the offline round this sends the waiting save. In the online round it has gone out already.
  await new OfflineSyncManager().syncList();
  const { inspectionInfo } = await server.ask(
    'supervisor',
    'GET',
    `/quality/1001/qualityInventory/${id}/detail`,
  );
  // elsewhere comes after written, so its two files count. The result needs both sides: the
  // segment from here, the rest from the other phone.
  expect(inspectionInfo).toMatchObject({
    ...written,
    ...elsewhere,
    segmentId: 2,
    responsibleUserId: 502,
    qcState: 'staged',
  });
});

it.each([
  ['gets lost', { drop: true }],
  ['comes late', { delayMs: 600_000 }],
])('goes back to the first words of a draft when the answer to others %s', async (_name, fault) => {
  const { id = '' } = (await qualityCreate.bills.createSaveInspection(1001, 'inspection', bill(), 'k')).data;
  await run(fetchCreateInfo(qualityCreate, { item: { value: { id, inspectionType: 'inspection' } } }));
  while (!(await new QualityOfflineStore().exist(id))) await sleep(10);
  // Writes to the device alone, as an offline save does. The change waits there until the sync
  // below.
  const saveHere = (description: string) =>
    new QualityOfflineStore().editSaveInspection(1001, id, 'inspection', bill({ id, description }));
  await saveHere('裂缝加长');
  // The server takes the longer words, but the phone doesn't learn of it in time.
  await server.control('faults', { method: 'PUT', path: SAVE, afterStore: true, times: 1, ...fault });
  const syncing = new OfflineSyncManager().syncList().catch(() => undefined);
  // The POST that made the bill is the first write. The second is the sync's PUT, so from here the
  // server has the longer words.
  while ((await writes()).length < 2) await sleep(10);
  // A lost answer ends the sync by itself. A late one would take ten minutes, so that case goes on
  // with the sync still running.
  if ('drop' in fault) await syncing;
  // The draft now equals the content it started from. Taken as unchanged, it would not be sent,
  // and the server would keep the longer words.
  await saveHere('裂缝');
  await server.control('faults', []);
  await syncing;
  await new OfflineSyncManager().syncList();
  expect(await bills()).toMatchObject([{ description: '裂缝' }]);
});

it('knows its photos again, whoever has sent them', async () => {
  await run(save(qualityCreate, navigation, bill({ files: [await pick('1.jpg')] })));
  const { id = '', files: photos = [] } = draft();
  const sent = bill({ id, files: photos.map(toReference) as Draft['files'] });
  // The server now has the photo in the short form that toReference makes, while the form still
  // has its fuller object.
  await qualityCreate.bills.editSaveInspection(1001, id, 'inspection', sent);
  // Both forms of 1.jpg must be seen as the same photo. Otherwise the save would look like a clash
  // with a change made elsewhere.
  await run(save(qualityCreate, navigation, { ...sent, files: [...photos, await pick('2.jpg')] }));
  expect(messages).toEqual(['保存成功', '保存成功']);
});

it('keeps what its author has written on another phone since the form was opened', async () => {
  const { data } = await qualityCreate.bills.createSaveInspection(1001, 'inspection', bill(), 'k');
  const { id } = data;
  const item = { value: { id, inspectionType: 'inspection' } };
  await run(fetchCreateInfo(qualityCreate, { item }));
  // The loaded deadline is copied, so that the bills below differ from the opened one only in what
  // they name.
  const begun = bill({ id, lastRectificationDate: draft().lastRectificationDate });
  const writeElsewhere = (changes: Draft) =>
    qualityCreate.bills.editSaveInspection(1001, id, 'inspection', { ...begun, ...changes });
  await writeElsewhere({ description: '裂缝 2 毫米', buildingId: 6 });
  // The old description goes along unchanged from the opened form. It must not overwrite '裂缝 2
  // 毫米', because nobody has touched it here.
  await run(save(qualityCreate, navigation, { ...begun, segmentId: 2 }));
  expect(await bills()).toMatchObject([{ description: '裂缝 2 毫米', segmentId: 2, buildingId: 6 }]);
  await run(save(qualityCreate, navigation, { ...begun, segmentId: 2, description: '裂缝加长' }));
  // Now both sides have changed the description. The first try only tells the user; had it been
  // written, the other phone's words would be gone without notice.
  expect(messages).toEqual(['保存成功', expect.stringContaining('刚被他人改过')]);
  // The same save again counts as a decision: the user has been told and wants these words. The
  // building from elsewhere still stays.
  await run(save(qualityCreate, navigation, { ...begun, segmentId: 2, description: '裂缝加长' }));
  expect(await bills()).toMatchObject([{ description: '裂缝加长', segmentId: 2, buildingId: 6 }]);
});

it.each(['online', 'offline'])('keeps it also in a form that goes on %s after it was sent', async mode => {
  const { id } = (await qualityCreate.bills.createSaveInspection(1001, 'inspection', bill(), 'k')).data;
  await run(fetchCreateInfo(qualityCreate, { item: { value: { id, inspectionType: 'inspection' } } }));
  while (pages().submitPage.loading || !(await new QualityOfflineStore().exist(id))) await sleep(10);
  const path = `${SAVE}/${id}`;
  await server.ask('supervisor', 'PUT', path, { ...draft().inspectionDetail, buildingId: 7 });
  const saveForm = (changes: Draft) => {
    // Built from the current draft, as the form does it. The second save therefore starts from
    // what the first one has left in the store, not from the bill first opened.
    const data = { ...startChoices(draft()), notificationUsers: [] };
    return run(
      save(qualityCreate, navigation, buildSubmitParams(qualityCreate, { ...draft(), ...changes }, data)),
    );
  };
  const [first, second] = [await pick('1.jpg'), await pick('2.jpg')];
  storage.setOfflineState(false);
  await saveForm({ segmentId: 2, files: [first, second] });
  storage.setOfflineState(true);
  // The waiting save goes out under the form, which stays open. The form must take note of what
  // was sent, or its next save would compare with old content.
  await new OfflineSyncManager().syncList();
  storage.setOfflineState(mode === 'online');
  // Leaves out the first photo and repeats the second, which is already on the server by now.
  await saveForm({ description: '裂缝加长', files: [second] });
  storage.setOfflineState(true);
  await new OfflineSyncManager().syncList();
  const [row] = await bills();
  // Segment 2 comes from the first save, the words from the second and building 7 from elsewhere.
  // None may push out another.
  expect(row).toMatchObject({ description: '裂缝加长', segmentId: 2, buildingId: 7 });
  expect(row.files).toMatchObject([{ name: '2.jpg' }]);
  const uploads = ((await server.control('log')) as Logged[]).filter(log => log.path.startsWith('/trell'));
  // One upload per photo over both saves. A third would mean that the form had forgotten that
  // 2.jpg was sent.
  expect(uploads).toHaveLength(2);
});

it('keeps it also in a form that has made its bill offline, and is saved again online', async () => {
  // Takes id and code from the draft. On the first call there are none, so a new bill is made; on
  // the second they tie the save to that bill.
  const saveForm = (changes: Draft) =>
    run(save(qualityCreate, navigation, bill({ id: draft().id, code: draft().code, ...changes })));
  storage.setOfflineState(false);
  await saveForm({ files: [await pick('1.jpg')] });
  storage.setOfflineState(true);
  await new OfflineSyncManager().syncList();
  // The bill got its server id in the sync, while the form was opened under one made on the
  // device. Both have to lead to the same bill.
  const [{ id }] = await bills();
  const read = () => server.ask('owner', 'GET', `/quality/1001/qualityInventory/${id}/detail`);
  const { inspectionInfo } = await read();
  const elsewhere = { buildingId: 7, remark: '加急', files: [...inspectionInfo.files, { objectId: 'b' }] };
  await server.ask('owner', 'PUT', `${SAVE}/${id}`, { ...inspectionInfo, ...elsewhere });
  // The phone reads its copies again each day.
  await new QualityOfflineStore().saveDownloaded({ detail: await read() });
  await saveForm({ description: '裂缝加长', files: draft().files });
  expect(await bills()).toMatchObject([{ ...elsewhere, description: '裂缝加长', qcState: 'staged' }]);
});

it('sends a photo that waits here with what its form says online', async () => {
  const { id } = (await qualityCreate.bills.createSaveInspection(1001, 'inspection', bill(), 'k')).data;
  await run(fetchCreateInfo(qualityCreate, { item: { value: { id, inspectionType: 'inspection' } } }));
  while (!(await new QualityOfflineStore().exist(id))) await sleep(10);
  storage.setOfflineState(false);
  // The photo is only on this device so far, and its save waits in the queue.
  await run(save(qualityCreate, navigation, bill({ id, files: [await pick('1.jpg')] })));
  storage.setOfflineState(true);
  // This save goes straight to the server, ahead of the queue. It has to upload the photo itself,
  // or the bill would refer to one the server lacks.
  await run(save(qualityCreate, navigation, bill({ id, description: '裂缝加长', files: draft().files })));
  expect(messages.at(-1)).toBe('保存成功');
  expect(await bills()).toMatchObject([{ description: '裂缝加长', files: [{ name: '1.jpg' }] }]);
});

it.each<[string, Draft]>([
  ['with what had been put in before', {}],
  ['after that had arrived', { description: '裂缝加长' }],
])('keeps it also when the form comes back %s', async (_name, arrived) => {
  const { data } = await qualityCreate.bills.createSaveInspection(1001, 'inspection', bill(), 'k');
  const { id } = data;
  const item = { value: { id, inspectionType: 'inspection' } };
  await run(fetchCreateInfo(qualityCreate, { item }));
  // What the user had typed before the form was closed, with no save in between.
  const input = { ...draft(), description: '裂缝加长' };
  // Building 6 is new in both cases. In the second the server also has the typed words already, so
  // the input that comes back is no longer a change.
  const elsewhere = bill({ id, buildingId: 6, ...arrived });
  await qualityCreate.bills.editSaveInspection(1001, id, 'inspection', elsewhere);
  await run(fetchCreateInfo(qualityCreate, { item }, input));
  const { lastRectificationDate } = input;
  // Continues the words in the draft, '裂缝加长', to '裂缝加长 2 毫米'. That they are there shows that the
  // kept input was put back.
  const description = `${draft().description} 2 毫米`;
  await run(save(qualityCreate, navigation, bill({ id, lastRectificationDate, description })));
  // One message, so no warning of a clash: the user's words and the other phone's building don't
  // touch the same field.
  expect(messages).toEqual(['保存成功']);
  expect(await bills()).toMatchObject([{ description: '裂缝加长 2 毫米', buildingId: 6 }]);
});

it('goes on as a new bill when the draft of a form that comes back was submitted', async () => {
  await run(save(qualityCreate, navigation, bill()));
  const input = draft();
  const submitted = bill({ id: input.id });
  // The submit is carried out, but its answer is replaced by a failure. The form still believes it
  // has a draft.
  await failOnce({ path: SAVE, method: 'PUT', status: 502, afterStore: true });
  await run(submit(qualityCreate, navigation, submitted));
  // The input comes back with the id of a bill that can't be changed any more, while the params
  // name no bill.
  await run(fetchCreateInfo(qualityCreate, {}, input));
  await run(submit(qualityCreate, navigation, { ...submitted, description: '渗水' }));
  // The first try sends no second bill but says that going on will add one, and drops the id.
  // Without that, the next submit would aim at the submitted bill again.
  expect([messages.at(-1), draft().id]).toEqual([expect.stringContaining('新增一张'), undefined]);
  await run(submit(qualityCreate, navigation, bill({ description: '渗水' })));
  // Sorted, since the order in which the server lists the two doesn't matter here.
  expect((await bills()).map(({ description }) => description).sort()).toEqual(['渗水', '裂缝']);
});

describe.each([{}, { ignoresRepeatKeys: true }, { isPlain: true }])(
  'a new bill whose form comes back, on a server %j',
  settings => {
    it.each([
      ['submitted', submit],
      ['saved', save],
    ])('makes another one of other words, once its user knows that it was %s', async (_name, write) => {
      await server.control('settings', settings);
      await run(fetchCreateInfo(qualityCreate, {}));
      // The bill exists after this write, but the user was shown a failure and can't know it.
      await failOnce({ path: SAVE, status: 502, afterStore: true });
      await run(write(qualityCreate, navigation, bill()));
      await run(fetchCreateInfo(qualityCreate, {}, draft()));
      const next = bill({ description: '漏水' });
      await run(write(qualityCreate, navigation, next));
      // The words differ from those that went out, so it is unclear whether a change or another
      // bill is meant. One bill must remain until the user has read the message.
      expect([messages.at(-1), (await bills()).length]).toEqual([expect.stringContaining('新增一张'), 1]);
      // The unchanged repeat is the user's consent, and now a second bill is right.
      await run(write(qualityCreate, navigation, next));
      expect((await bills()).map(({ description }) => description).sort()).toEqual(['漏水', '裂缝']);
    });
  },
);

// Each case has changes to the sent bill, values that the server shows instead and the number of
// bills expected after a repeat. With check point id 2 a different name is still the same bill;
// with id 0 the name decides, so '露筋' makes it another one.
it.each<[string, Draft, Draft, number]>([
  ['a name of its own', {}, { qualityCheckpointName: '混凝土工程 > 裂缝', elementName: '柱 [12]' }, 1],
  ['no id', { qualityCheckpointId: 0 }, { qualityCheckpointId: null }, 1],
  ['a 0 where there is no place', { drawingPositionX: undefined }, { drawingPositionX: 0 }, 1],
  ['days in place of times', {}, { createTime: DateUtil.getDay(), updateTime: DateUtil.getDay() }, 1],
  ['the words of another bill', { qualityCheckpointId: 0 }, { qualityCheckpointName: '露筋' }, 2],
])('a lost answer makes no second bill where the server has %s', async (_name, changes, stored, count) => {
  // This server doesn't recognise a repeated request, so the form has to find its bill by
  // comparing contents.
  await server.control('settings', { ignoresRepeatKeys: true });
  const sent = bill({ elementId: 12, elementName: '柱', ...changes });
  await failOnce({ path: COMMIT, drop: true, afterStore: true });
  await run(submit(qualityCreate, navigation, sent));
  const [{ id }] = await bills();
  const path = `/quality/1001/qualityInventory/${id}/detail`;
  const { inspectionInfo, ...steps } = await server.ask('supervisor', 'GET', path);
  const body = { ...steps, inspectionInfo: { ...inspectionInfo, ...stored } };
  // Answers the detail request with the altered copy from now on; the bill in the server's store
  // stays as it was sent.
  await server.control('faults', { method: 'GET', path, status: 200, body });
  await run(submit(qualityCreate, navigation, sent));
  expect([messages.at(-1), (await bills()).length]).toEqual(['提交成功', count]);
});

// The third value is both the expected openTry and the switch between the two cases: undefined
// where the user has to be asked first.
it.each([
  ['other words', '漏水', undefined],
  ['the same words', '裂缝', expect.anything()],
])(
  'offline, a form that has come back with %s keeps its bill apart or not',
  async (_name, description, openTry) => {
    await run(fetchCreateInfo(qualityCreate, {}));
    await failOnce({ path: SAVE, status: 502, afterStore: true });
    const first = bill();
    await run(submit(qualityCreate, navigation, first));
    await run(fetchCreateInfo(qualityCreate, {}, draft()));
    storage.setOfflineState(false);
    const entries = () => new SyncRecordTable().getAllRecords();
    await run(submit(qualityCreate, navigation, { ...first, description }));
    const isTold = messages.at(-1)?.includes('可能已提交；再次提交将新增一张');
    // With other words nothing is queued before the user has been told. The same words are queued
    // at once, as an entry marked with the open try, since the bill may be on the server already.
    expect([isTold, (await entries()).length]).toEqual(openTry ? [false, 1] : [true, 0]);
    if (isTold) await run(submit(qualityCreate, navigation, { ...first, description }));
    // After the second submit the entry with other words has no open try: it is meant as a bill of
    // its own and mustn't be matched with the first.
    expect((await entries()).map(entry => entry.openTry)).toEqual([openTry]);
  },
);

it('sends nothing in the name of who has signed in while a photo was on its way', async () => {
  // The upload is held for a minute, which leaves time to change the user while it is on its way.
  await failOnce({ path: '/trell', delayMs: 60_000 });
  const sending = run(submit(qualityCreate, navigation, bill({ files: [await pick('1.jpg')] })));
  // Waits until the server has seen the upload. If the user changed earlier, the submit might
  // start in the new name from the beginning.
  while (!(await server.control('log')).some(({ path }: Logged) => path.startsWith('/trell')))
    await new Promise(done => setTimeout(done, 20));
  await server.enter('owner');
  await server.control('faults', []);
  await sending;
  // The photo's upload ends, but the commit that would follow it must not go out under the owner's
  // sign-in.
  expect([messages, await writes()]).toEqual([['登录已失效，请重新打开原表单提交'], []]);
});

it('does not delete a draft that was submitted on another phone', async () => {
  // Submits bill 9003 directly on the server, past this app's store, so the phone still takes it
  // for a draft.
  await server.ask('supervisor', 'PUT', `/quality/1001/qualityInspection/9003/commit`, bill());
  await run(deleteInspection(qualityCreate, navigation, 9003, 'inspection'));
  expect([messages, pops.mock.calls]).toEqual([['删除失败：单据在别处有更新，请核对后重试'], []]);
  // The state has to be checked before deleting: no DELETE may reach the server at all.
  expect((await writes()).filter(write => write.startsWith('DELETE'))).toEqual([]);
});

describe('a staged bill in a list', () => {
  // Two writes mean the POST that stored the bill and its submit. With the deadline two days past
  // the count stays at one, so the check has to come before anything is sent.
  it.each([
    ['is submitted as it is', Date.now() + DAY_MS, true, []],
    ['stays when its deadline has passed', Date.now() - 2 * DAY_MS, false, ['整改期限不能早于当前日期！']],
  ])('%s', async (_name, lastRectificationDate, isSubmitted, expected) => {
    const { data } = await qualityCreate.bills.createSaveInspection(
      1001,
      'inspection',
      bill({ lastRectificationDate }),
      'k',
    );
    expect(await submitFromList(qualityCreate, data.id, 'inspection')).toBe(isSubmitted);
    expect([messages, (await writes()).length]).toEqual([expected, isSubmitted ? 2 : 1]);
  });

  it('opens while newer words of it wait, as after an expired sign-in', async () => {
    const { data } = await qualityCreate.bills.createSaveInspection(1001, 'inspection', bill(), 'k');
    const kept = new KeptInput<Draft>(qualityCreate.name, data.id, {});
    // Stands for a form that was left with newer words. Submitting the stored bill from the list
    // would send the old ones.
    keepInput({ readInput: () => kept.keep(bill({ description: '裂缝，已渗水' })) });
    const open = jest.spyOn(storage, 'pushNext').mockImplementation();
    // The result is false because nothing was submitted; the form opens for the user to decide.
    expect(await submitFromList(qualityCreate, data.id, 'inspection')).toBe(false);
    expect(open).toHaveBeenCalledWith(null, 'NewPage', {
      item: { value: { id: data.id, inspectionType: 'inspection' } },
    });
    expect((await writes()).length).toBe(1);
    open.mockRestore();
  });
});

describe('without a network', () => {
  const entries = () => new SyncRecordTable().getAllRecords();
  beforeEach(() => storage.setOfflineState(false));

  it('one bill waits, however often it is written', async () => {
    const photo = await pick('1.jpg');
    await run(save(qualityCreate, navigation, bill({ files: [photo] })));
    const { id } = draft();
    // A bill made offline gets an id of its own, an underscore and digits, until the server gives
    // it one.
    expect(String(id)).toMatch(/^_\d+$/);
    await run(submit(qualityCreate, navigation, bill({ id, files: [photo] })));
    const isHere = '\n已存本机，恢复网络模式后自动上传';
    expect([messages, await writes()]).toEqual([[`保存成功${isHere}`, `提交成功${isHere}`], []]);
    // The submit replaced the save under the same id. Two entries would make two bills at the next
    // sync.
    expect(await entries()).toMatchObject([{ id, state: SYNC_WAITING }]);
    const detail = await qualityCreate.bills.getDetail('1001', id as string);
    // The detail is read from the device while offline, so the photo still has its local path.
    expect(detail?.inspectionInfo?.files).toMatchObject([{ name: '1.jpg', path: expect.any(String) }]);
  });

  it('the deletion of a bill that the server has waits to be sent', async () => {
    storage.setOfflineState(true);
    const detail = await qualityCreate.bills.getDetail('1001', 9003);
    // Offline work on a server's bill needs a copy on the device, so it is fetched and stored
    // while the network is there.
    await new QualityOfflineStore().saveDownloaded({ detail: detail ?? { inspectionInfo: null } });
    storage.setOfflineState(false);
    await run(deleteInspection(qualityCreate, navigation, 9003, 'inspection'));
    // The copy stays although the user is told that the bill is deleted, for the server hasn't
    // heard of it yet.
    expect([messages, await new QualityOfflineStore().exist(9003)]).toEqual([['删除成功'], true]);
    expect(await entries()).toMatchObject([{ id: 9003, state: SYNC_WAITING }]);
  });

  it('a bill made here and deleted online leaves nothing, and asks no server', async () => {
    await run(save(qualityCreate, navigation, bill()));
    storage.setOfflineState(true);
    await run(deleteInspection(qualityCreate, navigation, draft().id as string, 'inspection'));
    // The server never knew this bill, so a request would be pointless. The waiting entry has to
    // go as well, or the next sync would create what was deleted.
    expect([messages.at(-1), await writes(), await entries()]).toEqual(['删除成功', [], []]);
  });
});

describe('a bill that could not be sent', () => {
  // Makes a bill offline, then marks its record as failed by hand and puts it in storage as the
  // failed item. No sync runs, so the outcome doesn't hang on a fault.
  const failedBill = async () => {
    storage.setOfflineState(false);
    await run(save(qualityCreate, navigation, bill()));
    storage.setOfflineState(true);
    const [record] = await new SyncRecordTable().getAllRecords();
    await new SyncRecordTable().updateRecordFailure(record);
    storage.setFailItem(record);
    return record.id;
  };

  it('is done when it is sent by hand', async () => {
    const id = await failedBill();
    await run(submit(qualityCreate, navigation, bill({ id })));
    // The record is kept but marked as done, so a later sync won't send the bill again. The copy
    // on the device and the failed item are cleared with it.
    expect(await new SyncRecordTable().getAllRecords()).toMatchObject([{ state: SYNC_DONE }]);
    expect([await new QualityOfflineStore().exist(id), storage.getFailItem()]).toEqual([false, null]);
  });

  it('stays when another one is sent', async () => {
    const id = await failedBill();
    // Has no id, so it is a different bill. Its success must not clear the failed one, whose
    // content exists only on this device.
    await run(submit(qualityCreate, navigation, bill()));
    expect(await new QualityOfflineStore().exist(id)).toBe(true);
    expect(storage.getFailItem()).toMatchObject({ id });
  });
});
