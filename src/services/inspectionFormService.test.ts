/*
 * Takes inspection forms through checks, edits and deletion against a test server and the device's
 * own stores, in network mode and offline. storage.setOfflineState(false) starts offline work and
 * true ends it. What is written offline leaves an entry in the sync table, which goes out with
 * syncList or with a further check of the same form in network mode. The cases then compare what
 * the service answers, what the entry says, and what another user reads from the server past the
 * service.
 */
import type { Id } from '@/core/billTypes';
import { features } from '@/core/features';
import type { InspectionForm } from '@/core/inspectionFormTypes';
import { storage } from '@/core/storage';
import { InspectionFormCache } from '@/offline/inspectionForms/InspectionFormCache';
import { InspectionFormOfflineStore } from '@/offline/inspectionForms/InspectionFormOfflineStore';
import { SYNC_DONE, SYNC_FAILED, SyncRecordTable, type SyncTaskRecord } from '@/offline/SyncRecordTable';
import { freshServer } from '../../server/testServer';
import * as forms from './inspectionFormService';
import { OfflineSyncManager } from './replay/OfflineSyncManager';
import { InspectionForm_Check } from './rights';

const server = freshServer('supervisor');
/**
 * The paths given to server.ask spell this number out, so both have to change together.
 */
const PROJECT = 1001;
/**
 * The position is the mark by which later cases pick the new form out of the server's list; a
 * second form at 屋面 in that list would break their expected rows.
 */
const OTHER_PLACE = { segmentId: 1, building: '1#楼', position: '屋面' };

/**
 * The procedures have to be fetched before the switch: afterwards the same call reads the cache
 * that this function is about to fill.
 */
const goOffline = async () => {
  const { data } = await forms.getInspectionFormProcedureItems(PROJECT);
  await new InspectionFormCache().saveInspectionFormProcedureItems(PROJECT, data ?? []);
  storage.setOfflineState(false);
};
const entryOf = (id: Id) => new SyncRecordTable().getRecord({ id, type: 'inspectionForm' });
const requests = async (): Promise<{ method: string; path: string }[]> => server.control('log');

/**
 * Checks whatever procedure the form has reached, with all items of it, and hands lastRecordId
 * back as it was read. In offline work the service passes repeatKey to the store only if
 * isRepeated is true.
 */
const checkNext = async (id: Id, repeatKey: string, isRepeated = false) => {
  const { data } = await forms.getInspectionFormCurrentProcedure(PROJECT, id);
  const { procedureId, procedureName, procedureItems, lastRecordId } = data;
  return forms.submitInspectionFormRecords(
    PROJECT,
    id,
    {
      procedureId,
      procedureName,
      checkedProcedureItems: procedureItems,
      description: '合格',
      checkDate: '2024-03-05',
      checkUsers: [{ userId: 501, userName: '监理甲' }],
      lastRecordId,
    },
    repeatKey,
    isRepeated,
  );
};

it.each(['online', 'offline'])('takes a form through all its procedures %s', async mode => {
  if (mode === 'offline') await goOffline();
  const { data } = await forms.addInspectionForm(PROJECT, OTHER_PLACE, 'new');
  const id = data.id as Id;
  const closed = [];
  // One after the other, because each check starts from the procedure that the one before has
  // moved the form on to. Only the fourth closes the form.
  for (const step of [1, 2, 3, 4])
    closed.push((await checkNext(id, `check ${step}`)).data.inspectionFormIsClosed);
  expect(closed).toEqual([false, false, false, true]);
  const form = (await forms.getInspectionFormDetail(PROJECT, id)).data;
  // Months count from 0, so 2 is March: local midnight of the checkDate 2024-03-05 that checkNext
  // sends.
  const midnight = new Date(2024, 2, 5).getTime();
  expect(form).toMatchObject({ ...OTHER_PLACE, state: 'done', completionDate: midnight });
  const listed = (await forms.getInspectionForms(PROJECT, 1)).data ?? [];
  expect(listed.at(-1)).toMatchObject({ id, state: 'done' });
});

