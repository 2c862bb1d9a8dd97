/*
 * Plays the document actions against a test server while something else gets in their way: a
 * colleague's change, a lost answer, a missing network or an earlier upload of the same name.
 * Spies on the dialogs press the buttons for the user, and the file chooser is mocked. Uploads go
 * on after the action has returned, so the tests poll their tasks until they reach a state. What
 * counts in the end is mostly what the server then holds, read back through the lists.
 */
import type { PickedFile } from '@/api/attachment';
import { getDocFileSingedUrl } from '@/api/documents';
import { sleep } from '@/core/sleep';
import { overlay } from '@/framework/overlay';
import { Toast } from '@/framework/Toast';
import { setNetworkState } from '@/platform/network.node';
import { FileTask } from '@/services/transfer/FileTask';
import { type FileTaskItem, TASK_ITEM_STATUS } from '@/services/transfer/FileTaskItem';
import { connectKit } from '@/ui/connectKit';
import { ActionInputModal } from '@/ui/overlays/ActionInputModal';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { chooseFiles } from '@/ui/pictures/chooseFiles';
import { freshServer } from '../../../server/testServer';
import type { CarriedFiles, DocFolder } from '../lists/DocFolder';
import { readFolder } from '../lists/readFolder';
import { putDown } from './carrying';
import { DocActions } from './DocActions';

jest.mock('@/ui/pictures/chooseFiles');

const server = freshServer('owner');
const FILES = '/tolvex/doc/containers/3001/files';
/**
 * The photo lies in ROOT at first, as 现场全景.png; PLANS is the folder that it is carried to.
 */
const [ROOT, PLANS, PHOTO] = [4000, 4001, 4007];
/**
 * The request is stored and answered with 502 all the same, so the app sees a failure although the
 * work is done. It happens once; the next request gets through.
 */
const ARRIVED = { status: 502, body: '<p>Bad gateway</p>', afterStore: true, times: 1 };

/**
 * Only the fields that these actions need, hence the cast.
 */
const folder = (fileId: number) =>
  ({ containerId: 3001, fileId, baseUrl: '/doc', docType: 1, userPrivilege: { create: true } }) as DocFolder;

const namesIn = async (fileId: number) => (await readFolder(folder(fileId))).map(({ name }) => name);

/**
 * The items are a snapshot: what a colleague changes after this call is not in them, which is what
 * the tests rely on.
 */
const carry = async (kind: 'move' | 'copy'): Promise<CarriedFiles> => {
  const items = (await readFolder(folder(ROOT))).filter(({ fileId }) => fileId === PHOTO);
  return { kind, items, fromId: ROOT, steps: 1 };
};

// FileTask keeps its tasks outside the tests, so without this one test would find the uploads of
// another, and the checks for an empty list would fail.
afterEach(() => {
  FileTask.clearAll();
  FileTask.clearInstance();
  Toast.hide();
});

it('asks before an upload replaces what a colleague has put there since the list was read', async () => {
  // Read before the colleague renames the photo, so this list does not have 日报.txt yet.
  const present = await readFolder(folder(ROOT));
  const colleague = encodeURIComponent('日报.txt');
  await server.ask('supervisor', 'POST', `${FILES}/rename?fileId=${PHOTO}&targetName=${colleague}`);
  jest.mocked(chooseFiles).mockResolvedValue([{ name: '日报.txt', length: 3 } as PickedFile]);
  const ask = jest.spyOn(ActionModal, 'alert').mockImplementation((_title, _message, buttons = []) => {
    buttons.find(({ text }) => text === '取消')?.onPress?.();
  });
  await DocActions.doAddAll({ ...folder(ROOT), title: '' }, present);
  // Exactly one question, with the file's name among its arguments; after the cancel no task may
  // have been made.
  expect(ask.mock.calls).toEqual([expect.arrayContaining(['日报.txt'])]);
  expect(FileTask.loadTaskList()).toEqual([]);
  ask.mockRestore();
});

const { waiting, uploading, failed, finished } = TASK_ITEM_STATUS;

/**
 * Has no limit of its own; a state that never comes ends in the timeout of the test.
 */
const until = async (isReached: () => unknown) => {
  while (!(await isReached())) await sleep(10);
};

/** The user wants this file in the place of whatever has its name, and takes his time to say so. */
const replaceWith = async (name: string, text: string, meanwhile = async () => undefined as unknown) => {
  const file = new Blob([text]);
  jest.mocked(chooseFiles).mockResolvedValue([{ name, length: file.size, file }]);
  const ask = jest.spyOn(ActionModal, 'alert').mockImplementation(async (_title, _message, buttons = []) => {
    // Runs while the question is open and before it is answered. If no question comes, it does not
    // run at all.
    await meanwhile();
    buttons.find(button => button.text === '覆盖')?.onPress?.();
  });
  // The empty list stands for a page that shows none of the files, so the question cannot come
  // from there.
  await DocActions.doAddAll({ ...folder(ROOT), title: '' }, []);
  ask.mockRestore();
  // The task added last. It is undefined, in spite of the cast, when the list is empty, as after
  // the change of tenant below.
  return FileTask.loadTaskList().at(-1) as FileTaskItem;
};

