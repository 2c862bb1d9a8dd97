/*
 * Sends rectifications and reviews through the real submit code to a test server, and checks what
 * arrives, what the user is told and what is kept on the device. A test builds a draft with repair
 * or review, passes it to send, and then compares the collected toasts, the server's log and the
 * steps of the bill as read back. The login starts as the contractor, so a test that reviews has
 * to enter as supervisor first. The store, the messages and the repeat key are made anew for each
 * test; drafts of one test share the key unless they name another.
 */
import { waitFor } from '@testing-library/react-native';
import { applyMiddleware, combineReducers, createStore, type Dispatch } from 'redux';
import { thunk } from 'redux-thunk';
import type { StepDraft } from '@/bills/detail/steps';
import { loadBill, rectificationAssignment, submit } from '@/bills/detail/writeStep';
import type { InspectionDetail, ReviewBody } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { type UpdateDataState, updateDataReducer } from '@/core/updateData';
import { CREATE_TYPE_RECTIFY, CREATE_TYPE_REVIEW } from '@/framework/constants';
import { Toast } from '@/framework/Toast';
import { QualityOfflineStore } from '@/offline/bills/QualityOfflineStore';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { SyncRecordTable } from '@/offline/SyncRecordTable';
import { files } from '@/platform/files';
import { OfflineSyncManager } from '@/services/replay/OfflineSyncManager';
import { freshServer } from '../../server/testServer';
import { qualityDetail, qualityDetailFeature } from './qualityDetail';

const server = freshServer('contractor');
const DAY_MS = 86_400_000;
const REPAIR = '/quality/1001/qualityRectification/commit';
const REVIEW = '/quality/1001/qualityReviews/commit';
/** Of 监理甲, to be mended by 施工甲. */
const OPEN = 9002;
/** Mended, and to be reviewed by 监理甲. */
const MENDED = 9001;

const openStore = () =>
  createStore(
    combineReducers({ ...qualityDetailFeature.reducers, updateData: updateDataReducer }),
    applyMiddleware(thunk),
  );
let store: ReturnType<typeof openStore>;
let messages: string[];
let repeatKey: string;
const goBack = jest.fn();
/**
 * Only the two members used here exist, and the key of the stack comes back as the target of the
 * POP action that closes the form.
 */
const navigation = { getState: () => ({ key: 'stack' }), dispatch: goBack } as unknown as Navigation;
const onNews = jest.fn();
const PROJECT = 1001;

type Thunk = (dispatch: Dispatch, getState: () => Record<string, unknown>) => Promise<void>;
/**
 * The casts are needed because the store's type does not know of thunks; what dispatch returns is
 * the promise of the action.
 */
const run = (action: Thunk) => store.dispatch(action as never) as unknown as Promise<void>;
/**
 * Loading the bill starts as soon as the draft is made, and the draft holds the promise. It
 * therefore keeps the bill as it was when the form was opened, however much later it is sent. The
 * changes are spread last, so a test can replace the bill as well.
 */
const repair = ({ billId = OPEN, ...changes }: Partial<StepDraft> = {}): StepDraft => ({
  projectId: PROJECT,
  billId,
  bill: loadBill(qualityDetail, PROJECT, billId),
  createType: CREATE_TYPE_RECTIFY,
  description: '已修补',
  files: [],
  needRectification: false,
  date: null,
  repeatKey,
  ...changes,
});
/**
 * A billId among the changes replaces MENDED, and repair then loads that bill instead.
 */
const review = (changes: Partial<StepDraft> = {}) =>
  repair({ billId: MENDED, createType: CREATE_TYPE_REVIEW, ...changes });
/**
 * Without an argument a new draft is made at each call, yet with the same repeat key, which is how
 * a second tap or a second try looks to the server.
 */
const send = (step = repair()) => run(submit(qualityDetail, step, { navigation, onNews }));

