/*
 * Runs the shared `storage` object against the key-value store and checks both what it answers
 * from memory and what reaches the disk. Writes happen in the background, so `written` waits for
 * them before it reads the document back. Other browser windows are played by putting `readOthers`
 * and `onOthers` on the store, which `storage` calls only where they exist; they are deleted
 * afterwards so that later tests run alone. The remaining tests cover account changes, project
 * lists, rights, versions, the delayed mark and the counters.
 */
import { BASE_URL } from '@/core/config';
import type { Navigation } from '@/core/Navigation';
import { keyValueStore } from '@/platform/keyValueStore';
import { push } from '@/platform/push';
import { loadStorageData, storage } from '.';

const ENTRY = `__storageData_${BASE_URL}`;
/**
 * Gives the document as parsed from the disk, or null when there is none.
 */
const written = async () => {
  await new Promise(done => setTimeout(done, 0));
  return JSON.parse((await keyValueStore.get(ENTRY)) ?? 'null');
};

// All tests share one object, so values of the previous test have to go first.
beforeEach(() => storage.resetData());

it.each([
  ['no entry', null, { storageVersion: 3 }],
  ['an older document', { storageVersion: 2, loginToken: 'T' }, { storageVersion: 3 }],
  [
    'a document of this version',
    { storageVersion: 3, loginToken: 'T' },
    { storageVersion: 3, loginToken: 'T' },
  ],
])('starts from %s', async (_, stored, expected) => {
  // The reset has queued a write of its own; unless it is done first, it would replace the
  // document planted on the next line.
  await written();
  await keyValueStore.set(ENTRY, stored ? JSON.stringify(stored) : '');
  await loadStorageData();
  storage.updateStorage();
  // JSON leaves out undefined, so this forces a write without adding a key to the result.
  storage.setItem('x', undefined);
  expect(await written()).toEqual(expected);
});

it('leaves a broken document alone until the next change', async () => {
  await written();
  await keyValueStore.set(ENTRY, '{oops');
  await expect(loadStorageData()).rejects.toThrow();
  expect(await keyValueStore.get(ENTRY)).toBe('{oops');
  // Reading worked and only parsing failed, so document writes are still on and this one replaces
  // the broken text.
  storage.setItem('a', 1);
  expect(await written()).toEqual({ a: 1 });
});

it('changes nothing that another window of the browser has written, such as a sign-out', async () => {
  storage.saveLoginToken('T', 7);
  storage.setItem('draft', 'wall');
  await written();
  const others = { userId: '0', loginToken: '', draft: 'wall' };
  keyValueStore.readOthers = () => JSON.stringify(others);
  // Only `draft` is marked as changed, so the write takes the other window's document and replaces
  // that one value. The token 'T' still in memory is not written back.
  storage.setItem('draft', 'roof');
  expect(await written()).toEqual({ ...others, draft: 'roof' });
  delete keyValueStore.readOthers;
  // With `readOthers` gone, the write builds on the document written last, which already contains
  // the other window's sign-out.
  storage.setItem('a', 1);
  expect(await written()).toEqual({ ...others, draft: 'roof', a: 1 });
});

describe('beside another window of the browser', () => {
  /** What lies on the disk, and was not written here. */
  let others: object | null = null;
  let tell: () => void = () => undefined;
  const onChange = jest.fn();

  // Plays a write by another window: puts its document on the disk, calls the listener that
  // `storage` registered, and waits for a write made in answer.
  const hear = async (document: object | null) => {
    others = document;
    tell();
    return written();
  };

  beforeEach(async () => {
    keyValueStore.readOthers = () => JSON.stringify(others);
    keyValueStore.onOthers = (_, listener) => {
      tell = listener;
      return () => undefined;
    };
    others = null;
    storage.saveLoginToken('T', 7);
    await written();
    storage.followSignIn(onChange);
    // Calls made while following was being set up do not count towards the expectations below.
    onChange.mockClear();
  });

  afterEach(() => {
    delete keyValueStore.readOthers;
    delete keyValueStore.onOthers;
  });

  it('hears of a sign-out that it has written along with its own', async () => {
    others = { userId: '0', loginToken: '' };
    storage.setItem('draft', 'wall');
    await written();
    // Null means that nothing foreign lies on the disk any more. The listener then gets the
    // document last written here, into which the sign-out was merged.
    await hear(null);
    expect(onChange).toHaveBeenCalledTimes(1);
  });

  it('signs out once more when the other one has written the old sign-in at the same moment', async () => {
    storage.logout();
    await written();
    // The other window brings back the token 'T' that was signed out here. The sign-out is written
    // once more, while the foreign draft is kept.
    expect(await hear({ userId: '7', loginToken: 'T', draft: 'wall' })).toMatchObject({
      userId: '0',
      loginToken: '',
      draft: 'wall',
    });
    expect(onChange).not.toHaveBeenCalled();
    // 'U' differs from the token signed out here, so it counts as a new sign-in and is reported.
    await hear({ userId: '7', loginToken: 'U' });
    expect(onChange).toHaveBeenCalledTimes(1);
  });

  it('leaves the user there signed in until a portal has signed somebody in here', async () => {
    // Signs out in memory only: the next write still leaves user 7 and the token 'T' in the
    // document.
    storage.signOutHere();
    storage.setItem('a', 1);
    expect(storage.isLogin()).toBe(false);
    expect(await written()).toMatchObject({ userId: 7, loginToken: 'T' });
    await hear({ userId: '7', loginToken: 'T', draft: 'wall' });
    expect(onChange).not.toHaveBeenCalled();
    storage.saveLoginToken('U', 8);
    expect(await written()).toMatchObject({ userId: 8, loginToken: 'U', draft: 'wall' });
  });
});

