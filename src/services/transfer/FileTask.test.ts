/*
 * Drives the transfer queue against a test server and checks task states, stored lists and what
 * arrives on the server. Transfers go on after the call that started them, so the cases poll until
 * a state is reached. Faults such as a delay, a lost connection or an error status hold a transfer
 * at the point of interest. An ended app is played by clearing the instance while storage stays.
 * Questions to the user land in one shared variable, which answer() empties, and the hooks renew
 * folders, network and queue around each case.
 */
import { sleep } from '@/core/sleep';
import { storage } from '@/core/storage';
import { deviceEvents } from '@/platform/deviceEvents';
import { files } from '@/platform/files';
import { setNetworkState } from '@/platform/network.node';
import { platform } from '@/platform/platform';
import { freshServer } from '../../../server/testServer';
import { FileTask } from './FileTask';
import { FileTaskItem, type NewTask, TASK_ITEM_STATUS } from './FileTaskItem';
import type { QuestionButton } from './TransferQueue';

const { pending, uploading, waiting, stoped, finished, failed } = TASK_ITEM_STATUS;
const server = freshServer('supervisor');
const ROOT_FOLDER = 4000;
const source = `${files.lastingRoot}/picked.bin`;

const useNetwork = (type: 'wifi' | 'cellular' | 'none') =>
  setNetworkState({ type, isConnected: type !== 'none' });

/**
 * Polls up to 400 times with 10 ms between, so it gives up after about four seconds. Delays of 60
 * seconds in the cases below therefore stand for an answer that does not come.
 */
const until = async (isReached: () => unknown) => {
  for (let tries = 0; tries < 400; tries += 1) {
    if (isReached()) return;
    await new Promise(done => setTimeout(done, 10));
  }
  throw new Error('Not reached');
};

/**
 * The changes are spread last and win over the defaults. A size of 1536 bytes is what the
 * questions show as 1.50KB.
 */
const download = (fileId: number, name = `${fileId}.txt`, changes: NewTask = {}) =>
  FileTask.addDownloadTask(
    new FileTaskItem({ containerId: 3001, fileId, name, size: 1536, taskState: waiting, ...changes }),
  );

/**
 * All uploads without a Blob read the same source, so a case that rewrites it has to pass a
 * matching size as well.
 */
const upload = (name: string, changes: NewTask = {}) =>
  FileTask.addUploadTask(
    new FileTaskItem({
      containerId: 3001,
      versionId: 3001,
      projectId: 1001,
      parentId: ROOT_FOLDER,
      name,
      size: 1536,
      filePath: source,
      taskState: waiting,
      ...changes,
    }),
  );

const statesOf = (tasks: FileTaskItem[]) => tasks.map(({ taskState }) => taskState);

type ServerFile = Record<'fileId' | 'versionIndex' | 'length', number> & { name: string };

/**
 * Asks the server directly and not through the queue. Tenant, project, version and folder are
 * fixed, so the result does not depend on the project that is current in the app, though the token
 * is that of whoever is signed in.
 */
const listServerFiles = async (): Promise<ServerFile[]> => {
  const response = await fetch(
    `${server.address}/doc/1001/docs/versions/3001/files/children?fileId=${ROOT_FOLDER}`,
    { headers: { Authorization: `Bearer ${storage.getLoginToken()}`, 'X-PERIX-TENANT': '9001' } },
  );
  return response.json();
};

const findOnServer = async (wanted: string) => (await listServerFiles()).find(({ name }) => name === wanted);

/**
 * Delays one upload request only. Later ones, including a second try of the same task, run at full
 * speed.
 */
const slowUploads = (delayMs = 300) => server.control('faults', { path: '/strova', delayMs, times: 1 });

let question: { title: string; message: string; buttons: QuestionButton[] } | null;

const answer = async (text: string) => {
  await until(() => question);
  // The start of the text is enough: '暂停' finds '暂停， wifi下自动上传'.
  const button = question?.buttons.find(candidate => candidate.text.startsWith(text));
  // Emptied before the press, because the press may bring up the next question at once, and
  // emptying afterwards would lose it.
  question = null;
  button?.onPress();
};