/**
 * Searches by the beginning of the name, so that a second copy under a similar name would be found
 * too and fail the check.
 */
const findNamed = async (stem: string) =>
  (await readFolder(folder(ROOT))).filter(({ name }) => name.startsWith(stem));

/**
 * The first name is not on the server yet; the second is that of the photo.
 */
const [NEW, KNOWN] = ['浇筑令', '现场全景'];

describe.each([false, true])('on a server that is plain: %s', isPlain => {
  beforeEach(() => server.control('settings', { isPlain }));
  afterEach(() => setNetworkState({ type: 'wifi', isConnected: true }));

  // The last column counts the stored revisions. The photo starts with 1, so the right file alone
  // makes it 2; if the wrong one arrives first, it is 3. A higher number than expected would show
  // that a replaced upload still got through.
  it.each([
    ['waits', NEW, 1],
    ['waits', KNOWN, 2],
    ['is on its way', NEW, 1],
    ['is on its way', KNOWN, 2],
    ['arrives meanwhile', NEW, 2],
    ['arrives meanwhile', KNOWN, 3],
    ['has failed', NEW, 1],
  ])('replaces an own upload that %s: %s', async (state, stem, versionIndex) => {
    const name = `${stem}.png`;
    // The long delay keeps the first upload on its way for as long as the test needs; the 500
    // makes it fail. The waiting case uses neither, as it has no network.
    const fault = state === 'has failed' ? { status: 500 } : { delayMs: 60_000 };
    if (state === 'waits') setNetworkState({ type: 'none', isConnected: false });
    else await server.control('faults', { path: '/strova', ...fault, times: 1 });
    const wrong = await replaceWith(name, 'wrong');
    // The second file must not be chosen before the first has reached the state under test.
    if (state !== 'waits') await until(() => [uploading, failed].some(one => one === wrong.taskState));
    const right = await replaceWith(name, 'right', async () => {
      if (state !== 'arrives meanwhile') return;
      // Taking the delay away lets the wrong file finish while the question about the right one is
      // still open.
      await server.control('faults', []);
      await until(() => wrong.taskState === finished);
    });
    // Needed by the waiting case, whose uploads cannot start before; the others are on wifi
    // already.
    setNetworkState({ type: 'wifi', isConnected: true });
    await until(() => right.taskState === finished);
    // Nothing is left that could come after it.
    expect(FileTask.loadTaskList().filter(({ taskState }) => taskState !== finished)).toEqual([]);
    const found = await findNamed(stem);
    expect(found.map(file => [file.name, Number(file.versionIndex)])).toEqual([[name, versionIndex]]);
    // Name and revision do not tell whose content won, so the file itself is fetched.
    const { data } = await getDocFileSingedUrl(3001, found[0].fileId);
    expect(await (await fetch(data?.signedURL ?? '')).text()).toBe('right');
  });

  it('knows its own revision when the answer got lost', async () => {
    await server.control('faults', { path: '/strova', ...ARRIVED });
    const task = await replaceWith(`${KNOWN}.png`, 'new');
    // A failure ends the wait as well, so that the next line reports it instead of a timeout.
    await until(() => task.taskState !== waiting && task.taskState !== uploading);
    expect(task.taskState).toBe(finished);
    // One file, under the id that the task knows, with the 3 bytes of 'new': the stored upload was
    // recognised as its own.
    expect(await findNamed(KNOWN)).toMatchObject([{ fileId: task.fileId, length: 3 }]);
  });
});

it('asks before an upload takes the name of a file that the list does not show yet', async () => {
  await server.control('settings', { isPlain: true });
  const older = await replaceWith('平面.dwg', 'old');
  await until(() => older.taskState === finished);
  const meanwhile = jest.fn();
  const newer = await replaceWith('平面.dwg', 'new', meanwhile);
  await until(() => newer.taskState === finished);
  // The callback runs only inside the question, so one call proves that the user was asked once,
  // although the list passed in was empty.
  expect(meanwhile).toHaveBeenCalledTimes(1);
  expect(await findNamed('平面')).toMatchObject([{ name: '平面.dwg', convertStatus: 'converting' }]);
});

it('puts a file where it was chosen, though a message has led to another tenant meanwhile', async () => {
  // The tenant changes while the question is open; the answer to replace comes only after that.
  await replaceWith(`${KNOWN}.png`, 'new', () => server.enter('owner', 2001, 9002));
  // In the other tenant the upload does not show. It appears and finishes after the return.
  expect(FileTask.loadTaskList()).toEqual([]);
  await server.enter('owner');
  await until(() => FileTask.loadTaskList().at(-1)?.taskState === finished);
  expect(await findNamed(KNOWN)).toMatchObject([{ length: 3, versionIndex: 2 }]);
});