it('answers what was not downloaded with nothing, and asks nobody', async () => {
  storage.setOfflineState(false);
  const before = (await requests()).length;
  const answers = [
    await forms.getInspectionFormProcedureItems(PROJECT),
    await forms.getInspectionFormDetail(PROJECT, 9001),
  ];
  // Null stands for "not on this device", and the unchanged length of the log shows that no
  // request was tried instead.
  expect(answers).toEqual([{ data: null }, { data: null }]);
  expect((await requests()).length).toBe(before);
});

it('knows which forms can go on without the server', async () => {
  // Without an id the question is whether a new form can be made, which takes the procedures
  // alone; 9003 needs its own copy as well.
  const answers = () => Promise.all([undefined, 9003].map(id => forms.isKeptForOffline(PROJECT, id)));
  expect(await answers()).toEqual([false, false]);
  await goOffline();
  expect(await answers()).toEqual([true, false]);
  // Back to network mode, since offline the detail of 9003 would be looked for in the very store
  // that lacks it.
  storage.setOfflineState(true);
  const { data } = await forms.getInspectionFormDetail(PROJECT, 9003);
  await new InspectionFormOfflineStore().saveDownloaded(data as InspectionForm);
  expect(await answers()).toEqual([true, true]);
});

it('keeps an unsent check when the form is edited online, and its copy when that fails', async () => {
  const { data } = await forms.getInspectionFormDetail(PROJECT, 9003);
  const store = new InspectionFormOfflineStore();
  if (data) await store.saveDownloaded(data);
  await goOffline();
  await checkNext(9003, 'unsent');
  // A refused entry with a server id no longer counts as waiting here, so reading the form asks
  // the server again, while the check itself must stay in the store.
  await store.markRefused((await entryOf(9003)) as SyncTaskRecord, '工序不存在');
  storage.setOfflineState(true);

  const place = { building: '1#楼', position: '集水坑' };
  // Only the first PUT fails. The edit after it succeeds, so the check has to survive both
  // outcomes.
  await server.control('faults', { method: 'PUT', path: '/vk-business', status: 500, times: 1 });
  await expect(forms.editInspectionForm(PROJECT, 9003, place)).rejects.toThrow();
  await forms.editInspectionForm(PROJECT, 9003, place);
  // The edit starts its own reread without waiting for it. This one takes its turn behind that, so
  // once it is done the copy has settled.
  await forms.rereadInspectionForm(PROJECT, 9003);
  expect(await entryOf(9003)).toMatchObject({ state: SYNC_FAILED });
  expect((await store.getSubmitInfoById(9003))?.batch.records).toHaveLength(1);
});

it('renews the copy on the phone after a change online, and drops it with the form', async () => {
  await forms.editInspectionForm(PROJECT, 9003, { position: '集水坑' });
  // Waits for the renewed copy, which the edit leaves to the background. No copy was saved
  // beforehand: the reread creates it, with an entry that is already done.
  await forms.rereadInspectionForm(PROJECT, 9003);
  const store = new InspectionFormOfflineStore();
  expect((await store.getInspectionFormDetail(9003))?.position).toBe('集水坑');
  expect(await entryOf(9003)).toMatchObject({ state: SYNC_DONE, title: '1#楼_集水坑' });
  await forms.deleteInspectionForm(PROJECT, 9003);
  expect([await store.getInspectionFormDetail(9003), await entryOf(9003)]).toEqual([null, null]);
});

it('sends a form made offline with its first check in network mode, and goes on under its old id', async () => {
  await goOffline();
  const id = (await forms.addInspectionForm(PROJECT, OTHER_PLACE, 'new')).data.id as Id;
  storage.setOfflineState(true);
  // The server does not know this id yet, so the check is written to the store first; the service
  // then sends the form and the check together, and the entry is gone.
  await checkNext(id, 'here');
  expect(await entryOf(id)).toBeNull();
  // The local id is translated to the one the server gave, and the edit goes straight there.
  await forms.editInspectionForm(PROJECT, id, { position: '集水坑' });
  const all = await server.ask('owner', 'GET', '/vk-business/1001/inspectionForms?segmentId=1');
  // Both positions are let through, so that a second copy of the form under its old place would
  // show up as an extra row.
  const made = all.filter(({ position }: InspectionForm) => ['屋面', '集水坑'].includes(position));
  expect(made).toMatchObject([
    { position: '集水坑', procedures: [{ records: [{ description: '合格' }] }, {}, {}, {}] },
  ]);
});

