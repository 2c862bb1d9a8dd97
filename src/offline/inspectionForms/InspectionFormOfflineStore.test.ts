/*
 * Takes inspection forms through their life on the device against the real tables: made, checked,
 * batched, then answered, refused or deleted. Each step changes a form's row and its entry in the
 * sync list, and the tests read both back. A batch has to be built before an answer is marked as
 * sent, because it holds the revision that tells whether something newer still waits. The download
 * tests rely on the same state: a waiting form is not overwritten.
 */
import type { Id } from '@/core/billTypes';
import type { InspectionForm, ProcedureTemplate } from '@/core/inspectionFormTypes';
import { DbSchema } from '../DbSchema';
import {
  SYNC_DONE,
  SYNC_FAILED,
  SYNC_WAITING,
  SyncRecordTable,
  type SyncTaskRecord,
} from '../SyncRecordTable';
import { TableDao } from '../TableDao';
import { freshProject } from '../testDevice';
import { InspectionFormCache } from './InspectionFormCache';
import { InspectionFormOfflineStore } from './InspectionFormOfflineStore';

const PROJECT = 42;
const PLACE = { segmentId: 5, segmentName: '五标段', building: '1#楼', position: '卫生间' };
const TEMPLATES: ProcedureTemplate[] = [
  {
    id: 1,
    name: '基层',
    orderNum: 1,
    procedureItems: [
      { id: 11, name: '平整' },
      { id: 12, name: '干燥' },
    ],
  },
  { id: 2, name: '涂料', orderNum: 2, procedureItems: [{ id: 21, name: '厚度' }] },
];

/**
 * A new store for each call, so nothing can pass from one step to the next except through what is
 * stored.
 */
const store = () => new InspectionFormOfflineStore();
/**
 * The cast hides that there may be no entry; several tests expect null here.
 */
const entryOf = async (id: Id) =>
  (await new SyncRecordTable().getRecord({ id, type: 'inspectionForm' })) as SyncTaskRecord;

/**
 * The procedure comes from the tens of the item's number: 12 belongs to procedure 1, 21 to
 * procedure 2. New templates have to keep to this numbering.
 */
const check = (id: Id, itemId: number, checkDate: number | string = '2020-03-05') =>
  store().submitInspectionFormRecords(id, {
    procedureId: Math.floor(itemId / 10),
    procedureName: '',
    checkedProcedureItems: [{ itemId, itemName: '' }],
    description: '合格',
    checkDate,
    checkUsers: [{ userId: 55, userName: '监理甲', phone: '1' }],
  });

/** With one check that the server knows. */
const serverForm = (changes: Partial<InspectionForm> = {}): InspectionForm => ({
  ...PLACE,
  id: 9001,
  state: 'doing',
  nextCheckingProcedureId: 1,
  procedures: TEMPLATES.map(({ id, name, orderNum }) => ({
    procedureId: id,
    procedureName: name,
    orderNum,
    state: id === 1 ? 'doing' : 'todo',
    records:
      id === 1
        ? [
            {
              id: 77,
              procedureId: 1,
              procedureName: name,
              checkedProcedureItems: [{ itemId: 11, itemName: '平整' }],
              checkDate: 1,
              checkUsers: [],
            },
          ]
        : // As some servers say it.
          (null as never),
  })),
  ...changes,
});

freshProject();
// Without these templates a new form is refused, as the test that empties the cache shows.
beforeEach(() => new InspectionFormCache().saveInspectionFormProcedureItems(PROJECT, TEMPLATES));

it('keeps lists under the keys of rows that are already stored', async () => {
  await new InspectionFormCache().saveMaximumSegments(123, []);
  const prefix = 'KEY_TAG_INSPECTIONFORM_MODEL_HISTORY_';
  const table = new TableDao(DbSchema.getCommonName());
  // The prefix stands twice because the key is built from two parts, each putting it in front of
  // what was there: first prefix_123, then prefix, prefix_123 and _maximumSegments. Another key
  // would leave rows already stored on devices unread.
  expect(await table.queryRow(`${prefix}${prefix}_123_maximumSegments`)).not.toBeNull();
});