beforeEach(async () => {
  await files.unlink(files.cacheRoot);
  await files.unlink(files.lastingRoot);
  // Has to follow the unlinking, since the source lies inside the lasting folder that was just
  // removed.
  await files.writeText(source, 'x'.repeat(1536));
  useNetwork('wifi');
  question = null;
  FileTask.useQuestion((title, message, buttons) => {
    question = { title, message, buttons };
  });
});
// Some cases switch the platform to the web, so it is set back here, where it also happens after a
// failed case.
afterEach(() => {
  jest.restoreAllMocks();
  FileTask.clearAll();
  FileTask.clearInstance();
  platform.os = 'android';
});

it('runs one transfer after the other in the order of adding, and past a failed one', async () => {
  const tasks = [download(4006), download(1), upload('a&b #1.bin'), download(4008, 'x.docx')];
  await FileTask.runTask();
  // The last task is the one to wait for: it can finish only if the queue has got past the failed
  // second one.
  await until(() => tasks[3].taskState === finished);
  expect(statesOf(tasks)).toEqual([finished, failed, finished, finished]);
  const calls = (await server.control('log'))
    .map(({ path }: { path: string }) => path.split('?')[0])
    .filter((path: string) => /signedURL|strova|storage/.test(path));
  // Paths begin with a slash, so at(1) is their first segment. Each successful download shows as a
  // pair, tolvex and then storage, and the upload as strova. The failed download adds no entry,
  // which leaves five.
  expect(calls.map((path: string) => path.split('/').at(1))).toEqual([
    'tolvex',
    'storage',
    'strova',
    'tolvex',
    'storage',
  ]);
  expect(await files.readText(tasks[0].localPath ?? '')).toContain('监理例会纪要');
  expect(await findOnServer('a&b #1.bin')).toMatchObject({ fileId: tasks[2].fileId, length: 1536 });
});

// The expected states are those at the moment of the second question: the first upload is
// finished, put aside as pending, or gone from the list, while the second still waits for its own
// answer.
it.each([
  ['继续', [finished, waiting]],
  ['暂停', [pending, waiting]],
  ['取消', [waiting]],
])('asks before it uses mobile data: %s', async (button, states) => {
  useNetwork('cellular');
  upload('first.bin');
  upload('second.bin');
  FileTask.runTask();
  await until(() => question);
  expect(question).toMatchObject({
    title: '流量提醒',
    message: '当前为非Wi-Fi环境，正在使用流量上传，大小约为1.50KB',
  });
  expect(question?.buttons.map(({ text }) => text)).toEqual([
    '继续上传',
    '暂停， wifi下自动上传',
    '取消上传',
  ]);
  await answer(button);
  // answer() has emptied the variable, so this waits for the question about the second upload.
  await until(() => question);
  expect(statesOf(FileTask.loadTaskList())).toEqual(states);
});

it('sends what waits for Wi-Fi once Wi-Fi is there, without a question', async () => {
  useNetwork('cellular');
  const task = upload('later.bin');
  FileTask.runTask();
  await answer('暂停');
  // Pending is the state of what the user has put aside until Wi-Fi. No further runTask follows:
  // the change of network alone has to start the upload.
  expect(task.taskState).toBe(pending);
  useNetwork('wifi');
  await until(() => task.taskState === finished);
  expect(question).toBeNull();
});

it('stops on a change to mobile data and asks before it goes on', async () => {
  // The delay keeps the upload open long enough for the network to change in the middle of it.
  await slowUploads();
  const task = upload('moved.bin');
  FileTask.runTask();
  await until(() => task.taskState === uploading);
  useNetwork('cellular');
  await until(() => question);
  // The interrupted task goes back to waiting and does not count as failed, so it can go on after
  // the answer.
  expect(task.taskState).toBe(waiting);
  await answer('继续');
  await until(() => task.taskState === finished);
  expect(await findOnServer('moved.bin')).toBeTruthy();
});