it('does not bring back the old place of a form with a check that waits', async () => {
  const { data } = await forms.getInspectionFormDetail(PROJECT, 9003);
  if (data) await new InspectionFormOfflineStore().saveDownloaded(data);
  await goOffline();
  await checkNext(9003, 'unsent');
  storage.setOfflineState(true);
  // An edit does not wait for the check: it goes to the server at once, and the store is told of
  // the new place so that the waiting entry does not carry the old one.
  await forms.editInspectionForm(PROJECT, 9003, { position: '集水坑' });
  await new OfflineSyncManager().syncList();
  expect(await entryOf(9003)).toMatchObject({ state: SYNC_DONE, title: '1#楼_集水坑' });
});

it('lists a form with a check that waits as this device has it, and goes on from there', async () => {
  const { data } = await forms.getInspectionFormDetail(PROJECT, 9003);
  if (data) await new InspectionFormOfflineStore().saveDownloaded(data);
  await goOffline();
  await checkNext(9003, 'first');
  await forms.addInspectionForm(PROJECT, OTHER_PLACE, 'new');
  storage.setOfflineState(true);
  // The first two rows are other forms. Form 9003 keeps its place in the server's list, and the
  // form made here is added behind it.
  const listNew = async () => (await forms.listInspectionForms(PROJECT, 1)).data?.slice(2);
  const [checked, made] = (await listNew()) ?? [];
  expect([checked, made]).toMatchObject([
    { id: 9003, state: 'doing', isUnsent: true },
    { ...OTHER_PLACE, isUnsent: true },
  ]);

  // The server still stands before the first check, so the next procedure has to come from the
  // device.
  const next = (await forms.getInspectionFormCurrentProcedure(PROJECT, 9003)).data;
  expect(next.procedureId).toBe(checked.nextCheckingProcedureId);
  // This sends both checks of 9003 by itself; syncList is then needed for the new form.
  await checkNext(9003, 'second');
  await new OfflineSyncManager().syncList();
  const { procedures } = await server.ask('owner', 'GET', '/vk-business/1001/inspectionForms/9003');
  // One record in each of the first two procedures: neither check was lost or sent twice.
  expect(procedures.map(({ records }: { records?: object[] }) => records?.length ?? 0)).toEqual([1, 1, 0, 0]);
  expect((await listNew())?.map(({ isUnsent }) => isUnsent)).toEqual([undefined, undefined]);
});

it('tells of a refused check in the list and on its own page, so that it is not written twice', async () => {
  const { data } = await forms.getInspectionFormDetail(PROJECT, 9003);
  if (data) await new InspectionFormOfflineStore().saveDownloaded(data);
  await goOffline();
  await checkNext(9003, 'refused');
  storage.setOfflineState(true);
  // Without a limit on times the refusal holds for every POST, so the check ends as refused and
  // not as waiting.
  await server.control('faults', { method: 'POST', path: '/vk-business', status: 400 });
  await new OfflineSyncManager().syncList();
  const listed = (await forms.listInspectionForms(PROJECT, 1)).data?.find(({ id }) => id === 9003);
  const { data: shown } = await forms.getInspectionFormDetail(PROJECT, 9003);
  expect([listed, shown]).toMatchObject([{ isRefused: true }, { isRefused: true }]);
});

/** He may change forms, and so what waits of one can have a new name with it. */
const mayChangeForms = () => {
  jest.spyOn(features, 'hasInpsectionFormsModule').mockReturnValue(true);
  storage.setActionRights(InspectionForm_Check, ['ModifyAll']);
};
// The mocked feature would otherwise stay switched on for the cases that follow.
afterEach(() => jest.restoreAllMocks());

/**
 * Call it in network mode: offline the detail comes from the same store that it is saved to.
 */
const copy = async (id: Id) => {
  const { data } = await forms.getInspectionFormDetail(PROJECT, id);
  if (data) await new InspectionFormOfflineStore().saveDownloaded(data);
};

it('leaves the name that a colleague has given to a form alone when only a check was made offline', async () => {
  mayChangeForms();
  await copy(9003);
  await goOffline();
  await checkNext(9003, 'check');
  // The colleague renames the form after the copy was taken, so the device holds the old position
  // when it syncs.
  await server.ask('owner', 'PUT', '/vk-business/1001/inspectionForms/9003', { position: '集水坑' });
  storage.setOfflineState(true);
  await new OfflineSyncManager().syncList();
  const form = (await forms.getInspectionFormDetail(PROJECT, 9003)).data;
  expect(form).toMatchObject({ position: '集水坑', procedures: [{ state: 'done' }, {}, {}, {}] });
});

