/*
 * Checks that the safety service works without a server, on the local database and the cached
 * basic data. A bill is followed from its creation through its table row and sync record to the
 * inventory list, and the other tests read cached catalogues before and after they are filled.
 */
import { storage } from '@/core/storage';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { basicDataKeys } from '@/offline/basicDataKeys';
import { DbSchema } from '@/offline/DbSchema';
import { SyncRecordTable } from '@/offline/SyncRecordTable';
import { TableDao } from '@/offline/TableDao';
import { freshProject } from '@/offline/testDevice';
import * as safety from './safetyService';

freshProject();
// False means offline, so the calls below have to use local data.
beforeEach(() => storage.setOfflineState(false));

it('keeps a bill made offline among the safety bills, under its hazard items', async () => {
  const bill = { description: '临边', lurkingPerilItems: [{ id: 7 }, { id: 9 }] };
  const { data } = await safety.createSubmitSafetyInspection(42, 'inspection', bill, 'key');
  const row = await new TableDao(DbSchema.getSecurityName()).queryRow(data.id);
  // The item ids are joined with a space after each, which lets the list below find the bill by
  // item 9 alone.
  expect(row?.qualityCheckpointId).toBe('7 9 ');
  expect(await new SyncRecordTable().getAllRecords()).toMatchObject([{ type: 'Security', title: '临边' }]);
  const { content } = (await safety.getSafetyInventoryAll(42, 0, 20, { checkpointId: 9 })).data;
  expect(content.map(({ id }) => id)).toEqual([data.id]);
});

it('finds a hazard item in the downloaded catalogue', async () => {
  expect(await safety.getSafetyLurkingPerilItem(3)).toBeNull();
  await new BasicDataCache().updateJson('/safety/safetyLurkingPerilItems', {
    data: [{ id: 3, name: '洞口' }],
  });
  // The id is given as text but stored as a number, and both must match.
  expect(await safety.getSafetyLurkingPerilItem('3')).toEqual({ id: 3, name: '洞口' });
});

it('tells companies that were never downloaded from having none', async () => {
  // Without a cached answer the call rejects; a cached empty list is a real answer and comes back
  // as such.
  await expect(safety.getSafetyInspectionCompanies(42)).rejects.toThrow('基础数据未缓存');
  await new BasicDataCache().updateJson(basicDataKeys.safetyCompanies(42), { data: [] });
  expect(await safety.getSafetyInspectionCompanies(42)).toEqual([]);
});