it('waits without a question while there is no network at all', async () => {
  useNetwork('none');
  const task = download(4006);
  await FileTask.runTask();
  expect([question, task.taskState, FileTask.isRunning()]).toEqual([null, waiting, false]);
  useNetwork('wifi');
  await until(() => task.taskState === finished);
});

it('goes on by itself after the app was killed during a transfer', async () => {
  await slowUploads();
  const tasks = [upload('cut.bin'), download(4006)];
  FileTask.runTask();
  await until(() => tasks[0].taskState === uploading);
  const key = FileTask.taskKey();
  // Waits until the stored list mentions a path under uploads/, the copy from which the upload can
  // go on once the picked original is gone.
  await until(() => storage.getItem(key).includes('"uploads/'));
  const asKilled = storage.getItem(key);
  FileTask.clearInstance();
  // Puts back the list as it stood during the transfer, whatever clearing the instance may have
  // written, since a killed app gets no chance to tidy up.
  storage.setItem(key, asKilled);
  // The system clears the camera's folder whenever it likes.
  await files.unlink(source);

  const list = FileTask.loadTaskList();
  // A task stored in the middle of its upload reads back as waiting.
  expect(statesOf(list)).toEqual([waiting, waiting]);
  await FileTask.runTaskAll();
  await until(() => list.every(({ taskState }) => taskState === finished));
  expect(await findOnServer('cut.bin')).toMatchObject({ length: 1536 });
  // The copy is of use only until its upload is done, and must not stay behind.
  expect(await files.list(`${files.lastingRoot}/uploads`)).toEqual([]);
});

it('keeps in the web build only what can go on after a restart', () => {
  platform.os = 'web';
  const done = upload('done.bin');
  done.taskState = finished;
  // The bytes of this upload exist only as a Blob in memory, which a stored list cannot hold.
  upload('open.bin', { file: new Blob(['x']), filePath: undefined });
  download(4006);
  FileTask.saveTasksList();
  // Given the key, the list comes from storage and lacks open.bin. Without it, as two lines below,
  // it is the list in memory, where open.bin has index 1.
  expect(FileTask.loadTaskList(FileTask.taskKey()).map(({ name }) => name)).toEqual(['done.bin', '4006.txt']);
  expect(FileTask.wouldLoseFiles()).toBe(true);
  FileTask.deleteTask(FileTask.loadTaskList()[1]);
  expect(FileTask.wouldLoseFiles()).toBe(false);
});

it('keeps the last hundred uploads that are done, and all that is open or lies on the phone', () => {
  const add = (state: number) => {
    // 101 is one more than the limit for finished uploads, so exactly one of them has to go.
    for (let count = 0; count < 101; count += 1) {
      upload(`${count}.bin`).taskState = state;
      // The ids differ by state and count, because a second download of the same document would
      // return the task already there.
      download(state * 1000 + count).taskState = state;
    }
  };
  add(pending);
  add(finished);
  FileTask.saveTasksList();
  FileTask.clearInstance();
  const left = FileTask.loadTaskList();
  const count = (isUpload: boolean, state: number) =>
    left.filter(task => task.isUpload === isUpload && task.taskState === state).length;
  expect([true, false].map(isUpload => [count(isUpload, pending), count(isUpload, finished)])).toEqual([
    [101, 100],
    [101, 101],
  ]);
  // The oldest goes first: 0.bin is dropped, and 1.bin becomes the first finished upload.
  expect(left.find(task => task.isUpload && task.taskState === finished)?.name).toBe('1.bin');
});

