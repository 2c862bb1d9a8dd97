/*
 * Asks `loadAvailableDesignPhase` the same question at two moments against the shared test server.
 * The menus are set, the stored data cleared and a user signed in first; the list is empty until
 * `loadAuthoritys` has run for the project, and holds the offered modules afterwards.
 */
import { storage } from '@/core/storage';
import { sharedServer } from '../../server/testServer';
import { loadAvailableDesignPhase } from './designPhases';
import { loadAuthoritys } from './rights';

const server = sharedServer();

it('offers the models and drawings of the phases that the project has', async () => {
  const menu = (id: number, key: string) => ({
    id,
    parentId: 1,
    moduleCode: `Domvale_Construction_${key}_For_Mobile`,
  });
  await server.control('reset', { menus: [{ id: 1 }, menu(2, 'Model'), menu(3, 'Drawing')] });
  storage.resetData();
  await server.enter('viewer');
  expect(await loadAvailableDesignPhase()).toEqual([]);
  await loadAuthoritys(1001);
  // Compares three fields only, so the test doesn't depend on what else a module carries.
  const offered = async (tags?: string[]) =>
    (await loadAvailableDesignPhase(tags)).map(({ name, baseUrl, type }) => [name, baseUrl, type]);
  expect(await offered()).toEqual([
    ['施工图设计', '/model', 'MODEL'],
    ['施工图设计', '/drawing', 'DRAWING'],
  ]);
  expect(await offered(['DRAWING_FOR_MOBILE'])).toEqual([['施工图设计', '/drawing', 'DRAWING']]);
});