describe('a form made offline', () => {
  it.each([
    ['the same place', {}, true],
    ['another segment', { segmentId: 6 }, false],
    ['another position', { position: '厨房' }, false],
  ])('beside one of %s', async (_name, changes, isRefused) => {
    await store().addInspectionForm(PLACE);
    // Not awaited yet, since the row decides whether a rejection or a success is expected.
    const second = store().addInspectionForm({ ...PLACE, ...changes });
    if (isRefused) {
      await expect(second).rejects.toMatchObject({
        code: 'BUSINESS_EXCEPTION',
        message: '同一标段的同一单体和部位的表单已存在！',
      });
    } else await second;
    expect(await store().getCount()).toBe(isRefused ? 1 : 2);
  });

  it('can be written again under its own place, and deleted without a trace', async () => {
    const { id } = (await store().addInspectionForm(PLACE)) as { id: Id };
    // The form must not count as its own duplicate when its place is written again.
    await store().editInspectionForm(id, { building: '1#楼', position: '卫生间' });
    // No batch was built for this form, so the server can't know it, and both its row and its
    // entry may go.
    await store().deleteInspectionForm(id);
    expect([await store().getCount(), await entryOf(id)]).toEqual([0, null]);
  });

  it('is refused before the procedures were downloaded', async () => {
    await new InspectionFormCache().deleteAll();
    await expect(store().addInspectionForm(PLACE)).rejects.toMatchObject({ type: 'check_no_cached' });
    expect(await entryOf('x')).toBeNull();
  });

  it('is checked, closed and sent as one batch, whatever restarts come between', async () => {
    // Closes the database, so the next call has to work from what was written.
    const restart = () => DbSchema.close();
    const { id } = (await store().addInspectionForm(PLACE)) as { id: Id };
    expect(String(id)).toMatch(/^_\d+$/);
    expect(await entryOf(id)).toMatchObject({ title: '1#楼_卫生间', segmentId: 5, state: SYNC_WAITING });
    restart();
    // The dates are out of order on purpose: the first procedure is complete with the check of 5
    // March, yet its completion date has to be the later 7 March.
    await check(id, 11, '2020-03-07');
    restart();
    await check(id, 12, '2020-03-05');
    restart();
    const last = await check(id, 21, new Date(2020, 2, 6).toJSON());
    expect(last).toEqual({ id, inspectionFormIsClosed: true });
    restart();
    // Months count from zero, so 2 is March. A plain date such as 2020-03-07 has to become
    // midnight of local time, where the Date constructor alone would read it as UTC.
    expect(await store().getInspectionFormDetail(id)).toMatchObject({
      state: 'done',
      completionDate: new Date(2020, 2, 6).getTime(),
      procedures: [{ completionDate: new Date(2020, 2, 7).getTime() }, {}],
    });
    const { batch } = (await store().getSubmitInfoById(id)) ?? {};
    // The server can't know the id made here, so it gets null, together with the templates from
    // which the form was made.
    expect(batch).toMatchObject({ ...PLACE, id: null, state: 'done', initProcedures: TEMPLATES });
    // None of these checks follows one that has an id on the server.
    expect(batch?.records.map(record => record.lastRecordId)).toEqual([null, null, null]);
    // The phone number given with the check must not be in what is sent; an exact comparison would
    // show it.
    expect(batch?.records[0]).toEqual({
      lastRecordId: null,
      recordId: null,
      procedureId: 1,
      procedureName: '',
      checkedProcedureItems: [{ itemId: 11, itemName: '' }],
      description: '合格',
      checkDate: new Date(2020, 2, 7).getTime(),
      checkUsers: [{ userId: 55, userName: '监理甲' }],
    });
  });
});

