/*
 * Checks that the delivery search reaches the server online and gives null offline.
 */
import { storage } from '@/core/storage';
import { freshServer } from '../../server/testServer';
import { searchFacilityData } from './facilityService';

const server = freshServer('supervisor');

it('searches deliveries in network mode, and asks nothing offline', async () => {
  expect((await searchFacilityData(1001, '螺纹', 0, 20))?.data.content.length).toBeGreaterThan(0);
  // False switches to offline mode.
  storage.setOfflineState(false);
  expect(await searchFacilityData(1001, '螺纹', 0, 20)).toBeNull();
  const log: { path: string }[] = await server.control('log');
  // Two searches but one request: the offline one never left the device.
  expect(log.filter(({ path }) => path.includes('fuzzyMatchResults'))).toHaveLength(1);
});
