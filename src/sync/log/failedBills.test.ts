/*
 * Checks what can be done with a refused bill: opening the page where it can be corrected or
 * looked at, and giving the change up. Most cases take the same path: `download` stores the
 * server's bill, `review` writes a change on the device, and `fail` marks its record as refused.
 * The order matters, since `fail` needs the record that the write has left. The page tests note
 * the routes instead of navigating, while those of giving up look at the bill store and the sync
 * table afterwards.
 */
import { waitFor } from '@testing-library/react-native';
import { hasDetail, openFailedBill } from '@/bills/openFailedBill';
import type { BillListRow } from '@/core/billTypes';
import { storage } from '@/core/storage';
import {
  QC_STATE_Q_DELETE,
  QC_STATE_Q_EDIT_SUBMIT,
  QC_STATE_Q_NEW_SUBMIT,
  QC_STATE_REPAIR_EDIT_SUBMIT,
  QC_STATE_REPAIR_NEW_SUBMIT,
  QC_STATE_REVIEW_NEW_SUBMIT,
  QC_STATE_UNRECTIFIED,
} from '@/framework/constants';
import { QualityOfflineStore } from '@/offline/bills/QualityOfflineStore';
import { SYNC_FAILED, SyncRecordTable, type SyncTaskRecord } from '@/offline/SyncRecordTable';
import { getModuleAuthTargets, loadAuthoritys } from '@/services/rights';
import { freshServer } from '../../../server/testServer';
import { giveUp } from './giveUp';

const server = freshServer('supervisor');
const PROJECT = 1001;
const UNREVIEWED = 9001;
const store = () => new QualityOfflineStore();

const fail = async (id: string | number, errMsg = '质检项目已停用') => {
  const record = (await store().getSyncRecord(id)) as SyncTaskRecord;
  // The record is read again after this, so that callers get it with the refusal in it, as the log
  // would.
  await store().markRefused(record, { errMsg, showDetail: true });
  return (await store().getSyncRecord(id)) as SyncTaskRecord;
};

const download = async (changes: object = {}) => {
  const detail = await server.ask(
    'supervisor',
    'GET',
    `/quality/${PROJECT}/qualityInventory/${UNREVIEWED}/detail`,
  );
  Object.assign(detail.inspectionInfo, changes);
  await store().saveDownloaded({ detail });
};

const review = () =>
  store().createSubmitReview(
    PROJECT,
    { inspectionId: UNREVIEWED, status: 'closed', description: '合格' },
    'key',
  );