describe('a form of the server', () => {
  beforeEach(() => store().saveDownloaded(serverForm()));

  it('sends only the checks made here, each after the one before it', async () => {
    // 77 is the server's own check. Once a check is made here, the newest one has no server id
    // yet, so the next follows null.
    expect((await store().getInspectionFormCurrentProcedure(9001)).lastRecordId).toBe(77);
    await check(9001, 11);
    expect((await store().getInspectionFormCurrentProcedure(9001)).lastRecordId).toBeNull();
    await check(9001, 12);
    const { batch } = (await store().getSubmitInfoById(9001)) ?? {};
    expect(batch).toMatchObject({ id: 9001, records: [{ lastRecordId: 77 }, { lastRecordId: null }] });
    expect(batch).not.toHaveProperty('initProcedures');
  });

  it('is replaced by a download unless something of it waits or was refused', async () => {
    const download = () => store().saveDownloaded(serverForm({ building: '2#楼' }), true);
    const building = async () => (await store().getInspectionFormDetail(9001))?.building;
    // From here the form waits, so a download changes neither its row nor its entry.
    await check(9001, 12);
    await download();
    expect([await building(), (await entryOf(9001)).state]).toEqual(['1#楼', SYNC_WAITING]);
    // A refusal drops the batch but leaves the row waiting, so the next download still can't
    // replace it.
    await store().markRefused(await entryOf(9001), '工序不存在');
    await download();
    expect([await building(), (await entryOf(9001)).state]).toEqual(['1#楼', SYNC_FAILED]);
    // Builds a new batch with the entry's present revision. Without it the answer would find no
    // matching revision, and the form would go on waiting.
    await store().getSubmitInfoById(9001);
    await store().markSent(await entryOf(9001));
    await download();
    expect([await building(), (await entryOf(9001)).state]).toEqual(['2#楼', SYNC_DONE]);
  });

  it('is hidden once it is deleted, which frees its place', async () => {
    await store().deleteInspectionForm(9001);
    expect(await store().getInspectionForms(5)).toEqual([]);
    expect(await entryOf(9001)).toMatchObject({ segmentId: 'delete', state: SYNC_WAITING });
    await expect(check(9001, 12)).rejects.toMatchObject({ type: 'check_no_cached' });
    await store().saveDownloaded(serverForm({ id: 9002 }));
    await store().deleteInspectionForm(9002);
    // The entry names the segment "delete", so the answer removes the row itself. The one row left
    // is 9002, whose deletion has not been sent.
    await store().markSent(await entryOf(9001));
    expect(await store().getCount()).toBe(1);
  });

  it('changes together with its entry in the sync list, or not at all', async () => {
    const update = jest.spyOn(TableDao.prototype, 'updateData');
    // The first write is really done and the second fails, so there is something to roll back. It
    // needs a function with its own "this" to write through the table of the running transaction.
    update.mockImplementationOnce(function (this: TableDao, row) {
      return this.db.updateData(this.tableName, row);
    });
    update.mockRejectedValueOnce(new Error('no space'));
    await expect(check(9001, 12)).rejects.toThrow('no space');
    update.mockRestore();
    expect(await entryOf(9001)).toBeNull();
    // Null shows that the row was not left waiting either.
    expect(await store().getSubmitInfoById(9001)).toBeNull();
  });
});

describe('while a form is being sent', () => {
  it('a later check waits for the next time, then under the id of the server', async () => {
    const { id } = (await store().addInspectionForm(PLACE)) as { id: Id };
    await check(id, 11);
    // Read before the later check, as a sender would hold it while its request is under way.
    const sent = await entryOf(id);
    const first = await store().getSubmitInfoById(id);
    // This check comes after the batch noted its revision, so the answer will find a newer one and
    // keep the form waiting.
    await check(id, 12);
    // The answer was lost: what the server may have taken goes out again unchanged.
    expect(await store().getSubmitInfoById(id)).toEqual(first);
    await store().markSent(sent, { id: 9001 });

    expect(await entryOf(id)).toBeNull();
    expect(await entryOf(9001)).toMatchObject({ state: SYNC_WAITING });
    // The id comes back as text because it is read from the row's key. The row is found by the
    // local id kept inside its value.
    expect(await store().findServerId(id)).toBe('9001');
    // A page may still use the first id; the check has to reach the same form.
    await check(id, 21);
    const next = await store().getSubmitInfoById(9001);
    expect(next?.repeatKey).not.toBe(first?.repeatKey);
    expect(next?.batch).toMatchObject({ id: 9001, state: 'done' });
    // Item 11 went out with the first batch and must not be sent twice.
    expect(next?.batch.records.map(record => record.checkedProcedureItems[0].itemId)).toEqual([12, 21]);
    await store().markSent(await entryOf(9001), { id: 9001 });
    // Nothing waits any more, so the download is stored, but the first id is carried over from the
    // row it replaces.
    await store().saveDownloaded(serverForm(), true);
    expect(await entryOf(9001)).toMatchObject({ state: SYNC_DONE, localId: id });
  });

  it('a refusal lets it be mended', async () => {
    const { id } = (await store().addInspectionForm(PLACE)) as { id: Id };
    // Builds a batch with the old position, which the refusal has to drop. Otherwise the same
    // batch would go out again and the mended position would stay behind.
    await store().getSubmitInfoById(id);
    await store().markRefused(await entryOf(id), '同一标段的同一单体和部位的表单已存在！');
    expect(await entryOf(id)).toMatchObject({
      state: SYNC_FAILED,
      errMsg: '同一标段的同一单体和部位的表单已存在！',
    });
    await store().editInspectionForm(id, { position: '厨房' });
    expect((await store().getSubmitInfoById(id))?.batch.position).toBe('厨房');
  });
});
