/*
 * Checks how search options are derived, first on hand-made stages and then against the test
 * server.
 */
import { freshServer } from '../../../../server/testServer';
import type { Stage } from '../loadStages';
import { getAllConditions, toConstructors } from './buildingRetrievalActions';

const server = freshServer('owner');

/**
 * Builds a stage from pairs of contractor code and id, with one segment for each pair.
 */
const stage = (...contractors: [code: string, id: number][]): Stage => ({
  id: 1,
  name: '一期',
  projectName: '滨江花园',
  segments: contractors.map(([contractorCode, coperationCorpId]) => ({
    id: coperationCorpId,
    name: '标段',
    contractorCode,
    contractorName: contractorCode,
    coperationCorpId,
  })),
});

it('offers each contractor once, in the order in which they first occur', () => {
  // A occurs twice with different ids: it keeps its first place but takes the later id, 3. The
  // middle stage has no segments field and must not break the walk.
  const stages = [stage(['A', 1], ['B', 2]), { ...stage(), segments: undefined }, stage(['A', 3])];
  expect(toConstructors(stages)).toEqual([
    { id: 3, newTitle: 'A' },
    { id: 2, newTitle: 'B' },
  ]);
});

it('tells entries apart that have no ids', async () => {
  await server.control('settings', { isPlain: true });
  // Entries that all lacked an id would collapse into a set of size 1.
  const { projectTypes = [] } = await getAllConditions();
  expect(new Set(projectTypes.map(({ id }) => id)).size).toBe(3);
});
