/*
 * Sends equipment records to a test server that loses requests or answers, and checks that one
 * form makes one record and reports truthfully what the server holds. A form is imitated by a
 * function that keeps the same `Attempt` and `OwnChanges` from one send to the next, since both
 * remember what happened before. New records go through the attempt; drafts that already have a
 * server id are edited directly.
 */
import type { EquipmentRecord } from '@/api/equipment';
import { storage } from '@/core/storage';
import { Attempt } from '@/forms/Attempt';
import { OwnChanges } from '@/forms/OwnChanges';
import { equipmentDetail, equipmentList } from '@/services/equipmentService';
import { freshServer } from '../../../server/testServer';
import { toBody } from './equipmentRecord';
import { type Purpose, sendRecord } from './sendRecord';

const server = freshServer('supervisor');
const RECORD = {
  acceptanceCompanyId: 1,
  acceptanceCompanyName: '监理公司甲',
  batchCode: 'P-1',
  facilityCode: 'FJ-7',
  facilityName: '离心风机',
  approachDate: 1_700_000_000_000,
};

/** As a form does for a new record, or for a draft that was opened. */
const startForm = (begin: EquipmentRecord = {}, attempt = new Attempt()) => {
  // The content at opening is the base from which the user's own changes are told; for a new
  // record that is an empty body.
  const own = new OwnChanges(toBody(begin));
  return (record: EquipmentRecord, purpose: Purpose) => sendRecord(record, purpose, attempt, own);
};

/**
 * Counts at most 50 records, so the comparisons before and after hold only while the list stays
 * below that.
 */
const countRecords = async () => (await equipmentList(1001, '', 0, 50)).data.content.length;

// The same cases must hold whether a second try is recognised by its repeat key or has to be found
// in the list.
describe.each([{}, { ignoresRepeatKeys: true }, { isPlain: true }])('with a server of the kind %j', kind => {
  beforeEach(() => server.control('settings', kind));

  // A draft that arrived can still take the later content, so P-2 wins. Once the first try has
  // submitted the record it is closed: P-1 stays, and `hasOldContent` says that the correction is
  // missing.
  it.each<[first: Purpose, then: Purpose, batchCode: string, hasOldContent: boolean]>([
    ['save', 'save', 'P-2', false],
    ['save', 'submit', 'P-2', false],
    ['submit', 'submit', 'P-1', true],
    ['submit', 'save', 'P-1', true],
  ])(
    'makes one record when the answer to "%s" is lost and "%s" follows',
    async (first, then, batch, hasOldContent) => {
      const before = await countRecords();
      const send = startForm();
      const path = '/quality/1001/facilityAcceptance';
      // The record is stored before the 502 goes out, so the sender can't know that it has
      // arrived.
      await server.control('faults', { method: 'POST', path, afterStore: true, status: 502, times: 1 });
      await expect(send(RECORD, first)).rejects.toMatchObject({ response: { status: 502 } });
      const sent = await send({ ...RECORD, batchCode: 'P-2' }, then);
      expect(sent.hasOldContent).toBe(hasOldContent);
      expect(await countRecords()).toBe(before + 1);
      const { data } = await equipmentDetail(1001, sent.record.id ?? '');
      // A submit in either try leaves the record committed; a later save does not take that back.
      expect(data).toMatchObject({ batchCode: batch, committed: [first, then].includes('submit') });
    },
  );

  it('submits the draft of a form that has come back', async () => {
    const before = await countRecords();
    const attempt = new Attempt();
    const path = '/quality/1001/facilityAcceptance';
    await server.control('faults', { method: 'POST', path, afterStore: true, status: 502, times: 1 });
    await expect(startForm({}, attempt)(RECORD, 'save')).rejects.toThrow();
    // A new page gets a new `Attempt` but takes over the open try. Save and submit differ only in
    // `committed`, which doesn't count as new words, so the draft is submitted instead of being
    // reported as sent before.
    const { record } = await startForm({}, new Attempt(attempt.openTry))(RECORD, 'submit');
    expect([record.committed, await countRecords()]).toEqual([true, before + 1]);
  });

  it('tells why a draft that is there already can not be submitted', async () => {
    const send = startForm();
    const path = '/quality/1001/facilityAcceptance';
    await server.control('faults', { method: 'POST', path, afterStore: true, status: 502, times: 1 });
    const incomplete = { ...RECORD, facilityCode: '' };
    await expect(send(incomplete, 'save')).rejects.toThrow();
    // `Attempt` turns a refused change into a mere `false`. The reason still reaches the user
    // because `sendRecord` returns the promise of its own edit, which rejects with the 400.
    await expect(send(incomplete, 'submit')).rejects.toMatchObject({ response: { status: 400 } });
  });

  it('submits a draft that was changed since it was made', async () => {
    const send = startForm();
    const path = '/quality/1001/facilityAcceptance';
    await server.control('faults', { method: 'POST', path, afterStore: true, status: 502, times: 1 });
    await expect(send(RECORD, 'save')).rejects.toThrow();
    const later = Date.now() + 5000;
    // The clock moves on by five seconds so that the edit is clearly later than the creation.
    jest.spyOn(Date, 'now').mockReturnValue(later);
    const changed = { ...RECORD, batchCode: 'P-2' };
    await server.control('faults', { method: 'PUT', path, afterStore: true, status: 502, times: 1 });
    await expect(send(changed, 'save')).rejects.toThrow();
    // For a draft changed since it was made, the attempt may call no change and only report old
    // content. `sendRecord` then submits it by its id.
    const { record } = await send(changed, 'submit');
    jest.restoreAllMocks();
    expect((await equipmentDetail(1001, record.id ?? '')).data).toMatchObject({ committed: true });
  });

  it('submits a record whose first try has never arrived', async () => {
    const before = await countRecords();
    const send = startForm();
    const path = '/quality/1001/facilityAcceptance';
    // Here nothing is stored, so the second try has to create the record rather than find it.
    await server.control('faults', { method: 'POST', path, drop: true, times: 1 });
    await expect(send(RECORD, 'submit')).rejects.toThrow();
    expect(await send(RECORD, 'submit')).toMatchObject({ record: { committed: true }, hasOldContent: false });
    expect(await countRecords()).toBe(before + 1);
  });

  // The draft has a server id, so no create is involved. After a lost submit the next send reads a
  // committed record and returns it without another write; after a lost save it simply edits
  // again.
  it.each<[Purpose, Purpose]>([
    ['save', 'submit'],
    ['submit', 'submit'],
    ['submit', 'save'],
  ])('takes a draft once when the answer to "%s" is lost and "%s" follows', async (first, then) => {
    const { record: draft } = await startForm()(RECORD, 'save');
    const send = startForm(draft);
    const path = `/quality/1001/facilityAcceptance/${draft.id}`;
    await server.control('faults', { method: 'PUT', path, afterStore: true, status: 502, times: 1 });
    await expect(send({ ...draft, brand: '江北' }, first)).rejects.toMatchObject({
      response: { status: 502 },
    });
    const sent = await send({ ...draft, brand: '江北' }, then);
    // The brand was stored by the first try, so nothing the user entered is missing and
    // `hasOldContent` is false.
    expect(sent).toMatchObject({ record: { committed: true, brand: '江北' }, hasOldContent: false });
  });
});