// A tap puts a waiting task aside as pending, stops a running one and starts a pending or stopped
// one. With true as second argument, a pending task stays as it is.
it('takes tasks out, back in and stops them by a tap', async () => {
  await slowUploads(500);
  const tasks = [upload('1.bin'), upload('2.bin')];
  FileTask.runTask();
  await until(() => tasks[0].taskState === uploading);
  FileTask.changeState(tasks[1]);
  expect(statesOf(tasks)).toEqual([uploading, pending]);
  FileTask.changeState(tasks[1], true);
  expect(tasks[1].taskState).toBe(pending);
  FileTask.changeState(tasks[0]);
  expect(tasks[0].taskState).toBe(stoped);
  FileTask.changeState(tasks[1]);
  await until(() => tasks[1].taskState === finished);
  // The stopped task must not be taken up again just because the queue runs for another one.
  expect(tasks[0].taskState).toBe(stoped);
  FileTask.changeState(tasks[0]);
  await until(() => tasks[0].taskState === finished);
});

it('calls a cancelled upload done when its file had reached the server', async () => {
  // The server stores the upload but holds back its answer, so the task still counts as uploading
  // when the file is already there.
  await server.control('faults', { path: '/strova', afterStore: true, delayMs: 60_000 });
  const task = upload('arrived.bin');
  FileTask.runTask();
  while (!(await findOnServer('arrived.bin'))) await sleep(10);
  expect(task.taskState).toBe(uploading);
  FileTask.changeState(task);
  // First the tap takes effect. Only afterwards is the file found on the server, and the task
  // turns to finished.
  expect(task.taskState).toBe(stoped);
  await until(() => task.taskState === finished);
  await server.control('faults', []);
});

it('does not call a cancelled upload done for the older file that it was to replace', async () => {
  await slowUploads(60_000);
  const name = '现场全景.png';
  const replaces = await findOnServer(name);
  // The new upload has the name and size of the file it replaces, so those two alone cannot prove
  // that it arrived.
  const task = upload(name, { size: replaces?.length, replaces });
  FileTask.runTask();
  await until(() => task.taskState === uploading);
  const { length } = await server.control('log');
  FileTask.changeState(task);
  // Waits until a request logged after the cancelling has been answered. The state read before
  // that would say nothing about how the answer was judged.
  while (!(await server.control('log')).slice(length).some(({ status }: { status: number }) => status))
    await sleep(10);
  // One more round trip gives the queue time to act on that answer.
  await listServerFiles();
  expect(task.taskState).toBe(stoped);
  await server.control('faults', []);
});

it.each([false, true])(
  'sends nothing again that had arrived when the app ended, or when its answer got lost (plain server: %s)',
  async isPlain => {
    await server.control('settings', { isPlain });
    // The first upload is stored, but the app ends before the answer comes. The second, further
    // down, is stored and then answered with 502. Neither may be sent again.
    await server.control('faults', { path: '/strova', afterStore: true, delayMs: 60_000, times: 1 });
    upload('first.bin');
    FileTask.runTask();
    while (!(await findOnServer('first.bin'))) await sleep(10);
    const kept = storage.getItem(FileTask.taskKey());
    FileTask.clearInstance();
    storage.setItem(FileTask.taskKey(), kept);
    await server.control('faults', { path: '/strova', afterStore: true, status: 502, times: 1 });
    const second = upload('second.bin');
    await FileTask.runTask();
    await until(() => second.taskState === finished);
    expect(statesOf(FileTask.loadTaskList())).toEqual([finished, finished]);
    // The pattern would also catch a renamed copy such as first(1).bin. With versionIndex 1 and a
    // single entry for each, neither a copy nor a second revision was made.
    expect((await listServerFiles()).filter(({ name }) => /first|second/.test(name))).toEqual([
      expect.objectContaining({ name: 'first.bin', versionIndex: 1 }),
      expect.objectContaining({ name: 'second.bin', versionIndex: 1 }),
    ]);
    await server.control('faults', []);
  },
);