it('keeps the rights that another window of the browser has loaded in its project', async () => {
  storage.setActionRights('X', ['BrowseAll'], true, 1001);
  await written();
  const key = `actionRights_${storage.getUserId()}_`;
  // The other window has an empty set for 1001 and rights for 1002 that this window has not seen.
  const others = { [key]: { 1001: {}, 1002: { X: ['ModifyAll'] } } };
  keyValueStore.readOthers = () => JSON.stringify(others);
  // Scope 1001 is written from memory with both X and Y, and 1002 is carried over from the other
  // document.
  storage.setActionRights('Y', ['BrowseAll'], true, 1001);
  expect((await written())[key]).toEqual({
    1001: { X: ['BrowseAll'], Y: ['BrowseAll'] },
    1002: { X: ['ModifyAll'] },
  });
  delete keyValueStore.readOthers;
});

it('keeps the choice of an account while another is signed in', () => {
  storage.saveLoginToken('t', 7);
  storage.saveTenant(501);
  storage.saveProject(1001, '滨江一期');
  storage.logout();
  expect(storage.hasChoose()).toBe(false);
  storage.saveLoginToken('t', 7);
  // The choice was stored under keys of user 7, so it is found again as soon as he signs in.
  expect(storage.hasChoose()).toBe(true);
});

it.each([
  ['the user signs out', () => storage.logout()],
  [
    'the server no longer knows him',
    () => storage.gotoLogin({ dispatch: () => undefined } as unknown as Navigation),
  ],
])('stops the messages when %s', (_, end) => {
  const stop = jest.spyOn(push, 'stop');
  storage.saveLoginToken('T', '7');
  storage.h5Source = { uri: 'https://example.com' };
  expect(stop).not.toHaveBeenCalled();
  end();
  expect(stop).toHaveBeenCalledTimes(1);
  expect(storage.h5Source).toBeNull();
  stop.mockRestore();
});

it('forgets the tenant when the enterprise portal is left', () => {
  storage.saveLoginToken('t', 7);
  storage.saveTenant(601);
  storage.savePortalType('enterprise');
  // In the portal the scope is its fixed name, and a tenant is enough for a choice although no
  // project was saved.
  expect([storage.loadProject(), storage.hasChoose()]).toEqual(['enterprise', true]);
  storage.logout();
  storage.saveLoginToken('t', 7);
  expect([storage.hasChoose(), storage.currentTenant()]).toEqual([false, {}]);
});

it('keeps the last projects, each once, newest first', () => {
  // Twelve projects go into a list of eleven, so project 1 falls out.
  for (let id = 1; id <= 12; id += 1) storage.saveProjectRecent({ id, name: `${id}` });
  // The id is text this time, yet it replaces the numeric 5 and moves it to the front, so the
  // length stays eleven.
  storage.saveProjectRecent({ id: '5', name: '5' });
  const ids = storage.getProjectRecentList()?.map(project => Number(project.id));
  expect(ids).toEqual([5, 12, 11, 10, 9, 8, 7, 6, 4, 3, 2]);
});

it('writes rights under the scope that was asked', () => {
  storage.saveProject(42, '');
  storage.setActionRights('X', ['ModifySelf'], true, 43);
  // The current project is 42, which has no rights stored, so the default is returned and those of
  // 43 do not leak in.
  expect(storage.loadAuthority('X', ['BrowseAll']).items).toEqual(['BrowseAll']);
  expect(storage.loadAuthority('X', [], 43).contains('ModifySelf')).toBe(true);
  storage.setActionRights('X', null, true, 43);
  expect(storage.loadAuthority('X', [], 43).size()).toBe(0);
});

it('lists the versions of each document kind in the order they were seen', () => {
  for (const version of [7, 8, 7]) storage.setLatestVersionId(42, version, '/model');
  expect([storage.getLatestVersionId(42, '/model'), storage.getVersionIdArrStr(42, '/model')]).toEqual([
    7,
    '[7,8]',
  ]);
  // Another base address has its own key, and nothing was stored under it.
  expect(storage.getVersionIdArrStr(42, '/drawing')).toBeUndefined();
});

it('clears the mark of a corrected bill late, and never over a newer one', () => {
  jest.useFakeTimers();
  storage.setFailState(true);
  storage.setFailState(false);
  // One millisecond short of the delay of 2000, so the mark still stands.
  jest.advanceTimersByTime(1999);
  expect(storage.getFailState()).toBe(true);
  // Cancels the pending clear; otherwise it would fire during the next 5000 milliseconds and wipe
  // the newer mark.
  storage.setFailState(true);
  jest.advanceTimersByTime(5000);
  expect(storage.getFailState()).toBe(true);
  jest.useRealTimers();
});

it('never counts unread messages below zero', () => {
  // Starting from nothing, 0 - 1 is raised to 0, and the notice count that was not mentioned is
  // stored as 0 too.
  storage.updateMessageNumberInfo({ markupCountUpdate: -1 });
  expect(storage.getMessageNumberInfo()).toEqual({ noticeCount: 0, markupCount: 0 });
});