// Without repeat keys even a first send lists the newest records before it creates, so that
// listing has to work in this mode as well.
it('reaches a server that ignores repeat keys in offline mode too', async () => {
  await server.control('settings', { ignoresRepeatKeys: true });
  storage.setOfflineState(false);
  expect(await startForm()(RECORD, 'save')).toMatchObject({ record: { batchCode: 'P-1' } });
});

it('lays the own changes over what the author has changed on another phone', async () => {
  const { record: draft } = await startForm()(RECORD, 'save');
  // Both forms start from the same draft, and neither learns what the other saves until it sends.
  const [send, sendElsewhere] = [startForm(draft), startForm(draft)];
  await sendElsewhere({ ...draft, brand: '江北', unit: '台' }, 'save');
  const { record } = await send({ ...draft, supplier: '城南' }, 'save');
  // This form changed only the supplier, so brand and unit come from the newest record and not
  // from its own outdated body.
  expect(record).toMatchObject({ brand: '江北', unit: '台', supplier: '城南' });
  const change = { ...draft, supplier: '城南', unit: '套' };
  // Both sides have changed the unit, 台 there and 套 here, so the first send stops with a message.
  // Sending the same change again goes through with 套.
  await expect(send(change, 'submit')).rejects.toThrow('刚被他人改过');
  const { record: submitted } = await send(change, 'submit');
  expect(submitted).toMatchObject({ brand: '江北', unit: '套', committed: true });
  // The record is submitted by now, so 件 is not written; the answer is the stored record with
  // `hasOldContent` true.
  expect(await sendElsewhere({ ...draft, unit: '件' }, 'save')).toMatchObject({
    record: { unit: '套', committed: true },
    hasOldContent: true,
  });
});