it.each([
  ['waits', waiting],
  ['is on its way', uploading],
])('leaves alone what a colleague has put under its name while an upload %s', async (_, state) => {
  await server.enter('owner');
  await slowUploads(60_000);
  const task = upload('日报.txt');
  if (state === uploading) FileTask.runTask();
  await until(() => task.taskState === state);
  const [path, photo] = ['/tolvex/doc/containers/3001/files', (await findOnServer('现场全景.png'))?.fileId];
  const name = encodeURIComponent('日报.txt');
  // Another user renames an existing photo to the name that the upload is about to use.
  await server.ask('supervisor', 'POST', `${path}/rename?fileId=${photo}&targetName=${name}`);
  await server.control('faults', []);
  FileTask.runTask();
  await until(() => task.taskState === finished);
  expect(await findOnServer('日报.txt')).toMatchObject({ fileId: photo, versionIndex: 1 });
  // The upload gives way and gets a numbered name. The colleague's file keeps its id and its first
  // revision, so nothing was put over it.
  expect(await findOnServer('日报(1).txt')).toMatchObject({ fileId: task.fileId, length: 1536 });
});

it('stops the queue when the running task is deleted', async () => {
  await slowUploads();
  const tasks = [upload('gone.bin'), upload('left.bin')];
  FileTask.runTask();
  await until(() => tasks[0].taskState === uploading);
  expect(FileTask.deleteTask(tasks[0])).toEqual([tasks[1]]);
  // The remaining task becomes pending, not waiting, so it does not start until somebody asks for
  // it.
  expect([tasks[1].taskState, FileTask.isRunning()]).toEqual([pending, false]);
});

// The second case carries no error status, so a successful answer alone must not be enough to
// accept the content.
it.each([
  ['a page of the server in place of the file', { status: 404, body: 'Not found' }],
  ['a page of the network in place of the file', { body: '<p>Sign in</p>' }],
  ['a lost connection', { drop: true }],
])('never takes %s for the document', async (_, fault) => {
  await server.control('faults', { path: '/storage', ...fault, times: 1 });
  const task = download(4006);
  FileTask.runTask();
  await until(() => task.taskState === failed);
  // After the failure nothing may be offered as the downloaded document, not even a part of it.
  // The fault holds for one request, so the second run gets the real content.
  expect(await FileTask.isDownload(task)).toBeNull();
  await FileTask.runTask(task);
  await until(() => task.taskState === finished);
  expect(await FileTask.isDownload(task)).toBe(task.localPath);
});

it('asks once for files that were chosen together', async () => {
  useNetwork('cellular');
  // The shared batch makes one question of three uploads: 3 × 1536 = 4608 bytes, shown as 4.50KB.
  // The upload without a batch is asked about separately, with 1.50KB.
  const chosen = [1, 2, 3].map(number => upload(`${number}.bin`, { batch: 'chosen' }));
  upload('alone.bin');
  FileTask.runTask();
  await until(() => question);
  expect(question?.message).toContain('大小约为4.50KB');
  await answer('继续');
  await until(() => question);
  expect(question?.message).toContain('大小约为1.50KB');
  expect(statesOf(chosen)).toEqual([finished, finished, finished]);
});

describe('a document on the phone', () => {
  const get = async (task: FileTaskItem) => {
    await FileTask.runTask(task);
    await until(() => task.taskState === finished);
    return files.readText(task.localPath ?? '');
  };
  const revise = async (text: string) => {
    await files.writeText(source, text);
    // On the first call no plan.txt exists, so replaces is undefined and a new file is made. Later
    // calls add a revision to it.
    const task = upload('plan.txt', { size: text.length, replaces: await findOnServer('plan.txt') });
    await FileTask.runTask();
    await until(() => task.taskState === finished);
    return Number(task.fileId);
  };

  it('is one of its revisions, and gives way to a newer one', async () => {
    const fileId = await revise('last week');
    const first = download(fileId, 'plan.txt', { versionIndex: 1 });
    expect(await get(first)).toBe('last week');
    await revise('this week!');
    const file = { containerId: 3001, fileId, name: 'plan.txt' };
    // The newer revision on the server does not make the old copy useless: it still answers for
    // revision 1, and is removed only once revision 2 has been downloaded.
    expect(await FileTask.isDownload({ ...file, versionIndex: 1 })).toBe(first.localPath);
    expect(await FileTask.isDownload({ ...file, versionIndex: 2 })).toBeNull();
    expect(await get(download(fileId, 'plan.txt', { versionIndex: 2 }))).toBe('this week!');
    expect(await files.exists(first.localPath ?? '')).toBe(false);
    expect(FileTask.loadTaskList().filter(({ isUpload }) => !isUpload)).toHaveLength(1);
  });

  it('brings the newest revision, whichever the list showed', async () => {
    const fileId = await revise('last week');
    await revise('this week!');
    // The task carries the outdated values of a list, revision 1 with 9 bytes. Afterwards it has
    // to hold those of what really came, revision 2 with the 10 bytes of 'this week!'.
    const task = download(fileId, 'plan.txt', { versionIndex: 1, size: 9 });
    expect(await get(task)).toBe('this week!');
    expect(task).toMatchObject({ versionIndex: 2, size: 10 });
  });

  it('is not taken for the file of another version', async () => {
    const one = download(4201, '1#.dwg', { containerId: 3201, versionIndex: 1 });
    await get(one);
    // The same file id and revision in another container is a different document, and each of the
    // two keeps its own copy.
    const other = { containerId: 3202, fileId: 4201, name: '1#.dwg', versionIndex: 1 };
    expect(await FileTask.isDownload(other)).toBeNull();
    await get(download(other.fileId, other.name, other));
    expect(await FileTask.isDownload(one)).toBe(one.localPath);
  });
});

