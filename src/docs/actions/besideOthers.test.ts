import type { PickedFile } from '@/api/attachment';
import { Toast } from '@/framework/Toast';
import { FileTask } from '@/services/transfer/FileTask';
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
const [ROOT, PLANS, PHOTO] = [4000, 4001, 4007];
const ARRIVED = { status: 502, body: '<p>Bad gateway</p>', afterStore: true, times: 1 };

const folder = (fileId: number) =>
  ({ containerId: 3001, fileId, baseUrl: '/doc', docType: 1, userPrivilege: { create: true } }) as DocFolder;

const namesIn = async (fileId: number) => (await readFolder(folder(fileId))).map(({ name }) => name);

const carry = async (kind: 'move' | 'copy'): Promise<CarriedFiles> => {
  const items = (await readFolder(folder(ROOT))).filter(({ fileId }) => fileId === PHOTO);
  return { kind, items, fromId: ROOT, steps: 1 };
};

afterEach(() => {
  FileTask.clearInstance();
  Toast.hide();
});

it('asks before an upload replaces what a colleague has put there since the list was read', async () => {
  const present = await readFolder(folder(ROOT));
  const colleague = encodeURIComponent('日报.txt');
  await server.ask('supervisor', 'POST', `${FILES}/rename?fileId=${PHOTO}&targetName=${colleague}`);
  jest.mocked(chooseFiles).mockResolvedValue([{ name: '日报.txt', length: 3 } as PickedFile]);
  const ask = jest.spyOn(ActionModal, 'alert').mockImplementation((_title, _message, buttons = []) => {
    buttons.find(({ text }) => text === '取消')?.onPress?.();
  });
  await DocActions.doAddAll({ ...folder(ROOT), title: '' }, present);
  expect(ask).toHaveBeenCalledWith(expect.any(String), '日报.txt', expect.anything(), true);
  expect(FileTask.loadTaskList()).toEqual([]);
  ask.mockRestore();
});

it('asks before a copy replaces what a colleague has put there', async () => {
  const carried = await carry('copy');
  await server.ask('supervisor', 'POST', `${FILES}/copy/batch`, { fileIds: [PHOTO], targetParentId: PLANS });
  const ask = jest.spyOn(ActionModal, 'alertConfirm').mockImplementation((_title, _message, cancel) => {
    cancel?.onPress?.();
  });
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
  expect(await putDown(carried, folder(PLANS))).toBe(false);
  expect(await putDown(carried, folder(PLANS))).toBe(true);
  expect([await namesIn(PLANS), await namesIn(ROOT)]).toEqual([
    expect.arrayContaining(['现场全景.png']),
    expect.not.arrayContaining(['现场全景.png']),
  ]);
});

/** Types one name after the other into the dialog, as it comes back. */
const answer = (...names: string[]) => {
  const problems: string[] = [];
  const dialog = jest
    .spyOn(ActionInputModal, 'showConfirm')
    .mockImplementation((_title, _message, _cancel, confirm, _name, problem = '') => {
      problems.push(problem);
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
  await server.control('settings', { ignoresRepeatKeys: !isKnown });
  await server.control('faults', { path: `${FILES}?`, method: 'POST', ...ARRIVED });
  const before = await namesIn(ROOT);
  const last = names.at(-1) ?? '';
  const { dialog, problems } = answer(names[0], last);
  await DocActions.doNewFolder(folder(ROOT));
  expect(problems).toEqual(['', '网络异常，请查看结果']);
  expect((await namesIn(ROOT)).filter(name => !before.includes(name))).toEqual([last]);
  dialog.mockRestore();
});

it('renames nothing over a name that a colleague has just given, unless the user insists', async () => {
  const { items } = await carry('move');
  const renamed = encodeURIComponent('全景（东）.png');
  await server.ask('supervisor', 'POST', `${FILES}/rename?fileId=${PHOTO}&targetName=${renamed}`);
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
  expect(problems).toEqual(['']);
  dialog.mockRestore();
});
