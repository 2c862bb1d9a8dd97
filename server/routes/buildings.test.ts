/*
 * Checks that changes aimed at something already deleted are refused and leave the remaining data
 * as it was. Each test creates its own building over the routes, deletes a floor or the building,
 * and then sends what an outdated screen would send.
 */
import { freshServer } from '../testServer';

const server = freshServer();
const PROJECT = '/pmbasic/projects/1001';
const BUILDINGS = `${PROJECT}/buildings`;

const ask = (method: string, path: string, body?: object) => server.ask('owner', method, path, body);
const newBuilding = (): Promise<{ id: number }> => ask('POST', BUILDINGS, { code: 'L9', name: '9#楼' });
const floorsOf = (id: number): Promise<{ id: number }[]> => ask('GET', `${BUILDINGS}/${id}/floors`);

it('refuses what was meant for a floor that is gone, or for a building without floors', async () => {
  const { id } = await newBuilding();
  const counts = { totalFloorNum: 3, undergroundFloorNum: 1 };
  // Three floors with one underground are B1, F1 and F2; the first, B1, is deleted next.
  const [floor, ...others] = await ask('POST', `${BUILDINGS}/${id}/floors/batch`, counts);
  await ask('DELETE', `${BUILDINGS}/${id}/floors?ids=${floor.id}`);
  const change = { code: 'B9', name: '地下9层' };
  expect(await ask('PUT', `${BUILDINGS}/${id}/floors/${floor.id}`, change)).toEqual({
    refused: 404,
    message: '楼层不存在',
  });
  // Two floors are left, and a batch is only for a building that has none.
  expect(await ask('POST', `${BUILDINGS}/${id}/floors/batch`, counts)).toMatchObject({ refused: 400 });
  expect((await floorsOf(id)).map(known => known.id)).toEqual(
    others.map((known: { id: number }) => known.id),
  );
});

it('takes no segment of a building that is gone', async () => {
  const building = await newBuilding();
  await ask('DELETE', `${BUILDINGS}?ids=${building.id}`);
  const segment = { name: '三标段', simpleName: '三标', buildings: [building] };
  expect(await ask('POST', `${PROJECT}/segments`, segment)).toMatchObject({ refused: 400 });
  expect(await ask('PUT', `${PROJECT}/segments/1`, segment)).toMatchObject({ refused: 400 });
  // The refused POST has added nothing to the two segments.
  expect((await ask('GET', `${PROJECT}/segments`)).length).toBe(2);
});