it('goes on with the files of one project while the user is in another, in another tenant', async () => {
  platform.os = 'web';
  await server.enter('owner');
  await slowUploads();
  const names = ['first.bin', 'second.bin'];
  const tasks = names.map(name => upload(name, { file: new Blob(['x'.repeat(1536)]), filePath: undefined }));
  FileTask.runTask();
  await until(() => tasks[0].taskState === uploading);
  await server.enter('owner', 2001, 9002);
  // The list shows the current project only, while the transfers of the other one go on behind it.
  // The second upload has yet to start, and has to reach its own project from here.
  expect(FileTask.loadTaskList()).toEqual([]);
  FileTask.runTaskAll();
  await until(() => tasks.every(({ taskState }) => taskState === finished));
  await server.enter('owner');
  expect(FileTask.loadTaskList()).toEqual(tasks);
  for (const name of names) expect(await findOnServer(name)).toMatchObject({ length: 1536 });
});

it('asks for each project, though one question takes the place of the other', async () => {
  useNetwork('cellular');
  const first = upload('first.bin');
  FileTask.runTask();
  await until(() => question);
  // Dropped without a press, as when another dialog takes its place. The question has to come back
  // later, or the answer for the upload below would wait in vain.
  question = null;
  storage.saveProject(1002, '');
  const second = download(4006);
  FileTask.runTask();
  await until(() => question);
  await answer('继续下载');
  await answer('继续上传');
  await until(() => first.taskState === finished && second.taskState === finished);
});

it('goes on in all projects and tenants after a restart, and in a browser after an expired sign-in', async () => {
  storage.saveProjectRecent({ id: 1001, name: '滨江一期' });
  upload('waits.bin');
  FileTask.saveTasksList();
  FileTask.clearInstance();
  await server.enter('supervisor', 2001, 9002);
  FileTask.resumeOthers();
  while (!(await findOnServer('waits.bin'))) await sleep(10);
  // The resumed upload belongs to another project, so it does not appear in the list of the
  // current one.
  expect(FileTask.loadTaskList()).toEqual([]);

  platform.os = 'web';
  upload('browser.bin', { file: new Blob(['x']), filePath: undefined });
  FileTask.clearInstance();
  // Without a restart of the page the upload is still there after the instance is cleared, but as
  // pending, so it does not go on unasked.
  expect(FileTask.loadTaskList()).toMatchObject([{ name: 'browser.bin', taskState: pending }]);
});

it('keeps the files of somebody whose sign-in has expired from the name of whoever comes next', async () => {
  const task = upload('mine.bin');
  await server.enter('owner');
  // The upload was added by the supervisor. Sent now, it would carry the owner's name, so it has
  // to wait until its own user is back, which the creator's name shows at the end.
  FileTask.resumeOthers();
  await server.enter('supervisor');
  FileTask.resumeOthers();
  await until(() => task.taskState === finished);
  expect(await findOnServer('mine.bin')).toMatchObject({ creatorName: '监理甲' });
});