interface Logged {
  path: string;
  body: Partial<ReviewBody>;
}
/**
 * The server logs requests to other paths too, so the bodies are picked by the exact path.
 */
const sent = async (path = REPAIR): Promise<Logged['body'][]> =>
  ((await server.control('log')) as Logged[]).filter(entry => entry.path === path).map(({ body }) => body);
const readBill = async (id = OPEN) =>
  (await qualityDetail.list.bills.getDetail(1001, id, 'inspection')) as InspectionDetail;
const descriptions = async () => (await readBill()).progressInfos?.map(({ description }) => description);
/**
 * A fault hits one request unless the test gives another number of times.
 */
const fail = (fault: object) => server.control('faults', { times: 1, ...fault });
/**
 * Counts how often the lists and pages were told to load again.
 */
const updates = () => (store.getState().updateData as UpdateDataState).updateIndex;

beforeEach(() => {
  store = openStore();
  messages = [];
  repeatKey = `${Math.random()}`;
  goBack.mockClear();
  onNews.mockClear();
  // The callback looks up the variable at each toast, so a test may assign a new array to messages
  // halfway through.
  jest.spyOn(Toast, 'info').mockImplementation(text => void messages.push(text));
});
afterEach(() => jest.restoreAllMocks());

it('a double tap sends one rectification, which names the bill or the step that it answers', async () => {
  // Both sends start before either has ended, and together they may leave only one toast, one step
  // back and one update.
  await Promise.all([send(), send()]);
  expect([messages, goBack.mock.calls.length, updates()]).toEqual([['提交成功'], 1, 1]);
  // With no earlier step on the bill, flawId is the id of the bill itself.
  expect(await sent()).toEqual([{ description: '已修补', inspectionId: OPEN, flawId: OPEN, files: [] }]);
  await server.enter('supervisor');
  const date = Date.now();
  await send(review({ billId: OPEN, description: '', needRectification: true, date }));
  // The review answers the step just sent, not the bill: for bill 9002 the first step has the id
  // 9002001.
  expect(await sent(REVIEW)).toEqual([
    {
      description: '',
      inspectionId: OPEN,
      status: 'notAccepted',
      lastRectificationDate: date,
      rectificationId: OPEN * 1000 + 1,
      files: [],
    },
  ]);
  expect((await readBill()).inspectionInfo).toMatchObject({ qcState: 'unrectified' });
});

it.each<[name: string, changes: Partial<StepDraft>, message: string, deadline: unknown]>([
  ['closed', {}, '提交成功', ''],
  ['closed after a deadline was picked', { date: Date.now() + DAY_MS }, '提交成功', expect.any(Number)],
  ['sent back without a deadline', { needRectification: true }, '您还未选择整改期限!', undefined],
  [
    'sent back until yesterday',
    { needRectification: true, date: Date.now() - DAY_MS },
    '整改期限不能早于当前日期！',
    undefined,
  ],
])('a review that is %s: %j gives "%s"', async (_name, changes, message, deadline) => {
  await server.enter('supervisor');
  await send(review(changes));
  // When the form is stopped before sending, the log has no body, so the deadline reads as
  // undefined. That differs from the blank deadline sent when a bill is closed without one.
  const [body] = await sent(REVIEW);
  expect([messages, body?.lastRectificationDate]).toEqual([[message], deadline]);
});

