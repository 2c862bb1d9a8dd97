/*
 * Checks that the photo of a step leads its files when it is missing among them, is not doubled
 * when it is there, and that absent files count as none.
 */
import type { BuildingPlanNode } from '@/api/plan';
import { readPhotos } from './BuildNodePicturePage';

const OTHERS = [{ objectId: 'a' }, { objectId: 'b' }];

it.each([
  [null, OTHERS, ['a', 'b']],
  ['b', OTHERS, ['a', 'b']],
  ['c', OTHERS, ['c', 'a', 'b']],
  ['c', null, ['c']],
  [null, undefined, []],
])('leaves out no file of a step with the photo %s and the files %j', (objectId, files, ids) => {
  const photos = readPhotos({ objectId, files } as BuildingPlanNode);
  expect(photos.map(photo => photo.objectId)).toEqual(ids);
});