it.each([
  ['nobody has answered', { drop: true }],
  ['the server had an error', { status: 500, body: { message: 'Internal error' } }],
])('tries again by itself when %s, but nothing that was refused', async (_, fault) => {
  const wait = global.setTimeout;
  let tryAgain: (() => void) | undefined;
  const hold = (act: () => void, ms?: number) => {
    // Only the timer of one minute is held back and kept for the case to fire. All others go to
    // the real function, without which until() could not poll.
    if (ms !== 60_000) return wait(act, ms);
    tryAgain = act;
    return 0;
  };
  jest.spyOn(global, 'setTimeout').mockImplementation(hold as typeof setTimeout);
  // Each fault serves one request, so the three uploads meet them in order. The last has no error
  // status: a message in place of a file counts as a refusal too.
  await server.control('faults', [
    { path: '/strova', ...fault, times: 1 },
    { path: '/strova', status: 403, body: { message: '空间已满' }, times: 1 },
    { path: '/strova', body: { message: '不支持该格式' }, times: 1 },
  ]);
  const [first, ...refused] = ['first.bin', 'full.bin', 'odd.bin'].map(name => upload(name));
  FileTask.runTask();
  await until(() => first.taskState === failed);
  // A refusal is set only when the server has said no. Its absence is what lets the retry take up
  // this task and leave the other two failed.
  expect(first.refusal).toBeUndefined();
  await until(() => refused.every(({ refusal }) => refusal));
  tryAgain?.();
  await until(() => first.taskState === finished);
  expect(refused).toMatchObject([
    { taskState: failed, refusal: '空间已满' },
    { taskState: failed, refusal: '不支持该格式' },
  ]);
});

it('tries again at once when the signal is back', async () => {
  await server.control('faults', { path: '/strova', drop: true, times: 1 });
  const task = upload('silent.bin');
  FileTask.runTask();
  await until(() => task.taskState === failed);
  deviceEvents.emit('mainRefresh', {});
  await until(() => task.taskState === finished);
});

it('still tries when the server has been away for long', async () => {
  await server.control('faults', { path: '/strova', drop: true, times: 8 });
  const task = upload('silent.bin');
  FileTask.runTask();
  // Eight lost connections use up the faults, so the ninth try is the first that can succeed. The
  // queue must not have given up by then.
  for (let tries = 0; tries < 8; tries += 1) {
    await until(() => task.taskState === failed);
    deviceEvents.emit('mainRefresh', {});
  }
  await until(() => task.taskState === finished);
});

it('adds nothing twice, and takes an unreadable list for an empty one', () => {
  storage.setItem(FileTask.taskKey(), '{oops');
  const task = download(4006);
  expect(download(4006)).toBe(task);
  expect(FileTask.addDownloadTask(task)).toBe(task);
  // Uploads are not merged, unlike downloads of the same document. That leaves one download and
  // two uploads, 3 × 1536 = 4608 bytes.
  expect(upload('a.bin')).not.toBe(upload('b.bin'));
  expect(FileTask.runningTaskInfo()).toEqual({ total: 4608, length: 3 });
});

it('does not write everything anew for every few percent', async () => {
  await files.writeText(source, 'x'.repeat(4_000_000));
  const write = jest.spyOn(storage, 'setItem');
  const task = upload('large.bin', { size: 4_000_000 });
  let reports = 0;
  const stop = deviceEvents.on('transProcessView', () => {
    reports += 1;
  });
  FileTask.runTask();
  await until(() => task.taskState === finished);
  stop();
  // The progress is reported to the views more than fifty times, yet storage is written fewer than
  // ten times in all. The spy counts every key, not only that of the task list.
  expect(reports).toBeGreaterThan(50);
  expect(write.mock.calls.length).toBeLessThan(10);
});