// Three kinds of server, each with the lost request either stored or not. The outcome has to be
// the same in all six.
it.each([
  [{}, true],
  [{}, false],
  [{ ignoresRepeatKeys: true }, true],
  [{ ignoresRepeatKeys: true }, false],
  [{ isPlain: true }, true],
  [{ isPlain: true }, false],
])('goes on offline with what nobody has answered (server: %j, arrived: %s)', async (kind, afterStore) => {
  mayChangeForms();
  await server.control('settings', kind);
  await copy(9003);
  // Drops the answer to the next POST; afterStore decides whether the server has done the work by
  // then.
  const lose = () =>
    server.control('faults', { method: 'POST', path: '/vk-business', drop: true, afterStore, times: 1 });
  const add = (isRepeated: boolean) =>
    forms.addInspectionForm(PROJECT, { ...OTHER_PLACE, segmentName: '一标段' }, 'new', isRepeated);
  await lose();
  await expect(add(false)).rejects.toThrow();
  await lose();
  await expect(checkNext(9003, 'check')).rejects.toThrow();

  await goOffline();
  // The same key as the lost try, marked as repeated, so that the store can tie this check to the
  // one that may have arrived.
  await checkNext(9003, 'check', true);
  await checkNext(9003, 'next');
  await forms.editInspectionForm(PROJECT, 9003, { position: '集水坑' });
  const { id } = (await add(true)).data;
  await checkNext(id as Id, 'first');
  storage.setOfflineState(true);
  await new OfflineSyncManager().syncList();

  const all = await server.ask('owner', 'GET', '/vk-business/1001/inspectionForms?segmentId=1');
  const seen = all
    .filter(({ position }: InspectionForm) => ['屋面', '集水坑'].includes(position))
    .map(({ position, procedures = [] }: InspectionForm) => [
      position,
      procedures.map(({ records = [] }) => records.length),
    ]);
  // Exactly one renamed form with two checks and one new form with one. A repeated try taken as
  // new work would add a row or raise a count.
  expect(seen).toEqual([
    ['集水坑', [1, 1, 0, 0]],
    ['屋面', [1, 0, 0, 0]],
  ]);
});

it.each([
  ['refused', { status: 400 }, '空鼓'],
  ['lost in an error of the server', { status: 500 }, '合格'],
  ['lost in an error of the server after the work', { status: 500, afterStore: true }, '合格'],
])('keeps one check of a form made here that was %s and is sent again', async (_name, how, corrected) => {
  await goOffline();
  const id = (await forms.addInspectionForm(PROJECT, OTHER_PLACE, 'new')).data.id as Id;
  const { data } = await forms.getInspectionFormCurrentProcedure(PROJECT, id);
  const { procedureId, procedureName, procedureItems } = data;
  // The description doubles as the repeat key: sending 合格 again repeats the same request, while 空鼓
  // is a new one.
  const send = (description: string) => {
    const checkedProcedureItems = procedureItems.slice(0, 1);
    const record = { procedureId, procedureName, checkedProcedureItems, description };
    const who = { checkDate: '2024-03-05', checkUsers: [{ userId: 501, userName: '监理甲' }] };
    return forms.submitInspectionFormRecords(PROJECT, id, { ...record, ...who }, description);
  };
  storage.setOfflineState(true);
  await server.control('faults', { method: 'POST', path: '/vk-business', times: 1, ...how });
  // An error of the server rejects just as a refusal does; only a missing answer would let the
  // call succeed with isUnsent.
  await expect(send('合格')).rejects.toThrow();
  await send(corrected);
  const all: InspectionForm[] = await server.ask('owner', 'GET', '/vk-business/1001/inspectionForms');
  const made = all.filter(({ position }) => position === '屋面');
  // One form with one record, holding the text sent last: the second try takes the place of the
  // first.
  expect(made).toMatchObject([{ procedures: [{ records: [{ description: corrected }] }, {}, {}, {}] }]);
});