// With afterStore the server keeps the step and only the answer is lost; without it nothing was
// stored. The user sees the same failure in both cases, so the tests below have to hold for
// either.
describe.each([
  ['lost', { drop: true, afterStore: true }],
  ['lost before the work was done', { drop: true }],
])(
  'when the first answer was %s',
  (_name, { afterStore, ...fault }: { drop: boolean; afterStore?: boolean }) => {
    beforeEach(async () => {
      await fail({ path: REPAIR, afterStore, ...fault });
      await send();
      // The bill below the form is asked for again: it may have moved on.
      expect([messages, goBack.mock.calls.length, updates()]).toEqual([['提交失败'], 0, 1]);
    });

    // The same key and the same text are sent again. If the step was stored the first time, the
    // second try must count as success without adding another.
    it('the second try leaves one step', async () => {
      await send();
      expect([messages.at(-1), await descriptions()]).toEqual(['提交成功', ['已修补']]);
    });

    // Here the key is the same but the text differs. Where the old step was stored, it stays and
    // the user is told that his changes had no effect; where nothing was stored, the new text is
    // accepted.
    it('a changed step is not called sent when the server has the old one', async () => {
      await send(repair({ description: '已修补并打磨' }));
      expect([messages.at(-1), await descriptions()]).toEqual(
        afterStore
          ? ['该单据此前已提交成功，之后的修改没有生效', ['已修补']]
          : ['提交成功', ['已修补并打磨']],
      );
      // The form closes in both cases, also when the later changes were not taken.
      expect(goBack).toHaveBeenCalledTimes(1);
    });
  },
);

it('tells why the server refused, and keeps the form', async () => {
  await send();
  // Another key makes this a new step and not a repeat, so the server refuses it. The one step
  // back that is counted comes from the first send.
  await send(repair({ repeatKey: 'another form' }));
  expect([messages.at(-1), goBack.mock.calls.length]).toEqual(['提交失败：整改单已存在，请勿重复提交！', 1]);
});

it('never ties a step to the wrong record when the bill could not be loaded', async () => {
  await server.enter('supervisor');
  const detail = `/quality/1001/qualityInventory/${MENDED}/detail`;
  // Two answers fail, so even a repeated load would not save the first send. It must stop there,
  // because without the bill the id of the rectification is unknown.
  await fail({ path: detail, status: 500, times: 2 });
  await send(review());
  expect([messages, await sent(REVIEW)]).toEqual([['提交失败'], []]);
  await send(review());
  // Once the bill loads, the review names step 9001001, not the id of the bill.
  expect(await sent(REVIEW)).toMatchObject([{ rectificationId: MENDED * 1000 + 1 }]);
});

/**
 * Writes a real file, because the upload needs something to read. The name also serves as content,
 * checksum and key, and its length is the true size as long as it is plain ASCII.
 */
const pick = async (name: string) => {
  const path = `${files.lastingRoot}/picked/${name}`;
  await files.writeText(path, name);
  return { name, path, length: name.length, md5: name, randomKey: name, url: `file://${path}` };
};

// The message depends on what the server says: nothing usable gives the bare failure, a JSON
// message is quoted, and a 413 with an HTML page is put down to the size of the file.
it.each([
  [{ status: 500 }, '上传图片失败！'],
  [{ status: 413, body: { message: '图片太大' } }, '上传图片失败：图片太大'],
  [{ status: 413, body: '<html>Request Entity Too Large' }, '上传图片失败：文件过大'],
])('sends nothing while a photo cannot be sent: %j', async (fault, message) => {
  const step = repair({ files: [await pick('1.jpg')] });
  await fail({ path: '/trell', ...fault });
  await send(step);
  expect([messages, await sent()]).toEqual([[message], []]);
  // The very same draft goes out again once the fault is used up, so a failed upload must not
  // spoil it.
  await send(step);
  const [{ files: photos }] = await sent();
  // toEqual allows no further fields, so the local path, url and randomKey must not reach the
  // server.
  expect(photos?.[0]).toEqual({
    name: '1.jpg',
    objectId: expect.any(String),
    extension: 'jpg',
    digest: expect.any(String),
    uploadTime: expect.any(Number),
  });
});

it('closes its own form, and not the page in front', async () => {
  await send();
  expect(messages).toEqual(['提交成功']);
  // Without the target the POP would act on whichever stack is in front at that moment.
  expect(goBack.mock.calls).toEqual([[{ type: 'POP', payload: { count: 1 }, target: 'stack' }]]);
});