it('asks about mobile data again when a message has closed the question', async () => {
  connectKit();
  setNetworkState({ type: 'none', isConnected: false });
  const task = await replaceWith('日报.txt', 'new');
  // Only watches: the real dialog opens, so that there is something for hideAll to close.
  const ask = jest.spyOn(ActionModal, 'alert');
  setNetworkState({ type: 'cellular', isConnected: true });
  await until(() => ask.mock.calls.length === 1);
  // Closes the question without any button being pressed, so the upload still has no answer and
  // has to ask again.
  overlay.hideAll();
  await until(() => ask.mock.calls.length === 2);
  // The third argument of the second call holds the buttons of the question that came back.
  ask.mock.calls[1][2]?.find(({ text }) => text === '继续上传')?.onPress?.();
  ask.mockRestore();
  await until(() => task.taskState === finished);
  setNetworkState({ type: 'wifi', isConnected: true });
});

it('asks before a copy replaces what a colleague has put there', async () => {
  // Carried before the colleague's copy reaches the target, so the clash is not yet known in these
  // items.
  const carried = await carry('copy');
  await server.ask('supervisor', 'POST', `${FILES}/copy/batch`, { fileIds: [PHOTO], targetParentId: PLANS });
  const ask = jest.spyOn(ActionModal, 'alertConfirm').mockImplementation((_title, _message, cancel) => {
    cancel?.onPress?.();
  });
  // False means that the files were not put down, here because the user cancelled.
  expect(await putDown(carried, folder(PLANS))).toBe(false);
  expect(ask).toHaveBeenCalledTimes(1);
  ask.mockRestore();
});

it.each([
  ['was refused', { status: 500, times: 1 }],
  ['lost its answer', ARRIVED],
])('goes on with a move that %s until the files lie there', async (_, fault) => {
  const carried = await carry('move');
  await server.control('faults', { path: `${FILES}/move`, ...fault });
  // The first try counts as failed in both cases, even where the server has already moved the
  // file.
  expect(await putDown(carried, folder(PLANS))).toBe(false);
  // The same carried files again: in the second case they already lie in the target, and that has
  // to count as done.
  expect(await putDown(carried, folder(PLANS))).toBe(true);
  expect([await namesIn(PLANS), await namesIn(ROOT)]).toEqual([
    expect.arrayContaining(['现场全景.png']),
    expect.not.arrayContaining(['现场全景.png']),
  ]);
});

/** Types one name after the other into the dialog, as it comes back. */
const answer = (...names: string[]) => {
  // Collects the reason shown with each question. Its length thus also tells how often the user
  // was asked.
  const problems: string[] = [];
  const dialog = jest
    .spyOn(ActionInputModal, 'showConfirm')
    .mockImplementation((_title, _message, _cancel, confirm, _name, problem = '') => {
      problems.push(problem);
      // Confirms at once, so the loop runs by itself. When the names are used up it types an empty
      // one.
      confirm?.onPress?.(names.shift() ?? '');
    });
  return { dialog, problems };
};

it.each([
  [true, ['晨会']],
  [true, ['晨会', '晚会']],
  [false, ['晨会']],
  [false, ['晨会', '晚会']],
])('makes one folder after a lost answer; repeat keys are known: %s, names: %j', async (isKnown, names) => {
  await server.control('settings', { isPlain: !isKnown });
  await server.control('faults', { path: `${FILES}?`, method: 'POST', ...ARRIVED });
  const before = await namesIn(ROOT);
  const last = names.at(-1) ?? '';
  // With one name in the row it is typed twice; with two, the second try asks for a different name
  // than the one already stored.
  const { dialog, problems } = answer(names[0], last);
  await DocActions.doNewFolder(folder(ROOT));
  expect(problems).toEqual(['', '服务器暂时无法访问，请查看结果']);
  // One new folder under the last name, whether the server knows the repeat key or the app has to
  // find its own folder in the list.
  expect((await namesIn(ROOT)).filter(name => !before.includes(name))).toEqual([last]);
  dialog.mockRestore();
});

it('renames nothing over a name that a colleague has just given, unless the user insists', async () => {
  const { items } = await carry('move');
  const renamed = encodeURIComponent('全景（东）.png');
  await server.ask('supervisor', 'POST', `${FILES}/rename?fileId=${PHOTO}&targetName=${renamed}`);
  // The same name twice: the first is stopped with the reason, the second goes through because the
  // user has seen it and insists.
  const { dialog, problems } = answer('全景.png', '全景.png');
  await DocActions.doRename(items[0], folder(ROOT));
  expect(problems).toEqual(['', expect.stringContaining('刚被他人改过')]);
  expect(await namesIn(ROOT)).toContain('全景.png');
  dialog.mockRestore();
});

it('asks for no name above the login page', async () => {
  await server.control('faults', { path: `${FILES}?`, method: 'POST', status: 401, times: 1 });
  const { dialog, problems } = answer('晨会', '晨会');
  await DocActions.doNewFolder(folder(ROOT));
  // A second answer lies ready but is not used: after the 401 the loop ends without another
  // question.
  expect(problems).toEqual(['']);
  dialog.mockRestore();
});
