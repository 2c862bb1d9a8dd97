/*
 * Checks how the cache puts together answers from separately stored entries: files of several
 * versions, single elements, and people of several units. Each case fills a cache of its own for
 * project 42 and then reads from it.
 */
import { BasicDataCache } from './BasicDataCache';
import { freshProject } from './testDevice';

freshProject();

const file = (fileId: string) => ({ fileId, name: fileId, versionIndex: 1 });

it('merges the files of several versions, the given one first', async () => {
  const cache = new BasicDataCache();
  await cache.setModelList(42, 'v2', [file('a'), file('b')], '/model');
  await cache.setModelList(42, 'v1', [file('b'), file('c')], '/model');
  await cache.setModelList(42, 'v0', [file('d')], '/model');
  // File b is stored under v2 and v1 but is expected only once in the merged list.
  const versions = ['v2', 'v1', 'v0'].map(versionId => ({ versionId }));
  const merged = await cache.getAllModelList(42, versions, 'v2', '/model');
  expect(merged?.map(({ fileId }) => fileId)).toEqual(['a', 'b', 'c', 'd']);
  // The given version counts only if it is among the listed ones: v2 has files, yet only those of
  // v0 come back.
  expect(await cache.getAllModelList(42, [{ versionId: 'v0' }], 'v2', '/model')).toEqual([file('d')]);
  expect(await cache.getAllModelList(42, null, 'v9', '/model')).toBeNull();
});

it('answers elements one by one, with a gap for what was not downloaded', async () => {
  const cache = new BasicDataCache();
  for (const id of [11, 13]) await cache.updateJson(`/measurement/42/f1/p1/${id}`, { elementId: id });
  expect(await cache.getListByElementIds(42, 'f1', 'p1', [11, 12, 13])).toEqual({
    data: [{ elementId: 11 }, null, { elementId: 13 }],
  });
});

it('knows whether any unit has people', async () => {
  const cache = new BasicDataCache();
  expect(await cache.isHasPersons()).toBe(false);
  // Only the second unit gets roles, so the answer must not depend on the first unit alone.
  await cache.updateJson('/pmbasic/projects/42/supporters', {
    data: [{ coperationId: 1 }, { coperationId: 2 }],
  });
  await cache.updateJson('/pmbasic/projects/42/coperationCorps/2/coperationRoles', { data: [{ id: 1 }] });
  expect(await cache.isHasPersons()).toBe(true);
});