it('is no answer to a round that the user has not seen', async () => {
  const begun = repair({ description: '第一次整改' });
  // The bill has to be loaded before the others act; otherwise the draft would already contain the
  // new round and there would be nothing to refuse.
  await begun.bill;
  await server.enter('contractor');
  // The different key makes this a step of its own, as if sent from a second device.
  await send(repair({ description: '已修补', repeatKey: 'another phone' }));
  await server.enter('supervisor');
  const date = Date.now() + DAY_MS;
  await send(review({ billId: OPEN, needRectification: true, date, description: '护栏不牢' }));
  await server.enter('contractor');
  messages = [];
  await send(begun);
  expect(messages).toEqual(['提交失败：单据已有新的处理记录，请查看后重新提交']);
  expect(onNews).toHaveBeenCalledTimes(1);
  // Text and key are unchanged and only the bill is fresh. That is enough for the step to be
  // accepted as an answer to the new round.
  await send({ ...begun, bill: loadBill(qualityDetail, PROJECT, OPEN) });
  expect(await descriptions()).toEqual(['已修补', '护栏不牢', '第一次整改']);
});

it('is another step when its form comes back in the next round', async () => {
  // The step is stored although the answer is a 502, so the form still believes that it has
  // failed.
  await fail({ path: REPAIR, status: 502, afterStore: true });
  await send();
  await server.enter('supervisor');
  const date = Date.now() + DAY_MS;
  await send(review({ billId: OPEN, needRectification: true, date, description: '护栏不牢' }));
  await server.enter('contractor');
  // The key is the one already used in the first round. It must not be taken for a repeat, since a
  // review has come in between.
  await send(repair({ description: '已加固' }));
  expect([messages.at(-1), await descriptions()]).toEqual(['提交成功', ['已修补', '护栏不牢', '已加固']]);
});

describe('without a network', () => {
  const keepBill = async () => {
    await loadBill(qualityDetail, PROJECT, OPEN);
    // The copy on the device may be written after the load has resolved, so the store is polled
    // every 20 ms until the bill is there.
    while (!(await new QualityOfflineStore().exist(OPEN))) await new Promise(done => setTimeout(done, 20));
  };

  it('a rectification is written to the copy that its form has kept', async () => {
    await keepBill();
    storage.setOfflineState(false);
    await send(repair({ files: [await pick('1.jpg')] }));
    expect([messages, await sent()]).toEqual([['提交成功\n已存本机，恢复网络模式后自动上传'], []]);
    // The step has the id 0 because no server has numbered it yet, and its photo keeps a local
    // path instead of an objectId.
    expect((await readBill()).progressInfos).toMatchObject([
      { id: 0, billType: '整改', files: [{ name: '1.jpg', path: expect.any(String) }] },
    ]);
    // The waiting record carries the form's own repeat key, which ties the later upload to this
    // step.
    expect(await new SyncRecordTable().getAllRecords()).toMatchObject([{ repeatKey }]);
  });

  it('a rectification that was begun without its bill is offered offline mode if the bill is here', async () => {
    const suggestAgain = jest.spyOn(NetWorkUtil, 'suggestAgain').mockImplementation();
    const { isKeptForOffline } = qualityDetail.list.bills;
    const sendInVain = async () => {
      // This fault is set without a number of times, unlike in fail, and stays until the empty
      // list removes it. The check for a kept bill therefore runs with the connection restored.
      await server.control('faults', { path: '/quality', drop: true });
      await send();
      await server.control('faults', []);
      return isKeptForOffline(PROJECT, OPEN);
    };
    expect([await sendInVain(), suggestAgain.mock.calls]).toEqual([false, []]);
    await keepBill();
    // Only the second try, with the bill now on the device, leads to the suggestion; the failure
    // toast is the same both times.
    expect([await sendInVain(), suggestAgain.mock.calls]).toEqual([true, [[true]]]);
    expect(messages).toEqual(['提交失败', '提交失败']);
  });

  it('a refused rectification goes on from the bill as others have left it', async () => {
    await keepBill();
    storage.setOfflineState(false);
    await send();
    const path = `/quality/${PROJECT}/quality`;
    const body = { inspectionId: OPEN, description: '护栏不牢' };
    // The server is asked directly under other logins, so the bill moves on while this device is
    // still offline and holds its old copy.
    const { id } = await server.ask('contractor', 'POST', `${path}Rectification/commit`, body);
    const answer = { ...body, rectificationId: id, status: 'notAccepted', lastRectificationDate: Date.now() };
    await server.ask('supervisor', 'POST', `${path}Reviews/commit`, answer);
    storage.setOfflineState(true);
    await new OfflineSyncManager().syncList();
    const [refused] = await new SyncRecordTable().getAllRecords();
    expect(refused.errMsg).toBe('单据已有新的处理记录，请查看后重新提交');
    storage.setFailItem(refused);
    storage.setFailState(true);
    const unsent = readBill();
    await send(repair({ bill: loadBill(qualityDetail, PROJECT, OPEN, unsent) }));
    expect(messages.at(-1)).toBe('提交成功');
    // The first two entries share a text because the review was built from the body of the
    // rectification. The user's own step comes last, after both.
    expect(await descriptions()).toEqual(['护栏不牢', '护栏不牢', '已修补']);
  });

  // Nothing has loaded the bill beforehand, so there is no copy to write to, and the form stays
  // open with its input.
  it('a bill that is not on this device takes none', async () => {
    storage.setOfflineState(false);
    await send();
    expect([messages, goBack.mock.calls]).toEqual([['单据未缓存，请恢复网络模式后重试'], []]);
  });
});

