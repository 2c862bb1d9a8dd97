/*
 * Lays a user's draft over the newest one with withNewest, and checks row by row which fields stay
 * as the user wrote them and which come from the newest draft.
 */
import type { BillBody } from '@/core/billTypes';
import { withNewest } from './overNewest';

// After its name a row gives the user's body, the draft it began from, the newest draft and the
// expected result.
it.each<[string, BillBody, BillBody, BillBody, BillBody]>([
  [
    'nothing that only the server writes',
    { description: '渗水' },
    { description: '裂缝' },
    { description: '裂缝', remark: '加急', qcState: 'staged', committed: false, createTime: 1 },
    { description: '渗水', remark: '加急' },
  ],
  [
    'no person of one unit beside another unit',
    { constructionCompanyId: 2, responsibleUserId: 503 },
    { constructionCompanyId: 2, responsibleUserId: 502 },
    { constructionCompanyId: 3, responsibleUserId: 504 },
    { constructionCompanyId: 2, responsibleUserId: 503 },
  ],
  [
    'no element of one building beside another building',
    { buildingId: 5, elementId: 'b', segmentId: 1 },
    { buildingId: 5, segmentId: 1 },
    { buildingId: 6, elementId: 'c', segmentId: 2 },
    { buildingId: 5, elementId: 'b', segmentId: 2 },
  ],
  [
    'nothing that was cleared here',
    { description: '裂缝' },
    { description: '裂缝', elementId: 'a' },
    { description: '渗水', elementId: 'a' },
    { description: '渗水' },
  ],
])('lays over the newest draft %s', (_name, body, begin, newest, expected) => {
  // No row has photos, but withNewest answers with a list even then.
  expect(withNewest(body, begin, newest)).toEqual({ ...expected, files: [] });
});