describe('the details of a failed bill open', () => {
  let pushed: unknown[];
  beforeEach(async () => {
    await loadAuthoritys(PROJECT);
    await getModuleAuthTargets(PROJECT, 'Domvale_Integration_Quality_Manage_For_Mobile');
    pushed = [];
    jest.spyOn(storage, 'pushNext').mockImplementation((_navigation, route) => void pushed.push(route));
  });
  afterEach(() => jest.restoreAllMocks());

  // Each row holds the test's name, the bill's state, changes to its list row, the refusal text
  // and the page expected. An undefined text falls back to the default of `fail`.
  const states: [string, string, object, string | undefined, string][] = [
    ['the form of a new bill', QC_STATE_Q_NEW_SUBMIT, {}, undefined, 'NewPage'],
    ['the form of a changed bill', QC_STATE_Q_EDIT_SUBMIT, {}, undefined, 'NewPage'],
    [
      'the bill when it was submitted before',
      QC_STATE_Q_EDIT_SUBMIT,
      {},
      '该单据已存在，请勿重复提交!',
      'QualityDetailPage',
    ],
    ['the bill when it was reviewed anew', QC_STATE_UNRECTIFIED, {}, '复查描述过短', 'QualityDetailPage'],
    ['the form of a review', QC_STATE_REVIEW_NEW_SUBMIT, {}, undefined, 'NewReviewPage'],
    [
      'the bill when others review it',
      QC_STATE_REVIEW_NEW_SUBMIT,
      { creatorId: 504 },
      undefined,
      'QualityDetailPage',
    ],
    ['the bill when others rectify it', QC_STATE_REPAIR_EDIT_SUBMIT, {}, undefined, 'QualityDetailPage'],
    ['the bill that was to be deleted', QC_STATE_Q_DELETE, {}, undefined, 'QualityDetailPage'],
  ];
  it.each(states)('%s', async (_name, qcState, changes, errMsg, page) => {
    await download();
    await review();
    // The row is made up, so a state can be tested without taking the step that leads to it.
    // `changes` come last to win: creator 504 in place of 501 makes the review a matter for
    // others, and the detail page opens instead of the form.
    const row: BillListRow = { id: UNREVIEWED, qcState, creatorId: 501, responsibleUserId: 502, ...changes };
    jest.spyOn(QualityOfflineStore.prototype, 'getListItemById').mockResolvedValue(row);
    // A given text also marks the record as redone; without one `isRedone` is false, and the fail
    // state and item are expected to be set.
    await openFailedBill({ ...(await fail(UNREVIEWED, errMsg)), isRedone: !!errMsg });
    // Where nothing is left to correct the server's bill shows.
    const corrected = errMsg ? [undefined, undefined] : [true, UNREVIEWED];
    expect([pushed, storage.getFailState(), storage.getFailItem()?.id]).toEqual([[page], ...corrected]);
  });
});

it.each([
  ['can be corrected', '整改描述过短', true],
  ['of a bill that is gone has nothing to open', '单据不存在或已被删除', false],
])('a refused rectification %s', (_name, errMsg, isOpen) => {
  // State and flags are the same for both rows, so the refusal text alone makes the difference.
  // With `showDetail` false, the way in has to come from the rule for rectifications.
  const told = { errMsg, showDetail: false, showSubmit: true };
  const record: SyncTaskRecord = { id: 9002, type: 'quality', qcState: QC_STATE_REPAIR_NEW_SUBMIT, ...told };
  expect(hasDetail(record)).toBe(isOpen);
});

describe('giving up', () => {
  it('leaves a bill as it was downloaded', async () => {
    await download();
    await review();
    await giveUp(await fail(UNREVIEWED));
    expect((await store().getListItemById(UNREVIEWED))?.qcState).toBe('unreviewed');
    expect(await new SyncRecordTable().getRecordsByState(SYNC_FAILED)).toEqual([]);
  });

  it('shows what was done elsewhere since', async () => {
    await download();
    await review();
    const refused = await fail(UNREVIEWED);
    // The bill moves on at the server while the refused change still lies on the device.
    const done = { inspectionId: UNREVIEWED, rectificationId: 9001001, status: 'closed' };
    await server.ask('supervisor', 'POST', `/quality/${PROJECT}/qualityReviews/commit`, done);
    await giveUp(refused);
    // `giveUp` returns without waiting for the renewed copy, so an immediate check could still
    // find the old state.
    await waitFor(async () => expect((await store().getListItemById(UNREVIEWED))?.qcState).toBe('reviewed'));
  });

  // Two reasons to remove a bill instead of restoring it: it has only a local id, or the refusal
  // says that the server's bill is gone. `write` returns the id under which the record is then
  // found.
  it.each([
    [
      'made here',
      async () => (await store().createSaveInspection(PROJECT, 'inspection', {}, 'key')).data.id,
      undefined,
    ],
    [
      'that the server no longer has',
      async () => {
        await download();
        await store().createDeleteInspection(PROJECT, 'inspection', UNREVIEWED);
        return UNREVIEWED;
      },
      '单据已删除',
    ],
  ])('removes a bill %s', async (_name, write, errMsg) => {
    const id = await write();
    await giveUp(await fail(id, errMsg));
    expect([await store().exist(id), await new SyncRecordTable().getAllRecords()]).toEqual([false, []]);
  });
});