describe('handing a rectification on', () => {
  // Both callbacks are the same mock, as these tests look only at the toasts and the bill.
  const assign = (user: { userId?: number; userName?: string }) =>
    run(
      rectificationAssignment(qualityDetail, { projectId: PROJECT, billId: OPEN }, user, {
        onAssigned: onNews,
        onNews,
      }),
    );

  it('makes it the task of the other one too', async () => {
    await assign({ userId: 503, userName: '施工乙' });
    expect(messages).toEqual(['任务分派成功, 整改任务已分派给施工乙']);
    // Another login reads the bill, since the flag has to be seen by someone other than the one
    // who handed the task on.
    await server.enter('viewer');
    expect((await readBill()).inspectionInfo).toMatchObject({
      isRectificationAssignment: true,
      assignmentUsers: [{ userIdTo: 503, userNameTo: '施工乙' }],
    });
  });

  it('tells so in the copy on this device', async () => {
    const assignees = async () =>
      (await new QualityOfflineStore().getDetail(OPEN))?.inspectionInfo?.assignmentUsers;
    const detail = await readBill();
    await new QualityOfflineStore().saveDownloaded({ detail });
    await assign({ userId: 503, userName: '施工乙' });
    // The copy may be updated after the toast, so it is read until the new assignee appears.
    await waitFor(async () => expect(await assignees()).toEqual([{ userIdTo: 503, userNameTo: '施工乙' }]));
  });

  // A user with an id but no name counts as nobody chosen, which is why the first case gives 502
  // alone.
  it.each([
    ['nobody was chosen', { userId: 502 }, true, '未选择分派人'],
    [
      'the server refuses',
      { userId: 501, userName: '监理甲' },
      true,
      '任务分派失败：只能分派给责任单位的人员',
    ],
    ['there is no network', { userId: 503, userName: '施工乙' }, false, /^任务分派失败：.*网络/],
  ])('says so when %s', async (_name, user, isOnline, message) => {
    storage.setOfflineState(isOnline);
    await assign(user);
    // stringMatching takes both plain texts and patterns; the network case uses a pattern because
    // only the start and one word of its message are fixed.
    expect(messages).toEqual([expect.stringMatching(message)]);
  });
});
