/*
 * Checks the offline tables against a real test database: how rows are kept apart by user, tenant
 * and project, how transactions, filters and paging behave, and how sync entries are keyed and
 * ordered. Each test starts on an emptied device with the default project entered, so none relies
 * on rows of another. Tests that switch user or project do so through enterProject and build a new
 * TableDao to see the new place.
 */
import { storage } from '@/core/storage';
import { BackupTable } from './BackupTable';
import { DbSchema } from './DbSchema';
import { SYNC_FAILED, SYNC_WAITING, SyncRecordTable } from './SyncRecordTable';
import { TableDao } from './TableDao';
import { enterProject, freshProject } from './testDevice';

const qualityTable = () => new TableDao(DbSchema.getQualityName());

freshProject();

it('names tables after user, tenant and project', () => {
  expect(DbSchema.getQualityName()).toBe('qualityuser1100142');
});

// In the first case the joined ids read the same as the default ones: user1, 100 and 142 give
// "user1100142", just as user1, 1001 and 42 do. The name alone can't separate these rows. The last
// case puts characters into the user name that have a meaning in SQL.
it.each([
  ['joined ids that are equal', 'user1', 100, 142],
  ['another user', 'user2', 1001, 42],
  ['a name with quotes and dashes', `o'neil"--.x`, 1001, 42],
])('keeps the rows of %s apart', async (_, username, tenantId, projectId) => {
  await qualityTable().insert('501', 'mine');
  storage.saveLoginToken('', username);
  enterProject({ username, tenantId, projectId });
  expect(await qualityTable().isHasRecords()).toBe(false);
  await qualityTable().insert('501', 'theirs');
  // Back to the first user, whose row under the same key 501 must not have been overwritten by
  // "theirs".
  storage.saveLoginToken('');
  enterProject();
  expect((await qualityTable().queryRow('501'))?.value).toBe('mine');
});

it('finds the rows of a user whose name the server has corrected', async () => {
  await qualityTable().insert('501', 'mine');
  // Only the user info changes here; unlike in the test above, saveLoginToken isn't called with
  // the new name, and the rows must stay reachable.
  enterProject({ username: 'user-1' });
  expect((await qualityTable().queryRow('501'))?.value).toBe('mine');
});

it('lets work that began before a project switch end in its own tables', async () => {
  // Built before the switch, this object must go on writing to the table of project 42 when
  // project 43 is current.
  const begun = qualityTable();
  enterProject({ projectId: 43 });
  await begun.insert('7', 'late');
  expect(await qualityTable().queryRow('7')).toBeNull();
  enterProject();
  expect((await qualityTable().queryRow('7'))?.value).toBe('late');
});

it('undoes all of a failed transaction and nothing that ran beside it', async () => {
  const table = qualityTable();
  const failing = DbSchema.getRealm().transaction(async db => {
    await new TableDao(table.tableName, db).insert('inside', '1');
    throw new Error('no space');
  });
  // Started without waiting for the failing transaction, so that both are under way together; the
  // rollback must take "inside" and leave "beside".
  const beside = table.insert('beside', '2');
  await expect(failing).rejects.toThrow('no space');
  await beside;
  expect(await table.queryRow('inside')).toBeNull();
  expect(await table.queryRow('beside')).not.toBeNull();
});

it('reads a page of the filtered and ordered rows', async () => {
  const table = qualityTable();
  await table.deleteAll();
  for (let index = 0; index < 25; index += 1) {
    await table.updateData({
      key: `${index}`,
      value: `${index}`,
      qcState: index % 5 ? 'a' : 'b',
      updateTime: 100 + index,
    });
  }
  // Pages count from 0. Without the multiples of 5 the descending keys run 24, 23, 22, 21, 19, 18,
  // so page 1 of size 3 skips the first three and begins at 21.
  const rows = await table.queryRows({
    where: 'qcState = ?',
    args: ['a'],
    order: 'updateTime DESC',
    paging: { page: 1, size: 3 },
  });
  expect(rows.map(row => row.key)).toEqual(['21', '19', '18']);
  // The argument has to be compared as plain text. As a part of the SQL its OR would match every
  // row.
  expect(await table.getCount({ where: 'qcState = ?', args: ["a' OR 1=1 --"] })).toBe(0);
});

it('keeps one sync entry for each record, and records of two kinds with one id apart', async () => {
  const table = new SyncRecordTable();
  await table.addOrUpdateRecord({ id: 9001, type: 'quality', title: 'ZJ-1' });
  await table.addOrUpdateRecord({ id: 9001, type: 'Security', title: 'AQ-1' });
  // Same id and type as the first call, so it must change that entry and not add a third.
  await table.addOrUpdateRecord({ id: 9001, type: 'quality', title: 'ZJ-1', qcState: 'x' });
  const waiting = await table.getRecordsByState(SYNC_WAITING);
  expect(waiting.map(({ title }) => title).sort()).toEqual(['AQ-1', 'ZJ-1']);
  await table.updateRecordFailure({ id: 9001, type: 'quality' });
  expect((await table.getRecordsByState(SYNC_FAILED))[0].errMsg).toBe('同步失败');
});

it('gives each change of a record a revision of its own, also after its entry was deleted', async () => {
  const table = new SyncRecordTable();
  const record = { id: 7, type: 'quality' } as const;
  const revisions = new Set<unknown>();
  for (let change = 0; change < 4; change += 1) {
    // Deleted after two changes: the third must not start again with a revision that was already
    // given out.
    if (change === 2) await table.deleteRecord(record);
    await table.addOrUpdateRecord(record);
    revisions.add((await table.getRecord(record))?.revision);
  }
  expect(revisions.size).toBe(4);
});

it('keeps the order in which work was done when the clock is put back between two starts', async () => {
  const table = new SyncRecordTable();
  await table.addOrUpdateRecord({ id: 1, type: 'quality' });
  await table.addOrUpdateRecord({ id: 2, type: 'quality' });
  // A fixed time one day back, in milliseconds.
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() - 86_400_000);
  // Loads the module afresh, so whatever it held in memory is gone, as after a restart. The open
  // database and the table name are handed over to make the new copy write beside the first two
  // records.
  await jest.isolateModulesAsync(async () => {
    const restarted: typeof import('./SyncRecordTable') = require('./SyncRecordTable');
    await new restarted.SyncRecordTable(table.db, table.tableName).addOrUpdateRecord({
      id: 3,
      type: 'quality',
    });
  });
  clock.mockRestore();
  const waiting = await table.getRecordsByState(SYNC_WAITING);
  expect(waiting.map(({ id }) => id)).toEqual([1, 2, 3]);
  const revisions = waiting.map(({ revision }) => revision);
  // The default sort compares as text, so the revisions must also ascend as text.
  expect(revisions).toEqual([...revisions].sort());
});

it('answers the detail of the stored copy of a bill', async () => {
  const backup = new BackupTable('quality');
  expect(await backup.getDetailObj('501')).toBeNull();
  await backup.saveCopy({ key: '501', value: JSON.stringify({ detail: { data: 1 } }) });
  expect(await backup.getDetailObj('501')).toEqual({ data: 1 });
});
